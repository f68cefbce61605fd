/*
 * Adds two buttons to a member's row, and both act on the copy of the member that `setData` stored
 * last. The grid fills its cells through `setData`, which therefore sets all that depends on the
 * member, the visibility of the impeach button included.
 */
#include "Classes/social/guild/hall/KovGuildMMemberCell.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/hall/KovGuildMCheckLayer.h"

using namespace engine;
using namespace RuvEntity;

constexpr float kDivider = 660;
constexpr Spot kImpeach{{574, 62}}, kCheck{{750, 62}};
constexpr Point kBesideSign{-20, 0};
constexpr Lettering kImpeachLetters{30, {255, 255, 255}, 2, {126, 16, 4}, -3};

KovGuildMMemberCell* KovGuildMMemberCell::create() { return make<KovGuildMMemberCell>(); }

bool KovGuildMMemberCell::init() {
    MemberRow::init();
    addDivider(kDivider);
    impeach_ = placeButton(this, "Public_V2_Btn_Cheng_N.png", kImpeach, text("Guild_Impeach"), kImpeachLetters,
                           [this] { onImpeachBtnClick(); });
    moveCaption(*placeButton(this, "Public_V2_Btn_ChaKan_N.png", kCheck, text("CHECK"), kOnGuildGoldButton,
                             [this] { onCheckBtnClick(); }),
                kBesideSign);
    return true;
}

// `nlasttime` is compared as a length of absence in seconds, not as a date. If 7 days were
// configured, the limit would be 7 * 86400 = 604800: a leader away for exactly that long can be
// impeached, one second less is too short. The leader himself doesn't get the button.
static bool mayImpeach(const M_LeagueMember& member) {
    constexpr int64_t kDay = 86400;
    const int days = KovJsonManager::getGlobalConfig("League_ImpeachLeader_Day").i();
    return member.type() == Leader && guilds().getnMemberType() != Leader && member.nlasttime() >= days * kDay;
}

void KovGuildMMemberCell::setData(const M_LeagueMember& member) {
    // A copy, so that a tap still finds its member after the list he came from has been replaced.
    member_ = member;
    showHead(member);
    impeach_->setVisible(mayImpeach(member));
}

void KovGuildMMemberCell::onImpeachBtnClick() {
    play(UiSound::ok);
    guilds().onGuildImpeachLeader_Req(member_.sguid());
}

void KovGuildMMemberCell::onCheckBtnClick() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovGuildMCheckLayer::create(member_));
}
