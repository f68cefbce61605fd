/*
 * Plays the game's side of a battle without simulating one. The start messages of the server are
 * caught in pve and pvp, and the test makes up the report and sends it over the game's own line. A
 * battle runs from challenge(), which answers its guid, to report() with that guid or to cancel(),
 * which names none. These three wait until the spinner is gone, so a test can compare states right
 * after them. refusalOf() wraps a request that must be turned down.
 */
#pragma once
#include "Classes/battle/KovBattleManager.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/Features.h"
#include "Classes/player/KovProtagonistManager.h"
#include "battle.pb.h"
#include "tests/support/ServerTest.h"

// A player whose battles don't take place: the test hears the starts, and writes the reports.
class ServerBattleTest : public ServerTest {
protected:
    using Report = RuvEntity::CMD_BATTLE_CTS_BATTLEEND;

    void SetUp() override {
        ServerTest::SetUp();
        features().levelUp = [](const LevelNews&) {};  // no scene has loaded its pictures
        comeIn();
    }
    void comeIn() {
        logIn();
        // With the battle manager silenced, a start message opens no battle. The formation news is
        // handed to it below nonetheless, because tests read the saved formation from there.
        stopListening(&battle());
        observe<RuvEntity::CMD_BATTLE_STC_FORMATION>(owner,
                                                     [](const auto& news) { battle().UpdateFromationData(news); });
        observe<RuvEntity::CMD_BATTLE_STC_STARTPVEBATTLE>(owner, [this](const auto& start) { pve = start; });
        observe<RuvEntity::CMD_BATTLE_STC_STARTPVPBATTLE>(owner, [this](const auto& start) { pvp = start; });
    }

    static KovBattleField& field(int id) { return *campaign().getBattleFieldById(id); }
    static KovProtagonistManager& game() { return *KovProtagonistManager::sharedInstance(); }
    // The last session in the list. With a second line open it need not be this player's.
    server::Session& session() { return server->sessions.back(); }

    // Answers the battle's guid, or none.
    std::string challenge(int id) {
        // Emptied first, so that a refused challenge answers an empty guid and not that of the
        // battle before.
        pve.Clear();
        refusals.clear();
        campaign().challenge(field(id));
        // Were the spinner not up at once, the wait below would end before the answer.
        EXPECT_TRUE(spinner);
        until([&] { return !spinner; });
        return pve.battleinfo().battleguid();
    }

    static Report reportOf(const std::string& guid, bool isWon, uint32_t stars) {
        Report report;
        report.set_battleguid(guid);
        report.set_result(isWon ? Report::AttackerWin : Report::AttackerLose);
        report.set_star(stars);
        return report;
    }
    void report(const std::string& guid, bool isWon, uint32_t stars) {
        // The outcome isn't judged here: a test that sends a wrong report compares possessions()
        // itself.
        request(owner, reportOf(guid, isWon, stars)).answer<RuvEntity::CMD_BATTLE_STC_BATTLEENDRESPONSE>().send();
        until([&] { return !spinner; });
    }
    void win(int id, uint32_t stars = 3) { report(challenge(id), true, stars); }
    void cancel() {
        request(owner, RuvEntity::CMD_BATTLE_CTS_CANCLEBATTLE())
            .answer<RuvEntity::CMD_BATTLE_STC_CANCLEBATTLE>()
            .send();
        until([&] { return !spinner; });
    }

    // What the player is told of a request that must change nothing.
    int refusalOf(const std::function<void()>& ask) {
        const std::string before = possessions();
        refusals.clear();
        ask();
        until([&] { return !spinner; });
        EXPECT_EQ(possessions(), before);
        // No refusal and several refusals both give -1, so an expected code also proves that it
        // was told exactly once.
        return refusals.size() == 1 ? refusals[0] : -1;
    }
    // Takes the id of a field, and demands that no battle was opened either.
    int refusalOf(int field) {
        return refusalOf([&] { EXPECT_EQ(challenge(field), ""); });
    }

    RuvEntity::CMD_BATTLE_STC_STARTPVEBATTLE pve;
    RuvEntity::CMD_BATTLE_STC_STARTPVPBATTLE pvp;
};
