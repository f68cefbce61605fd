#pragma once
#include <chrono>

namespace server {

constexpr int kLoginPort = 8002;       // where the game looks for a login server unless told otherwise
constexpr int kWaitingCallers = 1024;  // between two steps; who finds no room calls again only a second later

constexpr size_t kMostBytesAStep = 64 << 10;  // bytes of one caller in a step; the others get their turn
constexpr int kMostRequestsAStep = 8;         // of one caller, likewise; a game sends one or two
constexpr size_t kMostUnreadBytes = 1 << 20;  // bytes; many times a player's data, so who leaves more doesn't read

constexpr double kHeartbeat = 10;    // seconds; the game gives up after 31 without a message
constexpr double kSaveInterval = 2;  // seconds of play that a crash may cost
constexpr double kArrival = 5;       // seconds from the login until the game shows its city, and news of a payment

constexpr std::chrono::milliseconds kStepPause(5);  // of the program: unnoticed by a player, idle for the machine
constexpr std::chrono::minutes kLoginPatience(1);   // for a caller who doesn't log in; a game does so at once
constexpr std::chrono::seconds kFolderPatience(1);  // for the server of a game that is just ending
constexpr std::chrono::seconds kEndPatience(5);     // of a game, for its server's last save
constexpr int kMostRestarts = 5;                    // of a game's own server; more would only hide a fault

constexpr int kUpdatePort = 8080;                     // where the game looks for updates unless told otherwise
constexpr size_t kLargestRequest = 8192;              // bytes; the game's take a few hundred
constexpr std::chrono::seconds kRequestPatience(5);   // for a caller who says nothing, while the next ones wait
constexpr std::chrono::seconds kReadingPatience(10);  // likewise for one who reads nothing of his download

constexpr size_t kAccountLength = 128;  // characters; a channel's names are far shorter
constexpr size_t kNameLength = 8;       // characters; the game lets nobody type more
constexpr int kMostSkillPoints = 10;    // that come back by themselves

}  // namespace server
