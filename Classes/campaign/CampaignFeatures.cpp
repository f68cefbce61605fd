#include "Classes/campaign/CampaignFeatures.h"

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/Features.h"

static KovDungeonsManager& campaign() { return *KovDungeonsManager::sharedInstance(); }

static std::optional<FieldFacts> factsOf(const KovBattleField* field) {
    if (!field) return std::nullopt;
    FieldFacts facts;
    facts.name = field->getsName();
    facts.chapterIndex = field->getpChapter() ? field->getpChapter()->getnIndex() : 0;
    facts.music = field->getnBGMusicId();
    facts.stories.assign(field->stories.begin(), field->stories.end());
    facts.isRepeatable = field->getnType() == BFType::repeatable;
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

void addCampaignFeatures() {
    features().loadingSteps["KovDungeonsManager"] = [] { campaign().init(); };
    features().currentField = [] { return factsOf(campaign().getpCurField()); };
    features().fieldById = [](int id) { return factsOf(campaign().getBattleFieldById(id)); };
    features().storyLine = [](int id) { return campaign().getStoryDataById(id); };
    features().storyVoice = KovDungeonsManager::getSoundId;
}
