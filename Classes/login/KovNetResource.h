#pragma once
#include <memory>
#include <string>

#include "Classes/login/ResourceManager2.h"
#include "Classes/login/VersionReply.h"
#include "engine/net/Http.h"
#include "engine/nodes/Layer.h"

class UpdatePicture;

// Brings the game up to date before the login: asks the update service, fetches what is new, and shows how far that is.
// It posts "MSG_LG_VersionUpdate" once there is nothing left to do; until something is fetched nobody sees it.
class KovNetResource : public engine::ColorLayer, private ResourceManager2DelegateProtocol {
public:
    static KovNetResource* create();
    bool init();

    void checkResourceRequest();

private:
    void onHttpRequestCompleted(const engine::HttpReply& reply);
    void onCheckFailed();
    void onNewResources();
    void onUpToDate();
    void onNewPackage();
    void askAgain(const std::string& messageId);
    void download(std::vector<SResourceItem2> files);

    void onDownloadNewResourceCallback() override;
    void onUpdateProcessDownloadNewResourceCallback(double downloaded, double total) override;
    void onErrorByDownloadOneResourceCallback() override;
    void onErrorCode() override;
    void onSuccess() override;

    VersionReply reply_;
    std::unique_ptr<ResourceManager2> downloader_;
    UpdatePicture* picture_ = nullptr;  // a child
    bool bFirstReConnect = true;        // one failure goes unnoticed
};
