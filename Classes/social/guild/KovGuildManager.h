#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "league.pb.h"

// The layers of an emblem, from the ground up.
enum class KovGuildModifyType { background, decoration, icon, frame };
inline constexpr KovGuildModifyType kEmblemLayers[] = {KovGuildModifyType::background, KovGuildModifyType::decoration,
                                                       KovGuildModifyType::icon, KovGuildModifyType::frame};
inline constexpr const char* kFirstEmblem = "1|1|1|1";

// Why the player's guild has changed.
enum class KovGuildActionType { founded, accepted, left, removed, disbanded };

// The player's guild: what it is, who is in it and who wants to be, and what has happened there; for a player without
// one, the guilds that he may join. The server decides all of it. Screens follow the "MSG_Guild_…" notifications; their
// boxed flag asks a list to keep its place. A change of membership leads the player from one guild screen to the next.
class KovGuildManager : public Singleton<KovGuildManager> {
public:
    void init();  // a step of loading

    bool isMember() const { return !sGuildName.empty(); }

    static int getImageCountByModifyType(KovGuildModifyType type);
    static std::string getImageByModifyType(KovGuildModifyType type, int number);  // empty for one that it lacks

    void onGuildInfo_Req();
    void onGuildMember_Req();
    void onGuildInfoList_Req(bool keepsPlace = false);
    void onGuildInfoListByName_Req(const std::string& name);
    void onGuildApplyList_Req();
    void onGuildLogList_Req();
    void onGuildCreate_Req(const std::string& name, const std::string& icon);
    void onGuildClose_Req();
    void onGuildSet_Req(const std::string& icon, RuvEntity::LeagueType type, int level, const std::string& slogan);
    void onGuildNotice_Req(const std::string& notice);
    void onGuildModifyName_Req(const std::string& name);
    void onGuildAddApply_Req(const std::string& guild);
    void onGuildDoApply_Req(const std::string& applicant, bool isAccepted);
    void onGuildLeave_Req();
    void onGuildImpeachLeader_Req(const std::string& leader);

    // What is done to a member. The caller first stores in `sManageInfo` what a success is to say.
    void onGuildDropped_Req(const std::string& member);
    void onGuildExchangeLeader_Req(const std::string& member);
    void onGuildExchangeType_Req(const std::string& member, RuvEntity::LeagueMemberType position);

    // For the town, the hall and the way in, each time they show: the guild may have been lost or won while another
    // view lay over them.
    void doCheckMembership();

    KOV_READONLY(std::string, sGuildGuid)
    KOV_READONLY(std::string, sGuildName)  // empty for a player without a guild
    KOV_READONLY(int, nMemberCount)
    KOV_READONLY(std::string, sIcon)  // its emblem
    KOV_READONLY(int, nLiveness)
    KOV_READONLY(std::string, sSlogan)
    KOV_READONLY(std::string, sNotice)
    KOV_READONLY(int, nMinLevel)  // to apply
    KOV_READONLY(RuvEntity::LeagueType, nApplyType)
    KOV_READONLY(int, nGuildCoin)
    KOV_READONLY(int, nGuildWarCoin)
    KOV_READONLY(RuvEntity::LeagueMemberType, nMemberType, RuvEntity::NormalMember)  // the player's own
    KOV_READONLY(std::vector<RuvEntity::M_LeagueMember>, vMemberList)                // leader, vices, members
    KOV_READONLY(std::vector<RuvEntity::M_LeagueApply>, vApplyList)
    KOV_READONLY(std::vector<RuvEntity::M_LeagueLog>, vLogList)      // newest first
    KOV_READONLY(std::vector<RuvEntity::M_LeagueInfo>, vLeagueList)  // that were offered last
    KOV_PROPERTY(std::string, sManageInfo)

private:
    void onGuildInfo_Res(const RuvEntity::CMD_LEAGUE_STC_LEAGUEBASEINFO& message);
    void onGuildMember_Res(const RuvEntity::CMD_LEAGUE_STC_LEAGUE_MEMBERINFO& reply);
    void onGuildAddMember_Res(const RuvEntity::CMD_LEAGUE_STC_ADD_LEAGUE_MEMBER& message);
    void onGuildDeleteMember_Res(const RuvEntity::CMD_LEAGUE_STC_REMOVE_LEAGUE_MEMBER& message);
    void onGuildUpdateMember_Res(const RuvEntity::CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER& message);
    void onGuildInfoList_Res(const RuvEntity::CMD_LEAGUE_STC_LEAGUELIST& message);
    void onGuildApplyList_Res(const RuvEntity::CMD_LEAGUE_STC_LEAGUE_APPLYLIST& message);
    void onGuildLogList_Res(const RuvEntity::CMD_LEAGUE_STC_LEAGUE_LOG& reply);
    void onGuildAddApply_Res(const std::string& guild);
    void onGuildDoApply_Res(const std::string& applicant);
    void onGuildModifyName_Res(const std::string& name);

    template <class Reply, class Message>
    void sendFarewell(const Message& message, KovGuildActionType action);
    template <class Members>
    void putMembers(const Members& members);
    bool eraseMember(const std::string& guid);
    void tellMembers(bool keepsPlace);

    void doEnterGuildScene(KovGuildActionType action);
    static void doEnterGuildScene2();
    void doLeaveGuild(KovGuildActionType action);
    static void doLeaveGuild2();

    HeldSheets sheets_{"Image/Guild/Guild_Bg.plist", "Image/Guild/Guild_Dec.plist", "Image/Guild/Guild_Icon.plist",
                       "Image/Guild/Guild_Frame.plist"};
    bool keepsPlace_ = false;                                    // when the next list of guilds comes
    KovGuildActionType farewell_ = KovGuildActionType::removed;  // how he goes, should he go; an answer may be lost
    std::string news_;  // what the player is to be told of the guild that he has lost or won, until he has seen it
};

inline KovGuildManager& guilds() { return *KovGuildManager::sharedInstance(); }
