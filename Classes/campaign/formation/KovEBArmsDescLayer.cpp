/*
 * Builds the panel that describes one soldier, found by his instance id: icon, name, traits and
 * fight value, then a box with his introduction and joke and a box with his skills. init looks him
 * up first and gives up before adding anything if he can't be described. The parts are placed once
 * from what the player's manager holds at that moment, and nothing here refreshes them later.
 */
#include "Classes/campaign/formation/KovEBArmsDescLayer.h"

#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/icons/UnitNodes.h"

using namespace engine;

constexpr Spot kIcon{{26, 496}, {0, 0}}, kName{{130, 570}, {0, 0.5f}}, kTraits{{128, 496}, {0, 0}},
    kFight{{372, 474}, {1, 0.5f}};
constexpr float kNameWidth = 240, kTraitStep = 58, kSmall = 0.8f;
// 22 + 294 = 316 stays 8 below 324, so a taller skills box has to push the introduction up.
constexpr float kIntroductionY = 324, kIntroductionHeight = 128, kSkillsY = 22, kSkillsHeight = 294;

KovEBArmsDescLayer* KovEBArmsDescLayer::create(const std::string& guid) { return make<KovEBArmsDescLayer>(guid); }

bool KovEBArmsDescLayer::init(const std::string& guid) {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    KovArms* const soldier = player.GetArmsByInstanceId(guid);
    // A soldier without base data is refused just like an unknown id, so the code below may use
    // both pointers unchecked.
    const SolrBaseSoldier* const kind = soldier ? soldier->getpBaseData() : nullptr;
    if (!kind) return false;
    placeDescriptionFrame(this);

    KovIcon* const icon = KovIcon::create();
    icon->setArms(soldier, withDetails());
    place(this, icon, kIcon);
    // The name goes by quality as well as by kind, so both are needed to find it.
    Node* const name =
        getSoldierNameLayer(player.getSolrSoldierQuality(kind->getnSoldierId(), soldier->getnQuality()), false);
    fitWidth(name, kNameWidth);
    place(this, name, kName);
    placeTraits(this, kind->getvProperties(), kTraits, kTraitStep, kSmall);
    place(this, createFightValue(soldier->getnFight(), kSmall), kFight);

    addIntroduction(placeDescriptionBox(this, kIntroductionY, kIntroductionHeight), *kind);
    addSkillInfo(placeDescriptionBox(this, kSkillsY, kSkillsHeight), *kind);
    return true;
}

void KovEBArmsDescLayer::addIntroduction(Node* box, const SolrBaseSoldier& soldier) {
    TextStack& texts = placeTexts(box);
    texts.addText(soldier.getsIntroduction(), {22}, 5);
    texts.addText(soldier.getsJoke(), {20, kDimBlue}, 0);
}

void KovEBArmsDescLayer::addSkillInfo(Node* box, const SolrBaseSoldier& soldier) {
    placeTexts(box).addSkills(soldier, {kAmber, kDimBlue});
}
