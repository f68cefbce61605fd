// The accounts that this device remembers, and new ones of the login server's own.
#include <algorithm>
#include <iterator>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/AccountFile.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "login.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr size_t kMostAccounts = 5;

static void warn(const std::string& id) { features().toast(text(id)); }

// --- on this device ---

static std::vector<KovLoginData> knownBut(const std::string& account) {
    // The file is read anew at each call. remove_if keeps the order of the accounts that stay, on
    // which saveAccount() relies.
    std::vector<KovLoginData> others = readAccountList();
    const auto isIt = [&account](const KovLoginData& known) { return known.getsAccount() == account; };
    others.erase(std::remove_if(others.begin(), others.end(), isIt), others.end());
    return others;
}

void KovLoginManager::saveAccount() {
    std::vector<KovLoginData> accounts = knownBut(loginData_.getsAccount());
    // The current account goes to the front, so the list runs from the latest login to the oldest.
    // With A, B, C, D, E stored, a login of C gives C, A, B, D, E, while a login of F gives F, A,
    // B, C, D and E is forgotten.
    if (!loginData_.getsAccount().empty()) accounts.insert(accounts.begin(), loginData_);
    if (accounts.size() > kMostAccounts) accounts.resize(kMostAccounts);
    writeAccountList(accounts, loginData_);
}

void KovLoginManager::quit() {
    // The name is copied first, because clearData() empties the data that knownBut() needs it
    // from.
    const std::string leaving = loginData_.getsAccount();
    loginData_.clearData();
    writeAccountList(knownBut(leaving), loginData_);
}

// --- new ones ---

bool KovLoginManager::onQuickRegist_Req() {
    LoginRegisterKey_Req wish;
    wish.set_devicecode(getDeviceCode());
    const auto made = [this](const LoginRegisterKey_Res& reply) {
        isAsking_ = false;
        // Clearing first keeps anything of an earlier account from mixing with the new one.
        // Nothing is logged in here: whoever hears the message has to call onLogin_Req().
        newLoginData_.clearData();
        newLoginData_.setsAccount(reply.account());
        newLoginData_.setsPassword(reply.psw());
        notifications().post("MSG_LG_RegisterByKeyBtn_Success");
    };
    const auto refused = [this](int, const auto&) {
        isAsking_ = false;
        warn("LOGIN_REGISTER_ERROR_1");
        return true;
    };
    return ask(request(this, wish).answer<LoginRegisterKey_Res>(made, refused));
}

bool KovLoginManager::onManualRegist_Req() {
    if (newLoginData_.getsAccount().empty()) {
        warn("LOGIN_ACCOUNT_FORMAT_ERROR_1");
        return false;
    }
    // A successful login copies newLoginData_ whole into loginData_, so a server left over from
    // another account would come along as the choice.
    newLoginData_.setnServerID(0);
    newLoginData_.setnServerPort(0);
    newLoginData_.setnServerState(ServerState::unknown);
    logInfo("the player registers the account %s", newLoginData_.getsAccount().c_str());
    CMD_LG_CTL_REGIST wish;
    wish.set_account(newLoginData_.getsAccount());
    wish.set_psw(newLoginData_.getsPassword());
    wish.set_code("");
    const auto refused = [this](int result, const auto&) {
        static const char* const kReasons[] = {"LOGIN_ACCOUNT_ERROR_EXIST", "LOGIN_REGISTER_ERROR_1",
                                               "LOGIN_REGISTER_ERROR_2",    "LOGIN_ACCOUNT_FORMAT_ERROR_1",
                                               "LOGIN_PSWD_FORMAT_ERROR_2", "LOGIN_REGISTER_ERROR_3",
                                               "LOGIN_REGISTER_ERROR_4"};
        isAsking_ = false;
        // Results count from 1: 4 reads kReasons[3], "LOGIN_ACCOUNT_FORMAT_ERROR_1". Outside 1 to
        // 7 the general text stands in.
        const bool isKnown = result >= 1 && result <= static_cast<int>(std::size(kReasons));
        warn(isKnown ? kReasons[result - 1] : "LOGIN_REGISTER_ERROR_1");
        return true;
    };
    // The login uses the account and password still held in newLoginData_. It sets isAsking_ by
    // its own request, so success doesn't clear the flag here.
    return ask(request(this, wish).answer<CMD_LG_LTC_REGIST>([this](const auto&) { onLogin_Req(); }, refused));
}
