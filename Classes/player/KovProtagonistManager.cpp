/*
 * Keeps the player's commander and money in step with the server, and leads from login into the
 * game. begin ties each message to its handler; the handlers store the values and then post
 * notifications for the screens. The message that ends the server's data comes last and relies on
 * what the earlier ones have left: the status flag and the commander's level decide whether the
 * game can be entered at all.
 */
#include "Classes/player/KovProtagonistManager.h"

#include <cstdlib>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/U8SDKInterface.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "character.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "errorcode.pb.h"
#include "login.pb.h"
#include "resources.pb.h"

using namespace engine;
using namespace RuvEntity;

// Lets the commander have a template before any data has come.
constexpr int kFirstForm = 1000;  // of a commander of whom the server hasn't told yet

void KovProtagonistManager::begin() {
    observe<CMD_CRT_STC_STATUS>(
        this, [this](const auto&) { ccCharacterEvent(Success); },
        [this](int status, const auto&) { return ccCharacterEvent(status), false; });
    observe<CMD_CRT_STC_BASEINFO>(this, [this](const auto& message) { ccCharacterAttEvent(message); });
    observe<CMD_CRT_STC_ABILITYINFO>(this, [this](const auto& message) { ccCommanderAttEvent(message); });
    observe<CMD_CRT_STC_UPDATEBASE>(this, [this](const auto& message) { onUpdateBase(message); });
    observe<CMD_RESOURCE_STC_INFO>(this, [this](const auto& message) { onResourcesEvent(message); });
    observe(this, CRT_STC_SendInfoFinish, [this] { ccJumpMainScence(); });
    observeSoldiers();
    observeStamina();
    observeLevelNews();
}

// --- the commander ---

KovCommander* KovProtagonistManager::GetCommander() {
    // Made at the first call, so callers needn't test for null, even before the server has sent
    // anything.
    if (!commander_) {
        commander_ = new KovCommander;
        commander_->setnTemplateId(kFirstForm);
    }
    return commander_;
}

KovUnitData* KovProtagonistManager::GetUnitDataByInstanceId(const std::string& guid) {
    if (GetCommander()->getsInstanceID() == guid) return GetCommander();
    return GetArmsByInstanceId(guid);
}

void KovProtagonistManager::ccCharacterEvent(int status) {
    // Set for a refusal too: what counts later is that an answer came, not which one.
    // Character_NotHave is an ordinary answer from a player without a commander, so it doesn't
    // uncover the screen.
    hasStatus_ = true;
    const bool isRefused = status != Success && status != Character_NotHave;
    if (isRefused) scenes().uncover();  // no player's data comes that would open the doors
}

void KovProtagonistManager::ccCharacterAttEvent(const CMD_CRT_STC_BASEINFO& message) {
    KovCommander& commander = *GetCommander();
    commander.setsInstanceID(message.guid());
    commander.setsName(message.name());
    commander.setsIcon(message.icon());
    // Set directly and not through setLevel, as this is the state at entry and not a rise;
    // otherwise every login would queue news of all levels from the initial one up.
    commander.setnLevel(message.level());
    commander.setnExp(message.exp());
    commander.setnCurLvMaxExp(message.maxexp());
    notifications().post("MSG_CMD_GetData");
    notifications().post("MSG_Setting_UpdateCCHead");
}

void KovProtagonistManager::ccCommanderAttEvent(const CMD_CRT_STC_ABILITYINFO& message) {
    GetCommander()->setValue(message);
    notifications().post("MSG_CMD_PANEL_REFRESH");
}

void KovProtagonistManager::onUpdateBase(const CMD_CRT_STC_UPDATEBASE& message) {
    enum Type { level = 1, experience, experienceOfLevel };
    for (const BaseData& data : message.date_list()) {
        // Values arrive as text, so type 1 with "12" means level 12. Text that doesn't begin with
        // a number gives 0.
        const int value = std::atoi(data.value().c_str());
        // setLevel posts its notifications at once, so its listeners still see the old experience
        // if that follows later in the list.
        if (data.type() == level) setLevel(value);
        if (data.type() == experience) GetCommander()->setnExp(value);
        if (data.type() == experienceOfLevel) GetCommander()->setnCurLvMaxExp(value);
    }
}

// --- money ---

void KovProtagonistManager::onResourcesEvent(const CMD_RESOURCE_STC_INFO& message) {
    for (const resourceData& data : message.datalist()) {
        if (data.type() == Coin) {
            nCoin = data.value();
            logInfo("美元：%d", nCoin);
            notifications().post("MSG_COIN_Update");
        } else if (data.type() == Gold) {
            // The message's Gold is kept in nDiamond, its Coin in nCoin. Both are totals that
            // replace the old value; other types are passed over.
            nDiamond = data.value();
            logInfo("金币：%d", nDiamond);
            notifications().post("MSG_GOLD_Update");
        }
    }
    notifications().post("MSG_Public_Update_RedPoint");
}

// --- into the game ---

// The server has sent all that belongs to the player. A reconnect goes on where it was.
void KovProtagonistManager::ccJumpMainScence() {
    const KovLayerIndex scene = scenes().getCurrentSceneIndex();
    if (scene == KovLayerIndex::login || scene == KovLayerIndex::commanderScene) {
        // Damaged messages leave no more than a warning in the log, and here would lead into an empty city.
        if (!hasStatus_ || GetCommander()->getnLevel() == 0) {
            // The message names the request that led here: the login, or the creation of a
            // commander.
            const MsgCode asked = scene == KovLayerIndex::login ? LG_CTG_LOGIN : CRT_CTS_CREATE;
            return scenes().endWithMessage(text("System_Warning_4", asked));
        }
        if (features().needsFirstBattle())
            features().firstBattle();
        else
            features().mainScene();
    }

    // Reached after a reconnect as well, so the role is reported again then, but not after the
    // failure above, which returns before there is a usable role.
    constexpr int kEntersGame = 3;
    const KovCommander& commander = *GetCommander();
    U8GameData role;
    role.dataType = kEntersGame;
    role.roleId = commander.getsInstanceID();
    role.roleName = commander.getsName();
    role.roleLevel = commander.getnLevel();
    role.money = nDiamond;
    features().addServerTo(role);
    U8SDKInterface& channel = *U8SDKInterface::getInstance();
    channel.submitGameData(role);

    CMD_LG_CTS_UmengInfo push;
    push.set_umengtoken(channel.getUmengTokenID());
    request(this, push).send();
}
