#include "Classes/login/KovZoneListLayer.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/ui/KovMovableSprite.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/Sounds.h"
#include "engine/base/Notifications.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/Sprite.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

constexpr Point kLowerLeft{0, 0};
constexpr Size kTabs{180, 440}, kServers{680, 440};
constexpr Point kServersAt{140, 80};
constexpr float kTabStep = 70, kColumn = 345, kRow = 100, kCellHeight = 95;
constexpr float kCaptionX = 55;

KovZoneListLayer* KovZoneListLayer::create() { return make<KovZoneListLayer>(); }

bool KovZoneListLayer::init() {
    pUILayer = KovRootUILayer::drawPanel(true);
    Node* const base =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_TouMingDi.png", {945, 540}, {{112, 40}, kLowerLeft});
    placeNineSlice(base, "Image/Public/BG/Public_BG_JianBianDi.png", {732, 540}, {{}, kLowerLeft});
    placePicture(base, "Public_V2_Dec_FenGeXian.png", {{724, 270}});

    NineSlice* const frame =
        placeNineSlice(base, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", {960, 563}, {{-7, -4}, kLowerLeft});
    placeButton(frame, "Public_V2_Btn_GuanBi_N.png", {{-10, -10}, {1, 1}, 0, kNoTag, {1, 1}}, [this] {
        play(UiSound::close);
        close();
    });
    placePicture(placePicture(frame, "Public_V2_Frame_MingPai.png", {{230, 500}, kLowerLeft}), "ServerList.png",
                 middle());
    setTabLayer(
        placeNineSlice(frame, "Image/Public/BG/Public_V2_YeQianDiChen.png", {183, 445}, {{745, 44}, kLowerLeft}));
    return true;
}

static ScrollView* placeList(Node* parent, Point at, Size view, float height) {
    ScrollView* const list = ScrollView::create(scaled(view));
    list->setInnerSize(scaled(Size{view.width, height}));
    list->setContentOffset({0, list->minOffset().y});
    place(parent, list, {at, kLowerLeft});
    return list;
}

void KovZoneListLayer::setTabLayer(Node* background) {
    const KovLoginManager& manager = *KovLoginManager::getInstance();
    const auto& pages = manager.getvZoneList();
    const float height = kTabStep * static_cast<float>(pages.size() + 1);
    ScrollView* const list = placeList(background, {1, 2}, kTabs, height);

    float top = height;
    const auto add = [&](const std::string& name, const Zones& zones, bool mayOpen) {
        KovMovableSprite* const tab = createTab(name, zones);
        place(list->container(), tab, {{2, top}, {0, 1}});
        top -= kTabStep;
        if (mayOpen && !tab_) selectedTab(tab, zones);
    };
    const Zones& known = manager.getpHistoryData();
    add(text("LOGIN_ZoneHistory"), known, !known.empty());
    for (const KovZoneDataGroup& page : pages) add(page.getsTabName(), page.getvZoneList(), true);
}

KovMovableSprite* KovZoneListLayer::createTab(const std::string& name, const Zones& zones) {
    const auto look = [&](const char* frame, Color color) {
        Lettering letters;
        letters.size = 26;
        letters.color = color;
        Sprite* const picture = createPicture(frame);
        placeLabel(picture, name, letters, middle());
        return picture;
    };
    KovMovableSprite* const tab = KovMovableSprite::create();
    tab->setImage(look("Login_SL_Tab_N.png", {255, 255, 255}), look("Login_SL_Tab_S.png", kDarkBrown));
    tab->setClickEvent(this, [this, tab, zones] {
        play(UiSound::tab);
        selectedTab(tab, zones);
    });
    return tab;
}

void KovZoneListLayer::selectedTab(KovMovableSprite* tab, const Zones& zones) {
    if (tab_) tab_->setSelected(false);
    tab_ = tab;
    tab_->setSelected(true);
    setServerLayer(zones);
}

void KovZoneListLayer::setServerLayer(const Zones& zones) {
    if (servers_) servers_->removeFromParent();
    const size_t rows = (zones.size() + 1) / 2;
    const float height = kRow * static_cast<float>(rows) - (kRow - kCellHeight);
    servers_ = placeList(pUILayer, kServersAt, kServers, height);
    for (size_t i = 0; i < zones.size(); ++i) {
        placeServer(zones[i], {kColumn * static_cast<float>(i % 2), height - kRow * static_cast<float>(i / 2)});
    }
}

void KovZoneListLayer::placeServer(const KovZoneData& zone, Point at) {
    KovMovableSprite* const cell = placeButton(servers_->container(), "Login_SL_Server_N.png", {at, {0, 1}},
                                               [this, zone] { onServerClick(zone); });
    const Spot spot{{kCaptionX, 0}, {0, 0.5f}, 0, kNoTag, {0, 0.5f}};
    placeLabel(cell, zone.caption(), {}, spot);
    const std::string badge = KovLoginManager::getZoneStateImage(zone.getnServerState());
    if (!badge.empty()) placePicture(cell, badge, {{}, {1, 0.5f}, 0, kNoTag, {1, 1}});
}

void KovZoneListLayer::onServerClick(const KovZoneData& zone) {
    play(UiSound::ok);
    if (zone.getnServerState() == KovZoneData::kClosed) return features().toast(zone.getsTips());
    KovLoginManager::getInstance()->getpLoginData()->chooseServer(zone);
    close();
}

void KovZoneListLayer::close() {
    removeFromParent();
    notifications().post("MSG_LG_Refresh");
}
