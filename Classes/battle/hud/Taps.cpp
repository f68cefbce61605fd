/*
 * Decides whether a tap in battle may lead to a cast. One check covers the state of the battle and
 * the mode, the other the commander's condition at this moment; both stop at the first obstacle,
 * so at most one message appears.
 */
#include "Classes/battle/hud/Taps.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"

bool takesTaps() {
    return battle().getnBattleProgress() != BattleProgressType::ended && !engine::director().isPaused();
}

void refuse(const char* textId) { KovWarningBox::show(text(textId)); }

bool mayCastByHand(bool isAutomatic, bool isCommanderDead) {
    // Comes first and without a message: after the end or in the pause a tap is simply dropped.
    if (!takesTaps()) return false;
    if (battle().getnBattleType() == BattleType::arena) return refuse("Batel_CantChange"), false;
    if (isAutomatic) return refuse("Batel_IsInAutoMode"), false;
    if (isCommanderDead) return refuse("Batel_CommanderDead"), false;
    return true;
}

KovCommanderUnit* commanderReadyToCast() {
    KovCommanderUnit* const commander = battle().getpCommanderUnit();
    if (!commander) return nullptr;
    if (commander->values().bIsVertigo) return refuse("Batel_ActionLimited1"), nullptr;
    if (commander->values().bIsSilence) return refuse("Batel_ActionLimited2"), nullptr;
    // The shared cool-down is only logged; the player gets no warning box.
    if (battle().skills().getfPublicCoolTime() > 0) return engine::logInfo("不能释放技能,公共CD冷却中"), nullptr;
    return battle().mayCast() ? commander : nullptr;
}
