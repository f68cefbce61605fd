// The guild's town: its scenery on every screen, the finger that moves it, and what it has to tell.
#include <algorithm>
#include <cmath>

#include "Classes/framework/data/Table.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/social/GuildTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

// Parts of picture names, one for each row of scenery from the farthest to the nearest; row()
// gathers every picture whose name contains one.
constexpr const char *kBack = "Main_Back_1_", *kMiddle = "Main_Back_2_", *kFront = "Main_Fore_1_";

// The town is measured from outside: row() joins the pictures of one layer into a single box, and
// the tests compare such boxes before and after a drag. Times are counted in frames, sixty to the
// second.
class GuildTownTest : public GuildTest {
protected:
    void openTown(Size screen = {1136, 640}, LeagueMemberType rank = NormalMember) {
        // The guild is made only once, so a test can open the town again on another screen. The
        // rank therefore counts only in the first call.
        if (world().empty()) addGuild("Lions", 3).members[player().guid] = rank;
        enterCity(screen);
        openGuild();
        ASSERT_EQ(view(), Index::guildView);
    }
    // Takes the first guild in the world, which is right as long as a test makes only one.
    server::Guild& guild() { return world().begin()->second; }

    // All pictures of a row of scenery together.
    static Rect row(const std::string& name) {
        // The bounds begin inside out, so the first picture found sets all four. If none is found,
        // the left edge stays at a million and the check for gaps fails.
        float left = 1e6f, right = -1e6f, foot = 1e6f, top = -1e6f;
        for (const StageItem& item : readStage()) {
            if (item.picture.find(name) == std::string::npos) continue;
            left = std::min(left, item.box.x), right = std::max(right, item.box.x + item.box.width);
            foot = std::min(foot, item.box.y), top = std::max(top, item.box.y + item.box.height);
        }
        return {left, foot, right - left, top - foot};
    }
    static void expectNoGap() {
        const Rect screen = wholeScreen();
        for (const char* name : {kBack, kMiddle, kFront}) {
            const Rect scenery = row(name);
            EXPECT_LE(scenery.x, screen.x) << name;
            EXPECT_GE(scenery.x + scenery.width, screen.x + screen.width - 0.5f) << name;
        }
        // Only the back has to reach the top of the screen and only the front its bottom; from
        // side to side all three must cover it.
        EXPECT_GE(row(kBack).y + row(kBack).height, screen.y + screen.height);
        EXPECT_LE(row(kFront).y, screen.y);
    }
    // Each drag crosses the width in a tenth of a second and rolls on after release. With x at 50
    // the finger goes from 1086 to 50 and the town to its right end; with 1086 it comes back.
    static void flingFarTo(int x) {
        const std::string from = std::to_string(1136 - x), to = std::to_string(x);
        for (int i = 0; i < 3; ++i) playScript("drag " + from + " 40 " + to + " 40 0.1 \n wait 1.5");
    }
};

TEST_F(GuildTownTest, FillsEveryScreenFromEndToEnd) {
    for (const Size screen : {Size{1136, 640}, {2400, 1080}, {2048, 1536}}) {
        const std::string name = std::to_string(int(screen.width)) + "x" + std::to_string(int(screen.height));
        SCOPED_TRACE(name);
        openTown(screen);
        const Rect start = row(kFront);
        expectNoGap();
        shot(name + "-left");
        playScript("drag 900 40 100 40 1 \n wait 1.5");
        shot(name + "-middle");

        flingFarTo(50);
        expectNoGap();
        shot(name + "-right");
        const Rect all = wholeScreen();
        // The rows move at different speeds, so their widths must fit those speeds for all of them
        // to reach the right edge together.
        for (const char* far : {kBack, kMiddle, kFront}) {
            const Rect scenery = row(far);
            EXPECT_NEAR(scenery.x + scenery.width, all.x + all.width, 1) << far << " comes to its end with the others";
        }
        flingFarTo(1086);
        EXPECT_NEAR(row(kFront).x, start.x, 0.01f);
    }
}

TEST_F(GuildTownTest, FollowsTheFingerAndAFling) {
    openTown();
    // The starting place is captured once, when the lambda is made, so every later call measures
    // from there.
    const auto moved = [from = row(kFront).x] { return row(kFront).x - from; };
    const float back = row(kBack).x, middle = row(kMiddle).x;
    drag(0, 0), press(800, 40), drag(780, 40), drag(740, 40);
    EXPECT_NEAR(moved(), -60, 0.01f);
    EXPECT_LT(row(kBack).x, back);
    // Both differences are negative, so the smaller one is the longer way: the middle moves
    // further than the back, but less than the front, which keeps to the finger.
    EXPECT_LT(row(kMiddle).x - middle, row(kBack).x - back);
    EXPECT_GT(row(kMiddle).x - middle, -60);

    // Each frame brings 0.95 of the last step, down to one point.
    release(740, 40), frame();
    EXPECT_NEAR(moved(), -60 - 38, 0.01f);
    float whole = -60;
    // The last step was 40, so the steps run 38, 36.1 and so on for 71 frames, until the next
    // would fall below 1. Together they make about 740, and with the 60 dragged the town stands
    // near -800. Three seconds are more than enough for that.
    for (float step = 40 * 0.95f; step >= 1; step *= 0.95f) whole -= step;
    run(3);
    EXPECT_NEAR(moved(), whole, 0.1f);

    // A finger stops it, also on a building, and a drag that begins there enters nothing.
    press(800, 40), drag(790, 40), release(790, 40);
    // The place is read after the release and before another frame, so the finger comes down on
    // the shop where it really stands.
    const Rect shop = boxOf("Image/MainScene/Building/GuildShop_N.png");
    const float x = shop.x + shop.width / 2, y = shop.y + shop.height / 2;
    press(x, y);
    const float stopped = moved();
    run(0.3f);
    EXPECT_EQ(moved(), stopped);
    drag(x + 30, y), release(x + 30, y);
    EXPECT_NEAR(moved(), stopped + 30, 0.01f);
    EXPECT_FALSE(shows("This building isn't finished yet."));
    run(2);
    // A last step of 30 rolls on by about 550 points in all, so 300 leaves plenty of room.
    EXPECT_GT(moved(), stopped + 300);
    EXPECT_EQ(view(), Index::guildView);
}

