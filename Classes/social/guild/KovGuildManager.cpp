/*
 * Keeps the player's guild as the server describes it, and moves him between the guild's screens
 * when he joins or leaves. Messages fill the fields and lists, and notifications tell the screens
 * to redraw. An empty vMemberList stands for a list not yet asked for, so the handlers of single
 * changes don't start one. Joining and leaving put a sentence into news_; doCheckMembership()
 * shows it once a fitting view is in front, and closing the box switches the view.
 */
#include "Classes/social/guild/KovGuildManager.h"

#include <algorithm>
#include <tuple>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

// Indexed by KovGuildModifyType, so the rows must keep that enum's order. Each picture name needs
// its %d for the number.
static constexpr struct {
    const char *count, *picture;
} kLayers[] = {{"Guild_Bg_Count", "Guild_Bg_%d.png"},
               {"Guild_Dec_Count", "Guild_Dec_%d.png"},
               {"Guild_Icon_Count", "Guild_Icon_%d.png"},
               {"Guild_Frame_Count", "Guild_Frame_%d.png"}};

void KovGuildManager::init() {
    observe<CMD_LEAGUE_STC_LEAGUEBASEINFO>(this, [this](const auto& message) { onGuildInfo_Res(message); });
    observe<CMD_LEAGUE_STC_ADD_LEAGUE_MEMBER>(this, [this](const auto& message) { onGuildAddMember_Res(message); });
    observe<CMD_LEAGUE_STC_REMOVE_LEAGUE_MEMBER>(this,
                                                 [this](const auto& message) { onGuildDeleteMember_Res(message); });
    observe<CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER>(this,
                                                 [this](const auto& message) { onGuildUpdateMember_Res(message); });
    observe<CMD_LEAGUE_STC_LEAGUE_APPLYLIST>(this, [this](const auto& message) { onGuildApplyList_Res(message); });
    observe<CMD_LEAGUE_STC_LEAGUELIST>(this, [this](const auto& message) { onGuildInfoList_Res(message); });
}

int KovGuildManager::getImageCountByModifyType(KovGuildModifyType type) {
    return KovJsonManager::getGlobalConfig(kLayers[static_cast<size_t>(type)].count).i();
}

std::string KovGuildManager::getImageByModifyType(KovGuildModifyType type, int number) {
    // Numbers run from 1 up to and including the count: with 12 backgrounds, 12 gives
    // "Guild_Bg_12.png", while 0 and 13 give an empty name, which callers take for no picture.
    if (number < 1 || number > getImageCountByModifyType(type)) return {};
    return formatText(kLayers[static_cast<size_t>(type)].picture, {number});
}

// --- what the server tells ---

void KovGuildManager::onGuildInfo_Res(const CMD_LEAGUE_STC_LEAGUEBASEINFO& message) {
    const M_LeagueInfo& info = message.leagueinfo();
    // Both are worked out before the fields below are overwritten, since they compare the old
    // state with the news.
    const bool wasMember = isMember(), isRenamed = wasMember && info.name() != sGuildName;
    // Another guild's members must not mix with this one's; the emptied list counts as not asked
    // for again.
    if (info.sguid() != sGuildGuid) vMemberList.clear();
    sGuildGuid = info.sguid();
    sGuildName = info.name();
    nMemberCount = info.number();
    sIcon = info.iconinfo();
    nLiveness = info.liveness();
    sSlogan = info.slogan();
    nMinLevel = info.levellimit();
    nApplyType = info.applytype();
    sNotice = message.notice();
    nGuildCoin = message.nguildcoin();
    nGuildWarCoin = message.nguildwarcoin();
    nMemberType = message.type();
    // Unless farewell_ is changed before the player's guid turns up among the removed,
    // doLeaveGuild() words it as a removal.
    farewell_ = KovGuildActionType::removed;
    if (isRenamed) notifications().post("MSG_Guild_GuildModifyNameSuccess");  // its answer may be lost with the line
    // Runs after the fields are set, because the sentence it prepares names the new guild.
    if (!wasMember && isMember()) doEnterGuildScene(KovGuildActionType::accepted);
}

