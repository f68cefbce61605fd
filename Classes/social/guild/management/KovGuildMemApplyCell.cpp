/*
 * Shows one applicant and sends the officer's yes or no. Both buttons use the id that setData()
 * stored last, so they answer for whoever the row shows at that moment. The row does not change
 * after a click.
 */
#include "Classes/social/guild/management/KovGuildMemApplyCell.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/framework/text/TextHelpers.h"
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildManager.h"

using namespace engine;

constexpr float kDivider = 515, kTimeWidth = 305;
constexpr Spot kReject{{599, 42}}, kAgree{{754, 42}}, kApplyTime{{676, 95}};

KovGuildMemApplyCell* KovGuildMemApplyCell::create() { return make<KovGuildMemApplyCell>(); }

bool KovGuildMemApplyCell::init() {
    // The common part of the row comes first, and the divider, buttons and time are added to it.
    MemberRow::init();
    addDivider(kDivider);
    placeButton(this, "Public_V2_Btn_Lan_N.png", kReject, text("Guild_Man_Reject"), kOnGuildBlueButton,
                [this] { onRejectBtnClick(); });
    placeButton(this, "Public_V2_Btn_Huang_N.png", kAgree, text("Guild_Man_Agree"), kOnGuildGoldButton,
                [this] { onAgreeBtnClick(); });
    pApplyTimeLabel = placeLabel(this, "", {22, kDimBlue}, kApplyTime);
    return true;
}

void KovGuildMemApplyCell::setData(const RuvEntity::M_LeagueApply& applicant) {
    guid_ = applicant.sguid();
    showHead(applicant);
    pApplyTimeLabel->setText(text("Guild_Man_Apply_Time") + ": " + time2String(applicant.napplytime()));
    // Has to follow setText(), since the width to fit depends on the new words.
    fitWidth(pApplyTimeLabel, kTimeWidth);
}

void KovGuildMemApplyCell::onRejectBtnClick() {
    play(UiSound::ok);
    guilds().onGuildDoApply_Req(guid_, false);
}

void KovGuildMemApplyCell::onAgreeBtnClick() {
    play(UiSound::ok);
    guilds().onGuildDoApply_Req(guid_, true);
}
