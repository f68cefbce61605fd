// What the player does with his soldiers: the game asks, the practice server answers.
#include "Classes/player/KovPropManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Item.pb.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "soldier.pb.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class SoldierRequestTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        logIn();
        soldier = army().GetArmsByInstanceId(record().guid);
        for (const char* name : {"MSG_SLOR_Add_Success", "MSG_SLOR_StarUp", "MSG_SLOR_QualityUp", "MSG_SLOR_EquipPutOn",
                                 "MSG_SLOR_Delete1", "MSG_SLOR_Delete", "MSG_Retired_Refresh"}) {
            notifications().observe(owner, name, [this, name](Object* value) {
                posted += std::string(name + 4) + (value ? "=" + static_cast<Value*>(value)->text() : "") + " ";
            });
        }
    }
    void TearDown() override {
        soldier = nullptr;
        ServerTest::TearDown();
    }

    static KovProtagonistManager& army() { return *KovProtagonistManager::sharedInstance(); }
    server::Soldier& record() { return player().soldiers[0]; }

    // Answers the refusals that the player was shown.
    std::vector<int> ask(const std::function<void()>& request) {
        refusals.clear();
        posted.clear();
        request();
        EXPECT_TRUE(spinner);
        until([this] { return !spinner; });
        frame();
        return refusals;
    }

    std::vector<int> putOn(int slot) {
        return ask([&] { army().onSoldierPutOn_Req(*soldier->getEquipByIndex(slot), *soldier); });
    }

    Ref<KovArms> soldier;  // the first of them; `record()` on the server
    std::string posted;
    const std::vector<int> accepted;
};

TEST_F(SoldierRequestTest, ARecruitCostsFragmentsAndDollars) {
    constexpr int kGunner = 102005;
    const KovSolrSoldierStar* price = army().GetStarTemplate(kGunner, army().GetSoldierById(kGunner)->getnSrcStar());
    const auto recruit = [] { army().onAddSoldier_Req(kGunner); };
    player().bag[price->getnItemId()] = price->getnItemCount() - 1;
    EXPECT_EQ(ask(recruit), std::vector<int>{Item_LessItemCount});
    player().bag[price->getnItemId()] = price->getnItemCount();
    player().purse[Coin] = price->getnMoney() - 1;
    EXPECT_EQ(ask(recruit), std::vector<int>{Character_LessCoin});
    EXPECT_EQ(player().bag[price->getnItemId()], price->getnItemCount());
    EXPECT_EQ(army().GetArmsById(kGunner), nullptr);

    player().purse[Coin] = price->getnMoney() + 5;
    EXPECT_EQ(ask(recruit), accepted);
    EXPECT_EQ(posted, "SLOR_Add_Success ");
    ASSERT_TRUE(army().GetArmsById(kGunner));
    EXPECT_TRUE(army().GetArmsById(kGunner)->getbShowNew());
    EXPECT_EQ(army().getnCoin(), 5);
    EXPECT_EQ(player().bag.count(price->getnItemId()), 0u);
}

TEST_F(SoldierRequestTest, AStarCanBeComparedWithTheOneBefore) {
    const int id = record().id, star = record().star, fragment = army().GetStarTemplate(id, star)->getnItemId();
    const auto raise = [this] { army().onSoldierStarUp_Req(record().guid); };
    player().bag[fragment] = army().getStarUpNeedCount(id, star) + 2;
    player().purse[Coin] = army().getStarUpNeedMoney(id, star);
    int shown = 0;
    notifications().observe(soldier, "MSG_SLOR_StarUp", [&](Object*) { shown = soldier->getnStar(); });
    EXPECT_EQ(ask(raise), accepted);
    EXPECT_EQ(posted, "SLOR_StarUp ");
    EXPECT_EQ(shown, star + 1);
    EXPECT_GT(soldier->getnHpQf(), army().getpPreArms()->getnHpQf());
    EXPECT_EQ(player().bag[fragment], 2);
    EXPECT_EQ(army().getnCoin(), 0);

    while (army().GetStarTemplate(id, record().star + 1)) ++record().star;
    EXPECT_EQ(ask(raise), std::vector<int>{Solr_MaxSoldierStar});
}

TEST_F(SoldierRequestTest, FullEquipmentRaisesTheQuality) {
    const auto raise = [this] { army().onSoldierQualityUp_Req(record().guid); };
    for (int slot = 1; slot <= 6; ++slot) {
        EXPECT_EQ(ask(raise), std::vector<int>{Solr_LackEquipment});
        const KovEquip& equip = *soldier->getEquipByIndex(slot);
        const int item = KovPropManager::sharedInstance()->getPropByEquipId(equip.getnTemplateId())->getnId();
        player().bag[item] = 1;
        EXPECT_EQ(putOn(slot), accepted);
        EXPECT_EQ(posted, "SLOR_EquipPutOn=1 ");
        EXPECT_EQ(equip.getnState(), EquipState::worn);
        EXPECT_EQ(player().bag.count(item), 0u);
    }
    const int quality = soldier->getnQuality(), coins = army().getnCoin();
    EXPECT_EQ(ask(raise), accepted);
    EXPECT_EQ(posted, "SLOR_QualityUp ");
    EXPECT_EQ(soldier->getnQuality(), quality + 1);
    EXPECT_EQ(army().getpPreArms()->getnQuality(), quality);
    EXPECT_NE(soldier->getEquipByIndex(1)->getnState(), EquipState::worn);
    EXPECT_EQ(army().getnCoin(), coins - army().getSolrSoldierQuality(record().id, quality)->getnMoney());
}

