#pragma once
#include <string>

#include "desktop/Stage.h"
#include "engine/nodes/Sprite.h"

// Whether a picture, or the button that shows these words, is drawn in grey.
inline bool isGrey(const std::string& what) {
    bool isGrey = false;  // of the topmost
    for (const StageItem& item : readStage()) {
        if (item.picture != what && item.text != what) continue;
        const engine::Node* ground = item.node;
        while (ground && !dynamic_cast<const engine::Sprite*>(ground)) ground = ground->parent();
        isGrey = ground && static_cast<const engine::Sprite*>(ground)->program();
    }
    return isGrey;
}
