/*
 * Takes the game from a version check to changed files in one chain of callbacks. The answer is
 * read into reply_, whose flag picks the branch. For resources or a package the branch fills
 * downloader_ and starts it; the downloader reports back through the delegate methods, and
 * onSuccess goes on to the change of files. The version is stored last, so a run that ends early
 * sends the old one with its next check. A failed or unreadable check can be repeated, but a fault
 * in the download ends in a box without a retry.
 */
#include "Classes/login/update/KovNetResource.h"

#include <curl/curl.h>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/Device.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/update/DownloadedResources.h"
#include "Classes/login/update/ResourceChange.h"
#include "Classes/login/update/UpdatePicture.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/Panel.h"
#include "engine/app/Director.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/files/UserDefaults.h"

using namespace engine;

constexpr const char* kServiceSetting = "update-server";
constexpr const char* kServicePort = ":8080";  // unless the setting names another
constexpr float kRetryDelay = 0.5f;            // seconds
constexpr double kSpareBytes = 1 << 20;        // that an update leaves free
// The one network type on which a download starts unasked; with any other value the player is
// asked first.
constexpr int kWiFi = 1;

// Escapes a value for the query, so "a b&c" becomes "a%20b%26c" and can't start a parameter of its
// own. The length 0 lets curl measure the string, and what it returns has to go back through
// curl_free. A null result gives an empty value.
static std::string inQuery(const std::string& value) {
    const std::unique_ptr<char, decltype(&curl_free)> escaped(curl_easy_escape(nullptr, value.c_str(), 0), curl_free);
    return escaped ? escaped.get() : "";
}

static std::string checkUrl() {
    std::string host = platform().setting(kServiceSetting);
    if (host.find(':') == host.npos) host += kServicePort;
    const KovJsonManager& tables = *KovJsonManager::sharedInstance();
    return formatText("http://%s/CheckVersion.ashx?resourceVersion=%s&softVersion=%s&packName=%s",
                      {host, inQuery(tables.getsResVersion()), inQuery(tables.getsAppVersion()), inQuery(GetAppID())});
}

bool KovNetResource::hasService() { return !platform().setting(kServiceSetting).empty(); }

KovNetResource* KovNetResource::create() { return make<KovNetResource>(); }

bool KovNetResource::init() {
    Layer::init(director().visibleSize());
    enableTouch(true);
    checkResourceRequest();
    return true;
}

void KovNetResource::onExit() {
    // The destructor joins the worker, so this can block until the worker next looks at its stop
    // flag.
    downloader_ = nullptr;  // now, so that the next screen has the files for itself
    if (box_) box_->close();
    Layer::onExit();
}

// --- the check ---

void KovNetResource::checkResourceRequest() {
    // Each check gets a new downloader, for StartDownLoadPacket adds to the list of files and
    // update2 runs once per object. The cast is needed because the base is private, and
    // make_unique could not convert to it.
    downloader_ = std::make_unique<ResourceManager2>(static_cast<ResourceManager2DelegateProtocol&>(*this));
    scenes().SetWaitNetLayer(true);
    httpGet(this, checkUrl(), "GET checkResourceRequest", [this](const HttpReply& reply) {
        // An answer that comes after the screen has left is dropped, since downloader_ is null by
        // then.
        if (isOnStage()) onHttpRequestCompleted(reply);
    });
}

void KovNetResource::onHttpRequestCompleted(const HttpReply& reply) {
    if (!reply.ok) return onCheckFailed(reply);
    scenes().SetWaitNetLayer(false);
    if (!readVersionReply(reply.body, reply_)) {
        logWarning("the update service's answer is no JSON object");
        return askAgain("AutoU_Text15");
    }
    // A missing flag was read as 0, which is none of the cases, so it ends in the default branch
    // and the player may ask again.
    switch (reply_.nReplayType) {
        case VersionReply::newResources:
            return onNewResources();
        case VersionReply::upToDate:
            return onUpToDate();
        case VersionReply::newPackage:
            return onNewPackage();
        case VersionReply::serverFault:
            return onServerFault();
        default:
            logWarning("the update service's answer has the unknown flag %d", reply_.nReplayType);
            return askAgain("AutoU_Text15");
    }
}

void KovNetResource::onCheckFailed(const HttpReply& reply) {
    logInfo("the version check failed with status %d: %s", reply.status, reply.error.c_str());
    // exchange hands back the old value and leaves false: the first failure passes and is retried
    // after half a second, a later one shows the box. Nothing sets the flag again, so checks
    // started from the box get no silent retry.
    if (!std::exchange(bFirstReConnect, false)) return askAgain("AutoU_Text7");
    logInfo("UpdateServer Reconect!!!");
    scheduler().once(this, "recheck", kRetryDelay, [this] { checkResourceRequest(); });
}

