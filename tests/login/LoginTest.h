#pragma once
#include <string>
#include <vector>

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/KovLoginManager.h"
#include "login.pb.h"
#include "tests/support/RoadTest.h"

// What the tests of the road into the game share.
class LoginTest : public RoadTest {
protected:
    struct Server {
        int id, state;
        std::string name = "Isle", tips = "";
    };
    using Page = std::vector<Server>;

    // What the login server lists from now on, on pages "Page 1", "Page 2"; all gateways are its own.
    void listServers(const std::vector<Page>& pages);
    void tellHistoryNext(const std::vector<int>& ids);  // with the next list

    void launchToLogin(engine::Size screen = {1136, 640});  // until the list of servers is there
    void launchToCreation(engine::Size screen = {1136, 640});
    void pressStart();
    void playOn();  // from a login screen that is ready, or about to be, into the city

    static KovLoginManager& manager() { return *KovLoginManager::getInstance(); }
    static bool shows(const std::string& textOrPicture);
    static bool spins();
    server::Session& line() { return server->sessions.back(); }

    // All messages of this kind that came to the server.
    template <class Message>
    std::vector<Message> sent() const {
        std::vector<Message> messages;
        for (const Frame& frame : requests) {
            if (frame.code == codeOf(Message())) {
                EXPECT_TRUE(messages.emplace_back().ParseFromString(frame.body));
            }
        }
        return messages;
    }

private:
    void awaitServers();
};
