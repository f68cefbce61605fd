/*
 * Builds the pieces the pages share: a titled frame, a caption and a button with words on it. Each
 * is added to the parent it is given and returned, so that the caller can put more on it or change
 * it.
 */
#include "desktop/sampler/Parts.h"

#include "Classes/ui/widgets/KovImageHelper.h"

using namespace engine;

namespace sampler {

constexpr const char* kPanelPicture = "Image/Public/BG/Public_V2_XinXiKuang02.png";
constexpr float kClose = -2;  // outlined letters stand apart by themselves
constexpr float kTitleSize = 22, kTitleMargin = 20, kTitleBelowTop = 26;
constexpr Lettering kButtonWords{28, kInk};
constexpr Point kFaceUp{0, 2}, kFacePressed{0, -2};  // a button's face lies a little above the middle of its picture

Node* panel(Node* page, Rect area, const std::string& title) {
    Node* frame = placeNineSlice(page, kPanelPicture, {area.width, area.height}, {{area.x, area.y}, {0, 0}});
    placeLabel(frame, title, {kTitleSize, kGold, 2, kInk, kClose},
               {{kTitleMargin, area.height - kTitleBelowTop}, {0, 0.5f}});
    return frame;
}

Label* caption(Node* parent, const std::string& words, Point at, float size, Color color) {
    return placeLabel(parent, words, {size, color}, {at});
}

MenuItem* button(Node* parent, const std::string& colour, const std::string& words, Point at,
                 std::function<void()> pressed) {
    const std::string name = "Public_Btn_" + colour;
    // "Lan" gives Public_Btn_Lan_N.png and Public_Btn_Lan_S.png. The words sink from 2 above the
    // middle to 2 below it while pressed.
    MenuItem* item = KovImageHelper::CreateMenuItem(name + "_N.png", name + "_S.png", words, {kButtonWords, kFaceUp},
                                                    {kButtonWords, kFacePressed}, true);
    // Called without a test, so pressed must hold a function; an empty one would throw.
    item->setCallback([pressed = std::move(pressed)](MenuItem*) { pressed(); });
    place(parent, Menu::create({item}), {at, {0, 0}});
    return item;
}

}  // namespace sampler
