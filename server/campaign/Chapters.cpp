// The campaign's chapters: their fights, sweeps and chests, and more tries for gold.
#include "server/campaign/Chapters.h"

#include <algorithm>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/JsonCell.h"
#include "Classes/framework/data/Lookup.h"
#include "server/State.h"
#include "server/campaign/Fields.h"
#include "server/economy/Events.h"
#include "server/economy/Shops.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"

using namespace RuvEntity;

namespace server {

static TableRow chapterOf(int id) { return table("Chapter_Config").find("ID", id); }
static std::vector<int> fieldsOf(const TableRow& chapter) { return chapter.numbers("BattleFieldIDs", ','); }

// The first chapter that lists the field wins. If none does, the row for id 0 comes back, and
// restoreTries() takes an empty one as "no such field".
static TableRow chapterWith(int field) {
    for (const TableRow& chapter : table("Chapter_Config")) {
        const std::vector<int> ids = fieldsOf(chapter);
        if (std::count(ids.begin(), ids.end(), field)) return chapter;
    }
    return chapterOf(0);
}

static bool isElite(const TableRow& chapter) {
    constexpr int kElite = 1;
    return chapter.i("Type") == kElite;
}

static int staminaIn(const TableRow& chapter) {
    return setting(isElite(chapter) ? "ChapterSeniorUseStamina" : "ChapterNormalUseStamina");
}

static void countWins(Session& session, Player& player, int field, int wins) {
    countDeed(session, player, isElite(chapterWith(field)) ? Deed::eliteWin : Deed::normalWin, wins, field);
}

static bool isReached(const Player& player, const TableRow& field) {
    const int before = field.i("PreBattleFields");
    // A field whose PreBattleFields names no field of the table has nothing before it and is open
    // from the start.
    return !fieldOf(before) || player.passed.count(before);
}

// Nothing where there is no limit.
static std::optional<int> triesLeft(const Player& player, int field) {
    const int most = fieldOf(field).i("MaxChallenge");
    if (most <= 0) return std::nullopt;
    // A field without an entry has used no tries. With a limit of 5 and 2 used, 3 are left; using
    // more than the limit still gives 0, which differs from the empty value for no limit.
    return std::max(0, most - lookUp(player.passed, field, {}).tries);
}

static void useTries(Player& player, int field, int count) {
    // Without a limit nothing is counted, since the minimum is then 0. The brackets add a missing
    // entry, and an entry in `passed` means that the field is won, so call this only for fields
    // that have one.
    player.passed[field].tries += std::min(count, triesLeft(player, field).value_or(0));
}

// --- what the game is told ---

static BattleField stateOf(const Player& player, int id) {
    const TableRow field = fieldOf(id);
    BattleField state;
    state.set_id(static_cast<uint32_t>(id));
    state.set_type(field.i("Type") == BattleField::Unrepeatable ? BattleField::Unrepeatable : BattleField::Repeatable);
    state.set_status(isReached(player, field) ? BattleField::Avaliable : BattleField::NotAvaliable);
    // An entry in `passed` overrides what isReached() said, and without one the stars and counts
    // keep their defaults.
    if (const PassedField* passed = lookUp(player.passed, id)) {
        state.set_status(BattleField::Passed);
        state.set_star(static_cast<uint32_t>(passed->stars));
        state.set_challengetimes(static_cast<uint32_t>(passed->tries));
        state.set_buytimes(static_cast<uint32_t>(passed->purchases));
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
        // A place is the chest's position in ChapterRewardConfig, the order in which the rewards
        // were added just above. openChest() stores the same number.
        for (const int place : lookUp(player.chests, chapter.i("ID"), {}))
            info.add_fetchedrewardlist(static_cast<uint32_t>(place));
    }
    return list;
}

static CMD_CHAPTER_STC_BATTLEFIELD fieldAndNext(const Player& player, int id) {
    CMD_CHAPTER_STC_BATTLEFIELD news;
    *news.add_battlefields() = stateOf(player, id);
    // A win may have opened the fields that name this one as their PreBattleFields, so their new
    // status goes out in the same message.
    for (const TableRow& field : table("BattleField_Config")) {
        if (field.i("PreBattleFields") == id) *news.add_battlefields() = stateOf(player, field.i("ID"));
    }
    return news;
}

// --- a battle ---

static ErrorCode obstacleTo(Player& player, int chapterId, int fieldId) {
    // Challenges and sweeps share these checks. The first obstacle found is the answer, and
    // nothing is taken from the player here.
    const TableRow chapter = chapterOf(chapterId), field = fieldOf(fieldId);
    if (!chapter) return Chapter_NoChapter;
    // The field must belong to the chapter that was named, because the chapter's level limit,
    // stamina and predecessor are read from that row.
    if (!field || chapterWith(fieldId).i("ID") != chapterId) return Chapter_NoBattleField;
    for (const int id : fieldsOf(chapterOf(chapter.i("PreChapters")))) {
        if (!player.passed.count(id)) return Chapter_PreChapterNotPassed;
    }
    if (!isReached(player, field)) return Chapter_PreBattleFieldNotPassed;
    if (player.level < std::max(chapter.i("LevelLimit"), field.i("LevelLimit"))) return Character_LevelLimited;
    // A field of this type closes with its first win, whatever its tries say.
    if (field.i("Type") == BattleField::Unrepeatable && player.passed.count(fieldId)) return Chapter_ChallengeTimeLimit;
    // An empty optional doesn't equal 0, so a field without a limit gets past this line.
    if (triesLeft(player, fieldId) == 0) return Chapter_ChallengeTimeLimit;
    // The stamina is merely looked for. A fight takes it when it is won, in settleChapter(), and a
    // sweep takes it at once.
    return shortageOf(player, {{Stamina, staminaIn(chapter)}});
}

static Encounter encounterFor(const Player& player, int field) {
    const ActivityType event =
        isElite(chapterWith(field)) ? ActivityType_MultiReward_SeniorChapter : ActivityType_MultiReward_NormalChapter;
    // Each call rolls anew, and an event that runs today doubles the dollars and the count of each
    // item. A sweep calls this once for each of its fights.
    Encounter encounter = encounterOn(field);
    encounter.spoils = withDoubleDrop(player, event, encounter.spoils);
    return encounter;
}

static void challenge(Session& session, Player& player, const CMD_CHAPTER_CTS_CHALLENGE& request) {
    const int field = bounded(request.battlefieldid());
    if (const ErrorCode obstacle = obstacleTo(player, bounded(request.chapterid()), field))
        return session.reply(obstacle);
    openPveBattle(session, player, BST_Chapter, encounterFor(player, field));
}

void settleChapter(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome) {
    if (!outcome.isWon) return;
    // This has to be read before the next line, where the brackets create the entry that marks the
    // field as passed.
    const bool isFirstWin = !player.passed.count(battle.subject);
    int& stars = player.passed[battle.subject].stars;
    // The best result stays: 2 stars after an earlier 3 leave 3. What the outcome claims is cut to
    // the field's MaxStar, so 3 count as 1 where 1 is the most.
    stars = std::max(stars, std::min(outcome.stars, fieldOf(battle.subject).i("MaxStar")));
    // The try is counted before the push, so that the game hears of the new count.
    useTries(player, battle.subject, 1);
    session.push(fieldAndNext(player, battle.subject));
    payAndLearn(session, player, battle, staminaIn(chapterWith(battle.subject)), isFirstWin);
    countWins(session, player, battle.subject, 1);
}

// --- a sweep ---

// Worth that much experience at least: the thickest that the player may use come first.
static Goods manualsFor(const Player& player, int64_t experience) {
    // The map runs from the greatest worth down, so its last entry is the thinnest manual. Of two
    // items with the same worth, the first in the table is kept.
    std::map<int, int, std::greater<>> manuals;  // by their worth
    for (const TableRow& item : table("Prop_ItemPrototype")) {
        const int worth = experienceIn(item);
        if (worth > 0 && item.i("Level") <= player.level) manuals.emplace(worth, item.i("Id"));
    }
    Goods goods;
    for (const auto& [worth, item] : manuals) {
        const bool isThinnest = worth == manuals.rbegin()->first;
        // Division rounds down for all but the thinnest, which rounds up to cover the rest. With
        // worths of 1000 and 100, an experience of 2350 gives 2 thick ones, leaving 350, and then
        // (350 + 99) / 100 = 4 thin ones: 2400 in all. An experience of 0 gives none.
        const int64_t count = (experience + (isThinnest ? worth - 1 : 0)) / worth;
        if (count > 0) goods.push_back({Item, count, item});
        experience -= count * worth;
    }
    return goods;
}

static ErrorCode sweepInto(CMD_CHPATER_STC_SWEEP& reply, Session& session, Player& player,
                           const CMD_CHAPTER_CTS_SWEEP& request) {
    constexpr int kFullStars = 3;
    const int chapter = bounded(request.chapterid()), field = bounded(request.battlefieldid());
    // Both values are flags, 0 or 1, and anything greater is refused before it can be read as one
    // of them.
    if (request.type() > 1 || request.costtype() > 1) return Fail;
    const bool isSeries = request.type() == 1, isForGold = request.costtype() == 1;
    if (const ErrorCode obstacle = obstacleTo(player, chapter, field)) return obstacle;
    if (lookUp(player.passed, field, {}).stars < kFullStars) return Chapter_NotEnoughStar;
    const int vipLevel = vip(player).viplevel();
    if (isSeries && vipLevel < setting("ChapterSweepVipLevel")) return Character_VipLevelLimited;
    if (isForGold && vipLevel < setting("ChapterSweepGoldVip")) return Character_VipLevelLimited;

    // A series uses up all the tries that are left, or runs ChapterSweepCount fights where there
    // is no limit. It can't come to 0 through the tries, as obstacleTo() has turned that case
    // away.
    const int fights = isSeries ? triesLeft(player, field).value_or(setting("ChapterSweepCount")) : 1;
    // obstacleTo() looked for the stamina of one fight, whereas this asks for all of them: 5
    // fights at 6 stamina cost 30. The other half of the price is gold or sweep items, also by the
    // number of fights.
    const Goods price = {{Stamina, int64_t{fights} * staminaIn(chapterOf(chapter))},
                         isForGold ? Good{Gold, int64_t{fights} * setting("ChapterSweepGold")}
                                   : Good{Item, fights, setting("ChapterSweepItem")}};
    // Paying is the last step that can fail. Up to here neither the player's tries nor the reply
    // have been touched, so a refusal leaves both as they were.
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;
    useTries(player, field, fights);
    player.battle = {};  // an open fight is paid at its end, with the stamina and the try that may just have gone
    session.push(fieldAndNext(player, field));

    const TableRow drop = dropOf(field);
    const auto soldiers = static_cast<int64_t>(player.formation.soldiers.size());
    // Swept soldiers aren't trained directly; their experience comes as manuals. 5 soldiers, 10
    // fights and a SoldierExp of 20 make 1000. The product starts from a 64-bit number, so it is
    // computed in 64 bits.
    Goods gain = manualsFor(player, soldiers * fights * drop.i("SoldierExp"));
    addTo(*reply.mutable_extrarewards(), gain);
    for (int fight = 0; fight < fights; ++fight) {
        const Spoils spoils = encounterFor(player, field).spoils;
        ChapterReward& told = *reply.add_reward();
        told.set_exp(static_cast<uint32_t>(drop.i("CharacterExp")));
        told.set_coin(static_cast<uint32_t>(spoils.dollars));
        gain.push_back({CharacterExp, told.exp()});
        for (const Good& good : goodsOf(spoils)) {
            gain.push_back(good);
            // The dollars are already told as coins, so the list of items leaves them out, while
            // `gain` takes both.
            if (good.type == Item) addTo(*told.mutable_itemrewards(), {good});
        }
    }
    give(session, player, gain);
    countWins(session, player, field, fights);
    mayBringTrader(session, player, Occasion::wonBattle);
    return Success;
}

static CMD_CHPATER_STC_SWEEP sweep(Session& session, Player& player, const CMD_CHAPTER_CTS_SWEEP& request) {
    CMD_CHPATER_STC_SWEEP reply;
    reply.set_battlefieldid(request.battlefieldid());
    reply.set_returncode(sweepInto(reply, session, player, request));
    return reply;
}

// --- more tries ---

static ErrorCode restoreTries(Session& session, Player& player, int field) {
    if (!chapterWith(field)) return Chapter_NoBattleField;
    // An empty optional differs from 0, so a field without a limit is refused here too, as is one
    // that still has tries.
    if (triesLeft(player, field) != 0) return Fail;  // a new day may have come while he was being asked
    // The entry must exist: no tries are left only where the limit is above 0 and as many have
    // been used, and those are counted in it.
    PassedField& passed = player.passed.at(field);
    const TableRow allowance = table("Vip_LevelConfig").find("VipLevel", vip(player).viplevel());
    if (passed.purchases >= allowance.i("MaxBuyChapterTimes")) return Chapter_MaxBuyTimes;
    // The price goes by the number of the purchase about to be made: after 2 purchases, the row
    // with Times 3 applies.
    const int price = table("Chapter_BuyConfig").find("Times", passed.purchases + 1).i("Gold");
    if (const ErrorCode shortage = pay(session, player, {{Gold, price}})) return shortage;
    ++passed.purchases;
    passed.tries = 0;
    return Success;
}

static CMD_CHPATER_STC_BUYCHALLENGETIMES buyTries(Session& session, Player& player,
                                                  const CMD_CHAPTER_CTS_BUYCHALLENGETIMES& request) {
    const int field = bounded(request.battlefieldid());
    CMD_CHPATER_STC_BUYCHALLENGETIMES reply;
    reply.set_returncode(restoreTries(session, player, field));
    // Read after the purchase, so the reply carries the renewed counts, or the unchanged ones if
    // it was refused.
    const BattleField state = stateOf(player, field);
    reply.set_battlefieldid(request.battlefieldid());
    reply.set_challengetimes(state.challengetimes());
    reply.set_buytimes(state.buytimes());
    return reply;
}

// --- a chest ---

static ErrorCode openChest(Session& session, Player& player, int chapterId, int place) {
    const TableRow chapter = chapterOf(chapterId);
    if (!chapter) return Chapter_NoChapter;
    const JsonCell config(chapter.s("ChapterRewardConfig"));
    const std::vector<JsonObject> chests = config.objects();
    if (place >= static_cast<int>(chests.size())) return Chapter_NoSuchReward;
    const JsonObject& chest = chests[static_cast<size_t>(place)];
    int stars = 0;
    for (const int id : fieldsOf(chapter)) {
        // Fields that can be won just once don't count towards the chests.
        if (fieldOf(id).i("Type") == BattleField::Repeatable) stars += lookUp(player.passed, id, {}).stars;
    }
    if (stars < chest.i("Star")) return Chapter_NotEnoughStar;
    // Inserting both tests and marks the chest: a place that is already in the set makes it fail.
    // It comes after the check of the stars, since a refused request must not use the chest up.
    if (!player.chests[chapterId].insert(place).second) return Chapter_HasFetched;
    give(session, player, goodsOf(chest.objects("Reward")));
    return Success;
}

static CMD_CHAPTER_STC_FETCHREWARDRESPONSE fetch(Session& session, Player& player,
                                                 const CMD_CHAPTER_CTS_FETCHREWARD& request) {
    CMD_CHAPTER_STC_FETCHREWARDRESPONSE reply;
    reply.set_returncode(openChest(session, player, bounded(request.chapterid()), bounded(request.rewardindex())));
    reply.set_chapterid(request.chapterid());
    reply.set_rewardindex(request.rewardindex());
    return reply;
}

// Works backwards through the fields of the previous chapter and the field just before this one.
// Those that are passed already are skipped, along with whatever lies before them.
void advanceTo(Player& player, int field) {
    std::vector<int> before = fieldsOf(chapterOf(chapterWith(field).i("PreChapters")));
    before.push_back(fieldOf(field).i("PreBattleFields"));
    for (const int id : before) {
        if (!fieldOf(id) || player.passed.count(id)) continue;
        advanceTo(player, id);
        // This must follow the recursive call, which ends by erasing the entry of the very field
        // it was given.
        player.passed[id].stars = fieldOf(id).i("MaxStar");
    }
    player.passed.erase(field);
}

void addChapters(Handlers& handlers) {
    handlers.add(challenge);
    handlers.add(sweep);
    handlers.add(buyTries);
    handlers.add(fetch);
}

}  // namespace server
