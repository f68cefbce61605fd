#pragma once
#include <functional>
#include <string>
#include <vector>

#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "tests/support/ServerTest.h"

// A manager against the practice server: logged in, on an empty scene that can show boxes.
class ManagerTest : public ServerTest {
protected:
    using Refusals = std::vector<int>;

    void SetUp() override;

    // From now on these go into `posted`, in their order: "MSG_" is left out, and what they carry follows a "=".
    void listen(const std::vector<std::string>& notifications);
    void listen(int32_t message, const std::string& name);

    // Makes a request, which has to show the spinner, and waits for its answer. Answers what the player was shown.
    Refusals ask(const std::function<void()>& request);
    template <class Message>
    void push(const Message& message) {
        server->sessions.back().push(message);
        run(0.1f);
    }
    void resend();  // all of the player, as after a reconnect: what a test has changed on the server arrives

    static KovProtagonistManager& me() { return *KovProtagonistManager::sharedInstance(); }
    static KovPropManager& bag() { return *KovPropManager::sharedInstance(); }
    static int owned(int item) { return bag().getPropById(item)->getnCount(); }

    std::string posted;
    const Refusals accepted{};
};
