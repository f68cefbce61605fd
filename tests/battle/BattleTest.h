#pragma once
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "battle.pb.h"
#include "tests/support/CityTest.h"

// A player in the city who is drawn into battles: by a start message with rivals that the test has made up, or by a
// real challenge. Each start enters the city if need be, and ends with the doors open on the field.
class BattleTest : public CityTest {
protected:
    static constexpr int kBoy = 1000, kTough = 10'000'000;

    // Unless told otherwise a harmless one, who falls at the first hit.
    struct Rival {
        int kind = kRifleman;
        int hp = 1, attack = 0;
        std::vector<int> drops{};
        int maxHp = 0;  // the same as `hp` unless given
    };
    using Wave = std::vector<Rival>;
    using Report = RuvEntity::CMD_BATTLE_CTS_BATTLEEND;

    static RuvEntity::CMD_BATTLE_STC_STARTPVEBATTLE pveStart(RuvEntity::BattleSourceType source,
                                                             const std::vector<Wave>& waves, int coins = 0);
    static RuvEntity::CMD_BATTLE_STC_STARTPVPBATTLE pvpStart(RuvEntity::BattleSourceType source, const Rival& commander,
                                                             const Wave& soldiers, const std::vector<int>& skills = {});
    template <class Start>
    void startBattle(const Start& message) {
        getReady();
        session().push(message);
        awaitScene(KovLayerIndex::battleScene);
    }
    void challenge(int fieldId);
    void getReady();  // in the city, with the campaign's formation for the tower too, unless that has one

    void awaitFight();                      // taps through the talks before it
    void awaitResult(float seconds = 300);  // likewise, until the report is answered
    bool tapTalk();                         // if one shows

    std::vector<Report> reports() const;  // that have reached the server
    static KovCommanderUnit& commander() { return *battle().getpCommanderUnit(); }
};
