#pragma once
#include <string>
#include <vector>

#include "Classes/framework/Property.h"

// One game server, as the login server lists it.
class KovZoneData {
    KOV_PROPERTY(int, nServerId)
    KOV_PROPERTY(std::string, sServerName)
    KOV_PROPERTY(std::string, sServerIp)  // of its gateway
    KOV_PROPERTY(int, nServerPort)
    KOV_PROPERTY(int, nServerState)
    KOV_PROPERTY(std::string, sTips)  // for a player who finds it closed

    std::string caption() const;

    static constexpr int kClosed = 0;  // a state; in any other it can be entered
};

// One page of the server list.
class KovZoneDataGroup {
    KOV_PROPERTY(std::string, sTabName)
    KOV_PROPERTY(std::vector<KovZoneData>, vZoneList)

    void pushZoneData(const KovZoneData& zone);  // of two with one number the first stays
};

// An account, and the game server that it plays on.
class KovLoginData {
    KOV_PROPERTY(std::string, sAccount)
    KOV_PROPERTY(std::string, sPassword)  // or what the channel gives in its place
    KOV_PROPERTY(bool, bRememberPSWD, true)
    KOV_PROPERTY(std::string, sToken)  // from the login server, for the game server

    KOV_PROPERTY(int, nServerID)
    KOV_PROPERTY(std::string, sServerInfo)  // its number and name, to be shown
    KOV_PROPERTY(std::string, sServerIp)
    KOV_PROPERTY(int, nServerPort)
    KOV_PROPERTY(int, nServerState, -1)
    KOV_PROPERTY(std::string, sTips)

    void chooseServer(const KovZoneData& zone);
};
