#pragma once
#include <functional>

#include "Classes/economy/draw/KovTakeCardManager.h"
#include "Classes/ui/Place.h"

// What a box, its panel and the result of a draw have in common. Lengths are design pixels.

constexpr float kBoxWidth = 280, kBoxMiddle = kBoxWidth / 2;
constexpr float kBoxWords = 208;  // the widest that fit on a box
constexpr Lettering kOnDrawButton{26, {24, 0, 0}};

// The pictures of a box in its colour.
struct BoxLook {
    const char *front, *iconFrame;
    const char *panel, *arrow, *priceFrame, *bottom;
    const char *lid, *body;
    engine::Color outline;  // of words on its panel
};
const BoxLook& lookOf(KovBoxType box);

// The price of a lottery type with its currency. Both of these follow the free draws by themselves.
enum class FreeLook { never, plain, underlined };  // how a free draw says so in place of its price
void placePriceTag(engine::Node* parent, int type, FreeLook free, const Spot& spot);
// How many free draws the yellow or blue box has left, or when its next one comes.
void placeFreeState(engine::Node* parent, KovBoxType box, const Spot& spot);

// The week's hot item, and the day's in a row around its middle. They change when the server tells of new ones.
void placeHotItems(engine::Node* parent, engine::Point ofTheWeek, engine::Point ofTheDay, float step);

// "Draw" or "Draw ×10".
class KovMovableSprite;
KovMovableSprite* placeBuyButton(engine::Node* parent, bool isTen, const Spot& spot, std::function<void()> clicked);

// The claw that grips a lid whose lower edge has its middle at `at`. `ended` is also called when there is no claw to
// be had, though never at once.
engine::Node* placeClaw(engine::Node* parent, const char* animation, engine::Point at, std::function<void()> ended);
