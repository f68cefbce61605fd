/*
 * Draws the open shops as tabs over one shared header and one scrolling shelf, and turns taps into
 * purchases and paid renewals. While it is shown, a shop message rebuilds the tabs; choosing one
 * leads through onTabClick to refreshUI, which empties the header and goods_ and fills them again
 * from the manager. The shelf then builds its columns out of goods_, so goods_ must be ready
 * before the reload. The manager sends the requests, and its next message brings the screen up to
 * date.
 */
#include "Classes/economy/shop/KovShopLayer.h"

#include "Classes/economy/shop/KovAutoSaleLayer.h"
#include "Classes/economy/shop/KovShopBuyLayer.h"
#include "Classes/economy/shop/KovShopManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Tabs.h"
#include "common.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/widgets/TableView.h"

using namespace engine;

constexpr Size kPanel{1077, 558}, kFrame{1092, 573}, kShelfBox{1000, 412}, kShelves{968, 395};
constexpr Point kPanelAt{31, 10}, kShelfBoxAt{kPanel.width / 2, 280}, kFirstTab{76, 10}, kTabStep{196, 0};
constexpr float kHeaderY = 520;
constexpr Spot kNamePlate{{180, 530}}, kTime{{644, kHeaderY}, {1, 0.5f}}, kRefresh{{746, kHeaderY}},
    kBalance{{1038, kHeaderY}, {1, 0.5f}};
constexpr float kTimeWidth = 310;
constexpr Spot kBalanceSign{{26, 20}}, kBalanceDigits{{174, 20}, {1, 0.5f}};
constexpr float kBalanceWidth = 122;

constexpr Size kCell{275, 194};
// The step of 293 leaves 18 between cells 275 wide. The upper row starts at 201, 7 above the lower
// one's top, and 201 + 194 = 395 fills the height of kShelves exactly.
constexpr float kColumnStep = 293, kUpperRow = 201;
constexpr Point kIcon{kCell.width / 2, 89}, kName{kCell.width / 2, 152};
constexpr float kNameWidth = 240, kPriceY = 20, kSignScale = 0.35f, kSignGap = 8;

constexpr float kAutoSaleDelay = 0.1f;
constexpr const char* kShopsChanged = "MSG_SHOP_Refresh";

static KovShopManager& shops() { return *KovShopManager::sharedInstance(); }
static const KovProp* itemOf(int id) { return KovPropManager::sharedInstance()->getPropById(id); }

KovShopLayer* KovShopLayer::create(int shopId) { return make<KovShopLayer>(shopId); }

// The trader's hint can come up over the shops themselves.
void KovShopLayer::show(int shopId) {
    // When the shop is already the current view it is replaced, so that going back doesn't lead
    // through a second shop.
    const bool isOpen = scenes().getCurrentViewIndex() == KovLayerIndex::shop;
    isOpen ? scenes().switchView(create(shopId)) : scenes().pushView(create(shopId));
}

bool KovShopLayer::init(int shopId) {
    KovBaseView::init(KovLayerIndex::shop);
    bars = kReturnBar | kResourceBar | kMenuBar;
    shopId_ = shopId;
    pUILayer = KovRootUILayer::drawPanel();
    initBG();
    // init runs inside create, before show hands the layer to the scene manager. The delay lets
    // the shop come up first; a popup pushed at once would come ahead of it.
    scheduler().once(this, "checkAutoSale", kAutoSaleDelay, checkAutoSale);
    return true;
}

void KovShopLayer::initBG() {
    panel_ = placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_TouMingDi.png", kPanel, {kPanelAt, {0, 0}});
    placeNineSlice(panel_, "Image/Public/BG/Public_BG_JianBianDi.png", kPanel, middle());
    placeBigFrame(panel_, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrame, middle());
    place(panel_, header_ = Node::create(), {{0, 0}, {0, 0}, 1});

    shelves_ = TableView::create(scaled(kShelves), ScrollView::Direction::horizontal);
    // Two goods to a column, rounded up: 5 goods give (5 + 1) / 2 = 3 columns, the last with its
    // lower place empty.
    const auto columns = [this] { return static_cast<int>(goods_.size() + 1) / 2; };
    const auto sizeOf = [columns](int column) {
        return scaled(Size{column + 1 < columns() ? kColumnStep : kCell.width, kShelves.height});
    };
    shelves_->setSource({columns, sizeOf, [this](TableView&, int column) { return fillColumn(column); }});
    place(placeNineSlice(panel_, "Image/Public/BG/Public_V2_XinXiKuang03.png", kShelfBox, {kShelfBoxAt}), shelves_,
          middle());
}

// While another screen covers it, the shops may change as often as they like.
void KovShopLayer::willShow() {
    KovBaseView::willShow();
    follow(this, {kShopsChanged}, [this] { refreshTabList(); });
}

void KovShopLayer::willHide() {
    notifications().remove(this, kShopsChanged);
    stopClock();
    KovBaseView::willHide();
}

// --- the shop at hand ---

