/*
 * Keeps the player's progress in step with the server and sends off what he asks for. Messages are
 * matched by id to the chapters, fields and dungeons of the campaign, whose counters they
 * overwrite, and a notification then lets the screens redraw. Requests go the other way, for a
 * fight, a chest, more tries or a sweep. No counter is changed ahead of the answer: the handlers
 * of the replies write what the server reports.
 */
#include "Classes/campaign/KovDungeonsManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/battle/FormationStore.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "battle.pb.h"
#include "chapter.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

// --- what the server tells ---

void KovDungeonsManager::init() {
    observe<CMD_CHAPTER_STC_CHAPTERLIST>(this, [this](const auto& message) { onChapterUpdate(message); });
    observe<CMD_CHAPTER_STC_BATTLEFIELD>(this, [this](const auto& message) { onBFUpdate(message); });
    observe<CMD_DUPRES_STC_BASEINFO>(this, [this](const auto& message) { onDungeonUpdate(message); });
    load();
}

void KovDungeonsManager::merge(const BattleField& news) {
    const int id = bounded(news.id());
    KovBattleField* const field = getBattleFieldById(id);
    if (!field) return logWarning("BattleField %d not exist!!!", id);
    // The cast checks nothing, so a change in the order of BFStatus would silently give fields a
    // wrong status.
    field->setnStatus(static_cast<BFStatus>(news.status()));
    field->setnCurStars(bounded(news.star()));
    field->setnCurChallenge(bounded(news.challengetimes()));
    field->setnEliteBuyTimes(bounded(news.buytimes()));
    logInfo("Update BattleField %s: %d %d %d %d", field->getsName().c_str(),
            field->getpChapter() ? field->getpChapter()->getnId() : 0, news.status(), field->getnCurStars(),
            field->getnCurChallenge());
}

static void fillChests(KovChapter& chapter, const ChapterInfo& info) {
    for (int index = 0; index < info.rewards_size(); ++index) {
        KovChapterReward* const chest = chapter.getRewardById(index);
        // The places only rise, so after the first one that the chapter lacks no later one can
        // fit.
        if (!chest) break;
        for (const KovReward& reward : readRewards(info.rewards(index).rewards())) chest->rewards.push_back(reward);
    }
    for (const uint32_t index : info.fetchedrewardlist()) {
        if (KovChapterReward* chest = chapter.getRewardById(bounded(index))) chest->setbFetched(true);
    }
}

void KovDungeonsManager::onChapterUpdate(const CMD_CHAPTER_STC_CHAPTERLIST& message) {
    // A message that isn't an update brings the rewards afresh. As fillChests appends, a second
    // full list would otherwise put the rewards into each chest twice.
    if (!message.isupdate()) {
        for (auto& [id, chapter] : chapters_) {
            for (KovChapterReward& chest : chapter.chests) chest.resetReward();
        }
    }
    for (const ChapterInfo& info : message.chapters()) {
        KovChapter* const chapter = getChapterById(bounded(info.id()));
        if (!chapter) {
            logWarning("Chapter %d not exist!!!", bounded(info.id()));
            continue;
        }
        for (const BattleField& field : info.battlefields()) merge(field);
        fillChests(*chapter, info);
    }
    notifications().post("MSG_Chapter_DataUpdated");
}

void KovDungeonsManager::onBFUpdate(const CMD_CHAPTER_STC_BATTLEFIELD& message) {
    for (const BattleField& field : message.battlefields()) merge(field);
    notifications().post("MSG_Chapter_DataUpdated");
}

void KovDungeonsManager::onDungeonUpdate(const CMD_DUPRES_STC_BASEINFO& message) {
    constexpr int kOpen = 1;
    for (const DuplicateResInfo& info : message.duplicates()) {
        KovDungeon* const dungeon = getDungeonById(info.id());
        if (!dungeon) {
            logWarning("Dungeon %d not exist!!!", info.id());
            continue;
        }
        dungeon->setnCurChallenge(info.curcount());
        dungeon->setbOpen(info.status() == kOpen);
        logInfo("Update Dungeon %s: %d %d", dungeon->getsName().c_str(), info.curcount(), dungeon->getbOpen());
        int difficulty = 0;
        // Tries are counted for the dungeon as a whole, so each difficulty gets a copy: with 3 a
        // day and 1 used, triesLeft() gives 2 on every field. The number, from 1, is the one that
        // dungeonChallenge sends.
        for (KovBattleField* const field : dungeon->difficulties) {
            field->setnMaxChallenge(dungeon->getnMaxChallenge());
            field->setnCurChallenge(dungeon->getnCurChallenge());
            field->setnDifficulty(++difficulty);
        }
    }
    notifications().post("MSG_Dungeon_DataUpdated");
}

// --- where the player is sent ---

void KovDungeonsManager::resetSelected_V2(const KovChapter& chapter) {
    const auto placeIn = [&](KovChapterType type) {
        // nIndex counts from 1, a selection from 0.
        if (type == chapter.getnType()) return chapter.getnIndex() - 1;
        const std::vector<KovChapter*>& list = chaptersOf(type);
        const auto unclear = std::find_if_not(list.begin(), list.end(), std::mem_fn(&KovChapter::isClear));
        // When all are clear the last one is taken: of 4 chapters, 4 - 1 = 3. An empty list gives
        // 0 - 1 = -1, which stands for no choice.
        return static_cast<int>(unclear - list.begin()) - (unclear == list.end() ? 1 : 0);
    };
    sentTo_ = {chapter.getnType(), placeIn(KovChapterType::normal), placeIn(KovChapterType::elite)};
}

