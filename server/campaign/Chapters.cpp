// The campaign's chapters: which field may be challenged, and what a win there changes.
#include "server/campaign/Chapters.h"

#include <algorithm>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/JsonCell.h"
#include "Classes/framework/data/Lookup.h"
#include "server/State.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

static TableRow fieldOf(int id) { return table("BattleField_Config").find("ID", id); }
static TableRow chapterOf(int id) { return table("Chapter_Config").find("ID", id); }
static std::vector<int> fieldsOf(const TableRow& chapter) { return chapter.numbers("BattleFieldIDs", ','); }

static TableRow chapterWith(int field) {
    for (const TableRow& chapter : table("Chapter_Config")) {
        const std::vector<int> ids = fieldsOf(chapter);
        if (std::count(ids.begin(), ids.end(), field)) return chapter;
    }
    return chapterOf(0);
}

static int staminaIn(const TableRow& chapter) {
    constexpr int kElite = 1;
    return setting(chapter.i("Type") == kElite ? "ChapterSeniorUseStamina" : "ChapterNormalUseStamina");
}

static bool isReached(const Player& player, const TableRow& field) {
    const int before = field.i("PreBattleFields");
    return !fieldOf(before) || player.passed.count(before);
}

// --- what the game is told ---

static BattleField stateOf(const Player& player, int id) {
    const TableRow field = fieldOf(id);
    BattleField state;
    state.set_id(static_cast<uint32_t>(id));
    state.set_type(field.i("Type") == BattleField::Unrepeatable ? BattleField::Unrepeatable : BattleField::Repeatable);
    state.set_status(isReached(player, field) ? BattleField::Avaliable : BattleField::NotAvaliable);
    if (const PassedField* passed = lookUp(player.passed, id)) {
        state.set_status(BattleField::Passed);
        state.set_star(static_cast<uint32_t>(passed->stars));
        state.set_challengetimes(static_cast<uint32_t>(passed->tries));
    }
    return state;
}

CMD_CHAPTER_STC_CHAPTERLIST chapters(const Player& player) {
    CMD_CHAPTER_STC_CHAPTERLIST list;
    list.set_isupdate(false);
    for (const TableRow& chapter : table("Chapter_Config")) {
        ChapterInfo& info = *list.add_chapters();
        info.set_id(static_cast<uint32_t>(chapter.i("ID")));
        for (const int id : fieldsOf(chapter)) *info.add_battlefields() = stateOf(player, id);
        const JsonCell chests(chapter.s("ChapterRewardConfig"));
        for (const JsonObject& chest : chests.objects())
            addTo(*info.add_rewards()->mutable_rewards(), goodsOf(chest.objects("Reward")));
    }
    return list;
}

static CMD_CHAPTER_STC_BATTLEFIELD fieldAndNext(const Player& player, int id) {
    CMD_CHAPTER_STC_BATTLEFIELD news;
    *news.add_battlefields() = stateOf(player, id);
    for (const TableRow& field : table("BattleField_Config")) {
        if (field.i("PreBattleFields") == id) *news.add_battlefields() = stateOf(player, field.i("ID"));
    }
    return news;
}

// --- a battle ---

static ErrorCode obstacleTo(Player& player, int chapterId, int fieldId) {
    const TableRow chapter = chapterOf(chapterId), field = fieldOf(fieldId);
    if (!chapter) return Chapter_NoChapter;
    if (!field || chapterWith(fieldId).i("ID") != chapterId) return Chapter_NoBattleField;
    for (const int id : fieldsOf(chapterOf(chapter.i("PreChapters")))) {
        if (!player.passed.count(id)) return Chapter_PreChapterNotPassed;
    }
    if (!isReached(player, field)) return Chapter_PreBattleFieldNotPassed;
    if (player.level < std::max(chapter.i("LevelLimit"), field.i("LevelLimit"))) return Character_LevelLimited;
    const int mostTries = field.i("MaxChallenge");
    if (mostTries > 0 && lookUp(player.passed, fieldId, {}).tries >= mostTries) return Chapter_ChallengeTimeLimit;
    return shortageOf(player, {{Stamina, staminaIn(chapter)}});
}

static void challenge(Session& session, Player& player, const CMD_CHAPTER_CTS_CHALLENGE& request) {
    const int field = bounded(request.battlefieldid());
    if (const ErrorCode obstacle = obstacleTo(player, bounded(request.chapterid()), field))
        return session.reply(obstacle);
    openPveBattle(session, player, BST_Chapter, encounterOn(field));
}

// The soldiers come first: the result screen lets them rise as far as the commander's level allowed before the win.
static void giveExperience(Session& session, Player& player, const OpenBattle& battle, bool isFirstWin) {
    const TableRow reward = table("BattleField_Reward").find("ID", fieldOf(battle.subject).i("RewardID"));
    std::vector<Soldier> trained;
    for (const std::string& guid : battle.soldiers) {
        Soldier* const soldier = findSoldier(player, guid);
        if (!soldier) continue;
        train(player, *soldier, reward.i(isFirstWin ? "FirstPassSoldierExp" : "SoldierExp"));
        trained.push_back(*soldier);
    }
    sendSoldiers(session, trained, SoldierUpdate::changed);
    gainExperience(session, player, reward.i("CharacterExp"));
}

void settleChapter(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome) {
    if (!outcome.isWon) return;
    const TableRow field = fieldOf(battle.subject);
    const bool isFirstWin = !player.passed.count(battle.subject);
    PassedField& passed = player.passed[battle.subject];
    passed.stars = std::max(passed.stars, std::min(outcome.stars, field.i("MaxStar")));
    if (field.i("MaxChallenge") > 0) ++passed.tries;
    session.push(fieldAndNext(player, battle.subject));
    pay(session, player, {{Stamina, std::min(staminaIn(chapterWith(battle.subject)), player.stamina.points)}});
    giveExperience(session, player, battle, isFirstWin);
}

void advanceTo(Player& player, int field) {
    std::vector<int> before = fieldsOf(chapterOf(chapterWith(field).i("PreChapters")));
    before.push_back(fieldOf(field).i("PreBattleFields"));
    for (const int id : before) {
        if (!fieldOf(id) || player.passed.count(id)) continue;
        advanceTo(player, id);
        player.passed[id].stars = fieldOf(id).i("MaxStar");
    }
    player.passed.erase(field);
}

void addChapters(Handlers& handlers) { handlers.add(challenge); }

}  // namespace server
