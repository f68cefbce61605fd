#pragma once
#include <optional>
#include <string>
#include <vector>

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/main/KovMainButtonId.h"
#include "desktop/Stage.h"
#include "tests/support/RoadTest.h"

// Where the test of every screen behind the city begins: the real game, logged in to the practice server, and the means
// to look around. `player()` is the veteran (server/Veteran.h); a test changes what it needs of her, and enters.
class CityTest : public RoadTest {
protected:
    static constexpr int kRifleman = 102001, kRocketeer = 102002, kDrone = 102003, kMedic = 102004, kGunner = 102005,
                         kTank = 102006, kHelicopter = 102007, kGunship = 102011;
    static constexpr const char* kNotOpen = "尚未开放，敬请期待";

    void SetUp() override;

    // The short way to the resting city: the game's own tables and requests, but no login screen and no doors to wait
    // for. Also once more, as on another day or another screen.
    void enterCity(engine::Size screen = {1136, 640});

    // In the veteran's place, a player who has little but a level, and these soldiers in her formation.
    void prepare(int level, const std::vector<int>& soldiers = {kRifleman, kDrone});
    void enterAt(int level) { prepare(level), enterCity(); }

    server::Session& session() { return server->sessions.back(); }
    template <class Message>
    void push(const Message& message) {
        session().push(message);
        run(0.2f);
    }
    void levelUp(int level);  // and closes what tells of it
    void closeLevelNews();    // the popup of a new level and its hints, if they are on top
    void reconnect();         // the line breaks, and the game comes back

    // By text or picture: the topmost that can be seen.
    static std::optional<StageItem> find(const std::string& what);
    static bool shows(const std::string& what) { return find(what).has_value(); }
    static engine::Rect boxOf(const std::string& what);
    static bool hasRedDot(const std::string& button);

    void touch(const std::string& what);  // and waits for what slides
    // A second finger lands on it before the first does what `meanwhile` says, and lifts afterwards.
    void holdDuring(const std::string& what, const std::function<void()>& meanwhile);
    // Stands in for a feature's screen, with the bars that most of them show.
    static KovBaseView* createView(KovLayerIndex index);
    static void offer(KovMainButtonId id, KovLayerIndex view);
    static std::vector<KovLayerIndex> views();  // that are open, from the city up
};
