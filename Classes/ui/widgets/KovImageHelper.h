#pragma once
#include <string>

#include "Classes/ui/Place.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"

// The words on one picture of a button. An outline draws the letters closer together.
struct ButtonCaption {
    Lettering lettering;
    engine::Point fromMiddle{-10, -3};
};

namespace KovImageHelper {

// A menu's button from two frames of a sheet with words on them; yet to be given its callback. The disabled look is
// grey.
KovGuideMenuItem* CreateMenuItem(const std::string& normalFrame, const std::string& selectedFrame,
                                 const std::string& words, const ButtonCaption& normal, const ButtonCaption& selected,
                                 bool withDisabled = false);

inline KovGuideMenuItem* CreateMenuItem(const std::string& normalFrame, const std::string& selectedFrame,
                                        const std::string& words, const ButtonCaption& caption) {
    return CreateMenuItem(normalFrame, selectedFrame, words, caption, caption);
}

}  // namespace KovImageHelper
