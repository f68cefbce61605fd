// The player on the device follows the server: after a login, with single changes, and after a reconnect.
#include <algorithm>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovEquipManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/pvp/tower/KovPvpTowerManager.h"
#include "character.pb.h"
#include "engine/base/Notifications.h"
#include "login.pb.h"
#include "server/State.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Both hooks that open a screen are replaced by ones that append a word to `opened`, so a test
// reads there which screens were asked for, and in what order.
class PlayerOnDeviceTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        features().mainScene = [this] { opened += "main "; };
        features().firstBattle = [this] { opened += "battle "; };
    }

    static KovProtagonistManager& me() { return *KovProtagonistManager::sharedInstance(); }

    // Each call adds one word with a blank after it. Nothing empties it between two logins of one
    // test, so the second login adds to what the first has left.
    std::string opened;
};

// Where the server keeps a value, the device is compared with its record. Experience limit, health
// and energy have no counterpart here and need only be above zero.
TEST_F(PlayerOnDeviceTest, ALoginBringsThePlayer) {
    logIn();
    const KovCommander& commander = *me().GetCommander();
    EXPECT_EQ(commander.getsInstanceID(), player().guid);
    EXPECT_EQ(commander.getsName(), "tester");
    EXPECT_GT(commander.getnCurLvMaxExp(), 0);
    EXPECT_GT(commander.getnHp(), 0);
    EXPECT_GT(commander.getnEnergySecondUp(), 0);
    EXPECT_EQ(commander.getnTemplateId_BPvpdef(), 1000);
    EXPECT_EQ(me().getnCoin(), player().purse[Coin]);
    EXPECT_EQ(me().getnDiamond(), player().purse[Gold]);
    EXPECT_EQ(me().getpStamina()->getnCurrStamina(), player().stamina.points);
    EXPECT_EQ(me().GetArms().size(), player().soldiers.size());
}

// Five changes travel in one message. The first repeats level 1, which the commander already has,
// and the second sets 3. Together they may cause one notification and one popup, from 1 to 3.
TEST_F(PlayerOnDeviceTest, SingleValuesChange) {
    logIn();
    int levels = 0;
    std::vector<std::pair<int, int>> popups;
    // Records the popup instead of showing it: the level before, then the level reached.
    features().levelUp = [&](const LevelNews& news) { popups.emplace_back(news.nCMDPreLevel, news.nLevel); };
    notifications().observe(owner, "MSG_LEVEL_Update", [&](Object*) { ++levels; });
    CMD_CRT_STC_UPDATEBASE message;
    // A change is a type number with its value as text. The checks below show that type 1 is the
    // level, 2 the experience and 3 the experience this level takes.
    const auto add = [&](int type, const char* value) {
        BaseData& data = *message.add_date_list();
        data.set_type(type);
        data.set_value(value);
    };
    add(1, "1");
    add(1, "3");
    add(2, "15");
    add(3, "90");
    add(4, "7");
    server->sessions.front().push(message);
    // Gives the message time to arrive and be handled before anything is compared.
    run(0.1f);
    EXPECT_EQ(levels, 1);
    EXPECT_EQ(popups, (std::vector{std::pair(1, 3)}));
    EXPECT_EQ(me().GetCommander()->getnLevel(), 3);
    EXPECT_EQ(me().GetCommander()->getnExp(), 15);
    EXPECT_EQ(me().GetCommander()->getnCurLvMaxExp(), 90);
}

