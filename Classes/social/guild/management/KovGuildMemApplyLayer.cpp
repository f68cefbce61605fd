/*
 * Lists the applicants and follows the manager's list while open. Rows read vApplyList, which
 * doRefresh() replaces before it reloads them. Known applicants show at once, and a request made
 * last brings newer ones through the refresh message.
 */
#include "Classes/social/guild/management/KovGuildMemApplyLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/management/KovGuildMemApplyCell.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr Point kCount{410, 502};

KovGuildMemApplyLayer* KovGuildMemApplyLayer::create() { return make<KovGuildMemApplyLayer>(); }

bool KovGuildMemApplyLayer::init() {
    initList(KovLayerIndex::guildMemApply, text("Guild_Man_Apply"), kCount);
    addRows<KovGuildMemApplyCell>(
        {[this] { return static_cast<int>(vApplyList.size()); }, KovGuildMemApplyCell::create,
         [this](KovGuildMemApplyCell& row, int index) { row.setData(vApplyList[static_cast<size_t>(index)]); }});
    pEmptyLabel = placeLabel(pListGround, text("Guild_Info_2"), {34}, middle());

    doRefresh(false);
    notifications().observe(this, "MSG_Guild_GuildApplyListRefresh",
                            [this](Object* keeps) { doRefresh(static_cast<Value*>(keeps)->flag()); });
    // A change among the members touches the count alone, so the applicants are not reloaded.
    notifications().observe(this, "MSG_Guild_GuildMemberRefresh", [this](Object*) { showCount(); });
    observe(this, RuvEntity::CRT_STC_SendInfoFinish, [] { guilds().onGuildApplyList_Req(); });
    guilds().onGuildApplyList_Req();
    return true;
}

void KovGuildMemApplyLayer::doRefresh(bool keepsPlace) {
    // Must be read before the list is replaced. A place is kept only if there were rows to have a
    // place in: going from none to ten starts afresh.
    const bool hadSome = !vApplyList.empty();
    vApplyList = guilds().getvApplyList();
    reload(keepsPlace && hadSome);
    pEmptyLabel->setVisible(vApplyList.empty());
}
