#pragma once
#include <functional>
#include <list>
#include <map>
#include <string>

#include "Classes/Network/socket/TCPServerSocket.h"
#include "engine/base/Object.h"
#include "login.pb.h"
#include "server/machinery/Players.h"
#include "server/machinery/Session.h"

namespace server {

constexpr int kServerId = 1;  // of the one that can be played on

// Login server, gateway and game server for one machine, behind one port of its loopback address. Goes by the engine's
// clock; all its work is done in `step`, which never waits.
class PracticeServer : public engine::Object {
public:
    explicit PracticeServer(int wantedPort = 0);  // 0 takes a free one

    const std::string& failure() const { return failure_; }  // why it doesn't run; empty when it does
    int port() { return listener_.LocalPortNumber(); }

    void step();
    void stepWithFrames();  // of this process, however fast they run; ends with the server

    // The gateway knows the account by this. One a login: the next takes it away.
    std::string newToken(const std::string& account);
    std::string accountOf(const std::string& token) const;  // empty when nobody has it

    Session* sessionOf(const Player& player);  // null while he is away
    void dismiss(Session& session, RuvEntity::CMD_LG_GTC_CLOSECONNECTION::CloseReason reason);

    Players players;
    std::list<Session> sessions;
    RuvEntity::CMD_LG_LTC_SERVERLIST serverList;

    // Sees every request first, and answers whether it has dealt with it. For tests.
    std::function<bool(Session& session, const Frame& frame)> intercept;
    // What comes by itself, and would walk into tests of other things.
    bool bringsMonsters = true, bringsGuilds = true;

private:
    void serve(Session& session);
    void signIn();
    void answer(Session& session);
    void beat();
    void save();

    TCPServerSocket listener_;
    std::string failure_;
    std::map<std::string, std::string> tokens_;  // by account
    double lastBeat_ = 0, lastSave_ = 0;
};

}  // namespace server