// Compares addresses as well as values: the data that come again must be written into the objects
// that exist, because others may still point at them.
TEST_F(PlayerOnDeviceTest, AReconnectChangesNothing) {
    // With the main scene already in place, the end of the login has nothing to open, and `opened`
    // stays empty. Over a login scene the same data would open the main scene.
    scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
    logIn();
    // Stands in for the game's way back after a lost connection: it fills in the login with the
    // token of this test and connects to the practice server's port again.
    features().reconnect = [this](CMD_LG_CTG_LOGIN& login) {
        login.set_token(token);
        login.set_deviceid("");
        login.set_platid("");
        login.set_clientos("");
        return KovNetwork::sharedInstance()->connect("127.0.0.1", server->port(), true);
    };
    const std::vector<KovArms*> soldiers = me().GetArms();
    // These references keep the old soldiers alive. Without them a soldier could be freed and a
    // new one built at the same address, and the comparison of pointers would pass by chance.
    const std::vector<Ref<KovArms>> watched(soldiers.begin(), soldiers.end());
    const Ref<KovCommander> commander = me().GetCommander();
    commander->setnTemplateId_BPvpTower(1002);  // a choice that only this device knows
    // Another value set on the device alone, like the cool-down of 9 below. Rebuilding a soldier
    // or a skill from the server's data would lose it.
    soldiers[0]->setfPreTowerHp(0.5f);
    const int power = soldiers[0]->getnFight();
    KovCommandManager& skills = *KovCommandManager::sharedInstance();
    const std::vector<KovScienceSkill*> usable = skills.GetCanUseScienceSkill();
    usable[0]->setnCurCD(9);
    // Called before and after the reconnect. The soldier's skills are compared by the address of
    // their storage, so equal contents in a new buffer would count as a change too.
    const auto parts = [&] {
        return std::tuple(soldiers[0]->getEquipByIndex(1), soldiers[0]->getvSoldierSkills().data(),
                          skills.GetBaseScienceSkill(), skills.GetCmadTalentSkillByType(0),
                          KovEquipManager::sharedInstance()->GetEquipByIndex(6),
                          KovPropManager::sharedInstance()->getPropByType(PropType::any),
                          KovBattleManager::sharedInstance()->getvSelfLandDatas(),
                          KovBattleManager::sharedInstance()->getvSelScienceSkills());
    };
    const auto before = parts();

    stopListening(&pvpTower());  // whose news would set wounds and cool-downs anew, and hide their loss
    bool complete = false;
    // Listening has to begin before the connection closes. The finish message is awaited because a
    // comparison made earlier could pass while the data are still on their way.
    observe(owner, CRT_STC_SendInfoFinish, [&] { complete = true; });
    server->sessions.front().connection.close();
    until([&] { return complete; });
    EXPECT_EQ(me().GetArms(), soldiers);
    EXPECT_EQ(me().GetCommander(), commander);
    EXPECT_EQ(commander->getnTemplateId_BPvpTower(), 1002);
    EXPECT_EQ(soldiers[0]->getfPreTowerHp(), 0.5f);
    EXPECT_EQ(soldiers[0]->getnFight(), power);
    EXPECT_EQ(skills.GetCanUseScienceSkill(), usable);
    EXPECT_EQ(usable[0]->getnCurCD(), 9);
    // Skills and soldiers that arrive a second time must not be marked as new.
    EXPECT_FALSE(skills.IsHaveNewSkill() || me().IsHaveNewArms());
    EXPECT_EQ(parts(), before);
    EXPECT_EQ(opened, "");
}

TEST_F(PlayerOnDeviceTest, AnAccountThatMayNotPlayReturnsToTheLoginScreen) {
    // One visible child of the device layer is enough to count as a cover.
    const auto isCovered = [] {
        const auto& layers = scenes().getpDeviceLayer()->children();
        return std::any_of(layers.begin(), layers.end(), [](const auto& layer) { return layer->isVisible(); });
    };
    logIn();
    scenes().StartLoading(
        owner, [] {}, {}, false, true);
    // After two seconds the cover is still there by itself, so its absence later can be put down
    // to the status message.
    run(2);
    EXPECT_TRUE(isCovered());
    CMD_CRT_STC_STATUS status;
    status.set_status(Fail);
    server->sessions.front().push(status);
    run(2);
    EXPECT_FALSE(isCovered());
    EXPECT_EQ(refusals, std::vector<int>{Fail});
}

TEST_F(PlayerOnDeviceTest, TheEndOfThePlayersDataOpensTheGame) {
    // Keeps the last role data that the game reports, and supplies a push token that can be
    // recognised in the request.
    struct Channel : U8SDKInterface {
        void submitGameData(const U8GameData& data) override { role = data; }
        std::string getUmengTokenID() override { return "push token"; }
        U8GameData role;
    } reporting;
    // The interface now points at a local object, so the fixture's `channel` has to be put back
    // before this test returns.
    U8SDKInterface::setInstance(&reporting);
    scenes().pushScene(make<KovBaseScene>(KovLayerIndex::login));
    logIn();
    EXPECT_EQ(opened, "main ");
    EXPECT_EQ(reporting.role.roleId, player().guid);
    EXPECT_EQ(reporting.role.money, player().purse[Gold]);
    // The push token follows the login in a request of its own, which needs a moment to reach the
    // server.
    run(0.1f);
    CMD_LG_CTS_UmengInfo push;
    EXPECT_EQ(requests.back().code, LG_CTS_UmengInfo);
    EXPECT_TRUE(push.ParseFromString(requests.back().body) && push.umengtoken() == "push token");
    EXPECT_FALSE(spinner);

    // With this guide in the record, the login opens the battle in place of the main scene:
    // "battle " is added, and no second "main ".
    player().guides = {133001001};
    logIn();
    EXPECT_EQ(opened, "main battle ");

    KovLoginData& login = *KovLoginManager::sharedInstance()->getpLoginData();
    login.setnServerID(4);
    login.setsServerInfo("Far island");
    // Sends the player's data again without a login, which is enough for the role to be reported
    // anew, now with the changed server id and name.
    server::sendPlayerData(server->sessions.back(), player());
    run(1);
    EXPECT_EQ(reporting.role.serverId, 4);
    EXPECT_EQ(reporting.role.serverName, "Far island");
    U8SDKInterface::setInstance(&channel);
}

}  // namespace
