/*
 * Builds the commander's screen: a split panel with two tabs, whose handlers both go through
 * showPage to swap the page and move the split. page_ is the page on show, a child of the panel.
 * The red dot on the gear tab follows the panel refresh message.
 */
#include "Classes/commander/KovCommanderLayer.h"

#include "Classes/commander/SplitPanel.h"
#include "Classes/commander/gear/KovCommanderEquipLayer.h"
#include "Classes/commander/skills/KovCommanderSkillLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/lists/Tabs.h"

using namespace engine;

// The values are positions in the list of titles given to Tabs, so both must keep the same order.
enum Tab { kGear, kSkills };

constexpr Spot kTabsAt{{125, 23}, {0, 0}, 2}, kPageAt{{0, 0}, {0, 0}, 1};
constexpr Point kTabStep{195, 0};
constexpr float kGearSplit = 660, kSkillSplit = 520;

KovCommanderLayer* KovCommanderLayer::create() { return make<KovCommanderLayer>(); }

bool KovCommanderLayer::init() {
    KovBaseView::init(KovLayerIndex::commander);
    bars = kReturnBar | kResourceBar | kMenuBar;
    pUILayer = KovRootUILayer::drawPanel();
    panel_ = SplitPanel::placeOn(pUILayer, "Commander.png");
    Tabs* const tabs = Tabs::create(kKeyTabs, {text("CMAD_MENU_EQUIPMENT"), text("CMAD_SKILL")}, kTabStep,
                                    [this](int tab) { tab == kGear ? onEquipTabClick() : onSkillTabClick(); });
    place(panel_, tabs, kTabsAt);
    tabs->open(kGear);
    follow(tabs, {"MSG_CMD_PANEL_REFRESH"},
           [tabs] { placeRedDot(&tabs->button(kGear), KovCommanderEquipLayer::hasRedDot()); });
    return true;
}

void KovCommanderLayer::willShow() {
    KovBaseView::willShow();
    // The gear page skips updates while it is covered, so it catches up here. For the skill page
    // the cast gives null and nothing is done.
    if (auto* const gear = dynamic_cast<KovCommanderEquipLayer*>(page_)) gear->onUpdateCMDInfo();
}

void KovCommanderLayer::onEquipTabClick() { showPage(KovCommanderEquipLayer::create(), kGearSplit); }
void KovCommanderLayer::onSkillTabClick() { showPage(KovCommanderSkillLayer::create(), kSkillSplit); }

void KovCommanderLayer::showPage(Node* page, float split) {
    panel_->removeChild(page_);
    panel_->setSplit(split);
    place(panel_, page_ = page, kPageAt);
}
