/*
 * Builds one of two panels for an item, depending on whether its Recipe has entries, and asks its
 * owner to move along the chain: a tap on a material goes one link deeper, a return goes back. A
 * Recipe is worked out from the item wherever one is needed and not kept, so its counts are those
 * of the moment. Making an item runs from the checks in onExchangeButton through a message
 * observed for the owner to onExchangeSuccess, which flies the icons and then calls pop.
 */
#include "Classes/bag/exchange/KovExchangeSubLayer.h"

#include "Classes/bag/FieldRow.h"
#include "Classes/bag/IconFlight.h"
#include "Classes/bag/exchange/KovExchangeLayer.h"
#include "Classes/bag/exchange/Recipe.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kMiddle = KovExchangeSubLayer::kSize.width / 2;
constexpr Point kTitleAt{kMiddle, 514}, kButtonAt{kMiddle, 58};

// A recipe.
constexpr Point kTargetAt{kMiddle, 422}, kBoxAt{kMiddle, 236}, kPriceAt{kMiddle, 126};
constexpr float kArrowYs[] = {354, 334};
constexpr Size kBox{427, 145};
constexpr float kMaterialStep = 105, kMaterialScale = 0.8f;
constexpr float kMaterialArrowY = 126, kMaterialY = 76, kCountY = 22;
constexpr float kDollarScale = 0.42f, kPriceGap = 28;
constexpr const char* kArrow = "Image/Prop/Prop_Exchange_Arrow.png";
constexpr int kMakeSound = 136200023;

// The places where an item is found.
constexpr float kItemY = 452, kItemScale = 0.66f, kItemGap = 12, kNameWidth = 360;
constexpr Size kList{455, 314};
constexpr Point kListAt{kMiddle, 257};
constexpr float kRowHeight = 140, kRowPitch = 150;

KovExchangeSubLayer* KovExchangeSubLayer::create(KovExchangeLayer& owner, const KovProp& item, const KovProp* parent) {
    return make<KovExchangeSubLayer>(owner, item, parent);
}

bool KovExchangeSubLayer::init(KovExchangeLayer& owner, const KovProp& item, const KovProp* parent) {
    Layer::init(scaled(kSize));
    owner_ = &owner;
    item_ = &item;
    listenToTouches({[this](Touch& touch) { return containsWorldPoint(touch.location()); }, {}, {}, {}, true});
    placeNineSlice(this, "Image/Public/BG/Public_V2_ErJiMianBanDi01.png", kSize, middle());
    target_ = createItemIcon(&item);
    // Both ways place target_, so it has to exist by now. initForExchange may count on at least
    // one entry.
    Recipe(item).entries.empty() ? initForGain(parent) : initForExchange();
    return true;
}

// --- a recipe ---

void KovExchangeSubLayer::initForExchange() {
    const Recipe recipe(*item_);
    placeTitle(this, item_->getsFullName(), {kTitleAt});
    place(this, target_, {kTargetAt});
    for (const float y : kArrowYs) placePicture(this, kArrow, {{kMiddle, y}});

    Node* const box = placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang02.png", kBox, {kBoxAt});
    // Centres the row: three materials give (427 - 105 * 2) / 2 = 108.5, so the icons stand at
    // 108.5, 213.5 and 318.5. Without entries size() - 1 would wrap around, but then init takes
    // the other way.
    float x = (kBox.width - kMaterialStep * static_cast<float>(recipe.entries.size() - 1)) / 2;
    for (const auto& [material, need] : recipe.entries) {
        addMaterial(box, *material, need, x);
        x += kMaterialStep;
    }
    addPrice(recipe.price);
    make_ = placeButton(this, "Public_V2_Btn_Huang_N.png", {kButtonAt}, text("Exchange"), kOnGoldButton,
                        [this] { onExchangeButton(); });
    // Comes last because onPropUpdate needs make_ and the filled materials_.
    follow(this, {"MSG_PROP_DataUpdated"}, [this] { onPropUpdate(); });
}

void KovExchangeSubLayer::addMaterial(Node* box, const KovProp& material, int need, float x) {
    placePicture(box, kArrow, {{x, kMaterialArrowY}})->setScale(kMaterialScale);
    KovIcon* const icon = createItemIcon(&material, kMaterialScale);
    // The reference is to the item itself, not to the recipe's entry, so the end of the local
    // recipe doesn't matter to it.
    icon->setClickEvent(this, [this, &material] { onMaterialButton(material); });
    place(box, icon, {{x, kMaterialY}});
    materials_.push_back({icon, placeLabel(box, "", {22}, {{x, kCountY}, {1, 0.5f}}),
                          placeLabel(box, "/" + std::to_string(need), {22, kCream}, {{x, kCountY}, {0, 0.5f}})});
}

