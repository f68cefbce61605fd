/*
 * Offers the buttons that fit the player's rank in a popup as high as they need. showButtons()
 * notes the rank it builds for, and onRankChanged() compares it with the manager's at each member
 * refresh, to rebuild, close or do nothing. Most buttons open a further popup; the last one, in
 * red, ends the membership or the whole guild.
 */
#include "Classes/social/guild/management/KovGuildManEnterLayer.h"

#include <utility>
#include <vector>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/management/KovGuildMemApplyLayer.h"
#include "Classes/social/guild/management/KovGuildMemManageLayer.h"
#include "Classes/social/guild/management/KovGuildModifyNoticeLayer.h"
#include "Classes/social/guild/management/KovGuildSetLayer.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

constexpr float kWidth = 330, kMargins = 120, kPitch = 60;
constexpr Lettering kCaption{24, {191, 217, 231}, 2, {39, 58, 80}, -3};

KovGuildManEnterLayer* KovGuildManEnterLayer::create() { return make<KovGuildManEnterLayer>(); }

bool KovGuildManEnterLayer::init() {
    initPanel(KovLayerIndex::guildManEnter, "Public_ErJiMianBanDi_1.png", {kWidth, kMargins});
    showButtons();
    notifications().observe(this, "MSG_Guild_GuildMemberRefresh", [this](Object*) { onRankChanged(); });
    return true;
}

void KovGuildManEnterLayer::onRankChanged() {
    if (guilds().getnMemberType() == NormalMember) return close();  // he has nothing left to manage
    // The message comes for other changes among the members too, so the buttons are rebuilt only
    // if the player's own rank differs.
    if (guilds().getnMemberType() != rank_) showButtons();
}

// Each popup type gives a plain function of its own, which fits the function pointers in the table
// of buttons without a capture.
template <class Popup>
static void open() {
    play(UiSound::ok);
    scenes().pushPopupLayer(Popup::create());
}

static void onCloseGuildBtnClick() {
    play(UiSound::ok);
    // Disbanding is requested only from the answer to this question, which also names the hours
    // set under League_LeaveCoolHour.
    KovSelectBox::create(text("Guild_Info_10", KovJsonManager::getGlobalConfig("League_LeaveCoolHour").i()),
                         [] { guilds().onGuildClose_Req(); });
}

void KovGuildManEnterLayer::showButtons() {
    using Ways = std::vector<std::pair<const char*, void (*)()>>;  // the last one leads out of the guild
    rank_ = guilds().getnMemberType();
    // A leader gets five ways, and whoever else is here gets three.
    const Ways ways = rank_ == Leader ? Ways{{"Guild_Man_Apply", open<KovGuildMemApplyLayer>},
                                             {"Guild_Man_Member", open<KovGuildMemManageLayer>},
                                             {"Guild_Man_Modify_Notice", open<KovGuildModifyNoticeLayer>},
                                             {"Guild_Man_Set", open<KovGuildSetLayer>},
                                             {"Guild_Man_Disband", onCloseGuildBtnClick}}
                                      : Ways{{"Guild_Man_Apply", open<KovGuildMemApplyLayer>},
                                             {"Guild_Man_Modify_Notice", open<KovGuildModifyNoticeLayer>},
                                             {"Guild_Man_Quit", onQuitGuildBtnClick}};

    // Five buttons take 5 * 60 = 300 and make a panel of 420 with the margins; three take 180 and
    // make 300.
    const float height = kPitch * static_cast<float>(ways.size());
    pPanel->setContentSize(scaled(Size{kWidth, height + kMargins}));
    // The rectangle of the former size must go first, or a panel that shrinks from five buttons to
    // three would keep the larger one as well. The new one is taken after the resize.
    clearUIRect();
    addUIRect(pPanel->boundingBox());
    if (buttons_) buttons_->removeFromParent();
    place(pPanel, buttons_ = Node::create(), middle());
    // Centres the column on the panel's middle: five buttons stand at 120, 60, 0, -60 and -120,
    // three at 60, 0 and -60.
    float y = (height - kPitch) / 2;
    for (const auto& [caption, clicked] : ways) {
        // Compares the pointers and not the letters, which is enough because the last entry is
        // compared with itself and no other caption in a table has the same text.
        const bool isLast = caption == ways.back().first;
        placeButton(buttons_, isLast ? "Public_V2_Btn_Hong_Chang_N.png" : "Public_V2_Btn_Lan_Chang_N.png", {{0, y}},
                    text(caption), kCaption, clicked);
        y -= kPitch;
    }
}
