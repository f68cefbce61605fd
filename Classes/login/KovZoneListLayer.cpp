/*
 * Lets the player pick a game server from tabs: one for the servers played before, then one for
 * each page of the login server's list. Choosing a tab throws away the shown cells and builds
 * those of its servers. A click on an open server stores it in the manager's login data and closes
 * the layer, which posts "MSG_LG_Refresh".
 */
#include "Classes/login/KovZoneListLayer.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/Mask.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/base/Notifications.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/Sprite.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

constexpr Point kLowerLeft{0, 0};
constexpr Point kBaseAt{112, 40}, kServersAt{140, 80};
constexpr Size kBase{945, 552}, kFrame{960, 563}, kTabGround{183, 445};
constexpr Point kDividerAt{724, 270}, kFrameAt{-7, -4};                                 // on the base
constexpr Point kPlateAt{230, 500}, kTabGroundAt{745, 44}, kCloseFromCorner{-10, -10};  // on the frame
constexpr Size kTabs{180, 440}, kServers{680, 440};
constexpr Point kTabsAt{1, 2};
constexpr float kTabX = 2, kTabStep = 70, kTabSize = 26, kRoomOnTab = 156;
// Cells stand in two columns, the second 345 to the right. Rows are 100 apart and cells 95 high,
// which leaves a gap of 5.
constexpr float kColumn = 345, kRow = 100, kCellHeight = 95, kCaptionX = 55, kRoomOnCell = 260;
constexpr Point kBadgeFromCorner{-8, -21};  // within the cell: the list would cut what stands out of its first row

KovZoneListLayer* KovZoneListLayer::create() { return make<KovZoneListLayer>(); }

bool KovZoneListLayer::init() {
    const KovLoginManager& manager = *KovLoginManager::getInstance();
    pages_ = manager.getvZoneList();
    history_ = manager.getpHistoryData()->getvZoneList();
    pMaskLayer = createMask(true);
    pMaskLayer->listenToTouches({[](Touch&) { return true; }, {}, {}, {}, true});
    scenes().getpDeviceLayer()->addChild(pMaskLayer, DeviceZ::panel);
    pUILayer = KovRootUILayer::drawPanel(true);
    initBG();
    return true;
}

void KovZoneListLayer::initBG() {
    Node* const base =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_TouMingDi.png", kBase, {kBaseAt, kLowerLeft});
    placeNineSlice(base, "Image/Public/BG/Public_BG_JianBianDi.png", kBase, {{}, kLowerLeft});
    placePicture(base, "Public_V2_Dec_FenGeXian.png", {kDividerAt});

    Node* const frame =
        placeNineSlice(base, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrame, {kFrameAt, kLowerLeft});
    placeButton(frame, "Public_V2_Btn_GuanBi_N.png", {kCloseFromCorner, {1, 1}, 0, kNoTag, {1, 1}}, [this] {
        play(UiSound::close);
        onCloseClick();
    });
    Node* const plate = placePicture(frame, "Public_V2_Frame_MingPai.png", {kPlateAt, kLowerLeft});
    placePicture(plate, "ServerList.png", middle());
    setTabLayer(
        placeNineSlice(frame, "Image/Public/BG/Public_V2_YeQianDiChen.png", kTabGround, {kTabGroundAt, kLowerLeft}));
}

static ScrollView* placeList(Node* parent, Point at, Size view, float height) {
    ScrollView* const list = ScrollView::create(scaled(view));
    list->setInnerSize(scaled(Size{view.width, height}));
    // y grows upward and rows are laid from the upper edge down, so the lowest offset is the one
    // that shows the first row.
    list->setContentOffset({0, list->minOffset().y});
    place(parent, list, {at, kLowerLeft});
    return list;
}

static KovMovableSprite* createTab(const std::string& name) {
    // Each tab needs its name twice, as the label is a child of the picture and the two pictures
    // differ in colour.
    const auto look = [&](const char* frame, Color color) {
        Sprite* const picture = createPicture(frame);
        fitWidth(placeLabel(picture, name, {kTabSize, color}, middle()), kRoomOnTab);
        return picture;
    };
    KovMovableSprite* const tab = KovMovableSprite::create();
    tab->setImage(look("Login_SL_Tab_N.png", {255, 255, 255}), look("Login_SL_Tab_S.png", kDarkBrown));
    return tab;
}

