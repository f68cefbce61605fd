/*
 * Builds the purchase popup as one markup text and orders the goods on consent. The item's own
 * data fill the head and the details, the shop's offer fills number and price. The offer is copied
 * when the popup opens and compared with the shop's current one when the player agrees, so only
 * what he has read can be ordered.
 */
#include "Classes/economy/shop/KovShopBuyLayer.h"

#include "Classes/economy/shop/KovShopManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/boxes/PanelButton.h"
#include "Classes/ui/units/ValueTable.h"
#include "engine/base/Notifications.h"

using namespace engine;

// The places are filled in order: head, details, price, then the two buttons. The layer of the
// details names no height, since its texts differ in length from item to item.
constexpr const char* kLayout = R"(
<Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="619">
  <Style name="title" size="26" color="201,254,255"/>
  <Style name="content_white" size="24" color="169,223,234"/>
  <Style name="content_info" size="20" color="102,153,166"/>
  <Style name="number24" size="24" color="255,234,172"/>
  <Style name="number22" size="22" color="255,234,172"/>
  <Layer width="619" height="195">%s</Layer>
  <Layer width="619" marginBottom="16">%s</Layer>
  <Layer width="619" height="44" marginBottom="16">%s</Layer>
  <Layer width="619" height="90"><Menu x="0" y="0">%s%s</Menu></Layer>
</Scale9Sprite>)";
constexpr Point kCancel{130, 30}, kConfirm{341, 30};

constexpr const char* kHead = R"(
<Sprite tpsrc="Public_V2_Frame_LanSeMingZiKuang.png" anchor="0.5,0" adjustX="0.5" x="0" y="125">
  <Label style="title" anchor="0.5,0.5" adjustX="0.5" adjustY="0.5">%s</Label>
</Sprite>
<KovIcon propTemplate="%d" x="96" y="15"/>
<Label style="content_white" size="28" color="201,254,255" x="207" y="66">%s</Label>
<Sprite tpsrc="Public_V2_Frame_Tips_DiKuang.png" x="280" y="25"/>
<Label style="content_white" anchor="0,0.5" x="207" y="37">%s</Label>
<Label style="number24" anchor="0.5,0.5" x="340" y="37">%d</Label>)";

constexpr const char* kDetails = R"(
<Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang01.png" anchor="0.5,0" adjustX="0.5" width="465" paddingX="25" paddingY="15">
  %s
</Scale9Sprite>)";
constexpr const char* kDescription =
    R"(<Label style="content_white" multiline="true" width="415" marginBottom="12">%s</Label>)";
constexpr const char* kInfo = R"(<Label style="content_info" multiline="true" width="415">%s</Label>)";
constexpr const char* kFigures = R"(<Layer width="415" height="%d" padding="0" marginBottom="5">%s</Layer>)";
constexpr const char* kFigure = R"(
<Label style="content_white" anchor="0,0.5" x="%d" y="%d">%s</Label>
<Label style="number22" anchor="0,0.5" x="%d" y="%d">%d</Label>)";
// Two columns of 205 fit into the layer's 415, and a value begins 62 to the right of its name.
constexpr int kFigureRow = 35, kFigureColumn = 205, kFigureValue = 62;

constexpr const char* kPrice = R"(
<Label style="content_white" anchor="1,0.5" x="270" adjustY="0.5">%s</Label>
<Sprite tpsrc="Public_V2_Frame_ShuZhiKuang.png" anchor="0,0.5" x="285" adjustY="0.5">
  %s<Label style="number24" anchor="0,0.5" x="62" adjustY="0.5">%d</Label>
</Sprite>)";
constexpr const char* kSign = R"(<Sprite tpsrc="%s" scale="0.4" x="12" y="2"/>)";

// The arguments must follow the order of the places in kHead. The count is that of the item
// itself; the number on sale appears in getPartThree.
static Markup getPartOne(const KovProp& item) {
    return markup(kHead, text("Shop_BuyTitle"), item.getnId(), item.getsFullName(), text("Shop_Detail_Count"),
                  item.getnCount());
}

