#include "Classes/battle/KovBattleManager.h"

#include "Classes/Network/Request.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "battle.pb.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

void KovBattleManager::init() {
    KovSkillManager::sharedInstance();  // reads its tables now, and not when the first soldier arrives
    loadModels();
    observe<RuvEntity::CMD_BATTLE_STC_FORMATION>(this, [this](const auto& message) { UpdateFromationData(message); });
    notifications().observe(this, "MSG_SLOR_Delete1",
                            [this](Object* guid) { onRetired_Success(static_cast<Value*>(guid)->text()); });
}
