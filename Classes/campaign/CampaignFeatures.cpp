/*
 * Enters the campaign's loading step, screens and look-ups in the table that features() returns.
 * Screens are entered as functions that create or open them, and questions about a field are
 * answered with a FieldFacts filled from its record. The functions run when somebody calls them,
 * so they ask campaign() at that time and not while they are entered here.
 */
#include "Classes/campaign/CampaignFeatures.h"

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/dungeons/KovDungeonLayer.h"
#include "Classes/campaign/formation/KovArmsSubLayer.h"
#include "Classes/campaign/formation/KovEmBattleLayer.h"
#include "Classes/campaign/formation/KovSiSkillSubLayer.h"
#include "Classes/campaign/map/KovBattleFieldLayer.h"
#include "Classes/campaign/map/KovMainChapterLayer.h"
#include "Classes/campaign/map/KovSweepLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/main/KovMainButtonId.h"

static std::optional<FieldFacts> factsOf(const KovBattleField* field) {
    // No field, as for an unknown id, gives an empty answer and not a FieldFacts of default
    // values.
    if (!field) return std::nullopt;
    FieldFacts facts;
    facts.name = field->getsName();
    // Chapters in the lists count from 1, so 0 stands for a field outside them, such as a
    // dungeon's.
    facts.chapterIndex = field->getpChapter() ? field->getpChapter()->getnIndex() : 0;
    facts.music = field->getnBGMusicId();
    facts.stories.assign(field->stories.begin(), field->stories.end());
    facts.isRepeatable = field->getnType() == BFType::repeatable;
    // curStatus also counts a field as available once the one it requires is passed. A field that
    // is still closed is neither a first clear nor passed.
    facts.isFirstClear = field->curStatus() == BFStatus::available;
    facts.isPassed = field->curStatus() == BFStatus::passed;
    facts.stars = field->getnCurStars();
    facts.triesUsed = field->getnCurChallenge();
    facts.maxTries = field->getnMaxChallenge();
    if (const KovBFDrop* drop = field->getpDrop()) {
        facts.commanderExp = drop->getnCharacterExp();
        facts.soldierExp = drop->getnSoldierExp();
        facts.firstSoldierExp = drop->getnSoldierExp_First();
    }
    return facts;
}

// One template serves both pickers; it needs a Picker whose create takes the mode and the store.
// The pointer is moved on, so store must not be used after the call.
template <class Picker>
static void openPicker(BattleType_Formation mode, std::shared_ptr<FormationStore> store) {
    scenes().pushPopupLayer(Picker::create(mode, std::move(store)), KovAnimationType::slideRight);
}

void addCampaignFeatures() {
    features().loadingSteps["KovDungeonsManager"] = [] { campaign().init(); };
    features().hub[KovMainButtonId::chapters].create = KovMainChapterLayer::create;
    features().battleFieldMap = openBattleFieldMap;
    features().hub[KovMainButtonId::supplyDungeon].create = [] {
        return KovDungeonLayer::create(DungeonType::resource);
    };
    features().hub[KovMainButtonId::trainingDungeon].create = [] {
        return KovDungeonLayer::create(DungeonType::challenge);
    };
    features().sweepResult = [](const RuvEntity::CMD_CHPATER_STC_SWEEP& result, WantedItem wanted) {
        scenes().pushPopupLayer(KovSweepLayer::create(result, wanted), KovAnimationType::grow);
    };
    features().formation = KovEmBattleLayer::open;
    features().soldierPicker = openPicker<KovArmsSubLayer>;
    features().skillPicker = openPicker<KovSiSkillSubLayer>;
    features().currentField = [] { return factsOf(campaign().getpCurField()); };
    features().fieldById = [](int id) { return factsOf(campaign().getBattleFieldById(id)); };
    features().storyLine = [](int id) { return campaign().getStoryDataById(id); };
    features().storyVoice = KovDungeonsManager::getSoundId;
}
