/*
 * Words a server's caption, keeps server numbers unique within a page, and copies a chosen server
 * into the account's data.
 */
#include "Classes/login/KovLoginData.h"

#include "Classes/framework/text/Text.h"

std::string KovZoneData::caption() const { return text("LOGIN_ZONE", nServerId) + sServerName; }

void KovZoneDataGroup::pushZoneData(const KovZoneData& zone) {
    for (const KovZoneData& known : vZoneList) {
        // The later entry is dropped whole, even if its name or address differs.
        if (known.getnServerId() == zone.getnServerId()) return;
    }
    vZoneList.push_back(zone);
}

// The values are copied, so the choice doesn't depend on the list afterwards. Address and port
// change together, which keeps hasGateway() about one server.
void KovLoginData::chooseServer(const KovZoneData& zone) {
    nServerID = zone.getnServerId();
    sServerInfo = zone.caption();
    sServerIp = zone.getsServerIp();
    nServerPort = zone.getnServerPort();
    nServerState = zone.getnServerState();
    sTips = zone.getsTips();
}

void KovLoginData::clearData() {
    sAccount = sPassword = sToken = "";
    bRememberPSWD = true;
    // The port of 0 is enough to make hasGateway() false, although the address stays.
    nServerID = nServerPort = 0;
    nServerState = ServerState::unknown;
}

std::string whyClosed(const std::string& caption, const std::string& tips) {
    return tips.empty() ? text("LOGIN_UnOpen", caption) : tips;
}
