/*
 * Fetches a list of files, or one package, on a worker thread. One of the two preparing methods
 * fills files_ first; update2 then starts the worker, and from there on the list must not change,
 * since the worker keeps pointers into it. The worker sorts out the files that are already right,
 * fetches the others through one curl handle and stops at the first complaint. News for the
 * delegate is queued to the main thread, and atomics carry the figures and flags that both threads
 * touch.
 */
#include "Classes/login/update/ResourceManager2.h"

#include <curl/curl.h>
#include <md5.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "Classes/login/update/DownloadedResources.h"
#include "engine/app/MainThread.h"
#include "engine/app/PendingWork.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"

using namespace engine;
namespace fs = std::filesystem;

constexpr long kConnectSeconds = 8;  // as for every page
constexpr long kSilentSeconds = 20;  // a download may take hours, but not without a byte
constexpr long kRedirects = 5;

// The pointer sits in a shared cell, of which queued news holds a share. News that outlives this
// object finds the cell there and null in it.
ResourceManager2::ResourceManager2(Delegate& delegate) : delegate_(std::make_shared<Delegate*>(&delegate)) {}

// Belongs on the main thread, where the cell is read without a lock. The flag must be set before
// the join, or the join would wait for the whole download; without the join, destroying a joinable
// thread would end the program.
ResourceManager2::~ResourceManager2() {
    *delegate_ = nullptr;
    stopping_ = true;
    if (worker_.joinable()) worker_.join();
}

bool ResourceManager2::getNeedUpdateSize(std::vector<SResourceItem2> resourceList, double totalSize, bool isClean) {
    if (!DownloadedResources::prepare(resourceList, isClean)) return false;
    files_ = std::move(resourceList);
    dTotalSize = totalSize;
    return true;
}

bool ResourceManager2::StartDownLoadPacket(const std::string& url, const std::string& md5, double totalSize) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole text is the name.
    // "a/b/game.apk" gives "game.apk". A path that isn't empty marks this object as fetching a
    // package in all that follows.
    sPacketPath = DownloadedResources::packagePath(url.substr(url.rfind('/') + 1));
    if (sPacketPath.empty()) return false;
    SResourceItem2& package = files_.emplace_back();
    package.resourceUrl = url;
    package.md5 = md5;
    package.path = sPacketPath;
    dTotalSize = totalSize;
    return true;
}

void ResourceManager2::update2(double freeSpace) {
    // A thread that has finished stays joinable until it is joined, so this object downloads once,
    // even after a failure.
    if (worker_.joinable()) return;
    // pending belongs to the lambda and so lasts until work has returned.
    worker_ = std::thread([this, freeSpace, pending = std::make_unique<PendingWork>()] { work(freeSpace); });
}

// The cheap test of the size comes before the digest, which reads the whole file. A size of 0
// leaves it to the digest. MD5File writes lower-case digits, so an empty or upper-case md5 matches
// no file.
bool ResourceManager2::isFileExsit(const std::string& path, double size, const std::string& md5) {
    std::error_code error;
    const auto bytes = static_cast<double>(fs::file_size(path, error));
    if (error || (size > 0 && bytes != size)) return false;
    char digest[MD5_DIGEST_STRING_LENGTH];
    return MD5File(path.c_str(), digest) && digest == md5;
}

// --- the worker ---

void ResourceManager2::work(double freeSpace) {
    std::vector<const SResourceItem2*> missing;
    for (const SResourceItem2& file : files_) {
        // Digests of many files take time, and the destructor waits for this loop.
        if (stopping_) return;
        if (sPacketPath.empty() && isThere(file))  // a package is always fetched anew
            complete_ += file.size;
        else
            missing.push_back(&file);
    }
    TotalDownloadSize = complete_;
    tell([](Delegate& delegate) { delegate.onDownloadNewResourceCallback(); });
    tellProgress();

    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), curl_easy_cleanup);
    for (const SResourceItem2* file : missing) {
        // Files that are here have used up their part of the space: of 109 MB with 60 MB complete,
        // 49 MB are left for the next. Without a curl handle the first missing file brings the
        // complaint.
        const Complaint complaint = curl ? fetch(curl.get(), *file, freeSpace - complete_) : &Delegate::onErrorCode;
        if (!complaint) continue;
        // The broken file goes, while those finished before it stay for isThere to find in a later
        // run.
        std::remove(file->path.c_str());
        return tell([complaint](Delegate& delegate) { (delegate.*complaint)(); });
    }
    TotalDownloadSize = dTotalSize.load();  // also where the server's sizes don't add up
    tellProgress();
    tell([](Delegate& delegate) { delegate.onSuccess(); });
}

