/*
 * Lets the player choose how many pieces of a stack to sell, and asks the bag to remove them.
 * onSellButton only starts the sale; the popup closes in onPropSold, once MSG_PROP_Sold has come.
 * Until then changes of the bag reach the chooser, so that the number on offer follows the stack.
 */
#include "Classes/bag/KovPackSellLayer.h"

#include "Classes/bag/CountChooser.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"

using namespace engine;

constexpr Size kPanel{610, 440}, kItemBox{530, 114};
constexpr float kMiddle = kPanel.width / 2, kTitle = 398, kItem = 303, kChooser = 168, kConfirm = 58;
constexpr Point kIcon{14, 12}, kName{124, 57};
// The name starts at 124 in a box 530 wide, so 390 leaves 16 free at its right.
constexpr float kNameWidth = 390;
constexpr int kSellSound = 136200040;

KovPackSellLayer* KovPackSellLayer::createWithProp(const KovProp& item) { return make<KovPackSellLayer>(item); }

bool KovPackSellLayer::init(const KovProp& item) {
    item_ = &item;
    initPanel(KovLayerIndex::packSell, "Public_V2_ErJiMianBanDi01.png", kPanel);
    addCloseButton();
    placeTitle(pPanel, text("Pack_Detail_Sell"), {{kMiddle, kTitle}});

    Node* const box =
        placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang02.png", kItemBox, {{kMiddle, kItem}});
    place(box, createItemIcon(&item), {kIcon, {0, 0}});
    fitWidth(placeLabel(box, item.getsFullName(), {28, kIceBlue}, {kName, {0, 0.5f}}), kNameWidth);

    chooser_ = CountChooser::create(text("Pack_Sell_Count"), text("Pack_Sell_Get"), item.getnPrice());
    place(pPanel, chooser_, {{kMiddle, kChooser}});
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", {{kMiddle, kConfirm}}, text("CONFIRM"), kOnGoldButton,
                [this] { onSellButton(); });

    // The chooser gets its own count back together with the new stock, so that a change of the bag
    // need not discard the player's choice.
    follow(this, {"MSG_PROP_DataUpdated"}, [this] { chooser_->offer(item_->getnCount(), chooser_->count()); });
    observeWhileShown(this, "MSG_PROP_Sold", [this](Object*) { onPropSold(); });
    return true;
}

void KovPackSellLayer::onSellButton() {
    if (chooser_->count() < 1) return shouldClose();  // all is sold, and only the answer was lost
    KovSoundManager::sharedInstance()->PlaySoundEffect(kSellSound);
    // The count is read at the press and not kept, so it reflects the latest offer.
    KovPropManager::sharedInstance()->removeProp(item_->getnId(), chooser_->count());
}

void KovPackSellLayer::onPropSold() {
    KovWarningBox::show(text("Pack_Sell_Success"));
    close(KovAnimationType::shrink);
}
