/*
 * Starts the regeneration from the server's numbers; nCoolTime must be set before.
 */
#include "Classes/player/KovStamina.h"

#include "Classes/framework/data/KovJsonManager.h"

void KovStamina::checkTime(int stamina, int maxStamina) {
    supply_.start(stamina, maxStamina, KovJsonManager::getGlobalConfig("AutoAddStaminaTime").i(), nCoolTime);
}
