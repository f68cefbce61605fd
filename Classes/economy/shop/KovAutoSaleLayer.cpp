/*
 * Lists the junk in two columns with its counts and total worth, and has the prop manager sell it.
 * The items are borrowed, not copied: they must outlive the popup, and their counts are read
 * afresh whenever the props change. junk_ and counts_ run side by side by index and stay as they
 * are once init has built the list. The popup waits for the message of the sale before it closes
 * itself.
 */
#include "Classes/economy/shop/KovAutoSaleLayer.h"

#include <algorithm>

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

// kAroundList is the panel's height without the list: 185 below it for total and button, and 130
// above it for title and explanation.
constexpr float kWidth = 703, kMiddle = kWidth / 2, kAroundList = 315;
constexpr float kTitleFromTop = 43, kInfoFromTop = 98, kListY = 185, kTotalY = 135, kConfirmY = 60;
constexpr float kCaptionEnd = 285, kTotalX = 300, kDollarScale = 0.4f, kTotalWidth = 116;
constexpr Spot kDollars{{30, 20}}, kTotalDigits{{60, 20}, {0, 0.5f}};

constexpr Size kListMargin{20, 15};
constexpr float kListWidth = 605, kRow = 54, kRowGap = 15, kColumn = 305;
constexpr size_t kRowsInSight = 3;
constexpr float kIconScale = 0.6f, kNameX = 64, kNameWidth = 150, kCountGap = 15;

constexpr int kSellSound = 136200040;

// The gap stands only between rows, so the last one is taken off again: three rows take 3 * 69 -
// 15 = 192.
static float heightOf(size_t rows) { return static_cast<float>(rows) * (kRow + kRowGap) - kRowGap; }

KovAutoSaleLayer* KovAutoSaleLayer::create(Junk junk) { return make<KovAutoSaleLayer>(std::move(junk)); }

bool KovAutoSaleLayer::init(Junk junk) {
    junk_ = std::move(junk);
    // The list is built before the panel, because its height decides the panel's. Three rows in
    // sight make 192, with margins 222, and so a panel of 537.
    Node* const list = getPropInfo();
    const float height = designSize(list).height + kAroundList;
    initPanel(KovLayerIndex::autoSale, "Public_V2_ErJiMianBanDi01.png", {kWidth, height});
    addCloseButton();
    placeTitle(pPanel, text("Shop_Sale"), {{kMiddle, height - kTitleFromTop}});
    placeLabel(pPanel, text("Shop_Sale_Info"), {22, kDimBlue}, {{kMiddle, height - kInfoFromTop}});
    place(pPanel, list, {{kMiddle, kListY}, {0.5f, 0}});

    placeLabel(pPanel, text("Shop_Sale_CanGet"), {}, {{kCaptionEnd, kTotalY}, {1, 0.5f}});
    Node* const plate = placePicture(pPanel, "Public_V2_Frame_ShuZhiKuang.png", {{kTotalX, kTotalY}, {0, 0.5f}});
    placePicture(plate, "Public_V2_Func_MeiYuan.png", kDollars)->setScale(kDollarScale);
    total_ = placeLabel(plate, "", {24, kCream}, kTotalDigits);
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", {{kMiddle, kConfirmY}}, text("CONFIRM"), kOnGoldButton,
                [this] { onOkBtnClick(); });

    follow(this, {"MSG_PROP_DataUpdated"}, [this] { showCounts(); });
    notifications().observe(this, "MSG_PROP_Sold", [this](Object*) { onSaleSuccess(); });
    return true;
}

Node* KovAutoSaleLayer::getPropInfo() {
    // Rounded up, so that an odd last item gets a row of its own: 5 items need 3 rows.
    const size_t rows = (junk_.size() + 1) / 2;
    const Size content{kListWidth, heightOf(rows)}, view{kListWidth, heightOf(std::min(rows, kRowsInSight))};
    ScrollView* const list = ScrollView::create(scaled(view));
    list->setInnerSize(scaled(content));
    list->setContentOffset(list->minOffset());
    // Up to three rows fit in sight, and a list with nothing to scroll should not give way.
    list->setBounces(rows > kRowsInSight);
    for (size_t index = 0; index < junk_.size(); ++index) {
        // Heights count from the bottom, so the first row lies highest. In a content of 192 the
        // item with index 1 stands at (305, 192 - 54 + 27 = 165), the one with index 4 at (0, 27).
        const Point at{index % 2 == 0 ? 0 : kColumn, content.height - heightOf(index / 2 + 1) + kRow / 2};
        addProp(list->container(), *junk_[index], at);
    }

    const Size size{view.width + 2 * kListMargin.width, view.height + 2 * kListMargin.height};
    Node* const frame = Node::create();
    frame->setContentSize(scaled(size));
    placeNineSlice(frame, "Image/Public/BG/Public_V2_XinXiKuang01.png", size, middle());
    place(frame, list, middle());
    return frame;
}

// From the middle of the row's left edge.
void KovAutoSaleLayer::addProp(Node* list, const KovProp& item, Point at) {
    place(list, createItemIcon(&item, kIconScale), {at, {0, 0.5f}});
    Label* const name = placeLabel(list, item.getsName(), {}, {at + Point{kNameX, 0}, {0, 0.5f}});
    // The name is fitted before its width is read, because the count begins 15 after its end. A
    // name 150 wide puts the count at 229, still before the second column at 305.
    fitWidth(name, kNameWidth);
    at.x += kNameX + designSize(name).width + kCountGap;
    // Left empty here; showCounts fills it, and finds the item by the same index.
    counts_.push_back(placeLabel(list, "", {24, kCream}, {at, {0, 0.5f}}));
}

void KovAutoSaleLayer::showCounts() {
    // Reckoned in 64 bits, since count times price can outgrow an int: 100000 pieces at 50000 make
    // 5 billion.
    int64_t total = 0;
    for (size_t index = 0; index < junk_.size(); ++index) {
        const KovProp& item = *junk_[index];
        counts_[index]->setText(formatText("X%d", {item.getnCount()}));
        total += int64_t{item.getnCount()} * item.getnPrice();
    }
    total_->setText(std::to_string(total));
    // The digits change with each update, so they are fitted to the plate anew each time.
    fitWidth(total_, kTotalWidth);
}

void KovAutoSaleLayer::shouldClose() {
    play(UiSound::close);
    close();
}

void KovAutoSaleLayer::onOkBtnClick() {
    Junk owned;
    // Items whose count has meanwhile fallen to 0 are left out of the order, though they stay in
    // the list with X0.
    std::copy_if(junk_.begin(), junk_.end(), std::back_inserter(owned),
                 [](auto* item) { return item->getnCount() > 0; });
    if (owned.empty()) return shouldClose();  // all is sold, and only the answer was lost
    playSound(kSellSound);
    KovPropManager::sharedInstance()->removeProp(owned);
}

void KovAutoSaleLayer::onSaleSuccess() {
    KovWarningBox::show(text("Pack_Sell_Success"));
    // Closes without shouldClose, whose sound belongs to a click by the player.
    close();
}
