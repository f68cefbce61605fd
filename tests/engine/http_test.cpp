// Requests against a small server of our own.
#include "engine/net/Http.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <thread>

#include "engine/app/PendingWork.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Answers each connection by the first letter of the path that is asked for.
class Server {
public:
    // Port zero is left in the address, so bind takes a free port and parallel runs can't collide.
    // getsockname then writes the chosen port back into the same struct, and that is why the url
    // is built after it. The thread starts last, when the socket already listens.
    Server() {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        auto* any = reinterpret_cast<sockaddr*>(&address);
        if (bind(listener_, any, length) != 0 || listen(listener_, 8) != 0 || getsockname(listener_, any, &length) != 0)
            std::abort();
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        thread_ = std::thread([this] { serve(); });
    }
    // The order matters: shutdown makes the blocked accept fail, which ends the loop in serve()
    // and lets join return. Closing first could hand the descriptor's number to another file while
    // the thread still uses it.
    ~Server() {
        shutdown(listener_, SHUT_RDWR);
        thread_.join();
        close(listener_);
    }
    std::string url;

private:
    void serve() {
        for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0; close(client)) {
            std::string request;
            char bytes[1024];
            // A request may come in pieces, so reading goes on until the blank line that ends its
            // headers, or until the client closes or fails.
            for (ssize_t count;
                 request.find("\r\n\r\n") == std::string::npos && (count = read(client, bytes, sizeof bytes)) > 0;) {
                request.append(bytes, static_cast<size_t>(count));
            }
            // In "GET /a HTTP/1.1" the letter at index 5 is the one behind the slash. A shorter
            // request yields 0, which matches no page.
            const char page = request.size() > 5 ? request[5] : 0;
            std::string answer;
            if (page == 'a') answer = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\nConnection: close\r\n\r\nhello";
            if (page == 'b') answer = "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\nConnection: close\r\n\r\nnone";
            // 500 bytes are promised and 7 are sent before the connection closes, so the client
            // must notice the short body and still hand over what came.
            if (page == 'c') answer = "HTTP/1.1 200 OK\r\nContent-Length: 500\r\nConnection: close\r\n\r\ncut off";
            if (page == 'd')
                answer =
                    "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\nConnection: "
                    "close\r\n\r\n";
            // Any other letter leaves the answer empty: the connection closes without a byte,
            // which the test expects as status 0 with an error.
            if (!answer.empty() && write(client, answer.data(), answer.size()) < 0) std::abort();
        }
    }

    int listener_ = socket(AF_INET, SOCK_STREAM, 0);
    std::thread thread_;
};

class HttpTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        setenv("http_proxy", "http://127.0.0.1:1", 1);  // not there, and not asked for our own server
    }
    // The frame comes after the wait because it is where finished requests reach their callbacks.
    void answerAll() {
        ASSERT_TRUE(PendingWork::wait(10));
        frame();
    }
    Server server;
};

TEST_F(HttpTest, EveryRequestIsAnsweredOnceWithWhatHappened) {
    const struct {
        std::string url;
        bool ok;
        int status;
        std::string body;
        bool hasError;
    } cases[] = {
        {server.url + "a", true, 200, "hello", false},   {server.url + "b", false, 404, "none", false},
        {server.url + "c", false, 200, "cut off", true}, {server.url + "d", false, 302, "", true},
        {server.url + "x", false, 0, "", true},          {"file:///etc/hostname", false, 0, "", true},
        {"no url at all", false, 0, "", true},
    };
    std::vector<HttpReply> replies;
    for (const auto& each : cases) {
        httpGet(scene, each.url, "tag of " + each.url, [&](const HttpReply& reply) { replies.push_back(reply); });
    }
    // No callback runs inside httpGet itself, not even for a url that can be refused at once.
    EXPECT_TRUE(replies.empty());
    answerAll();
    // Replies are compared with the cases by position, so they must come in the order of the
    // requests, and their number must be right before the loop may index both.
    ASSERT_EQ(replies.size(), std::size(cases));
    for (size_t i = 0; i < replies.size(); ++i) {
        SCOPED_TRACE(cases[i].url);
        EXPECT_EQ(replies[i].ok, cases[i].ok);
        EXPECT_EQ(replies[i].status, cases[i].status);
        EXPECT_EQ(replies[i].body, cases[i].body);
        EXPECT_EQ(!replies[i].error.empty(), cases[i].hasError) << replies[i].error;
        EXPECT_EQ(replies[i].tag, "tag of " + cases[i].url);
    }
}

TEST_F(HttpTest, NobodyIsAnsweredAfterTheOwnersEnd) {
    Ref<Node> owner(Node::create());
    frame();  // it has kept the owner too
    httpGet(owner, server.url + "a", "", [](const HttpReply&) { FAIL(); });
    // This drops the last reference while the request is still under way; its callback must then
    // stay silent.
    owner = nullptr;
    answerAll();
}

}  // namespace
