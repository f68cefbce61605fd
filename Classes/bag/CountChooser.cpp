/*
 * Keeps a chosen count between one and the supply, and shows it with its total price. The three
 * buttons go through setCount(), which plays a sound and hands the new count to offer(). The owner
 * calls offer() directly when the supply changes, so clamping, texts and grey buttons are settled
 * in that one place.
 */
#include "Classes/bag/CountChooser.h"

#include <algorithm>

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

constexpr Size kSize{520, 116};
constexpr float kCountLine = 88, kPriceLine = 24;
constexpr float kCaption = 92, kDecrease = 132, kBox = 250, kIncrease = 368, kMax = 462;
constexpr Size kCountBox{168, 44}, kPriceBox{288, 44};
constexpr Spot kDollars{{30, 22}};
constexpr float kDollarSize = 0.44f, kCountWidth = 152;
constexpr const char* kBoxPicture = "Image/Public/BG/Public_V2_XinXiKuang06.png";
constexpr Lettering kNumber{26, kCream}, kOnMax{26, {255, 255, 255}, 2, kNightBlue};

CountChooser* CountChooser::create(const std::string& countCaption, const std::string& priceCaption, int priceOfOne) {
    return make<CountChooser>(countCaption, priceCaption, priceOfOne);
}

bool CountChooser::init(const std::string& countCaption, const std::string& priceCaption, int priceOfOne) {
    priceOfOne_ = priceOfOne;
    setContentSize(scaled(kSize));

    fitWidth(placeLabel(this, countCaption, {}, {{kCaption, kCountLine}, {1, 0.5f}}), kCaption);
    select_ = placeLabel(placeNineSlice(this, kBoxPicture, kCountBox, {{kBox, kCountLine}}), "", kNumber, middle());
    less_ = placeButton(this, "Prop_Decrease_N.png", {{kDecrease, kCountLine}}, [this] { onDecreaseButton(); });
    more_ = placeButton(this, "Prop_Increase_N.png", {{kIncrease, kCountLine}}, [this] { onIncreaseButton(); });
    max_ = placeButton(this, "Prop_Max_N.png", {{kMax, kCountLine}}, text("MAX"), kOnMax, [this] { onMaxButton(); });

    fitWidth(placeLabel(this, priceCaption, {}, {{kCaption, kPriceLine}, {1, 0.5f}}), kCaption);
    Node* const priceBox = placeNineSlice(this, kBoxPicture, kPriceBox, {{kBox, kPriceLine}});
    placePicture(priceBox, "Public_V2_Func_MeiYuan.png", kDollars)->setScale(kDollarSize);
    price_ = placeLabel(priceBox, "", kNumber, middle());
    return true;
}

void CountChooser::offer(int most, int count) {
    most_ = std::max(most, 0);
    // The supply is applied last, so an empty one wins over the minimum of one: offer(0, 1) gives
    // 0, offer(5, 9) gives 5 and offer(5, 0) gives 1.
    count_ = std::min(std::max(count, 1), most_);
    select_->setText(formatText("%d/%d", {count_, most_}));
    fitWidth(select_, kCountWidth);
    // Widened to 64 bits before the multiplication, so that a large count at a high price does not
    // overflow an int.
    price_->setText(std::to_string(int64_t{count_} * priceOfOne_));
    setGrey(*less_, count_ <= 1);
    // The count stays in range even if a press on a grey button gets through, because offer()
    // clamps it again.
    for (Node* button : {more_, max_}) setGrey(*button, count_ >= most_);
}

void CountChooser::setCount(int count) {
    play(UiSound::ok);
    offer(most_, count);
}