void KovGuildManager::onGuildInfoList_Res(const CMD_LEAGUE_STC_LEAGUELIST& message) {
    vLeagueList.assign(message.leagueinfos().begin(), message.leagueinfos().end());
    // The wish to keep the place holds for one list; the exchange resets it, so the next list
    // posts false unless it is set again.
    notifications().post("MSG_Guild_GuildListRefresh", Value::create(std::exchange(keepsPlace_, false)));
}

void KovGuildManager::onGuildApplyList_Res(const CMD_LEAGUE_STC_LEAGUE_APPLYLIST& message) {
    vApplyList.assign(message.member().begin(), message.member().end());
    notifications().post("MSG_Guild_GuildApplyListRefresh", Value::create(false));
}

void KovGuildManager::onGuildLogList_Res(const CMD_LEAGUE_STC_LEAGUE_LOG& reply) {
    vLogList.assign(reply.logs().begin(), reply.logs().end());
    // Latest first; entries of the same time keep the order in which the server sent them.
    std::stable_sort(vLogList.begin(), vLogList.end(),
                     [](const auto& a, const auto& b) { return a.nlasttime() > b.nlasttime(); });
    notifications().post("MSG_Guild_GuildLogListRefresh");
}

// --- the members ---

static bool CompareLeagueMember(const M_LeagueMember& a, const M_LeagueMember& b) {
    // Lower type comes first, then more liveness, then the higher level: within a type, 50 and
    // level 10 stand before 40 and level 30. The guid settles full ties, so that equal members
    // don't change places from one sort to the next.
    const auto standing = [](const M_LeagueMember& one) { return std::tuple(one.nliveness_7(), one.nlevel()); };
    if (a.type() != b.type()) return a.type() < b.type();
    return standing(a) != standing(b) ? standing(a) > standing(b) : a.sguid() < b.sguid();
}

static std::string ownGuid() { return KovProtagonistManager::sharedInstance()->GetCommander()->getsInstanceID(); }

bool KovGuildManager::eraseMember(const std::string& guid) {
    const auto isIt = [&](const M_LeagueMember& member) { return member.sguid() == guid; };
    const auto found = std::find_if(vMemberList.begin(), vMemberList.end(), isIt);
    if (found == vMemberList.end()) return false;
    vMemberList.erase(found);
    return true;
}

// Each in the place of what was known of him.
template <class Members>
void KovGuildManager::putMembers(const Members& members) {
    for (const M_LeagueMember& member : members) {
        // Erasing first keeps each guid in the list once; if a message names someone twice, the
        // later entry stays. One sort after the loop is enough.
        eraseMember(member.sguid());
        vMemberList.push_back(member);
    }
    std::sort(vMemberList.begin(), vMemberList.end(), CompareLeagueMember);
}

void KovGuildManager::tellMembers(bool keepsPlace) {
    notifications().post("MSG_Guild_GuildMemberRefresh", Value::create(keepsPlace));
}

void KovGuildManager::onGuildMember_Res(const CMD_LEAGUE_STC_LEAGUE_MEMBERINFO& reply) {
    // putMembers() merges, so without this, members who are gone would stay in a complete list.
    vMemberList.clear();
    putMembers(reply.member());
    tellMembers(false);
}

void KovGuildManager::onGuildAddMember_Res(const CMD_LEAGUE_STC_ADD_LEAGUE_MEMBER& message) {
    if (vMemberList.empty()) return;  // the hall hasn't asked for it yet, and the guild's own news has their number
    putMembers(message.member());
    // Counted from the list and not added up, so a member who is announced twice counts once.
    nMemberCount = static_cast<int>(vMemberList.size());
    tellMembers(false);
}

