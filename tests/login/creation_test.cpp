// The choice of a commander and a name.
#include "Classes/ui/fields/TypedText.h"
#include "character.pb.h"
#include "desktop/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/login/LoginTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Window positions of the two figures, as tap() takes them.
constexpr Point kMale{241, 345}, kFemale{895, 345};

// Finds nodes by type and by their order on the stage: the first skeleton is the woman, the second
// the man, the third the one on the pedestal. A change in the drawing order has to be followed
// here.
class CreationTest : public LoginTest {
protected:
    // Reads the stage anew on each call. The pointers own nothing, so a test that compares nodes
    // over time must hold a Ref.
    template <class T>
    static std::vector<T*> all() {
        std::vector<T*> found;
        for (const StageItem& item : readStage()) {
            if (auto* node = dynamic_cast<T*>(item.node.get())) found.push_back(node);
        }
        return found;
    }

    static TypedText& name() { return *all<TypedText>().at(0); }
    static std::string female() { return all<Skeleton>().at(0)->animationName(0); }
    static std::string male() { return all<Skeleton>().at(1)->animationName(0); }
    static Skeleton& onPedestal() { return *all<Skeleton>().at(2); }

    void choose(Point window) { tap(window.x, window.y); }
    void create() { playScript(R"(tap "Comm_Btn_Start_N.png")"); }
};

// Nothing is tapped but the start button, so this pins down the defaults: the woman plays "go",
// the man "ready", and gender 0 reaches the server with the name that was offered.
TEST_F(CreationTest, WhoOnlyPressesStartIsTheFemaleCommanderWithTheRolledName) {
    launchToCreation();
    const std::string offered = name().getString();
    EXPECT_EQ(female(), "go");
    EXPECT_EQ(male(), "ready");
    create();
    until([this] { return !player().guid.empty(); });
    // The server has the player by now, but the scene hasn't changed yet; the spinner must cover
    // this gap.
    run(0.1f);
    EXPECT_TRUE(spins()) << "until the city is there";
    awaitScene(KovLayerIndex::mainScene);
    EXPECT_EQ(player().gender, 0);
    EXPECT_EQ(player().name, offered);
}

TEST_F(CreationTest, NoTapCountsWhileTheChoiceChanges) {
    launchToCreation();
    choose(kMale);
    // Comes at once after the first tap and is ignored, so he stays chosen. After 0.3 seconds taps
    // count again.
    choose(kFemale);
    run(0.3f);
    EXPECT_EQ(male(), "go");
    EXPECT_EQ(female(), "ready");

    // The Ref keeps the old skeleton alive. Otherwise a new one might get the same address and
    // pass for it.
    const Ref<Skeleton> shown(&onPedestal());
    choose(kMale);
    EXPECT_EQ(&onPedestal(), shown.get()) << "choosing him again changes nothing";
    // Follows the repeated tap on him without a wait: a tap that changes nothing must not block
    // the next one.
    choose(kFemale);
    run(0.3f);
    EXPECT_EQ(female(), "go");
}

TEST_F(CreationTest, ThePedestalGoesThroughAllForms) {
    launchToCreation();
    choose(kMale);
    // Four forms, each with its animation, and then the first again, which shows that the round
    // closes.
    for (const char* expected : {"1000 change2", "1002 change1", "1006 change2", "1004 change1", "1000 change2"}) {
        const Ref<Skeleton> shown(&onPedestal());
        EXPECT_EQ(shown->name() + " " + shown->animationName(0), expected);
        until([&] { return &onPedestal() != shown.get(); });
    }
}

TEST_F(CreationTest, TheNameIsRolledOrTypedAboveTheKeyboard) {
    launchToCreation();
    const std::string offered = name().getString();
    playScript(R"(tap "Comm_DiceN.png")");
    EXPECT_NE(name().getString(), offered);

    const auto height = [] { return name().convertToWorldSpace({}).y; };
    const float resting = height();
    // The first typed text replaces the rolled name instead of following it, and the 9 typed last
    // isn't taken: the player ends up as "Ada <&>李". The last tap falls on the window behind the
    // raised bar and must choose nobody.
    playScript(R"(tap 426 76
                  type "Ada <&>"
                  type "李"
                  type "9"
                  wait 0.4
                  shot typing.png
                  tap 300 456)");
    EXPECT_NEAR(height(), resting + 380, 0.1);
    // The line break ends the typing and isn't part of the name; the bar sinks back to where it
    // was.
    playScript(R"(type "\n"
                  wait 0.4)");
    EXPECT_NEAR(height(), resting, 0.1);
    create();
    awaitScene(KovLayerIndex::mainScene);
    EXPECT_EQ(player().name, "Ada <&>李");
    EXPECT_EQ(player().gender, 0) << "the raised bar hides the window behind it";
}

TEST_F(CreationTest, ANameThatWontDoCanBeChanged) {
    server::Player& other = player("other");
    other.guid = "1";
    other.name = "Taken";
    launchToCreation();
    const std::pair<const char*, const char*> attempts[] = {
        {"", "What is your name"}, {"  ", "This name can't be used."}, {"Taken", "This name is taken."}};
    // Each refusal has to take the spinner away, or the next attempt couldn't be made. The blank
    // name and the taken one reach the server, which makes the two requests counted below.
    for (const auto& [tried, answer] : attempts) {
        name().setString(tried);
        create();
        playScript(std::string("until \"") + answer + "\"");
        EXPECT_FALSE(spins());
    }
    EXPECT_EQ(sent<CMD_CRT_CTS_CREATE>().size(), 2u) << "an empty name isn't sent";
    playScript(R"(tap "Comm_DiceN.png")");
    create();
    awaitScene(KovLayerIndex::mainScene);
}

}  // namespace
