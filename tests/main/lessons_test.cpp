// The tutorial, from the first battle to the last feature that opens.
#include "server/player/Lessons.h"

#include <set>

#include "server/State.h"
#include "server/machinery/Tables.h"
#include "server/player/Guides.h"
#include "tests/main/NewcomerTest.h"

using namespace RuvEntity;

namespace {

// Runs the whole tutorial three times: undisturbed, with a line that breaks around forced steps,
// and with the game started again before them. The base class walks from mark to mark and calls
// meet() before a press and hasPressed() after it, which is where the trouble comes in and the
// finished steps are noted. The test itself only brings about what the lessons wait for, such as
// fields, levels, items and a defeat, and finally compares the server's record with its list of
// lessons.
enum class Trouble { none, cutLine, restart };

// Trouble comes once before each forced step.
class LessonsTest : public NewcomerTest, public testing::WithParamInterface<Trouble> {
protected:
    bool meet(const Mark& mark) override {
        if (GetParam() == Trouble::none) return playScript("shot " + std::to_string(mark.step) + ".png"), false;
        // The first battle has its own test with a line that breaks.
        if (!mark.isForced || !player().wonFirstBattle || !troubled.insert(mark.step).second) return false;
        if (GetParam() == Trouble::cutLine) return run(10), reconnect(), true;  // a line must hold for a while
        pressStart();
        awaitScene(KovLayerIndex::mainScene);
        return true;
    }
    void hasPressed(const Mark& mark) override {
        done.insert(mark.step);
        // Breaks the line straight after the press, so its request may never arrive.
        if (GetParam() == Trouble::cutLine && mark.isForced && player().wonFirstBattle) reconnect();
    }

    void rise(int level) {
        levelUp(level);
        server::updateGuides(session(), player());
        learn();
    }

    void lose() {
        // The battle is written straight into the server's player, with no field chosen for it.
        player().battle.guid = "made up";
        player().battle.source = BST_Chapter;
        startBattle(pveStart(BST_Chapter, {{{kRifleman, kTough, kTough}}}));
        learn();
    }

    std::set<int> done, troubled;
};

TEST_P(LessonsTest, LeadANewcomerThroughTheWholeGame) {
    learn();
    // The ninth field, the next one open once the eight below are won.
    const std::vector<int> toFormation{kCampaign, kEnter, kFields[8], kFormation};
    while (player().passed.size() < 8 && !HasFailure()) fightNextField();
    server::Player& ada = player();

    for (server::Soldier& soldier : ada.soldiers) {
        if (soldier.id == kRifleman) soldier.worn = {1, 2, 3, 4, 5, 6};
    }
    for (const TableRow& item : server::table("Prop_ItemPrototype")) {
        if (item.i("Type") == 4) ada.bag[item.i("Id")] = 99;
    }
    // The worn items and the full bag were given to the server's player only; this brings them to
    // the client.
    reconnect();
    learn();
    server->bringsMonsters = true;
    run(100);
    learn();
    server->bringsMonsters = false;
    // One level at a time, so the lessons of each are learnt before the next ones come due.
    for (int level = ada.level + 1; level <= 20 && !HasFailure(); ++level) {
        rise(level);
        if (level == 7 || level == 9 || level == 15) go(toFormation);
    }
    fightNextField();
    go({kCampaign});
    lose();

    const Table& steps = server::table("Guide_StepConfig");
    // Guides may be left over at the end, but none that forces the player.
    for (const int step : ada.guides) EXPECT_FALSE(steps.find("ID", step).b("IsForce")) << step;
    std::set<int> missed;
    for (const server::Lesson& lesson : server::lessons()) {
        if (!ada.lessons.count(lesson.id)) missed.insert(lesson.id);
    }
    if (GetParam() == Trouble::cutLine) {  // which took along the requests of these presses: two draws and a sweep
        for (const char* step : {"133005002", "133017003"}) expectWarning(std::string("tutorial's step ") + step);
        missed.erase(16);  // unless chance gave him another sweep
        EXPECT_EQ(missed, std::set<int>{12});
    } else {
        EXPECT_EQ(missed, std::set<int>());
    }
    // Only the undisturbed run must have pressed every step, as trouble can make some of them fall
    // away.
    if (GetParam() != Trouble::none) return;
    for (const TableRow& step : steps) {
        const bool isOfBattle = step.i("ID") == 133001005;  // which reports it by itself
        EXPECT_TRUE(done.count(step.i("ID")) || isOfBattle) << step.i("ID");
    }
}

std::string nameOf(const testing::TestParamInfo<Trouble>& test) {
    // In the order of Trouble, whose value is the index here.
    const char* const names[] = {"NoTrouble", "ABreakingLine", "ManyStarts"};
    return names[static_cast<int>(test.param)];
}

INSTANTIATE_TEST_SUITE_P(With, LessonsTest, testing::Values(Trouble::none, Trouble::cutLine, Trouble::restart), nameOf);

}  // namespace