static Markup getPartTwo(const KovProp& item) {
    const Markup info = markup(kInfo, item.getsInfo());
    const KovEquipTemplate* const gear = item.getpEquipTemplate();
    // What is not gear has no figures, so its description stands above the info instead.
    if (!gear) return markup(kDetails, markup(kDescription, item.getsDesc()) + info);

    const auto changes = changesOf(*gear);
    // Two figures share a row, rounded up: three of them need 2 rows, which makes 70.
    const int height = static_cast<int>(changes.size() + 1) / 2 * kFigureRow;
    Markup figures;
    int index = 0;
    for (const auto& [name, amount] : changes) {
        // Rows are filled from the top, while y counts from the bottom and marks the middle of a
        // row. At a height of 70 the first two figures stand at y 53 with x 0 and 205, the third
        // at y 18 with x 0. Half a row is 17, as the division drops the rest.
        const int x = index % 2 * kFigureColumn, y = height - index / 2 * kFigureRow - kFigureRow / 2;
        figures += markup(kFigure, x, y, text(name), x + kFigureValue, y, amount);
        ++index;
    }
    return markup(kDetails, changes.empty() ? Markup() : markup(kFigures, height, figures) + info);
}

static Markup getPartThree(const KovShopProp& goods) {
    const std::string sign = getCurrencyPng(goods.getnCurrencyType());
    // For a currency without a picture the sign is left out altogether, so no sprite is asked for
    // with an empty name; the price still stands.
    return markup(kPrice, text("Shop_BuyCount", goods.getnItemCount()), sign.empty() ? Markup() : markup(kSign, sign),
                  goods.getnCostValue());
}

KovShopBuyLayer* KovShopBuyLayer::create(const KovShopProp& goods) { return make<KovShopBuyLayer>(goods); }

bool KovShopBuyLayer::init(const KovShopProp& goods) {
    const KovProp* const item = KovPropManager::sharedInstance()->getPropById(goods.getnTemplateId());
    // Without the item there is nothing to describe. This comes before the observer and the panel
    // are set up, so a failed init leaves neither behind.
    if (!item) return false;
    const Markup layout = markup(kLayout, getPartOne(*item), getPartTwo(*item), getPartThree(goods),
                                 panelButton("cancelButton", kCancel, kBlueButton, text("CANCEL")),
                                 panelButton("okButton", kConfirm, kGoldButton, text("CONFIRM")));
    const auto cancel = [this](Panel&) { onCloseBtnClick(); };
    // goods is captured by value: the caller's reference may point into a shop's list, which need
    // not live as long as the popup.
    const auto buy = [this, goods](Panel&) { onBuyBtnClick(goods); };
    notifications().observe(this, "MSG_SHOP_BuySuccess", [this](Object*) { onCloseBtnClick(); });
    // A touch outside the panel counts as cancelling and shares its handler.
    return Panel::init(KovLayerIndex::shopBuy, layout,
                       {{"cancelButton", cancel}, {kOutside, cancel}, {"okButton", buy}});
}

void KovShopBuyLayer::onCloseBtnClick() {
    play(UiSound::close);
    close(KovAnimationType::shrink);
}

// The request names only a position, where other goods may have come while the player was reading.
void KovShopBuyLayer::onBuyBtnClick(const KovShopProp& goods) {
    KovShopManager& shops = *KovShopManager::sharedInstance();
    const KovShopProp* const offered = shops.getShopProp(goods.getnShopId(), goods.getnPosition());
    // The comparison covers price, number and purchased state as well as the item. If the position
    // is empty or the price has gone from 100 to 120, nothing is ordered, and the popup closes all
    // the same.
    if (offered && *offered == goods) shops.onBuyItem_Req(goods.getnShopId(), goods.getnPosition());
    close();
}
