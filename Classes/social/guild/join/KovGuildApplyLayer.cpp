/*
 * Frames the pages for a player without a guild and swaps them by tab. The tabs call
 * onTabBtnClick(), which empties content_ and puts a newly created page there. Just one page
 * exists at a time, so nothing typed or loaded in a page outlives a change of tab.
 */
#include "Classes/social/guild/join/KovGuildApplyLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/join/KovGuildAddLayer.h"
#include "Classes/social/guild/join/KovGuildCreateLayer.h"
#include "Classes/social/guild/join/KovGuildSearchLayer.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/lists/Tabs.h"

using namespace engine;

constexpr Spot kNamePlate{{150, 527}}, kTabs{{20, 410}, {0, 0}};
constexpr Point kTabStep{0, -80};
constexpr TabLook kTabLook{{"Public_V2_Btn_YeQian_N.png", {26, {255, 255, 255}}},
                           {"Public_V2_Btn_YeQian_WuJiao_S.png", {26, kDarkBrown}},
                           static_cast<int>(UiSound::ok)};

KovGuildApplyLayer* KovGuildApplyLayer::create() { return make<KovGuildApplyLayer>(); }

bool KovGuildApplyLayer::init() {
    KovBaseView::init(KovLayerIndex::guildApply);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel();
    Node* const board = placeGuildBoard(pUILayer);
    placeNamePlate(board, "Guild.png", kNamePlate);
    place(board, content_ = Node::create(), kGuildContent);

    Tabs* const tabs =
        Tabs::create(kTabLook, {text("Guild_Tab_Apply"), text("Guild_Tab_Create"), text("Guild_Tab_Search")}, kTabStep,
                     [this](int tab) { onTabBtnClick(tab); });
    place(board, tabs, kTabs);
    // Comes last because opening a tab fills content_, which must be in place by then.
    tabs->open(0);
    return true;
}

void KovGuildApplyLayer::willShow() {
    KovBaseView::willShow();
    // Membership is checked each time the screen is about to show, not just when it is created.
    guilds().doCheckMembership();
}

// The numbers follow the order of the captions given to Tabs::create. Whatever is neither 0 nor 1
// gets the search, so a fourth tab needs a case of its own.
static Node* createPage(int tab) {
    if (tab == 0) return KovGuildAddLayer::create();
    if (tab == 1) return KovGuildCreateLayer::create();
    return KovGuildSearchLayer::create();
}

void KovGuildApplyLayer::onTabBtnClick(int tab) {
    // Without this the new page would lie over the old one, which would go on observing its
    // messages.
    content_->removeAllChildren();
    place(content_, createPage(tab), {{0, 0}, {0, 0}});
}
