#include "Classes/login/LoginFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/KovLoginLayer.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/creation/KovCommanderScence.h"
#include "Classes/login/update/KovNetResource.h"

void addLoginFeatures() {
    features().loginScene = [] { return KovLoginLayer::create(); };
    features().commanderScene = [] { scenes().switchScene(KovCommanderScence::create()); };
    if (KovNetResource::hasService()) features().updateScreen = KovNetResource::create;
    features().reconnect = [](RuvEntity::CMD_LG_CTG_LOGIN& login) {
        return KovLoginManager::getInstance()->reconnect(login);
    };
}
