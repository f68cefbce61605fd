/*
 * Asks for a new guild name and sells it for gold. The input starts with the present name; a tap
 * on confirm rules out an empty name, then too little gold, and last asks the player to agree
 * before the request goes out. Sending it closes nothing: the popup waits for the success message,
 * so that a name which is not taken can still be corrected.
 */
#include "Classes/social/guild/management/KovGuildModifyNameLayer.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kPanel{770, 300};
constexpr Point kPanelAt{183, 155};
constexpr Spot kInput{{385, 186}}, kPrice{{385, 122}}, kConfirm{{385, 50}};
constexpr const char* kCost = "League_ChangeNameCost";

KovGuildModifyNameLayer* KovGuildModifyNameLayer::create() { return make<KovGuildModifyNameLayer>(); }

bool KovGuildModifyNameLayer::init() {
    initPopup(KovLayerIndex::guildModifyName, kPanel, kPanelAt, text("Guild_Man_Modify_Name"));
    name_ = placeInput(pPanel, kInput, 1, "League_Name_Length", guilds().getsGuildName());
    placeGoldPrice(pPanel, kPrice, kCost);
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGuildGoldButton,
                [this] { onConfirmBtnClick(); });
    notifications().observe(this, "MSG_Guild_GuildModifyNameSuccess", [this](Object*) { shouldClose(); });
    return true;
}

void KovGuildModifyNameLayer::onConfirmBtnClick() {
    const int cost = KovJsonManager::getGlobalConfig(kCost).i();
    if (name_->getpTTFCursor()->getString().empty()) return KovWarningBox::refuse(text("Guild_Error_1"));
    // Exactly the price is enough: at a cost of 100, 99 is turned away and 100 goes on.
    if (KovProtagonistManager::sharedInstance()->getnDiamond() < cost) {
        play(UiSound::refuse);
        return KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    }
    play(UiSound::ok);
    // The name is read when the player agrees, not when the question opens.
    KovSelectBox::create(text("Guild_Info_8", cost),
                         {this, [this] { guilds().onGuildModifyName_Req(name_->getpTTFCursor()->getString()); }});
}