void KovExchangeSubLayer::addPrice(int dollars) {
    placeLabel(this, text("Exchange_Price_Prefix"), {24}, {kPriceAt - Point{kPriceGap, 0}, {1, 0.5f}});
    placePicture(this, "Public_V2_Func_MeiYuan.png", {kPriceAt})->setScale(kDollarScale);
    placeLabel(this, std::to_string(dollars), {24, kCream}, {kPriceAt + Point{kPriceGap, 0}, {0, 0.5f}});
}

void KovExchangeSubLayer::onPropUpdate() {
    const Recipe recipe(*item_);
    setGrey(*make_, !recipe.hasEnough());
    // materials_ was filled in the order of the entries, so i means the same material in both.
    for (size_t i = 0; i < materials_.size(); ++i) {
        const auto [icon, owned, needed] = materials_[i];
        const int count = recipe.ownedFor(i);
        owned->setText(std::to_string(count));
        owned->setTextColor(count < recipe.entries[i].need ? kOrange : kGainGreen);
        // Together they stand in the middle below their icon.
        const float x = icon->position().x + (owned->contentSize().width - needed->contentSize().width) / 2;
        // Position and widths are in scaled units already, only kCountY is not. If the owned half
        // is 30 wide and the other 50, the seam lies 10 to the left of the icon's x and the pair
        // reaches 40 to each side.
        for (Label* half : {owned, needed}) half->setPosition(x, scaled(kCountY));
    }
}

void KovExchangeSubLayer::onMaterialButton(const KovProp& material) {
    play(UiSound::ok);
    owner_->showProp(material, item_);
}

void KovExchangeSubLayer::onExchangeButton() {
    const Recipe recipe(*item_);
    // Both refusals come before anything is observed or sent, so neither leaves a wait behind.
    if (!recipe.hasEnough()) return KovWarningBox::refuse(text("Exchange_NotEnoughMaterial"));
    if (KovProtagonistManager::sharedInstance()->getnCoin() < recipe.price) {
        play(UiSound::refuse);
        return KovSelectBox::showGoToDollarFactory(text("Lack_Of_Coin"));
    }
    // A refusal isn't told here. So the wait is the popup's, where the next one replaces it, and what is made while
    // this panel is hidden was asked for elsewhere.
    notifications().observe(owner_, "MSG_PROP_Exchange", [asker = Weak<KovExchangeSubLayer>(this)](Object*) {
        // The observer belongs to the owner and may still be there when this panel is gone, hence
        // the weak pointer.
        if (asker && asker->isShown()) asker->onExchangeSuccess();
    });
    KovSoundManager::sharedInstance()->PlaySoundEffect(kMakeSound);
    KovPropManager::sharedInstance()->exchangeProp(item_->getnId(), 1);
}

void KovExchangeSubLayer::onExchangeSuccess() {
    // Removed first, so that a later exchange can't start this flight again.
    notifications().remove(owner_, "MSG_PROP_Exchange");
    // Any sooner, the message would hide the flight.
    run(sequence({delay(kIconFlightTime), call([] { KovWarningBox::show(text("Exchange_Success")); })}));
    std::vector<KovIcon*> sources;
    for (const Material& material : materials_) sources.push_back(material.icon);
    flyIcons(this, sources, target_, [this] { pop(); });
}

void KovExchangeSubLayer::pop() {
    // The first link stays open after making an item, so that another can be made; a deeper one
    // gives way to the recipe that led to it.
    if (owner_->depth() > 1) owner_->popProp();
}

// --- where an item is found ---

// Fragments are gathered without a number to reach.
static int countWanted(const KovProp& item, const KovProp* parent) {
    // An item opened directly, with no recipe above it, is wanted once.
    if (!parent) return 1;
    if (parent->getpComposePrevProp()) return 0;
    int64_t sum = 0;
    // The same material may stand in several entries: needs of 3 and 2 make 5. The sum is 64 bits
    // wide, so it can't overflow before it is bounded.
    for (const auto& [material, need] : Recipe(*parent).entries) sum += material == &item ? need : 0;
    return bounded(sum);
}

void KovExchangeSubLayer::initForGain(const KovProp* parent) {
    placeTitle(this, text("Exchange_Gain"), {kTitleAt});
    Label* const name = createLabel(item_->getsFullName(), {24, kIceBlue});
    fitWidth(name, kNameWidth);
    target_->setScale(kItemScale);
    // Measured after scaling and fitting. An icon 60 wide and a name 200 wide give half = 136, so
    // the pair runs from 114 to 386 around the middle at 250.
    const float half = (designSize(target_).width + kItemGap + designSize(name).width) / 2;
    place(this, target_, {{kMiddle - half, kItemY}, {0, 0.5f}});
    place(this, name, {{kMiddle + half, kItemY}, {1, 0.5f}});

    placeItemSources(this, {item_->getnId(), countWanted(*item_, parent)}, kList, kRowHeight, kRowPitch, {kListAt});
    placeButton(this, "Public_V2_Btn_Huang_N.png", {kButtonAt}, text("RETURN"), kOnGoldButton,
                [this] { onReturnButton(); });
}

void KovExchangeSubLayer::onReturnButton() {
    play(UiSound::ok);
    owner_->popProp();
}
