/*
 * Registers accounts under a chosen name or a made-up guest name, and checks passwords at login.
 * Both ways of making an account end in `keep`, which stores the password's hash with the account
 * in `Players` and nothing of the password itself. `mayLogIn` compares with that hash later.
 * Hashing is slow by design, so the cheaper checks come first.
 */
#include "server/login/Accounts.h"

#include <sodium.h>

#include "Classes/framework/text/KovCharHelper.h"
#include "login.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"

using namespace RuvEntity;

namespace server {

namespace {

// These numbers go to the game as they are, so the gap at 3 has to stay.
enum RegistrationResult { kRegistered = 0, kNameTaken = 1, kNotKept = 2, kWrongName = 4, kWrongPassword = 5 };
enum QuickResult { kMade = 0, kNotMade = 1 };

// As the game tells its players.
constexpr size_t kLeastName = 7, kMostName = 20, kLeastPassword = 6, kMostPassword = 15;

// The cheapest work that is still thought safe. More would hold up everybody else who plays here.
constexpr unsigned long long kHashRounds = 5;
// In bytes: 7 * 1,048,576 = 7,340,032. libsodium writes rounds and memory into each hash, so older
// hashes can still be checked after a change here.
constexpr size_t kHashMemory = 7 << 20;

constexpr size_t kMadeUpPassword = 8;
// 24 letters and 8 digits, without l, o, 0 and 1.
constexpr char kClearLetters[] = "abcdefghijkmnpqrstuvwxyz23456789";  // none that a player would misread

// Both bounds are included, and the length is in bytes.
bool isPlain(const std::string& text, size_t least, size_t most) {
    return text.size() >= least && text.size() <= most && KovCharHelper::IsNumberOrCharacter(text);
}

// Empty when it can't be made.
std::string hashOf(const std::string& password) {
    char hash[crypto_pwhash_STRBYTES];
    // `sodium_init` may be called again and again: it answers 1 when it has run before, and only a
    // negative value is a failure. The hash itself can fail too, for instance for want of memory.
    if (sodium_init() < 0) return {};
    return crypto_pwhash_str(hash, password.data(), password.size(), kHashRounds, kHashMemory) == 0 ? hash : "";
}

// Answers whether the account will still be there tomorrow.
bool keep(Players& players, const std::string& account, const std::string& password) {
    // If the players can't be saved, no time is spent on a hash. The empty string then stands for
    // either failure, and the account isn't touched.
    const std::string hash = players.failure().empty() ? hashOf(password) : "";
    if (!hash.empty()) players.ofAccount(account).password = hash;
    return !hash.empty();
}

CMD_LG_LTC_REGIST registerAccount(Session& session, const CMD_LG_CTL_REGIST& request) {
    Players& players = session.server.players;
    CMD_LG_LTC_REGIST reply;
    if (!isPlain(request.account(), kLeastName, kMostName))
        reply.set_retcode(kWrongName);
    else if (!isPlain(request.psw(), kLeastPassword, kMostPassword))
        reply.set_retcode(kWrongPassword);
    else if (players.isKnown(request.account()))
        reply.set_retcode(kNameTaken);
    else
        reply.set_retcode(keep(players, request.account(), request.psw()) ? kRegistered : kNotKept);
    return reply;
}

// `sizeof` counts the closing zero as well, so 33 - 1 = 32 gives indexes from 0 to 31. The 8
// letters also fit the limits for a chosen password.
std::string makeUpPassword() {
    std::string password;
    while (password.size() < kMadeUpPassword) password += kClearLetters[randombytes_uniform(sizeof kClearLetters - 1)];
    return password;
}

LoginRegisterKey_Res makeAccount(Session& session, const LoginRegisterKey_Req&) {
    Players& players = session.server.players;
    std::string account;
    // A registered player may have picked a name that begins with guest too, so numbers are drawn
    // until one is free.
    do {
        account = "guest" + players.newGuid();
    } while (players.isKnown(account));
    const std::string password = makeUpPassword();

    LoginRegisterKey_Res reply;
    const bool isMade = keep(players, account, password);
    reply.set_code(isMade ? kMade : kNotMade);
    reply.set_account(isMade ? account : "");
    // The game has to learn the password from this answer, as only its hash is kept.
    reply.set_psw(isMade ? password : "");
    return reply;
}

}  // namespace

// Login checks a hash, and the other two make one. Another request that hashes has to be added
// here.
bool isSignIn(int32_t request) {
    return request == LG_CTL_LOGIN || request == LG_CTL_REGIST || request == LG_RG_KEY_REQ;
}

bool mayLogIn(Players& players, const std::string& account, const std::string& password) {
    if (password.empty()) return false;
    // An unknown name is answered without asking `ofAccount` for it.
    const std::string hash = players.isKnown(account) ? players.ofAccount(account).password : "";
    if (hash.empty()) return true;
    // Zero means that the password fits. If the library can't start, the login is refused.
    return sodium_init() >= 0 && crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

void addAccounts(Handlers& handlers) {
    handlers.add(registerAccount);
    handlers.add(makeAccount);
}

}  // namespace server
