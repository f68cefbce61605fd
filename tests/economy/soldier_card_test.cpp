/*
 * Plays the popup that presents a new soldier and checks its timing, its skip and its end. The
 * fixture counts the finish message in seen, and its helpers read the stage from the popup's title
 * onwards. Some tests watch the show frame by frame, another breaks it off at several moments and
 * compares the resting picture with that of an undisturbed run. The city must be entered before a
 * card opens, since the observer is registered there.
 */
#include <algorithm>

#include "Classes/framework/device/KovSoundManager.h"
#include "engine/audio/Audio.h"
#include "engine/base/Notifications.h"
#include "tests/support/CityTest.h"

using namespace engine;

namespace {

class SoldierCardTest : public CityTest {
protected:
    void enterCity(Size screen = {1136, 640}) {
        CityTest::enterCity(screen);
        // The observer also checks the order of things: the popup must be gone by the time the
        // message arrives.
        notifications().observe(owner, "MSG_TCard_OnSoldierCardFinish", [this](Object*) {
            EXPECT_FALSE(scenes().getCurrentPopupLayer());
            ++seen;
        });
    }

    static std::vector<StageItem> card() {
        std::vector<StageItem> items = readStage();
        const auto isTitle = [](const StageItem& item) { return item.text == "A new soldier!"; };
        // Drops whatever is read before the title. Without a title the whole list is erased, and
        // rays() then counts 0.
        items.erase(items.begin(), std::find_if(items.begin(), items.end(), isTitle));
        return items;
    }

    static long rays() {
        const std::vector<StageItem> items = card();
        return std::count_if(items.begin(), items.end(), [](const StageItem& item) {
            return item.picture.find("TCard_Light") != std::string::npos;
        });
    }

    // All but the light, which turns for ever.
    static std::string standstill() {
        std::vector<StageItem> items = card();
        const auto turns = [](const StageItem& item) { return item.node->isRunningActions(); };
        // Exactly one node may still move. It is left out because its angle depends on the moment;
        // the rest must be opaque, or a fade is still under way.
        EXPECT_EQ(std::count_if(items.begin(), items.end(), turns), 1);
        items.erase(std::remove_if(items.begin(), items.end(), turns), items.end());
        for (const StageItem& item : items) EXPECT_EQ(item.node->opacity(), 255) << item.kind;
        return describeStage(items);
    }

    void watch(Size screen, int soldier, const std::string& name) {
        const struct {
            float second;
            long rays;
        } kMoments[] = {{0.1f, 0}, {0.6f, 0},   {0.95f, 0}, {1.05f, 1}, {1.35f, 2}, {1.55f, 4},
                        {1.8f, 8}, {1.95f, 16}, {2.1f, 8},  {2.25f, 0}, {2.55f, 0}, {2.7f, 0}};
        enterCity(screen);
        features().soldierCard(soldier);
        long frames = 0;
        for (const auto& moment : kMoments) {
            // Frames are counted from the opening, so rounding does not add up: 0.95 s is frame 57
            // and 1.05 s frame 63.
            for (; frames < std::lround(moment.second * 60); ++frames) frame();
            EXPECT_EQ(rays(), moment.rays) << moment.second;
            EXPECT_FALSE(shows(name)) << moment.second;
            // Adding 1000 and cutting the first digit pads the number: frame 6 gives at-006.png,
            // so the pictures sort by time.
            playScript("shot at-" + std::to_string(1000 + frames).substr(1) + ".png");
        }
        run(0.1f);
        EXPECT_TRUE(shows(name));
        playScript("shot open.png \n tap 100 100");
        EXPECT_EQ(seen, 0);
        touch("OK");
        EXPECT_EQ(seen, 1);
    }

    int seen = 0;
};

TEST_F(SoldierCardTest, WatchedOnAPhone) { watch({1136, 640}, kMedic, "Medic"); }
TEST_F(SoldierCardTest, WatchedOnATablet) { watch({2048, 1536}, kGunship, "Gunship"); }

TEST_F(SoldierCardTest, ASkipAtAnyMomentLeavesWhatWatchingDoes) {
    enterCity();
    features().soldierCard(kTank);
    run(3);
    const std::string watched = standstill();
    touch("OK");

    for (const float seconds : {0.05f, 0.3f, 0.6f, 1.4f, 1.9f, 2.1f, 2.25f, 2.4f, 2.68f}) {
        SCOPED_TRACE(seconds);
        seen = 0;
        features().soldierCard(kTank);
        run(seconds);
        tap(100, 100);
        EXPECT_EQ(standstill(), watched);
        run(3);
        EXPECT_EQ(standstill(), watched);
        touch("OK");
        EXPECT_EQ(seen, 1);
    }
}

TEST_F(SoldierCardTest, ASkipEndsTheSound) {
    enterCity();
    // The probe sound shows which id was given last; the next one up is taken for the sound that
    // the card starts.
    const int reveal = KovSoundManager::sharedInstance()->PlaySoundEffect(136200004) + 1;
    features().soldierCard(kTank);
    EXPECT_TRUE(audio().isPlaying(reveal));
    tap(100, 100);
    EXPECT_FALSE(audio().isPlaying(reveal));
    playScript("shot skipped.png");
}

TEST_F(SoldierCardTest, ASoldierThatTheTablesLackCountsAsSeen) {
    enterCity();
    expectWarning("no soldier 7");
    features().soldierCard(7);
    EXPECT_EQ(seen, 1);
}

}  // namespace
