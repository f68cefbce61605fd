/*
 * Makes the city figure for one of the player's units, looked up by its instance id, and gives it
 * a shadow where it needs one.
 */
#include "Classes/main/city/KovMainViewAvatar.h"

#include "Classes/player/KovProtagonistManager.h"

using namespace engine;

KovMainViewAvatar* KovMainViewAvatar::create(const std::string& instanceId, std::function<void()> touched,
                                             float scale) {
    return make<KovMainViewAvatar>(instanceId, std::move(touched), scale);
}

bool KovMainViewAvatar::init(const std::string& instanceId, std::function<void()> touched, float scale) {
    KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    KovUnitData* const unit = player.GetUnitDataByInstanceId(instanceId);
    const UnitTemplate* const kind = unit ? unit->getpBaseData() : nullptr;
    // Without unit or base data there is no figure, and the code below may rely on both.
    if (!kind || !MainViewFigure::init(*kind, scale, std::move(touched))) return false;
    // A unit that is not arms takes its shadow from the commander's armour, even in the air; arms
    // cast one only on the ground.
    if (!unit->getbIsArms())
        addShadow(player.GetCommander()->getnArmorType());
    else if (isOnGround())
        addShadow(kind->getnArmorType());
    return true;
}
