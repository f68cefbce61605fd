/*
 * Lets the player rewrite the guild's notice, starting from the present one. The confirm button
 * sends the text as it stands and leaves the popup open; the success message closes it.
 */
#include "Classes/social/guild/management/KovGuildModifyNoticeLayer.h"

#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kPanel{770, 230};
constexpr Point kPanelAt{183, 220};
constexpr Spot kInput{{385, 121}}, kConfirm{{385, 50}};
constexpr float kInputStretch = 1.7f, kLift = 180;

KovGuildModifyNoticeLayer* KovGuildModifyNoticeLayer::create() { return make<KovGuildModifyNoticeLayer>(); }

bool KovGuildModifyNoticeLayer::init() {
    initPopup(KovLayerIndex::guildModifyNotice, kPanel, kPanelAt, text("Guild_Man_Modify_Notice"));
    clearUIRect();  // a tap beside the panel would lose what was typed
    KovSNTextFieldTTFCursor* const notice =
        placeInput(pPanel, kInput, kInputStretch, "League_Notice_Length", guilds().getsNotice())->getpTTFCursor();
    KeyboardLift::create(pPanel)->add(*notice, kLift);
    // An empty text goes out like any other; the town hides its board while the notice is empty.
    // The lambda holds the cursor itself, which is why the class keeps no field for the input.
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGuildGoldButton,
                [notice] { guilds().onGuildNotice_Req(notice->getString()); });
    notifications().observe(this, "MSG_Guild_GuildModifyNoticeSuccess", [this](Object*) { shouldClose(); });
    return true;
}