void KovGuildManager::onGuildDeleteMember_Res(const CMD_LEAGUE_STC_REMOVE_LEAGUE_MEMBER& message) {
    const std::string self = ownGuid();
    // Must be taken before the loop: erasing the last known member leaves an empty list, which
    // would then look like one never asked for.
    const bool isKnown = !vMemberList.empty();
    bool isRemoved = false;
    for (const std::string& guid : message.member_guid()) {
        eraseMember(guid);
        isRemoved |= guid == self;
    }
    // His own removal ends the matter: the screens get no refresh of the members, but the way out
    // of the guild.
    if (isRemoved) return doLeaveGuild(farewell_);
    if (!isKnown) return;
    nMemberCount = static_cast<int>(vMemberList.size());
    tellMembers(false);
}

void KovGuildManager::onGuildUpdateMember_Res(const CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER& message) {
    const std::string self = ownGuid();
    for (const M_LeagueMember& member : message.member()) {
        // His own rank is kept apart from the list, so it is updated even when no members are
        // loaded.
        if (member.sguid() == self) nMemberType = member.type();
    }
    // Putting a few members into an empty list would make it pass for the whole guild.
    if (!vMemberList.empty()) putMembers(message.member());
    tellMembers(true);
}

// --- from one guild screen to the next ---

static bool showsWayIn() { return scenes().getCurrentViewIndex() == KovLayerIndex::guildApply; }

static bool showsGuild() {
    const KovLayerIndex view = scenes().getCurrentViewIndex();
    return view == KovLayerIndex::guildMain || view == KovLayerIndex::guildView;
}

void KovGuildManager::doEnterGuildScene(KovGuildActionType action) {
    // A founder gets no news box and goes straight on to the town.
    if (action == KovGuildActionType::founded) return doEnterGuildScene2();
    news_ = text("Guild_Info_19", sGuildName);
    doCheckMembership();
}

void KovGuildManager::doEnterGuildScene2() {
    if (showsWayIn()) scenes().switchView(features().guildTown());
}

void KovGuildManager::doLeaveGuild(KovGuildActionType action) {
    // Looks for the layers anywhere among the open ones, whereas showsGuild() asks for the view in
    // front. With neither open, the news stays empty and no box appears.
    const bool isOpen =
        scenes().isLayerExist(KovLayerIndex::guildView) || scenes().isLayerExist(KovLayerIndex::guildMain);
    // Whoever has no guild is told so again at each new connection.
    if (isMember()) {
        const char* const words = action == KovGuildActionType::left      ? "Guild_Info_16"
                                  : action == KovGuildActionType::removed ? "Guild_Info_18"
                                                                          : "Guild_Info_17";
        // The sentence needs the guild's name, so it must be made before the name is cleared
        // below.
        news_ = isOpen ? text(words, sGuildName) : "";
    }
    sGuildGuid.clear();
    sGuildName.clear();
    nGuildCoin = nGuildWarCoin = 0;
    doCheckMembership();
}

void KovGuildManager::doCheckMembership() {
    if (news_.empty()) return;
    // In the next frame, since the view that calls may still be on its way.
    scheduler().once(this, "news", 0, [this] {
        // Tested a frame later, as membership, view or news may have changed since. If the view in
        // front doesn't fit, news_ is kept and a later call tries again.
        if (news_.empty() || !(isMember() ? showsWayIn() : showsGuild())) return;
        // Empties news_ while handing it over, so the same sentence isn't shown twice.
        KovErrorBox::inform(std::exchange(news_, {}), [] {
            guilds().isMember() ? doEnterGuildScene2() : doLeaveGuild2();  // it may have changed while he read
        });
    });
}

void KovGuildManager::doLeaveGuild2() {
    if (scenes().getCurrentViewIndex() == KovLayerIndex::guildMain) scenes().popView();
    // Asks for the view in front once more after the pop, and switches to the join screen if that
    // is still one of the guild's.
    if (showsGuild()) scenes().switchView(features().guildJoin());
}
