/*
 * Searches guilds by the name typed and lists what the server finds. The search button only sends
 * the request. The answer reaches the manager, whose refresh message goes both to the list, which
 * redraws itself, and to this page, which warns when nothing was found.
 */
#include "Classes/social/guild/join/KovGuildSearchLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/join/GuildList.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Spot kCaption{{60, 442}, {0, 0.5f}}, kField{{215, 442}, {0, 0.5f}}, kSearch{{650, 442}},
    kList{{22, 12}, {0, 0}};
constexpr float kFieldStretch = 0.8f, kListHeight = 362;
constexpr Point kBesideSign{-25, 0};

KovGuildSearchLayer* KovGuildSearchLayer::create() { return make<KovGuildSearchLayer>(); }

bool KovGuildSearchLayer::init() {
    placeLabel(this, text("Guild_Name") + ":", {26}, kCaption);
    name_ = placeInput(this, kField, kFieldStretch, "League_Name_Length");
    moveCaption(*placeButton(this, "Public_V2_Btn_ChaKan_N.png", kSearch, text("SEARCH"), kOnGuildGoldButton,
                             [this] { onSearchBtnClick(); }),
                kBesideSign);
    // Unlike the page of joinable guilds, this one does not call show(), so the list stays empty
    // until the first refresh message instead of starting with guilds from elsewhere.
    place(this, GuildList::create(kListHeight), kList);
    notifications().observe(this, "MSG_Guild_GuildListRefresh", [](Object*) {
        if (guilds().getvLeagueList().empty()) KovWarningBox::show(text("Guild_Error_3"));
    });
    return true;
}

void KovGuildSearchLayer::onSearchBtnClick() {
    const std::string& name = name_->getpTTFCursor()->getString();
    // An empty name is refused here and no request goes out, so the list keeps its former result.
    if (name.empty()) return KovWarningBox::refuse(text("Guild_Error_2"));
    play(UiSound::ok);
    guilds().onGuildInfoListByName_Req(name);
}