void KovShopLayer::refreshTabList() {
    std::vector<int> ids;
    std::vector<std::string> names;
    // An index into ids, which skips shops without a row in the table, and not into the manager's
    // list. If shops 3, 5 and 8 are open and 5 has no row, shop 8 has tab 1. Should shopId_ be
    // gone, 0 stays and the first tab opens.
    int open = 0;
    for (const int id : shops().getvShopIdList()) {
        const KovShopTemplate* const row = shops().getShopTemplate(id);
        if (!row) {
            logMissing("shop", std::to_string(id));
            continue;
        }
        if (id == shopId_) open = static_cast<int>(ids.size());
        ids.push_back(id);
        names.push_back(row->getsName());
    }
    if (tabs_) tabs_->removeFromParent();
    tabs_ =
        Tabs::create(kKeyTabs, names, kTabStep, [this, ids](int tab) { onTabClick(ids[static_cast<size_t>(tab)]); });
    place(panel_, tabs_, {kFirstTab, {0, 0}});
    ids.empty() ? refreshUI() : tabs_->open(open);
}

// Another shop is shown from its beginning; the same one stays where the player has scrolled to.
void KovShopLayer::onTabClick(int shopId) {
    // The exchange stores the new id and compares the old one with it in a single step. The offset
    // is reset before refreshUI, because the reload there keeps whatever offset it finds.
    if (std::exchange(shopId_, shopId) != shopId) shelves_->setContentOffset({0, 0});
    refreshUI();
}

void KovShopLayer::refreshUI() {
    // Before the header is emptied, for the clock's callback writes to time_, which is one of the
    // header's children.
    stopClock();
    header_->removeAllChildren();
    goods_.clear();
    const KovShop* const shop = shops().getShopById(shopId_);
    if (shop && shop->getpTemplate()) {
        initUI(*shop);
    } else {
        placeNamePlate(header_, "Shop.png", kNamePlate);
        placeLabel(header_, text("Shop_NoneOpen"), {28}, {kShelfBoxAt});
    }
    shelves_->reloadKeepingOffset();
}

static Node* placeSign(Node* parent, KovRewardType currency, const Spot& spot) {
    const std::string picture = getCurrencyPng(currency);
    Node* const sign = picture.empty() ? Node::create() : createPicture(picture);
    sign->setScale(kSignScale);
    place(parent, sign, spot);
    return sign;
}

static int coinsFor(int shopId) {
    if (shopId == kArenaShop) return features().arenaCoins();
    if (shopId == kTowerShop) return features().towerCoins();
    return 0;
}

void KovShopLayer::initUI(const KovShop& shop) {
    placeNamePlate(header_, shop.getpTemplate()->getsTitlePNG(), kNamePlate);
    showTime(shop);
    placeButton(
        header_, "Public_V2_Btn_YuanTou_LanHui_N.png", kRefresh, text("REFRESH"), kOnRoundButton,
        [this] { onRefreshBtnClick(); }, !shops().getRefreshTemplate(shopId_, shop.getnRefreshCount()));

    const KovRewardType currency = shop.getpTemplate()->getnCostType();
    if (currency != RuvEntity::Coin && currency != RuvEntity::Gold) {  // those stand in the bar above
        Node* const plate = placePicture(header_, "Public_V2_Frame_ShuZhiKuang.png", kBalance);
        placeSign(plate, currency, kBalanceSign);
        Label* const balance = placeLabel(plate, "", {30, kCream}, kBalanceDigits);
        // Tied to the label, which goes with the header at the next refresh, and holds a copy of
        // the shop's id, so it doesn't read the layer. The width is fitted again as the number of
        // digits changes.
        follow(balance, {"MSG_Task_TaskUpdated"}, [balance, shopId = shopId_] {  // a task may bring some
            balance->setText(std::to_string(coinsFor(shopId)));
            fitWidth(balance, kBalanceWidth);
        });
    }

    // Goods whose item is unknown are left out here; createPropItem relies on that and uses the
    // item without a test. goods_ holds copies, because the manager replaces its shops when a new
    // list arrives.
    for (const KovShopProp& goods : shop.getvShopPropList()) {
        if (itemOf(goods.getnTemplateId()))
            goods_.push_back(goods);
        else
            logMissing("item", std::to_string(goods.getnTemplateId()));
    }
}

void KovShopLayer::showTime(const KovShop& shop) {
    time_ = placeLabel(header_, "", {22, shop.getbPermanent() ? kPaleBlue : kAmber}, kTime);
    if (shop.getbPermanent()) {
        time_->setText(text("Shop_NextFreshTime", shop.getsRefreshTime()));
        return fitWidth(time_, kTimeWidth);
    }
    clock_ = KovCountDown::create();  // younger than the manager's, so it ticks after the one that it shows
    // Ticks each second but ignores its own count and reads the manager's, so the time shown is
    // the one at which the shop really closes. The call below fills the label before the first
    // tick.
    clock_->start(shops().getTemporaryShopRestTime(shopId_), 1, this, [this](int) { onUpdateRestTime(); });
    onUpdateRestTime();
}

