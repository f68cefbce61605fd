#include "desktop/sampler/Parts.h"

#include "engine/app/Director.h"

using namespace engine;

namespace sampler {

constexpr const char* kPanelPicture = "Image/Public/BG/Public_V2_XinXiKuang02.png";
constexpr float kClose = -2;  // outlined letters stand apart by themselves
constexpr float kTitleSize = 22, kTitleMargin = 20, kTitleBelowTop = 26;
constexpr float kButtonText = 24;
constexpr float kFaceUp = 3, kFacePressed = -1;  // a button's face lies a little above the middle of its picture

Node* panel(Node* page, Rect area, const std::string& title) {
    Node* frame = placeNineSlice(page, kPanelPicture, {area.width, area.height}, {{area.x, area.y}, {0, 0}});
    placeLabel(frame, title, {kTitleSize, kGold, 2, kInk, kClose},
               {{kTitleMargin, area.height - kTitleBelowTop}, {0, 0.5f}});
    return frame;
}

Label* caption(Node* parent, const std::string& words, Point at, float size, Color color) {
    return placeLabel(parent, words, {size, color}, {at});
}

static Node* look(const std::string& picture, const std::string& words, float face, Color color) {
    Sprite* look = Sprite::createWithFrameName(picture);
    const Size size = look->contentSize() * director().contentScale();
    placeLabel(look, words, {kButtonText, color, 3, kInk, kClose}, {{size.width / 2, size.height / 2 + face}});
    return look;
}

MenuItem* button(Node* parent, const std::string& colour, const std::string& words, Point at,
                 std::function<void()> pressed) {
    const std::string name = "Public_Btn_" + colour;
    MenuItem* item = MenuItem::create(look(name + "_N.png", words, kFaceUp, {255, 255, 255}),
                                      look(name + "_S.png", words, kFacePressed, kGold),
                                      look(name + "_D.png", words, kFaceUp, {170, 170, 170}),
                                      [pressed = std::move(pressed)](MenuItem*) { pressed(); });
    Menu* menu = Menu::create({item});
    place(parent, menu, {at, {0, 0}});
    return item;
}

}  // namespace sampler
