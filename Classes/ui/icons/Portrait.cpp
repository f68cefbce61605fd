/*
 * Stacks a background, a head and a frame into one sprite, and can add a plate with a level.
 */
#include "Classes/ui/icons/Portrait.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/Place.h"
#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

constexpr Spot kLevelPlate{{45, 4}};
constexpr Lettering kLevelLetters{20, kBrightBlue};

std::string headPicture(const std::string& icon) {
    const std::string frame = icon + ".png";
    // A name without the prefix is refused even if such a frame exists, so it can't put some other
    // picture here; an empty name falls back as well.
    if (icon.compare(0, 5, "Head_") == 0 && frames().contains(frame)) return frame;
    logInfo("nobody has the head %s", icon.c_str());
    return "Head_boy.png";
}

Sprite* createHead(const std::string& icon) {
    Sprite* const head = createPicture("Public_V2_Icon_Lan_di.png");
    placePicture(head, headPicture(icon), middle());
    placePicture(head, "Public_V2_Icon_ZhiHuiGuan.png", middle());
    return head;
}

Sprite* createPortrait(const std::string& icon, int level) {
    Sprite* const portrait = createHead(icon);
    Sprite* const plate = placePicture(portrait, "Public_V2_Frame_ShuZhiKuang_Xiao.png", kLevelPlate);
    // The label is a child of the plate, so it stays centred there wherever `kLevelPlate` puts the
    // plate.
    placeLabel(plate, formatText("Lv.%d", {level}), kLevelLetters, middle());
    return portrait;
}
