/*
 * Reads a chapter's row of the table and answers how far the player has come in it. The row gives
 * a chest only its price in stars; its rewards and its fetched mark are filled in later from
 * outside. Stars, clearance and the level check are worked out anew at each call from the fields
 * and the commander, so there is no stored result to refresh.
 */
#include "Classes/campaign/KovChapter.h"

#include <algorithm>

#include "Classes/framework/data/JsonCell.h"
#include "Classes/framework/data/Table.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Log.h"

KovChapterTemplate::KovChapterTemplate(const TableRow& row)
    : nId(row.i("ID")),
      nType(static_cast<KovChapterType>(row.i("Type"))),
      sNumber(row.s("Number")),
      sName(row.s("Name")),
      sDesc(row.s("Desc")),
      nRequiredLevel(row.i("LevelLimit")),
      nRequiredChapterId(row.i("PreChapters")),
      sSceneImage(formatText("Image/Dungeons/Scene/%s.png", {row.s("SceneImage")})),
      sPortraitImage(formatText("Image/Dungeons/Portrait/%s.png", {row.s("PortraitImage")})),
      sBgImage(formatText("Image/Dungeons/Background/%s.png", {row.s("BackgroundImage")})),
      sPropImage(formatText("Image/Dungeons/Prop/%s.png", {row.s("PropImage")})) {
    const JsonCell config(row.s("ChapterRewardConfig"));
    if (config.error()) engine::logWarning("Parse ChapterRewardConfig %s error %s\n", sName.c_str(), config.error());
    // The order of the cell must be kept, as getRewardById finds a chest by its place.
    for (const JsonObject& chest : config.objects()) chests.emplace_back().setnRequiredStars(chest.i("Star"));
}

int KovChapter::getCurStars() const {
    int stars = 0;
    for (const KovBattleField* field : fields) {
        // Stars of an unrepeatable field count neither here nor in getMaxStars, so that the two
        // sums can be compared.
        if (field->getnType() == BFType::repeatable) stars += field->getnCurStars();
    }
    return stars;
}

int KovChapter::getMaxStars() const {
    int stars = 0;
    for (const KovBattleField* field : fields) {
        if (field->getnType() == BFType::repeatable) stars += field->getnMaxStars();
    }
    return stars;
}

bool KovChapter::isClear() const {
    // A chapter without fields counts as clear, as all_of is true for an empty range.
    return std::all_of(fields.begin(), fields.end(),
                       [](const KovBattleField* field) { return field->curStatus() == BFStatus::passed; });
}

bool KovChapter::isRequiredLevelReached() const {
    return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >= nRequiredLevel;
}

KovChapterReward* KovChapter::getRewardById(int index) {
    const auto place = static_cast<size_t>(index);
    return index >= 0 && place < chests.size() ? &chests[place] : nullptr;
}
