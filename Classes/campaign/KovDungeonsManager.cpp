#include "Classes/campaign/KovDungeonsManager.h"

#include "Classes/Network/Request.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/data/Bounded.h"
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
        if (!chest) break;
        for (const KovReward& reward : readRewards(info.rewards(index).rewards())) chest->rewards.push_back(reward);
    }
    for (const uint32_t index : info.fetchedrewardlist()) {
        if (KovChapterReward* chest = chapter.getRewardById(bounded(index))) chest->setbFetched(true);
    }
}

void KovDungeonsManager::onChapterUpdate(const CMD_CHAPTER_STC_CHAPTERLIST& message) {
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
        for (KovBattleField* const field : dungeon->difficulties) {
            field->setnMaxChallenge(dungeon->getnMaxChallenge());
            field->setnCurChallenge(dungeon->getnCurChallenge());
            field->setnDifficulty(++difficulty);
        }
    }
    notifications().post("MSG_Dungeon_DataUpdated");
}

// --- what the player does ---

void KovDungeonsManager::challenge(KovBattleField& field) {
    pCurField = &field;
    battle().setsBattleImage(field.getsBattleImage());

    CMD_CHAPTER_CTS_CHALLENGE message;
    message.set_chapterid(static_cast<uint32_t>(field.getpChapter() ? field.getpChapter()->getnId() : 0));
    message.set_battlefieldid(static_cast<uint32_t>(field.getnId()));
    request(this, message).answer<CMD_BATTLE_STC_STARTPVEBATTLE>().refusal<CMD_CHAPTER_STC_CHALLENGE>().send();
}
