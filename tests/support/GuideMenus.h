#pragma once
#include <string>

#include "Classes/ui/guide/KovGuideMenuData.h"
#include "desktop/Stage.h"

// The tutorial's id of the topmost button that shows this text or picture; 0 where it is no place of the tutorial.
inline int guideMenuOf(const std::string& what) {
    const engine::Node* node = nullptr;
    for (const StageItem& item : readStage()) {
        if (item.text == what || item.picture == what) node = item.node.get();
    }
    for (; node; node = node->parent()) {
        if (const auto* const place = dynamic_cast<const KovGuideMenuData*>(node)) return place->getnMenuId();
    }
    return 0;
}