TEST_F(GuildTownTest, HasOneBuildingToEnter) {
    openTown();
    press(420, 300);
    shot("pressed");
    release(420, 300);
    EXPECT_EQ(view(), Index::guildMain);
    touch("Public_Btn_FanHui_N.png");
    EXPECT_EQ(view(), Index::guildView);

    // The shop lies further to the right and has to be brought into view first.
    playScript("drag 900 40 300 40 1 \n wait 1.5");
    touch("Image/MainScene/Building/GuildShop_N.png");
    EXPECT_TRUE(shows("This building isn't finished yet.") && !shows("Guild shop"));
    shot("closed");
    EXPECT_EQ(view(), Index::guildView);
    touch("Public_Btn_FanHui_N.png");
    EXPECT_EQ(views(), std::vector{Index::mainView});
}

TEST_F(GuildTownTest, WhatMovesRestsAndPlaysByTurns) {
    openTown();
    std::map<std::string, const Skeleton*> figures;
    for (const StageItem& item : readStage()) {
        if (const auto* figure = dynamic_cast<const Skeleton*>(item.node.get()))
            figures[figure->animationName(0)] = figure;
    }
    // operator[] gives null for an animation that isn't playing, so this also makes sure that both
    // pointers can be used below.
    ASSERT_TRUE(figures["Hall2"] && figures["Mill"]) << "it begins with a rest, and what never rests plays on";
    std::vector<std::pair<std::string, int>> phases;  // and how many frames long
    // One minute of frames. The longest rest and the longest play last 9 and 4.8 seconds, so even
    // the slowest course has more than the five phases asked for.
    for (int i = 0; i < 60 * 60; ++i, frame()) {
        const std::string now = figures["Hall2"]->animationName(0);
        if (phases.empty() || phases.back().first != now) phases.push_back({now, 0});
        ++phases.back().second;
        ASSERT_EQ(figures["Mill"]->animationName(0), "Mill");
    }
    ASSERT_GT(phases.size(), 5u);
    // The last phase may be cut short by the end of the minute, so neither it nor the first is
    // measured.
    for (size_t i = 1; i + 1 < phases.size(); ++i) {
        const auto& [name, frames] = phases[i];
        // A round of rest takes one second and one of movement 1.6. A rest of 420 frames is thus
        // seven rounds, and a movement of 192 is two; three frames of rounding are allowed.
        const float unit = name == "Hall2" ? 60 : 1.6f * 60;
        const int count = static_cast<int>(std::lround(static_cast<float>(frames) / unit));
        EXPECT_NEAR(static_cast<float>(frames), static_cast<float>(count) * unit, 3) << name;
        EXPECT_TRUE(name == "Hall2" ? count >= 5 && count <= 9 : count >= 1 && count <= 3) << name << " " << count;
    }
}

TEST_F(GuildTownTest, ItsBoardShowsTheNotice) {
    openTown({1136, 640}, Leader);
    EXPECT_FALSE(shows("Notice:"));
    const auto expectOnBoard = [](const std::string& words) {
        const std::vector<StageItem> stage = readStage();
        const auto notice = std::find_if(stage.begin(), stage.end(), [&](const StageItem& item) {
            // Twelve bytes are enough to tell the notices apart, and in Chinese they are four
            // whole characters.
            return item.text.compare(0, 12, words, 0, 12) == 0;  // an endless one loses its end
        });
        ASSERT_NE(notice, stage.end()) << words;
        const Rect board = boxOf("Login_Cell_N.png"), caption = boxOf("Notice:"), box = notice->box;
        EXPECT_GE(box.x, caption.x + caption.width);
        EXPECT_LE(box.x + box.width, board.x + board.width);
        EXPECT_TRUE(box.y >= board.y && box.y + box.height <= board.y + board.height);
    };
    guilds().onGuildNotice_Req("Drill at eight");
    run(0.5f);
    expectOnBoard("Drill at eight");
    shot("1-short");

    allowText("%s%n");
    std::string wide, chinese, endless;
    // Neither text has a blank where a line could break, so the board has to cut or break them
    // elsewhere.
    for (int i = 0; i < 60; ++i) wide += "W", chinese += "军";
    for (int i = 0; i < 3000; ++i) endless += "far too long ";
    int number = 1;
    for (const std::string& notice :
         {std::string("All hands to the tower tonight, and bring your best tank too"), wide, chinese,
          std::string("<Label>&amp;</Label> %s%n \"100%\""), std::string("caf\xff\xc3 \x01 open"), endless}) {
        // Here the server changes the notice itself and tells the guild, whereas the first one
        // went out as the player's own request.
        guild().notice = notice;
        server::tellGuild(*server, world().begin()->first);
        run(0.5f);
        expectOnBoard(notice);
        shot(std::to_string(++number) + "-other");
    }
    // An empty notice must take away the caption too, not leave it standing alone.
    guild().notice.clear();
    server::tellGuild(*server, world().begin()->first);
    run(0.5f);
    EXPECT_FALSE(shows("Notice:"));
}

}  // namespace