void KovShopLayer::stopClock() {
    if (clock_) clock_->destroy();
}

void KovShopLayer::onUpdateRestTime() {
    const int seconds = shops().getTemporaryShopRestTime(shopId_);
    // 754 seconds give 12 and 34. Hours aren't split off: 3700 seconds give 61 and 40.
    time_->setText(text("Shop_LiftTime", seconds / 60, seconds % 60));
}

// --- its goods ---

static Node* createPropItem(const KovShopProp& goods) {
    const KovProp& item = *itemOf(goods.getnTemplateId());
    Sprite* const cell = createPicture("Public_V2_Frame_ShangDianWuPinDiKuang.png");
    KovIcon* const icon = createItemIcon(&item);
    if (goods.getnItemCount() > 1) icon->setCount(goods.getnItemCount()), icon->setCountVisible(true);
    place(cell, icon, {kIcon});
    fitWidth(placeLabel(cell, item.getsFullName(), {24, kIceBlue}, {kName}), kNameWidth);

    Node* const sign = placeSign(cell, goods.getnCurrencyType(), {{}, {0, 0.5f}});
    Label* const price = placeLabel(cell, std::to_string(goods.getnCostValue()), {22, kCream}, {{}, {1, 0.5f}});
    // Sign, gap and price are centred as one group. With a sign 20 wide and a price 47 wide the
    // group is 20 + 8 + 47 = 75: the sign's left edge comes to (275 - 75) / 2 = 100, the price's
    // right edge to (275 + 75) / 2 = 175.
    const float width = designSize(sign).width + kSignGap + designSize(price).width;
    sign->setPosition(scaled(Point{(kCell.width - width) / 2, kPriceY}));
    price->setPosition(scaled(Point{(kCell.width + width) / 2, kPriceY}));

    if (goods.getbPurchased()) {
        placePicture(cell, "Public_V2_Shop_WuPinKuangMengBan.png", middle());
        placePicture(cell, "Shop_SoldOut.png", {{kCell.width, kCell.height}, {1, 1}});
    }
    return cell;
}

engine::TableCell* KovShopLayer::fillColumn(int column) {
    engine::TableCell* cell = shelves_->dequeue();
    if (!cell) cell = engine::TableCell::create();
    cell->removeAllChildren();
    const size_t first = 2 * static_cast<size_t>(column);
    // Column 1 holds goods 2 and 3. With 3 goods in all the end is min(4, 3) = 3, so only the
    // upper place is filled.
    for (size_t index = first; index < std::min(first + 2, goods_.size()); ++index) {
        KovMovableSprite* const button = KovMovableSprite::create();
        button->setImage(createPropItem(goods_[index]), nullptr, true);
        // The offer is copied into the callback, since refreshUI clears goods_ and a reference
        // into it would dangle.
        button->setClickEvent(this, [this, goods = goods_[index]] { onPropItemClick(goods); });
        place(cell, button, {{0, index == first ? kUpperRow : 0}, {0, 0}});
    }
    return cell;
}

// --- what the player does ---

void KovShopLayer::onPropItemClick(const KovShopProp& goods) {
    play(UiSound::ok);
    if (goods.getbPurchased()) return KovWarningBox::show(text("Shop_Purchased"));
    scenes().pushPopupLayer(KovShopBuyLayer::create(goods), KovAnimationType::grow);
}

void KovShopLayer::onRefreshBtnClick() {
    const int done = shops().getShopById(shopId_)->getnRefreshCount();
    const KovRefreshTemplate* const price = shops().getRefreshTemplate(shopId_, done);
    // Comes only when the table has no fitting row for this shop. A count beyond the last row
    // doesn't lead here, as getRefreshTemplate then goes on giving that row.
    if (!price) return KovWarningBox::show(text("Shop_Refresh_Full"));
    std::string currency = price->getnCostType() ? text(formatText("CurrencyType_%d", {price->getnCostType()})) : "";
    // The name is a caption, which begins with a capital; here it stands within a sentence.
    if (currency[0] >= 'A' && currency[0] <= 'Z') currency[0] += 'a' - 'A';
    // By the time of the answer the trader may have left, and another tab be open.
    KovSelectBox::create(text("Shop_Refresh_Msg", price->getnCostValue(), currency, done),
                         {this, [shopId = shopId_] { onRefresh_Ok(shopId); }});
}

void KovShopLayer::onRefresh_Ok(int shopId) { shops().onRefreshShop_Req(shopId); }

void KovShopLayer::checkAutoSale() {
    std::vector<const KovProp*> junk;
    for (const int id : KovJsonManager::getGlobalConfig("AutoSaleId").numbers()) {
        if (const KovProp* item = itemOf(id); item && item->getnCount() > 0) junk.push_back(item);
    }
    if (!junk.empty()) scenes().pushPopupLayer(KovAutoSaleLayer::create(std::move(junk)));
}
