/*
 * Builds the start messages of made-up battles and takes the client through them, from the city to
 * the report. Both message builders turn Rival records into protobuf through one shared helper, so
 * rivals of either kind of battle have the same plain values. A start goes out after getReady,
 * which the starting methods call themselves. The waits tap through talks on their way, and
 * reports are read back from the frames recorded in requests.
 */
#include "tests/battle/BattleTest.h"

#include "Classes/battle/overlays/KovStoryTalkLayer.h"
#include "Classes/battle/overlays/KovTechTalkLayer.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "engine/input/Input.h"

using namespace engine;
using namespace RuvEntity;

// A template because Rival is a protected type of BattleTest: a free function can't name it, but
// can deduce it.
template <class Rival>
static void fill(BattleInfo& info, const Rival& rival, const std::string& guid) {
    info.set_guid(guid);
    info.set_prototypeid(rival.kind);
    info.set_level(1);
    info.set_quality(1);
    info.set_star(1);
    info.set_currenthp(rival.hp);
    // With hp 700 and maxHp 1000 a rival comes in wounded; with hp 1 and maxHp 0 he has 1 of 1.
    info.set_maxhp(rival.maxHp ? rival.maxHp : rival.hp);
    info.set_att(rival.attack);
    info.set_positionarea(0);
    info.set_armytype(0);
    info.set_priorityattack(0);
    info.set_df(0);
    info.set_crt(0);
    info.set_evd(0);
    info.set_hra(0);
    info.set_rhp(0);
    info.set_bdf(0);
    info.set_reg(0);
    info.set_leg(0);
    info.set_rbo(0);
}

CMD_BATTLE_STC_STARTPVEBATTLE BattleTest::pveStart(BattleSourceType source, const std::vector<Wave>& waves, int coins) {
    CMD_BATTLE_STC_STARTPVEBATTLE start;
    start.set_pbtype(source);
    start.mutable_battleinfo()->set_battleguid("made up");
    int count = 0;
    for (const Wave& wave : waves) {
        MonsterWave& monsters = *start.mutable_battleinfo()->add_battle_monsters();
        for (const Rival& rival : wave) {
            Monster& monster = *monsters.add_monsters();
            // The count runs on through the waves, so guids stay unique in the battle: two waves
            // of two give rival1 to rival4.
            fill(*monster.mutable_info(), rival, "rival" + std::to_string(++count));
            for (const int item : rival.drops) monster.add_rewarditemlist(item);
        }
    }
    Reward& reward = *start.add_rewards();
    reward.set_type(Coin);
    reward.set_itemid(0);
    reward.set_amount(coins);
    return start;
}

CMD_BATTLE_STC_STARTPVPBATTLE BattleTest::pvpStart(BattleSourceType source, const Rival& commander,
                                                   const Wave& soldiers, const std::vector<int>& skills) {
    CMD_BATTLE_STC_STARTPVPBATTLE start;
    start.set_pbtype(source);
    PVPBattleInfo& info = *start.mutable_battleinfo();
    info.set_battleguid("made up");
    info.set_enemycommandericon("Head_boy");
    info.set_enemycommandergender(1);
    info.set_enemycommandertype(LIFE_GROUND);
    fill(*info.mutable_enemycommander(), commander, "rival0");
    for (const Rival& rival : soldiers) {
        BattleInfo& soldier = *info.add_enemysoldiers();
        // The soldier is already in the list, so the first one is rival1 and rival0 remains the
        // commander's.
        fill(soldier, rival, "rival" + std::to_string(info.enemysoldiers_size()));
    }
    for (const int id : skills) info.add_enemyskilllist()->set_skillid(id);
    return start;
}

void BattleTest::getReady() {
    if (scenes().getCurrentSceneIndex() != KovLayerIndex::mainScene) enterCity();
    // One entry in either list is enough to leave all three alone, so a formation with wounds from
    // an earlier floor isn't overwritten.
    if (!battle().getvSelfLandDatas_pvp_tower().empty() || !battle().getvSelfSkyDatas_pvp_tower().empty()) return;
    battle().setvSelfLandDatas_pvp_tower(battle().getvSelfLandDatas());
    battle().setvSelfSkyDatas_pvp_tower(battle().getvSelfSkyDatas());
    battle().setvSelScienceSkills_pvp_tower(battle().getvSelScienceSkills());
}

void BattleTest::challenge(int fieldId) {
    getReady();
    KovDungeonsManager& campaign = *KovDungeonsManager::sharedInstance();
    campaign.challenge(*campaign.getBattleFieldById(fieldId));
    awaitScene(KovLayerIndex::battleScene);
}

bool BattleTest::tapTalk() {
    const KovBasePopupLayer* const top = scenes().getCurrentPopupLayer();
    if (!dynamic_cast<const KovStoryTalkLayer*>(top) && !dynamic_cast<const KovTechTalkLayer*>(top)) return false;
    run(0.4f);
    tap(director().frameSize().width / 2, director().frameSize().height / 2);
    return true;
}

void BattleTest::awaitFight() {
    // The talk is asked first: while one shows, the fight doesn't count as begun.
    until([this] { return !tapTalk() && battle().isFighting(); }, 20);
}

void BattleTest::awaitResult(float seconds) {
    // Call this before the battle's report goes out. One that is already counted here isn't new,
    // and the second wait would not be met by it.
    const size_t before = reports().size();
    until([this] { return !tapTalk() && scenes().isLayerExist(KovLayerIndex::battleResult); }, seconds);
    until([&] { return reports().size() > before; });
    run(0.5f);
}

std::vector<BattleTest::Report> BattleTest::reports() const {
    std::vector<Report> all;
    for (const Frame& frame : requests) {
        if (frame.code == BATTLE_CTS_END) all.emplace_back().ParseFromString(frame.body);
    }
    return all;
}
