#include "engine/net/Http.h"

#include <curl/curl.h>

#include <atomic>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/app/MainThread.h"
#include "engine/app/PendingWork.h"

namespace engine {

namespace {

constexpr long kConnectSeconds = 8;  // a phone in a lift: longer than a good connection ever takes
constexpr long kWholeSeconds = 30;   // the game shows a spinner meanwhile; nobody waits longer
constexpr long kRedirects = 5;
constexpr size_t kLargestBody = 8 << 20;  // answers are a few lines; this only protects the memory

// Made and destroyed on the main thread. The worker reads the address and fills the reply.
struct Request {
    Weak<Object> owner;
    std::function<void(const HttpReply&)> answered;
    std::string url;
    HttpReply reply;
    std::unique_ptr<PendingWork> pending = std::make_unique<PendingWork>();
};
using RequestRef = std::shared_ptr<Request>;

size_t receive(char* bytes, size_t one, size_t count, void* into) {
    std::string& body = *static_cast<std::string*>(into);
    if (body.size() + one * count > kLargestBody) return 0;
    body.append(bytes, one * count);
    return count;
}

int mustStop(void* stopping, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return *static_cast<std::atomic<bool>*>(stopping) ? 1 : 0;
}

// Asks for one page after the other, on a thread that begins with the first.
class Worker {
public:
    Worker() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        thread_ = std::thread([this] { work(); });
    }

    ~Worker() {
        {
            std::lock_guard<std::mutex> lock(mutex_);
            stopping_ = true;
        }
        added_.notify_one();
        thread_.join();
    }

    void add(RequestRef request) {
        {
            std::lock_guard<std::mutex> lock(mutex_);
            queue_.push_back(std::move(request));
        }
        added_.notify_one();
    }

private:
    void work() {
        CURL* curl = curl_easy_init();
        for (;;) {
            std::unique_lock<std::mutex> lock(mutex_);
            added_.wait(lock, [this] { return stopping_ || !queue_.empty(); });
            if (stopping_) break;
            RequestRef request = std::move(queue_.front());
            queue_.pop_front();
            lock.unlock();

            fetch(curl, *request);
            const std::unique_ptr<PendingWork> pending = std::move(request->pending);  // until the answer waits
            // Moved away entirely: what the request holds of its owner must end on the main thread.
            runOnMainThread([request = std::move(request)] {
                if (const Ref<Object> owner = request->owner.get()) request->answered(request->reply);
            });
        }
        curl_easy_cleanup(curl);
    }

    void fetch(CURL* curl, Request& request) {
        HttpReply& reply = request.reply;
        char error[CURL_ERROR_SIZE] = "";
        curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_NOPROXY, hostsWithoutProxy().c_str());
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, kRedirects);
        curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
        curl_easy_setopt(curl, CURLOPT_TIMEOUT, kWholeSeconds);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, error);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply.body);
        curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, mustStop);
        curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &stopping_);

        const CURLcode result = curl_easy_perform(curl);
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        reply.status = static_cast<int>(status);
        reply.ok = result == CURLE_OK && status < 400;
        if (result != CURLE_OK) reply.error = *error ? error : curl_easy_strerror(result);
        curl_easy_reset(curl);  // forgets what lies in this request; the connections stay
    }

    std::mutex mutex_;
    std::condition_variable added_;
    std::deque<RequestRef> queue_;
    std::atomic<bool> stopping_{false};
    std::thread thread_;
};

}  // namespace

void httpGet(Object* owner, const std::string& url, const std::string& tag,
             std::function<void(const HttpReply&)> answered) {
    static Worker worker;
    auto request = std::make_shared<Request>();
    request->owner = owner;
    request->answered = std::move(answered);
    request->url = url;
    request->reply.tag = tag;
    worker.add(std::move(request));
}

std::string hostsWithoutProxy() {
    const char* named = std::getenv("no_proxy");
    if (!named || !*named) named = std::getenv("NO_PROXY");
    const std::string hosts = named ? named : "";
    return hosts == "*" ? hosts : "localhost,127.0.0.0/8,::1," + hosts;
}

}  // namespace engine
