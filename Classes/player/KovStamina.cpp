#include "Classes/player/KovStamina.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "resources.pb.h"

void KovStamina::update(const RuvEntity::CMD_STAMINA_STC_SENDSTAMINAINFO& info) {
    const int interval = KovJsonManager::getGlobalConfig("AutoAddStaminaTime").i();
    supply_.start(info.currstamina(), info.currmaxstamina(), interval, info.nextaddtime());
    nCoolTime = info.nextaddtime();
    nHasBuyCount = info.hasbuycount();
    nTotalBuyCount = info.totalcount();
}
