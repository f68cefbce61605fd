#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"

// The states of a game server that mean something to the game. Any but a closed one can be entered.
namespace ServerState {
enum : int {
    unknown = -1,
    closed,
    fresh,
    busy,
    full,
    unchosen,     // no server's: the player has none yet
    recommended,  // this one and the two below are offered to who has played nowhere
    opened,
    inReview,  // for the store's reviewers; the game hides what they aren't to see
};
}

// One game server, as the login server lists it.
class KovZoneData {
    KOV_PROPERTY(int, nServerId)
    KOV_PROPERTY(int, nType)
    KOV_PROPERTY(int, nServerZone)
    KOV_PROPERTY(std::string, sServerName)
    KOV_PROPERTY(std::string, sServerIp)  // of its gateway
    KOV_PROPERTY(int, nServerPort)
    KOV_PROPERTY(int, nServerState)
    KOV_PROPERTY(std::string, sTips)  // for a player who finds it closed

    std::string caption() const;  // number and name
};

// One page of the server list.
class KovZoneDataGroup {
    KOV_PROPERTY(std::string, sTabName)
    KOV_PROPERTY(std::vector<KovZoneData>, vZoneList)
    KOV_PROPERTY(int, nIndex)

    void pushZoneData(const KovZoneData& zone);  // of two with one number the first stays
};

// The servers that the player has been on, the last one first.
using KovZoneHistoryGroup = KovZoneDataGroup;

// An account, and the game server that it plays on.
class KovLoginData {
    KOV_PROPERTY(std::string, sAccount)
    KOV_PROPERTY(std::string, sPassword)  // or what the channel gives in its place
    KOV_PROPERTY(bool, bRememberPSWD, true)
    KOV_PROPERTY(std::string, sToken)  // from the login server, for the game server

    KOV_PROPERTY(int, nServerID)
    KOV_PROPERTY(std::string, sServerInfo)  // its caption
    KOV_READONLY(std::string, sServerIp)
    KOV_PROPERTY(int, nServerPort)
    KOV_PROPERTY(int, nServerState, ServerState::unknown)
    KOV_READONLY(std::string, sTips)

    void chooseServer(const KovZoneData& zone);
    bool hasGateway() const { return !sServerIp.empty() && nServerPort != 0; }
    void clearData();  // the server's texts stay, and mean nothing without its number
};

// What a player reads who wants to enter a closed server: its tips, where it has any.
std::string whyClosed(const std::string& caption, const std::string& tips);
