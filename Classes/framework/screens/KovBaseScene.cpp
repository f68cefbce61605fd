/*
 * Stores the index that the scene manager reports for this scene.
 */
#include "Classes/framework/screens/KovBaseScene.h"

bool KovBaseScene::init(KovLayerIndex index) {
    nIndex = index;
    return true;
}
