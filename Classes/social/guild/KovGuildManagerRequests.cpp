// What the player asks of his guild, and of those that he might join.
#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

// --- lists ---

// Answered only to members; the list of members, which is asked for with it, says so to everybody else.
void KovGuildManager::onGuildInfo_Req() { request(this, CMD_LEAGUE_CTS_LEAGUEBASEINFO()).withoutSpinner().send(); }

// The members come inside the reply, so the handler takes the message and passes it to
// `onGuildMember_Res`; `onGuildLogList_Req` works alike.
void KovGuildManager::onGuildMember_Req() {
    request(this, CMD_LEAGUE_CTS_LEAGUE_MEMBERINFO())
        .answer<CMD_LEAGUE_STC_LEAGUE_MEMBERINFO>([this](const auto& reply) { onGuildMember_Res(reply); })
        .send();
}

void KovGuildManager::onGuildInfoList_Req(bool keepsPlace) {
    // Set before the request leaves, so that it stands when the list arrives. The empty handler
    // takes no message: the request merely names LEAGUE_STC_LEAGUELIST as its answer, and nothing
    // is stored from here.
    keepsPlace_ = keepsPlace;
    request(this, CMD_LEAGUE_CTS_LEAGUELIST()).answer(LEAGUE_STC_LEAGUELIST, [] {}).send();
}

// A search is answered with the same LEAGUE_STC_LEAGUELIST as the full list, so the type of the
// answer doesn't tell which of the two was asked for.
void KovGuildManager::onGuildInfoListByName_Req(const std::string& name) {
    CMD_LEAGUE_CTS_SEARCH_LEAGUE message;
    message.set_league_name(name);
    request(this, message).answer(LEAGUE_STC_LEAGUELIST, [] {}).send();
}

void KovGuildManager::onGuildApplyList_Req() {
    request(this, CMD_LEAGUE_CTS_LEAGUE_APPLYLIST()).answer(LEAGUE_STC_LEAGUE_APPLYLIST, [] {}).send();
}

void KovGuildManager::onGuildLogList_Req() {
    request(this, CMD_LEAGUE_CTS_LEAGUE_LOG())
        .answer<CMD_LEAGUE_STC_LEAGUE_LOG>([this](const auto& reply) { onGuildLogList_Res(reply); })
        .send();
}

// --- into a guild ---

// Whoever has left a guild has to wait; these two refusals say how long.
static auto tellCoolDown(const char* words) {
    // The generic `reply` lets one handler serve both kinds of answer, as long as they have
    // `cooltime()`. It returns true when it has told the player itself and false for every other
    // result, which it leaves alone. `words` is held as a bare pointer, so it has to outlive the
    // request, as a string literal does.
    return [words](int result, const auto& reply) {
        constexpr int kMinute = 60, kHour = 60 * kMinute;
        if (result != League_MemberInCoolTime) return false;
        // In seconds. With 3725 left, 3725 / 3600 gives 1 hour, 3725 / 60 is 62 and 62 % 60 gives
        // 2 minutes, and 3725 % 60 gives 5 seconds.
        const int left = reply.cooltime();
        KovWarningBox::show(text(words, left / kHour, left / kMinute % 60, left % kMinute));
        return true;
    };
}

void KovGuildManager::onGuildCreate_Req(const std::string& name, const std::string& icon) {
    CMD_LEAGUE_CTS_CREATE_LEAGUE message;
    message.set_league_name(name);
    message.set_league_icon(icon);
    request(this, message)
        .answer<CMD_LEAGUE_STC_CRAETE_LEAGUE>([this](const auto&) { doEnterGuildScene(KovGuildActionType::founded); },
                                              tellCoolDown("Guild_Info_12"))
        .send();
}

void KovGuildManager::onGuildAddApply_Req(const std::string& guild) {
    CMD_LEAGUE_CTS_LEAGUE_APPLY message;
    message.set_league_guid(guild);
    // The handler keeps its own copy of `guild`, because it runs after this call has ended and
    // doesn't read the guild from the reply.
    request(this, message)
        .answer<CMD_LEAGUE_STC_LEAGUE_APPLY>([this, guild](const auto&) { onGuildAddApply_Res(guild); },
                                             tellCoolDown("Guild_Info_13"))
        .send();
}

// Marks the guild in the list that is already held instead of asking for a new one. If the list no
// longer has that guild, nothing is marked, yet the screens are still told; true asks them to keep
// their place.
void KovGuildManager::onGuildAddApply_Res(const std::string& guild) {
    for (M_LeagueInfo& offered : vLeagueList) {
        if (offered.sguid() == guild) offered.set_status(1);
    }
    notifications().post("MSG_Guild_GuildListRefresh", Value::create(true));
}

// --- out of it ---

template <class Reply, class Message>
void KovGuildManager::sendFarewell(const Message& message, KovGuildActionType action) {
    // Set before sending, so that it already stands if the player turns out to be without a guild
    // before the answer is here. If no answer comes at all, the value stays.
    farewell_ = action;
    request(this, message)
        .template answer<Reply>([this, action](const auto&) { doLeaveGuild(action); },
                                [this](int, const auto&) {
                                    // After a refusal he is still a member, so a later loss of the
                                    // guild has to count as a removal again. False says that the
                                    // result itself hasn't been dealt with here.
                                    farewell_ = KovGuildActionType::removed;
                                    return false;
                                })
        .send();
}

void KovGuildManager::onGuildLeave_Req() {
    sendFarewell<CMD_LEAGUE_STC_LEAVE_LEAGUE>(CMD_LEAGUE_CTS_LEAVE_LEAGUE(), KovGuildActionType::left);
}