// --- what the player does ---

template <class Message>
static Message about(const KovBattleField& field) {
    Message message;
    // A field outside a chapter goes out with chapter id 0.
    message.set_chapterid(static_cast<uint32_t>(field.getpChapter() ? field.getpChapter()->getnId() : 0));
    message.set_battlefieldid(static_cast<uint32_t>(field.getnId()));
    return message;
}

// It names the saved formation once more, without the commander.
static CMD_DUPRES_CTS_CHALLENGE dungeonChallenge(const KovBattleField& field) {
    CMD_DUPRES_CTS_CHALLENGE message;
    // The field must belong to a dungeon, as the pointer isn't checked here; challenge() does that
    // before it calls.
    message.set_duplicateid(field.getpDungeon()->getnId());
    message.set_difficultylevel(field.getnDifficulty());
    const Lineup lineup = generalFormation()->read();
    for (const std::string& guid : lineup.soldiers()) message.add_soldiers(guid);
    for (const int id : skillTemplates(lineup.skills)) message.add_skills(id);
    return message;
}

// The spinner stays until the battle starts, so that no second tap comes in between.
void KovDungeonsManager::challenge(KovBattleField& field) {
    using Start = CMD_BATTLE_STC_STARTPVEBATTLE;
    // This is noted before the answer is known, so a refused challenge leaves its field here too.
    pCurField = &field;
    // The picture has to be in place before the request goes out, since the answer starts the
    // battle without coming back to this method.
    battle().setsBattleImage(field.getsBattleImage());
    // Both kinds wait for the same start message, but each has a refusal message of its own. A
    // field with neither a chapter nor a dungeon sends nothing.
    if (field.getpChapter())
        request(this, about<CMD_CHAPTER_CTS_CHALLENGE>(field))
            .answer<Start>()
            .refusal<CMD_CHAPTER_STC_CHALLENGE>()
            .send();
    else if (field.getpDungeon())
        request(this, dungeonChallenge(field)).answer<Start>().refusal<CMD_DUPRES_STC_CHALLENGE>().send();
}

void KovDungeonsManager::fetchReward(int chapterId, int rewardIndex) {
    CMD_CHAPTER_CTS_FETCHREWARD message;
    message.set_chapterid(static_cast<uint32_t>(chapterId));
    message.set_rewardindex(static_cast<uint32_t>(rewardIndex));
    request(this, message)
        .answer<CMD_CHAPTER_STC_FETCHREWARDRESPONSE>(
            [this](const auto& reply) { onFetchResponse(reply); },
            [](int result, const auto&) { return logInfo("Fetch Reward Err %x!!!", result), true; })
        .send();
}

void KovDungeonsManager::onFetchResponse(const CMD_CHAPTER_STC_FETCHREWARDRESPONSE& reply) {
    // The reply names the chest itself, so nothing about the request has to be remembered in
    // between.
    const int chapterId = bounded(reply.chapterid()), index = bounded(reply.rewardindex());
    KovChapter* const chapter = getChapterById(chapterId);
    KovChapterReward* const chest = chapter ? chapter->getRewardById(index) : nullptr;
    if (!chest) return logWarning("Fetch Reward Err %d, %d!!!", chapterId, index);
    // The mark comes before the notification, so that a screen that redraws on it finds the chest
    // opened already. The rewards shown are those that fillChests has stored; the reply is read
    // only for the chapter and the place.
    chest->setbFetched(true);
    features().rewards(chest->rewards, text("Dung_Format_11"));
    notifications().post("MSG_Chapter_DataUpdated");
}

void KovDungeonsManager::buyEliteChallengeTimes(int fieldId) {
    CMD_CHAPTER_CTS_BUYCHALLENGETIMES message;
    message.set_battlefieldid(static_cast<uint32_t>(fieldId));
    request(this, message)
        .answer<CMD_CHPATER_STC_BUYCHALLENGETIMES>([this](const auto& reply) { onBuyEliteReuslt(reply); })
        .send();
}

void KovDungeonsManager::onBuyEliteReuslt(const CMD_CHPATER_STC_BUYCHALLENGETIMES& reply) {
    if (KovBattleField* const field = getBattleFieldById(bounded(reply.battlefieldid()))) {
        // These are the server's totals and replace ours; adding to the old numbers would count
        // tries twice.
        field->setnCurChallenge(bounded(reply.challengetimes()));
        field->setnEliteBuyTimes(bounded(reply.buytimes()));
    }
    notifications().post("MSG_Dungeon_DataUpdated");
}

void KovDungeonsManager::sweep(const KovBattleField& field, SweepType type, SweepCost cost, WantedItem wanted) {
    auto message = about<CMD_CHAPTER_CTS_SWEEP>(field);
    message.set_type(static_cast<uint32_t>(type));
    message.set_costtype(static_cast<uint32_t>(cost));
    // The reply comes after this call has ended, so the lambda holds its own copy of wanted; a
    // reference would dangle by then.
    const auto onSweepResult = [wanted](const auto& reply) { features().sweepResult(reply, wanted); };
    request(this, message).answer<CMD_CHPATER_STC_SWEEP>(onSweepResult).send();
}
