/*
 * Fills the page with the guilds known already and asks the server for newer ones. The answer does
 * not come back through this class: the list inside follows the manager's refresh message by
 * itself.
 */
#include "Classes/social/guild/join/KovGuildAddLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/join/GuildList.h"
#include "Classes/ui/PanelParts.h"

using namespace engine;

constexpr Spot kRefresh{{778, 503}}, kList{{22, 12}, {0, 0}};
constexpr float kListHeight = 456;

KovGuildAddLayer* KovGuildAddLayer::create() { return make<KovGuildAddLayer>(); }

bool KovGuildAddLayer::init() {
    placeButton(this, "Public_V2_Btn_YuanTou_LanHui_N.png", kRefresh, text("REFRESH"), kOnRoundButton,
                onRefreshBtnClick);
    GuildList* const list = GuildList::create(kListHeight);
    place(this, list, kList);
    list->show();
    // Asks again once the server has sent its data anew, with true to set this request apart from
    // one that the player makes.
    observe(this, RuvEntity::CRT_STC_SendInfoFinish, [] { guilds().onGuildInfoList_Req(true); });
    guilds().onGuildInfoList_Req();
    return true;
}

void KovGuildAddLayer::onRefreshBtnClick() {
    play(UiSound::ok);
    guilds().onGuildInfoList_Req();
}
