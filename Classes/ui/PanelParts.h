#pragma once
#include <string>

#include "Classes/framework/GameConstants.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

// What most views and popups are put together from. Lengths are design pixels.

inline constexpr Lettering kOnGoldButton{30, kDarkBrown}, kOnBlueButton{30, {3, 7, 38}},
    kOnOrangeButton{26, {21, 12, 9}}, kOnRoundButton{26, {255, 255, 255}, 2, {39, 57, 81}, -3},
    kOnGreyButton{30, {174, 198, 218}, 2, {52, 60, 71}};

// The rim around a view's panel; its ornaments keep their size.
engine::NineSlice* placeBigFrame(engine::Node* parent, const std::string& picture, engine::Size size, const Spot& spot);
engine::Sprite* placeNamePlate(engine::Node* parent, const std::string& titlePicture, const Spot& spot);  // of a view
engine::Sprite* placeTitle(engine::Node* parent, const std::string& words, const Spot& spot);             // of a popup
engine::Sprite* createHeading(const std::string& words);                                     // of a section
void placeHeading(engine::Node* parent, const std::string& titlePicture, const Spot& spot);  // with painted words

// On the upper right corner of a popup's panel.
KovMovableSprite* placeCloseButton(engine::Node* panel, KovMovableSprite::Handler clicked);
// Beckons to the page before, for a `step` of -1, or to the next.
KovMovableSprite* placePageArrow(engine::Node* parent, int step, const Spot& spot, KovMovableSprite::Handler clicked);
void placeRedDot(engine::Node* parent, bool isShown);  // on its upper right corner; the same one at each call

void moveCaption(KovMovableSprite& button, engine::Point by);  // aside, for a sign in its picture
// Stretches a picture over the button, and its "_S" twin while it is pressed.
void setStretchedImage(KovMovableSprite& button, const std::string& picture, engine::Size size);
engine::Node* createCutOut(const std::string& picture, const std::string& mask);  // as large as the mask
engine::Node* createFightValue(int fight, float scale = 1);  // behind its sign, and as large as both