TEST_F(SoldierRequestTest, EitherAnswerCanRefuseEquipment) {
    player().bag.clear();
    EXPECT_EQ(putOn(1), std::vector<int>{Item_LessItemCount});
    EXPECT_EQ(posted, "");

    withholdNext(ITEM_CTS_USEITEM);
    const auto answerLate = [this] {
        army().onSoldierPutOn_Req(*soldier->getEquipByIndex(1), *soldier);
        run(0.2f);
        CMD_SOLR_STC_WEAREQUIPMENT refusal;
        refusal.set_result(Solr_AlreadyHaveEquipment);
        server->sessions.front().push(refusal);
    };
    EXPECT_EQ(ask(answerLate), std::vector<int>{Solr_AlreadyHaveEquipment});
    EXPECT_EQ(posted, "SLOR_EquipPutOn=0 ");
}

TEST_F(SoldierRequestTest, TheRetiredLeaveTheirWorth) {
    const std::string guid = record().guid;
    const size_t count = player().soldiers.size();
    const auto retireNobody = [&] {
        army().onDeleteSoldier_Req({guid, "nobody"});
        EXPECT_TRUE(soldier->getbToBeRetire());
    };
    EXPECT_EQ(ask(retireNobody), std::vector<int>{Solr_LackSoldierInfo});
    EXPECT_FALSE(soldier->getbToBeRetire());
    EXPECT_EQ(player().soldiers.size(), count);

    record().level = 2;
    const int fragment = army().GetStarTemplate(record().id, record().star)->getnItemId();
    const int fragments = player().bag[fragment], coins = army().getnCoin(), quality = record().quality;
    EXPECT_EQ(ask([&] { army().onDeleteSoldier_Req({guid, guid}); }), accepted);
    EXPECT_EQ(posted, "SLOR_Delete1=" + guid + " SLOR_Delete Retired_Refresh ");
    EXPECT_EQ(army().GetArmsByInstanceId(guid), nullptr);
    EXPECT_TRUE(soldier.isOnlyOwner());
    EXPECT_EQ(player().soldiers.size(), count - 1);
    EXPECT_EQ(player().formation.soldiers.size(), count - 1);
    EXPECT_EQ(player().bag[fragment], fragments + army().getSoldierStarReward(soldier->getnStar())->getnItemCount());
    EXPECT_EQ(army().getnCoin(), coins + army().getSoldierQualityReward(quality)->getnMoney());
}

TEST_F(SoldierRequestTest, ExperienceStopsAtTheCommandersLimit) {
    constexpr int kManual = 105002;  // for 100 points
    const auto feed = [this](int count) {
        return ask([&] {
            CMD_ITEM_CTS_USEITEM message;
            auto& use = *message.add_item_list();
            use.set_objtype(1);
            use.set_param(record().guid);
            ItemInfo& item = *use.add_item_list();
            item.set_template_id(kManual);
            item.set_count(count);
            request(owner, message).answer<CMD_ITEM_STC_USEITEM>().send();
        });
    };
    player().bag[kManual] = 1000;
    EXPECT_EQ(feed(-1), std::vector<int>{Fail});
    EXPECT_EQ(feed(1001), std::vector<int>{Item_LessItemCount});
    EXPECT_EQ(feed(2), accepted);
    EXPECT_EQ(soldier->getnLevel(), 2);
    EXPECT_EQ(soldier->getnExp(), 200 - army().getCurLevelMaxExp(1));
    EXPECT_EQ(feed(998), accepted);
    EXPECT_EQ(soldier->getnLevel(), 5);
    EXPECT_EQ(soldier->getnExp(), army().getCurLevelMaxExp(5));
}

TEST_F(SoldierRequestTest, TheServerTellsOfSingleValues) {
    server::Session& session = server->sessions.front();
    for (const std::string& guid : {record().guid, std::string("nobody")}) {
        CMD_SOLR_STC_UPDATEEXP experience;
        experience.set_guid(guid);
        experience.set_exp(77);
        session.push(experience);
    }
    CMD_SOLR_STC_UPDATE_OTHER_STATUS message;
    for (int type : {0, 1}) {  // only the first is about mines
        SoldierStatus& status = *message.add_status();
        status.set_guid(player().soldiers[static_cast<size_t>(type)].guid);
        status.set_type(type);
        status.set_status(1);
    }
    session.push(message);
    run(0.2f);
    EXPECT_EQ(soldier->getnExp(), 77);
    EXPECT_TRUE(soldier->getbIsInMining());
    EXPECT_FALSE(army().GetArmsByInstanceId(player().soldiers[1].guid)->getbIsInMining());
}

}  // namespace