void KovZoneListLayer::setTabLayer(Node* background) {
    // One row more than there are pages, for the history. Three pages give 280: the history's
    // upper edge lies at 280, the last page's at 70.
    const float height = kTabStep * static_cast<float>(pages_.size() + 1);
    ScrollView* const list = placeList(background, kTabsAt, kTabs, height);
    const auto add = [&](const std::string& name, size_t row) {
        KovMovableSprite* const tab = createTab(name);
        place(list->container(), tab, {{kTabX, height - kTabStep * static_cast<float>(row)}, {0, 1}});
        return tab;
    };

    KovMovableSprite* const first = add(text("LOGIN_ZoneHistory"), 0);
    first->setClickEvent(this, [this, first] { onHistoryTabClick(first); });
    // An empty history leaves tab_ unset, so the loop below opens the first page instead. With no
    // pages either, no tab is selected and no server list is built.
    if (!history_.empty()) selectedTab(first, history_);
    for (size_t page = 0; page < pages_.size(); ++page) {
        KovMovableSprite* const tab = add(pages_[page].getsTabName(), page + 1);
        tab->setClickEvent(this, [this, tab, page] { onOtherTabClick(tab, page); });
        if (!tab_) selectedTab(tab, pages_[page].getvZoneList());
    }
}

void KovZoneListLayer::onHistoryTabClick(KovMovableSprite* tab) {
    play(UiSound::tab);
    selectedTab(tab, history_);
}

void KovZoneListLayer::onOtherTabClick(KovMovableSprite* tab, size_t page) {
    play(UiSound::tab);
    selectedTab(tab, pages_[page].getvZoneList());
}

void KovZoneListLayer::selectedTab(KovMovableSprite* tab, const Zones& zones) {
    // Deselecting comes first, so a click on the tab that is already open leaves it selected and
    // merely builds its list again.
    if (tab_) tab_->setSelected(false);
    tab_ = tab;
    tab_->setSelected(true);
    setServerLayer(zones);
}

static float getServerListLayerHeight(size_t count) {
    const size_t rows = (count + 1) / 2;
    // The last row needs no gap below it: 5 servers make 3 rows, 2 * 100 + 95 = 295. Zero is
    // handled apart because rows - 1 would wrap around in an unsigned type.
    return rows == 0 ? 0 : kRow * static_cast<float>(rows - 1) + kCellHeight;
}

void KovZoneListLayer::setServerLayer(const Zones& zones) {
    // Without this the cells of the former tab would stay beneath the new ones.
    if (servers_) servers_->removeFromParent();
    const float height = getServerListLayerHeight(zones.size());
    servers_ = placeList(pUILayer, kServersAt, kServers, height);
    for (size_t i = 0; i < zones.size(); ++i) {
        // Fills row by row, left before right. Of 5 servers, the one with index 3 stands at x =
        // 345 and y = 295 - 100 = 195, measured to its upper left corner.
        placeServer(zones[i], {kColumn * static_cast<float>(i % 2), height - kRow * static_cast<float>(i / 2)});
    }
}

void KovZoneListLayer::placeServer(const KovZoneData& zone, Point at) {
    // The handler keeps its own copy of the zone, so a later click doesn't depend on the list that
    // the reference came from.
    KovMovableSprite* const cell = placeButton(servers_->container(), "Login_SL_Server_N.png", {at, {0, 1}},
                                               [this, zone] { onServerClick(zone); });
    const Spot spot{{kCaptionX, 0}, {0, 0.5f}, 0, kNoTag, {0, 0.5f}};
    fitWidth(placeLabel(cell, zone.caption(), {}, spot), kRoomOnCell);
    const std::string badge = KovLoginManager::getZoneStateImage(zone.getnServerState());
    if (!badge.empty()) placePicture(cell, badge, {kBadgeFromCorner, {1, 0.5f}, 0, kNoTag, {1, 1}});
}

void KovZoneListLayer::onServerClick(const KovZoneData& zone) {
    play(UiSound::ok);
    // A closed server is explained but not chosen: the layer stays open and the earlier choice
    // stands.
    if (zone.getnServerState() == ServerState::closed)
        return features().toast(whyClosed(zone.caption(), zone.getsTips()));
    // Chosen before closing, so that the new server is in place when the refresh goes out.
    KovLoginManager::getInstance()->getpLoginData()->chooseServer(zone);
    onCloseClick();
}

void KovZoneListLayer::onCloseClick() {
    // Leaving the parent may destroy this layer, so nothing after it may touch a member. The
    // refresh is posted even when the player closes without choosing.
    removeFromParent();
    notifications().post("MSG_LG_Refresh");
}
