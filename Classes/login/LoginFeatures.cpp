#include "Classes/login/LoginFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/login/KovLoginLayer.h"
#include "Classes/login/KovLoginManager.h"

void addLoginFeatures() {
    features().loginScene = [] { return KovLoginLayer::create(); };
    features().reconnect = [](RuvEntity::CMD_LG_CTG_LOGIN& login) {
        return KovLoginManager::getInstance()->reconnect(login);
    };
}
