#include "Classes/framework/KovBaseScene.h"

bool KovBaseScene::init(KovLayerIndex index) {
    nIndex = index;
    return true;
}
