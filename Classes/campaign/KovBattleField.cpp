/*
 * Reads a battlefield and its drop from rows of their tables, and works out whether the field is
 * open. Ids of drops, stories, items and enemies become pointers during construction, through the
 * campaign or the managers, so those records must be loaded before. The required field is kept as
 * an id until the campaign links it. Ids in lists that lead nowhere are skipped, so the lists hold
 * no null.
 */
#include "Classes/campaign/KovBattleField.h"

#include "Classes/campaign/Campaign.h"
#include "Classes/framework/data/JsonCell.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Log.h"

using namespace engine;

KovBFDrop::KovBFDrop(const TableRow& row)
    : nId(row.i("ID")),
      nCharacterExp(row.i("CharacterExp")),
      nSoldierExp(row.i("SoldierExp")),
      nSoldierExp_First(row.i("FirstPassSoldierExp")) {
    const JsonCell rewards(row.s("BossRewards"));
    if (const char* error = rewards.error()) logWarning("Parse BattleField Reward error %s\n", error);
    for (const JsonObject& reward : rewards.objects()) {
        if (const auto* prop = KovPropManager::sharedInstance()->getPropTemplateById(reward.i("ItemID")))
            props.push_back(prop);
    }
}

static std::vector<const KovStoryData*> linesOf(const std::vector<int>& ids, const Campaign& campaign) {
    std::vector<const KovStoryData*> lines;
    // A single 0 means that there are no lines; without this check it would be looked up like a
    // real id.
    if (ids == std::vector{0}) return lines;
    for (const int id : ids) {
        if (const KovStoryData* line = campaign.getStoryDataById(id))
            lines.push_back(line);
        else
            logWarning("剧情ID初始化错误 ID为 %d", id);
    }
    return lines;
}

KovBFTemplate::KovBFTemplate(const TableRow& row, const Campaign& campaign)
    : nId(row.i("ID")),
      nType(static_cast<BFType>(row.i("Type"))),
      nMaxStars(row.i("MaxStar")),
      nMaxChallenge(row.i("MaxChallenge")),
      nRequiredBFId(row.i("PreBattleFields")),
      nRequiredLevel(row.i("LevelLimit")),
      nVisibleLevel(row.i("VisibleLevel")),
      sName(row.s("Name")),
      sDesc(row.s("Desc")),
      sImage(row.s("Image")),
      nOffsetX(row.i("OffsetX")),
      nOffsetY(row.i("OffsetY")),
      pDrop(campaign.getBFDropById(row.i("RewardID"))),
      nBossId(row.i("BossID")) {
    const std::vector<std::string> imageAndMusic = row.list("GoImage");
    if (!imageAndMusic.empty()) sGoImage = imageAndMusic[0];
    if (imageAndMusic.size() > 1) nBGMusicId = std::atoi(imageAndMusic[1].c_str());
    for (size_t wave = 0; wave < stories.size(); ++wave) {
        // The columns count from 1: wave 0 reads StoryIds_1.
        stories[wave] = linesOf(row.numbers("StoryIds_" + std::to_string(wave + 1)), campaign);
    }
    readWaves(row);
}

void KovBFTemplate::readWaves(const TableRow& row) {
    for (const char* column : {"Wave_1", "Wave_2", "Wave_3"}) {
        // The first empty column ends the reading: with Wave_2 empty, Wave_3 isn't looked at.
        if (row.s(column).empty()) return;
        // Both lists get an entry for the wave even if one stays empty, so the same index means
        // the same wave in both.
        Enemies& sky = skyWaves.emplace_back();
        Enemies& ground = groundWaves.emplace_back();
        for (const int id : row.numbers(column, ',')) {
            const SolrBaseSoldier* const enemy = KovProtagonistManager::sharedInstance()->GetSoldierById(id);
            if (enemy && enemy->getnSpace() == UnitTemplate::kSky) sky.push_back(enemy);
            if (enemy && enemy->getnSpace() == UnitTemplate::kGround) ground.push_back(enemy);
        }
    }
}

KovBattleField::KovBattleField(const TableRow& row, const Campaign& campaign)
    : KovBFTemplate(row, campaign), sBattleImage(row.s("BattleImage")) {}

BFStatus KovBattleField::curStatus() const {
    // nStatus stays as it is stored; the opening is derived at the call, so passing the required
    // field opens this one without a write here. A field that requires none keeps its stored
    // status.
    const bool isNext = nStatus == BFStatus::notAvailable && pRequiredBF && pRequiredBF->nStatus == BFStatus::passed;
    return isNext ? BFStatus::available : nStatus;
}

bool KovBattleField::isRequiredLevelReached() const {
    return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >= nRequiredLevel;
}
