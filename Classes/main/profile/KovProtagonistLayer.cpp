/*
 * Fills a panel with the commander's name, portrait, VIP level and progress, and wires its buttons
 * to the portrait choice and the settings. The text is composed from the managers when the panel
 * opens. Portrait and VIP level are then followed through notifications, so that a portrait chosen
 * in the popup above appears here without reopening.
 */
#include "Classes/main/profile/KovProtagonistLayer.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/main/profile/KovCCHeadLayer.h"
#include "Classes/main/profile/KovSettingLayer.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/boxes/PanelButton.h"
#include "engine/nodes/Sprite.h"

using namespace engine;

// The placeholders are, in order, the name, the portrait's frame, the rows of progress and the two
// buttons; show has to pass them in that order. The ids "head" and "vip" are looked up again by
// the functions that update them, and "closeButton" by the handlers. The VIP label has no text of
// its own here.
constexpr const char* kPanel = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi03.png" width="718" height="500">
        <Scale9Sprite src="Image/Public/BG/Public_V2_DiBan_KuangJianHua.png" width="718" height="500"/>
        <Sprite tpsrc="Public_V2_Frame_LanSeMingZiKuang.png" adjustX="0.5" y="452" anchor="0.5,0.5">
            <Label size="28" color="255,255,255" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
        </Sprite>
        <Sprite tpsrc="Public_V2_PDL_TouXiangKuang.png" x="124" y="312" anchor="0.5,0.5">
            <Sprite id="head" tpsrc="%s" scale="1.3333" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5"/>
        </Sprite>
        <Label id="vip" size="28" color="255,234,172" outlineSize="2" x="124" y="214" anchor="0.5,0.5"/>
        <Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang02_S.png" x="248" y="160" width="417" paddingY="21">
            %s
        </Scale9Sprite>
        <KovMovableSprite id="closeButton" normaltp="Public_V2_Btn_GuanBi_N.png" selecttp="Public_V2_Btn_GuanBi_S.png"
                          x="702" y="484" anchor="0.5,0.5"/>
        <Menu>%s%s</Menu>
    </Scale9Sprite>)";
// Caption and value keep the same distance of 26 from their ends: the value is anchored at its
// right edge, at 391 of 417, and grows to the left.
constexpr const char* kRow = R"(
    <Layer width="417" height="60">
        <Label size="24" color="187,243,255" x="26" adjustY="0.5" anchor="0,0.5">%s</Label>
        <Label size="26" color="255,255,255" x="391" adjustY="0.5" anchor="1,0.5">%s</Label>
    </Layer>)";

constexpr Point kHeadButtonAt{36, 54}, kSettingsButtonAt{368, 54};
constexpr ButtonLook kHeadButton{"Public_V2_Btn_YuanTou_LanHui", {255, 255, 255}, 26},
    kSettingsButton{"Public_V2_Btn_SheZhi", {255, 255, 255}, 26, 18};
constexpr UiSound kCloseSound{136200011};

// Expects the commander to exist already, as the pointer is not checked.
static const KovCommander& commander() { return *KovProtagonistManager::sharedInstance()->GetCommander(); }
// The name of the frame in the sheet, which is the commander's icon plus its extension.
static std::string portrait() { return commander().getsIcon() + ".png"; }

// Joins three rows: the commander's level, his experience and the highest level that his soldiers
// can reach for now.
static Markup progress() {
    const KovCommandManager& levels = *KovCommandManager::sharedInstance();
    const int level = commander().getnLevel();
    // At the highest level there is nothing left to fill, so a fixed text stands in place of the
    // numbers. Below it 120 of 300 reads "120/300".
    const std::string experience = level == levels.getCommandMaxLevel()
                                       ? text("S_EXP_FULL")
                                       : formatText("%d/%d", {commander().getnExp(), commander().getnCurLvMaxExp()});
    return markup(kRow, text("PDL_Text1"), level) + markup(kRow, text("PDL_Text2"), experience) +
           markup(kRow, text("PDL_Text3"), levels.getCurrentSoldierMaxLevel());
}

// Swaps the frame of the sprite that is already there, so the rest of the panel stays as it is.
static void UpdateCommanderHead(Panel& panel) { panel.content().get<Sprite>("head")->setFrameName(portrait()); }

// Level 3 reads "VIP.3".
static void showVip(Panel& panel) {
    const int level = KovRechargeManager::sharedInstance()->getnVipCurrentLevel();
    panel.content().get<Label>("vip")->setText("VIP." + std::to_string(level));
}

// Wraps a plain show function as a handler that clicks first. The profile is not closed, so the
// popup opens on top of it.
static Panel::Handler opening(void (*show)()) {
    return [show](Panel&) {
        play(UiSound::ok);
        show();
    };
}

void KovProtagonistLayer::show() {
    const Markup content = markup(kPanel, commander().getsName(), portrait(), progress(),
                                  panelButton("headButton", kHeadButtonAt, kHeadButton, text("PDL_Text6")),
                                  panelButton("settingsButton", kSettingsButtonAt, kSettingsButton, text("PDL_Text5")));
    // One handler serves both the button and a tap outside, so that the two ways out sound and
    // behave alike.
    const Panel::Handler close = Panel::closing(kCloseSound, {}, KovAnimationType::none);
    Panel* const panel = openPanel(KovLayerIndex::protagonist, content,
                                   {{"closeButton", close},
                                    {Panel::kOutside, close},
                                    {"headButton", opening(KovCCHeadLayer::show)},
                                    {"settingsButton", opening(KovSettingLayer::show)}},
                                   KovAnimationType::none);
    // The notice comes once the server has accepted a new portrait and the commander already
    // carries it.
    follow(panel, {"MSG_Setting_UpdateCCHead"}, [panel] { UpdateCommanderHead(*panel); });
    follow(panel, {"MSG_Recharge_VipUpdated"}, [panel] { showVip(*panel); });
}
