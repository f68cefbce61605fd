#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

// A file of an update.
struct SResourceItem2 {
    std::string resourceUrl;  // where it comes from
    std::string localUrl;     // its name, as the server gives it
    std::string md5;          // in lower-case hexadecimal
    double size = 0;          // bytes; 0 when only the digest tells
    std::string path;         // where it goes
    std::string present;      // another file that will do when it is the same; "" for none
};

// Who hears how a download goes, on the main thread.
class ResourceManager2DelegateProtocol {
public:
    virtual void onDownloadNewResourceCallback() = 0;  // it begins; until then files were checked
    virtual void onUpdateProcessDownloadNewResourceCallback(double downloaded, double total) = 0;  // bytes
    virtual void onErrorCode() = 0;                                                                // a file didn't come
    virtual void onErrorByDownloadOneResourceCallback() = 0;  // a file came damaged
    virtual void onNoSpace() = 0;                             // a file is larger than the free space
    virtual void onSuccess() = 0;

protected:
    ~ResourceManager2DelegateProtocol() = default;
};

// Fetches the files of an update on a thread of its own, one after the other. Those that are right already are not
// fetched again, so a download that broke off goes on where it was.
class ResourceManager2 {
public:
    explicit ResourceManager2(ResourceManager2DelegateProtocol& delegate);
    ~ResourceManager2();  // breaks the download off

    // What is to be fetched: resources, or a package. False for a name that has no place in the game's folders.
    bool getNeedUpdateSize(std::vector<SResourceItem2> resourceList, double totalSize, bool isClean);
    bool StartDownLoadPacket(const std::string& url, const std::string& md5, double totalSize);
    const std::string& getsPacketPath() const { return sPacketPath; }

    void update2(double freeSpace);  // begins, unless it has; bytes for files without a stated size

    static bool isFileExsit(const std::string& path, double size, const std::string& md5);

private:
    using Delegate = ResourceManager2DelegateProtocol;
    using Complaint = void (Delegate::*)();

    void work(double freeSpace);
    static bool isThere(const SResourceItem2& file);
    Complaint fetch(void* curl, const SResourceItem2& file, double freeSpace);  // null when it is here
    bool onProgress(double expected, double received);  // of the file; answers whether to break off
    void tell(std::function<void(Delegate&)> news);
    void tellProgress();

    std::vector<SResourceItem2> files_;
    std::string sPacketPath;                     // empty for resources
    const std::shared_ptr<Delegate*> delegate_;  // null once nobody listens; the main thread's
    double complete_ = 0;                        // bytes of the files that are here; the worker's
    std::atomic<double> TotalDownloadSize{0}, dTotalSize{0};
    std::atomic<bool> bLockMsg{false};  // a report of progress waits for the main thread
    std::atomic<bool> stopping_{false};
    std::thread worker_;
};