void KovNetResource::onUpToDate() {
    // Gathered files go first, or the clean change below would put them in place of the old
    // resources. That change stores the version and posts the message itself.
    DownloadedResources::forgetUpdate();
    if (reply_.isClean) return replaceResources();  // by none
    notifications().post("MSG_LG_VersionUpdate");
}

void KovNetResource::onNewResources() {
    show();
    if (reply_.resources.empty()) return stopWith("AutoU_Text1");
    if (!downloader_->getNeedUpdateSize(reply_.resources, reply_.totalSize, reply_.isClean)) return onServerFault();
    // Gathered bytes count as free because totalSize covers the whole update and the worker takes
    // off what it finds. With 50 MB free and 60 MB gathered, an update of 100 MB passes: 110 less
    // the spare 1 is 109.
    download(static_cast<double>(GetWritePathCanUseSize()) + DownloadedResources::gatheredBytes());
}

void KovNetResource::onNewPackage() {
    show();
    if (reply_.packageUrl.empty()) return stopWith("AutoU_Text4");
    if (!downloader_->StartDownLoadPacket(reply_.packageUrl, reply_.packageMd5, reply_.totalSize))
        return onServerFault();
    download(static_cast<double>(GetWritePathCanUseSize()));
}

// --- the download ---

void KovNetResource::download(double freeSpace) {
    // From here on the spare megabyte is gone from the figure, also for the worker. The result may
    // fall below 0, which fails the next test even when totalSize is 0 because the size isn't
    // known.
    freeSpace -= kSpareBytes;
    if (freeSpace < reply_.totalSize) return onNoSpace();
    if (GetNetwrokType() == kWiFi) return downloader_->update2(freeSpace);
    // A refusal starts nothing and changes only the status line; the screen stays up.
    box_ = KovSelectBox::create(text("AutoU_Text2"), {this, [this, freeSpace] { downloader_->update2(freeSpace); }},
                                {this, [this] { picture_->setStatus(text("AutoU_Text13")); }});
}

void KovNetResource::onDownloadNewResourceCallback() {
    picture_->setTitle(text(reply_.nReplayType == VersionReply::newPackage ? "AutoU_Text9" : "AutoU_Text8"));
    picture_->setProgress(0, reply_.totalSize);
}

void KovNetResource::onUpdateProcessDownloadNewResourceCallback(double downloaded, double total) {
    picture_->setProgress(downloaded, total);
}

void KovNetResource::onServerFault() { stopWith("AutoU_Text16"); }
void KovNetResource::onNoSpace() { stopWith("AutoU_Text3"); }
void KovNetResource::onErrorCode() { stopWith("AutoU_Text5"); }
void KovNetResource::onErrorByDownloadOneResourceCallback() { stopWith("AutoU_Text14"); }
void KovNetResource::onSuccess() {
    reply_.nReplayType == VersionReply::newPackage ? installPackage() : replaceResources();
}

// --- the change ---

void KovNetResource::replaceResources() {
    // On failure no version is stored, so the old resources aren't taken for the new ones.
    if (!DownloadedResources::replace(reply_.isClean)) return onErrorCode();
    storeVersion();
    notifications().post("MSG_LG_VersionUpdate");
}

// The package brings its own resources, which downloaded ones would hide. Where it is refused they are still needed.
void KovNetResource::installPackage() {
    const std::string& path = downloader_->getsPacketPath();
    logInfo("The packet : %s is exist", path.c_str());
    if (!RunSetupApp(path)) {
        logError("the device doesn't install %s", path.c_str());
        return stopWith("AutoU_Text17");
    }
    {
        // The inner scope matters: the destructor assigns a fresh KovJsonManager, which would
        // overwrite a version that storeVersion had set before it.
        const ResourceChange change;
        RemoveDoumentsRes();
    }
    storeVersion();
}

// The last thing to be written, for it vouches for all the others.
void KovNetResource::storeVersion() {
    // The tables are what checkUrl reads in this run; the user defaults keep the version beyond
    // it.
    KovJsonManager::sharedInstance()->setsResVersion(reply_.resourceVersion);
    userDefaults().setString("TRQM_RV", reply_.resourceVersion);
    userDefaults().flush();
}

// --- what the player sees ---

void KovNetResource::show() {
    // Paths that come here never lead back to the check, so no second picture is laid over the
    // first. It has to run before a download starts, since the delegate methods use picture_
    // without a test.
    picture_ = UpdatePicture::create();
    addChild(picture_);
}

// The screen stays until the game is started again.
void KovNetResource::stopWith(const std::string& messageId) { box_ = KovErrorBox::show(text(messageId)); }

void KovNetResource::askAgain(const std::string& messageId) {
    box_ = KovErrorBox::show(text(messageId), {this, [this] { checkResourceRequest(); }});
}