bool ResourceManager2::isThere(const SResourceItem2& file) {
    if (isFileExsit(file.path, file.size, file.md5)) return true;
    std::remove(file.path.c_str());  // or it would replace the present one
    // An empty name has no size to read, so without a present file this is false.
    return isFileExsit(file.present, file.size, file.md5);
}

namespace {

// A file that is being written, up to a size.
struct Target {
    FILE* file;
    double room;  // bytes; below 0 once more has come

    // Runs for each piece that curl receives. Taking fewer bytes than offered makes curl stop with
    // CURLE_WRITE_ERROR. With room for 100, a piece of 60 leaves 40, and a second of 60 leaves -20
    // and isn't written; a file that fits exactly ends at 0 and passes.
    static size_t write(char* bytes, size_t one, size_t count, void* self) {
        Target& target = *static_cast<Target*>(self);
        target.room -= static_cast<double>(one * count);
        return target.room < 0 ? 0 : std::fwrite(bytes, one, count, target.file);
    }
};

}  // namespace

ResourceManager2::Complaint ResourceManager2::fetch(void* curl, const SResourceItem2& file, double freeSpace) {
    const bool isSized = sPacketPath.empty() && file.size > 0;  // a package may be of any size
    DownloadedResources::makeDirOrFile(file.path);
    Target target{std::fopen(file.path.c_str(), "wb"), isSized ? file.size : freeSpace};
    if (!target.file) {
        logWarning("can not create file %s", file.path.c_str());
        return &Delegate::onErrorCode;
    }
    // Set anew for each file, since the target is a local of this call; the handle is shared so
    // that curl can use its connections again.
    curl_easy_setopt(curl, CURLOPT_URL, file.resourceUrl.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_NOPROXY, hostsWithoutProxy().c_str());
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, kRedirects);
    // Turns a status of 400 or above into an error, or the server's error page would be saved as
    // the file.
    curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, kSilentSeconds);
    // Keeps curl from using signals for its timeouts, which don't go with threads.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Target::write);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &target);
    // Without this curl would not call the progress function, and a stop would go unheard.
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, this);
    // The plus makes a plain function pointer of the lambda, which a variadic function such as
    // curl_easy_setopt needs.
    curl_easy_setopt(
        curl, CURLOPT_XFERINFOFUNCTION,
        +[](void* self, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t) -> int {
            return static_cast<ResourceManager2*>(self)->onProgress(static_cast<double>(expected),
                                                                    static_cast<double>(received));
        });

    const CURLcode result = curl_easy_perform(curl);
    // On the disk before a version is stored that vouches for it.
    const bool isKept = std::fflush(target.file) == 0 && fsync(fileno(target.file)) == 0;
    complete_ += static_cast<double>(std::ftell(target.file));
    std::fclose(target.file);

    const bool isComplete = result == CURLE_OK && isKept, isTooLong = isSized && target.room < 0;
    // An empty md5 takes the file as it came. Otherwise a complete file that fails the comparison
    // is damaged, and so is one longer than its stated size, though curl calls that a write error
    // too. The other write errors, and a failed flush, mean no space; what remains, such as a
    // timeout, is a file that didn't come.
    if (isComplete && (file.md5.empty() || isFileExsit(file.path, file.size, file.md5))) return nullptr;
    if (isComplete || isTooLong) {
        logWarning("%s came damaged", file.resourceUrl.c_str());
        return &Delegate::onErrorByDownloadOneResourceCallback;
    }
    if (!stopping_) logWarning("downloadFile %s , error code is %d", file.resourceUrl.c_str(), result);
    return isKept && result != CURLE_WRITE_ERROR ? &Delegate::onErrorCode : &Delegate::onNoSpace;
}

bool ResourceManager2::onProgress(double expected, double received) {
    // curl says 0 until it knows the length, so this repeats until there is a figure.
    if (dTotalSize == 0 && !sPacketPath.empty()) dTotalSize = expected;  // only its own server knows its size
    TotalDownloadSize = complete_ + received;
    tellProgress();
    // Any value but 0 makes curl break the transfer off.
    return stopping_;
}

// --- to the main thread ---

void ResourceManager2::tell(std::function<void(Delegate&)> news) {
    runOnMainThread([delegate = delegate_, news = std::move(news)] {
        if (*delegate) news(**delegate);
    });
}

// One at a time, with the figures of the moment when it is heard.
void ResourceManager2::tellProgress() {
    // While one report waits, others are dropped, so a fast download can't flood the main thread.
    if (bLockMsg.exchange(true)) return;
    // Using this is sound here because tell runs the news only while the cell isn't null, which
    // the destructor sees to first.
    tell([this](Delegate& delegate) {
        // Cleared before the figures are read, so that a change after this point can send a report
        // of its own.
        bLockMsg = false;
        delegate.onUpdateProcessDownloadNewResourceCallback(TotalDownloadSize, dTotalSize);
    });
}
