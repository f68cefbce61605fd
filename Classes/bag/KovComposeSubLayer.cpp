/*
 * Runs the popup that turns fragments into their product. onPropUpdate() derives from the stock
 * how many can be made and passes that to the chooser, whose count onComposeButton() sends to the
 * prop manager. Success comes back as a message, which starts the flight from the fragment's icon
 * to the product's. The stock display follows its own message, so neither handler updates the
 * other's part.
 */
#include "Classes/bag/KovComposeSubLayer.h"

#include "Classes/bag/CountChooser.h"
#include "Classes/bag/IconFlight.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

constexpr Size kPanel{655, 480}, kRecipeBox{575, 156};
constexpr float kMiddle = kPanel.width / 2, kTitle = 438, kRecipe = 323, kChooser = 168, kConfirm = 58;
// From the middle of the recipe's box.
constexpr float kIconX = 170, kIconY = 20, kNameY = -50, kArrowY = 6, kArrowStep = 28, kTotalY = 44;
constexpr float kNameWidth = 215;
constexpr int kArrows = 5, kComposeSound = 136200023;

KovComposeSubLayer* KovComposeSubLayer::createWithProp(const KovProp& fragment) {
    // init() follows the pointer to the product without a test, so a fragment that has none must
    // be turned away here.
    return fragment.getpComposeNextProp() ? make<KovComposeSubLayer>(fragment) : nullptr;
}

static KovIcon* placeItem(Node* box, const KovProp& item, float x) {
    KovIcon* const icon = createItemIcon(&item);
    place(box, icon, middle({x, kIconY}));
    fitWidth(placeLabel(box, item.getsFullName(), {24, kIceBlue}, middle({x, kNameY})), kNameWidth);
    return icon;
}

bool KovComposeSubLayer::init(const KovProp& fragment) {
    fragment_ = &fragment;
    initPanel(KovLayerIndex::composeSub, "Public_V2_ErJiMianBanDi01.png", kPanel);
    addCloseButton();
    placeTitle(pPanel, text("Compose"), {{kMiddle, kTitle}});

    Node* const box =
        placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang02.png", kRecipeBox, {{kMiddle, kRecipe}});
    sourceIcon_ = placeItem(box, fragment, -kIconX);
    targetIcon_ = placeItem(box, *fragment.getpComposeNextProp(), kIconX);
    // Integer division makes the steps run from -2 to 2, which puts five arrows at -56, -28, 0, 28
    // and 56 around the middle of the box.
    for (int arrow = -kArrows / 2; arrow <= kArrows / 2; ++arrow)
        placePicture(box, "Public_V2_Func_JianTou_Da_DanGe.png",
                     middle({kArrowStep * static_cast<float>(arrow), kArrowY}));
    total_ = placeLabel(box, "", {}, middle({0, kTotalY}));
    // The stock ends where the "/" of the needed number begins, so it can gain or lose digits
    // without moving that number or overlapping it.
    total_->setAnchor(1, 0.5f);
    placeLabel(box, formatText("/%d", {fragment.getnComposeCount()}), {24, kCream}, middle({0, kTotalY}))
        ->setAnchor(0, 0.5f);

    chooser_ = CountChooser::create(text("Compose_Format_1"), text("Compose_Format_2"), fragment.getnComposePrice());
    place(pPanel, chooser_, {{kMiddle, kChooser}});
    combine_ = placeButton(pPanel, "Public_V2_Btn_Huang_N.png", {{kMiddle, kConfirm}}, text("Compose"), kOnGoldButton,
                           [this] { onComposeButton(); });

    // Comes after all the parts are built, because onPropUpdate() writes to total_, chooser_ and
    // combine_.
    follow(this, {"MSG_PROP_DataUpdated"}, [this] { onPropUpdate(); });
    observeWhileShown(this, "MSG_PROP_Exchange", [this](Object*) { onComposeSuccess(); });
    return true;
}

void KovComposeSubLayer::onPropUpdate() {
    // Rounded down: 23 fragments at 10 apiece make 2. The needed count must not be 0.
    const int makeable = fragment_->getnCount() / fragment_->getnComposeCount();
    total_->setText(std::to_string(fragment_->getnCount()));
    total_->setTextColor(makeable > 0 ? kGainGreen : kOrange);
    // Each change of stock puts the choice back to 1, or to 0 when the fragments do not suffice
    // for one.
    chooser_->offer(makeable, 1);
    setGrey(*combine_, makeable < 1);
}

void KovComposeSubLayer::onComposeButton() {
    // The chooser's count is below 1 only when nothing can be made, so this one test covers the
    // shortage.
    if (chooser_->count() < 1) return KovWarningBox::refuse(text("Prop_Format_1"));
    KovSoundManager::sharedInstance()->PlaySoundEffect(kComposeSound);
    // The id is that of the product, not of the fragment, and the count is in products. The
    // fragments shown stay as they are until the stock's message arrives.
    KovPropManager::sharedInstance()->exchangeProp(fragment_->getpComposeNextProp()->getnId(), chooser_->count());
}

void KovComposeSubLayer::onComposeSuccess() {
    KovWarningBox::show(text("Compose_Success"));
    flyIcons(pUILayer, {sourceIcon_}, targetIcon_);
}
