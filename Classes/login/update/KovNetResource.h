#pragma once
#include <memory>
#include <string>

#include "Classes/login/update/ResourceManager2.h"
#include "Classes/login/update/VersionReply.h"
#include "engine/net/Http.h"
#include "engine/nodes/Layer.h"

class Panel;
class UpdatePicture;

// Brings the game up to date before the login: asks the update service, fetches what is new, and shows how far that is.
// It posts "MSG_LG_VersionUpdate" once there is nothing left to do. It takes all touches, but until there is something
// to fetch nobody sees it.
class KovNetResource : public engine::Layer, private ResourceManager2DelegateProtocol {
public:
    static bool hasService();  // whether one is set

    static KovNetResource* create();
    bool init();
    void onExit() override;

private:
    void checkResourceRequest();
    void onHttpRequestCompleted(const engine::HttpReply& reply);
    void onCheckFailed(const engine::HttpReply& reply);
    void onUpToDate();
    void onNewResources();
    void onNewPackage();
    void onServerFault();
    void download(double freeSpace);

    void onDownloadNewResourceCallback() override;
    void onUpdateProcessDownloadNewResourceCallback(double downloaded, double total) override;
    void onErrorCode() override;
    void onErrorByDownloadOneResourceCallback() override;
    void onNoSpace() override;
    void onSuccess() override;

    void replaceResources();
    void installPackage();
    void storeVersion();

    void show();
    void stopWith(const std::string& messageId);
    void askAgain(const std::string& messageId);

    VersionReply reply_;
    std::unique_ptr<ResourceManager2> downloader_;
    UpdatePicture* picture_ = nullptr;  // a child, once the screen is shown
    engine::Weak<Panel> box_;           // closed when the screen leaves
    bool bFirstReConnect = true;        // one failure goes unnoticed
};
