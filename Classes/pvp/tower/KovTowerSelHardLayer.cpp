/*
 * Lets the player choose between the normal and the senior tower by two signs under a rail.
 * Whether the senior one is open comes from the manager and decides its picture, height and note.
 * Choosing an open sign sends a reset of the tower with that level and closes the panel without
 * waiting for the answer.
 */
#include "Classes/pvp/tower/KovTowerSelHardLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/tower/KovPvpTowerManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovLinkMenuItem.h"
#include "chapter.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kSize{800, 424};
constexpr Point kTitle{400, 382}, kRail{400, 336};
constexpr float kNormalX = 270, kSeniorX = 530, kOpenSign = 76, kLockedSign = 154, kPulled = 16, kNoteY = 42;
constexpr Lettering kNoteLetters{24, kAmber};

KovTowerSelHardLayer* KovTowerSelHardLayer::create() { return make<KovTowerSelHardLayer>(); }

bool KovTowerSelHardLayer::init() {
    initPanel(KovLayerIndex::towerSelHard, "Public_V2_ErJiMianBanDi01.png", kSize);
    placeTitle(pPanel, text("Dung_Format_3"), {kTitle});
    placeCloseButton(pPanel, [this] { CloseBtnClick(); });
    const bool isOpen = pvpTower().getbSenierEnable();
    addSign(TowerHardLevel::normal, "Image/Dungeons/Resource/Dung_Level_2_N.png", kNormalX, true);
    addSign(TowerHardLevel::senior,
            isOpen ? "Image/Dungeons/Resource/Dung_Level_3_N.png" : "Image/Dungeons/Resource/Dung_Level_3_D.png",
            kSeniorX, isOpen);
    placePicture(pPanel, "Image/Dungeons/Resource/Dung_Rail.png", {kRail});
    placeLabel(pPanel, text(isOpen ? "Tower_Desc6" : "Tower_Desc13"), kNoteLetters, {{kSeniorX, kNoteY}});
    return true;
}

// The sign is placed by the middle of its bottom edge, so y is where it ends. An open one reaches
// down to 76 and hangs from the rail by 336 - 76 = 260; a locked one stays higher, at 154, and is
// not hung.
void KovTowerSelHardLayer::addSign(TowerHardLevel level, const char* picture, float x, bool isOpen) {
    const float y = isOpen ? kOpenSign : kLockedSign;
    KovLinkMenuItem* const sign = KovLinkMenuItem::create(picture, kPulled);
    sign->setClickEvent(this, [this, level] { onMenuBtnClick(level); });
    place(pPanel, sign, {{x, y}, {0.5f, 0}});
    if (isOpen) sign->hangFrom(kRail.y - y);
}

void KovTowerSelHardLayer::onMenuBtnClick(TowerHardLevel level) {
    // A locked sign can still be tapped, so the refusal has to happen here, before anything is
    // sent.
    if (level == TowerHardLevel::senior && !pvpTower().getbSenierEnable())
        return KovWarningBox::refuse(text("Tower_Desc9"));
    play(UiSound::ok);
    CMD_TOWER_CTS_RESETTOWER message;
    message.set_type(static_cast<TowerType>(level));
    // The request is made for the manager and not for this layer, which closes on the next line.
    request(&pvpTower(), message).answer<CMD_TOWER_STC_RESETTOWER>().send();
    shouldClose();
}

void KovTowerSelHardLayer::CloseBtnClick() {
    play(UiSound::close);
    close();
}

// Used after a choice, with the shrinking animation; CloseBtnClick calls close without naming one.
void KovTowerSelHardLayer::shouldClose() { close(KovAnimationType::shrink); }