void KovGuildManager::onGuildClose_Req() {
    CMD_LEAGUE_CTS_CLOSE_LEAGUE message;
    message.set_league_guid(sGuildGuid);
    sendFarewell<CMD_LEAGUE_STC_CLOSE_LEAGUE>(message, KovGuildActionType::disbanded);
}

// --- what it is ---

static void tellModified(const char* notification) {
    KovWarningBox::show(text("Guild_Info_7"));
    notifications().post(notification);
}

// Sends all four settings at once, so a caller who changes one has to pass the others as they are.
// Nothing is stored here on success.
void KovGuildManager::onGuildSet_Req(const std::string& icon, LeagueType type, int level, const std::string& slogan) {
    CMD_LEAGUE_CTS_SETING_LEAGUE message;
    message.set_league_guid(sGuildGuid);
    message.set_league_icon(icon);
    message.set_allow_type(type);
    message.set_allow_level(level);
    message.set_league_slogan(slogan);
    request(this, message)
        .answer<CMD_LEAGUE_STC_SETING_LEAGUE>([](const auto&) { tellModified("MSG_Guild_GuildModifySetSuccess"); })
        .send();
}

void KovGuildManager::onGuildNotice_Req(const std::string& notice) {
    if (notice.empty()) return KovWarningBox::refuse(text("Guild_Error_4"));
    play(UiSound::ok);
    CMD_LEAGUE_CTS_LEAGUE_NOTICE message;
    message.set_league_notice(notice);
    request(this, message)
        .answer<CMD_LEAGUE_STC_LEAGUE_NOTICE>([this](const auto& reply) {
            // Takes the notice as the server returns it, and before the notification, so that
            // whoever hears that finds the new text.
            sNotice = reply.league_notice();
            tellModified("MSG_Guild_GuildModifyNoticeSuccess");
        })
        .send();
}

void KovGuildManager::onGuildModifyName_Req(const std::string& name) {
    CMD_LEAGUE_CTS_CHANGE_LEAGUE_NAME message;
    message.set_league_name(name);
    request(this, message)
        .answer<CMD_LEAGUE_STC_CHANGE_LEAGUE_NAME>(
            [this](const auto& reply) { onGuildModifyName_Res(reply.league_name()); })
        .send();
}

void KovGuildManager::onGuildModifyName_Res(const std::string& name) {
    if (!name.empty()) sGuildName = name;  // without one the player would seem to have no guild
    tellModified("MSG_Guild_GuildModifyNameSuccess");
}

// --- who is in it ---

void KovGuildManager::onGuildDoApply_Req(const std::string& applicant, bool isAccepted) {
    CMD_LEAGUE_CTS_RESPONSE_LEAGUE_APPLY message;
    message.set_member_guid(applicant);
    // 0 accepts and 1 turns down, the reverse of what the plain flag would give.
    message.set_ntype(isAccepted ? 0 : 1);
    request(this, message)
        .answer<CMD_LEAGUE_STC_RESPONSE_LEAGUE_APPLY>(
            [this](const auto& reply) { onGuildDoApply_Res(reply.member_guid()); })
        .send();
}

// Takes the applicant off the list whichever way it was decided. Somebody who is no longer on it
// is passed over, since erasing at `end()` is undefined.
void KovGuildManager::onGuildDoApply_Res(const std::string& applicant) {
    const auto isIt = [&](const M_LeagueApply& one) { return one.sguid() == applicant; };
    const auto found = std::find_if(vApplyList.begin(), vApplyList.end(), isIt);
    if (found != vApplyList.end()) vApplyList.erase(found);
    notifications().post("MSG_Guild_GuildApplyListRefresh", Value::create(false));
}

void KovGuildManager::onGuildDropped_Req(const std::string& member) {
    CMD_LEAGUE_CTS_DROPPED_LEAGUE message;
    message.set_member_guid(member);
    // `sManageInfo` is read when the answer comes, not when the request leaves, so it has to stay
    // as it is until then. The two exchanges below rely on the same.
    request(this, message)
        .answer<CMD_LEAGUE_STC_DROPPED_LEAGUE>([this](const auto&) { KovWarningBox::show(sManageInfo); })
        .send();
}

void KovGuildManager::onGuildExchangeLeader_Req(const std::string& member) {
    CMD_LEAGUE_CTS_EXCHANGE_LEAGUE_LEADER message;
    message.set_member_guid(member);
    request(this, message)
        .answer<CMD_LEAGUE_STC_EXCHANGE_LEAGUE_LEADER>([this](const auto&) {
            KovWarningBox::show(sManageInfo);
            // The player has just given his leadership away, so he is led back to the hall.
            scenes().switchView(features().guildHall());
        })
        .send();
}

void KovGuildManager::onGuildExchangeType_Req(const std::string& member, LeagueMemberType position) {
    CMD_LEAGUE_CTS_EXCHANGE_LEAGUE_POSITION message;
    message.set_member_guid(member);
    message.set_position(position);
    request(this, message)
        .answer<CMD_LEAGUE_STC_EXCHANGE_LEAGUE_POSITION>([this](const auto&) { KovWarningBox::show(sManageInfo); })
        .send();
}

void KovGuildManager::onGuildImpeachLeader_Req(const std::string& leader) {
    CMD_LEAGUE_CTS_IMPEACH_LEAGUE_LEADER message;
    message.set_member_guid(leader);
    // Without a handler: nothing is said or changed from here after a success.
    request(this, message).answer<CMD_LEAGUE_STC_IMPEACH_LEAGUE_LEADER>().send();
}
