// What the player does with his soldiers: the game asks, the practice server answers.
#include "Classes/player/items/ItemUses.h"
#include "Item.pb.h"
#include "engine/base/Notifications.h"
#include "soldier.pb.h"
#include "tests/player/ManagerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kThinManual = 105002, kManual = 105003;  // for 100 and 500 points

class SoldierRequestTest : public ManagerTest {
protected:
    // `soldier` is the device's side of `record()`. The notifications named here end up in
    // `posted` in the order they come, without "MSG_", each followed by a blank and some with "="
    // and a value.
    void SetUp() override {
        ManagerTest::SetUp();
        soldier = me().GetArmsByInstanceId(record().guid);
        listen({"MSG_SLOR_Add_Success", "MSG_SLOR_StarUp", "MSG_SLOR_QualityUp", "MSG_SLOR_EquipPutOn",
                "MSG_SLOR_Delete1", "MSG_SLOR_Delete", "MSG_Retired_Refresh"});
    }
    void TearDown() override {
        // Lets go of the soldier before the base class takes down the rest.
        soldier = nullptr;
        ManagerTest::TearDown();
    }

    // Looked up anew at each call: once the server has erased the first soldier, this is another
    // one. A guid needed after that has to be copied first.
    server::Soldier& record() { return player().soldiers[0]; }

    // Slots count from 1 to 6. The result is what the server refused, and equals `accepted` if it
    // took the request.
    Refusals putOn(int slot) {
        return ask([&] { me().onSoldierPutOn_Req(*soldier->getEquipByIndex(slot), *soldier); });
    }

    Ref<KovArms> soldier;  // the first of them; `record()` on the server
};

TEST_F(SoldierRequestTest, ARecruitCostsFragmentsAndDollars) {
    constexpr int kGunner = 102005;
    const KovSolrSoldierStar* price = me().GetStarTemplate(kGunner, me().GetSoldierById(kGunner)->getnSrcStar());
    const auto recruit = [] { me().onAddSoldier_Req(kGunner); };
    // One fragment too few, and below one dollar too few, so each limit is tested right at its
    // edge.
    player().bag[price->getnItemId()] = price->getnItemCount() - 1;
    EXPECT_EQ(ask(recruit), Refusals{Item_LessItemCount});
    player().bag[price->getnItemId()] = price->getnItemCount();
    player().purse[Coin] = price->getnMoney() - 1;
    EXPECT_EQ(ask(recruit), Refusals{Character_LessCoin});
    // The fragments were enough, but the dollars were not. Nothing may be taken until both are
    // there.
    EXPECT_EQ(player().bag[price->getnItemId()], price->getnItemCount());
    EXPECT_EQ(me().GetArmsById(kGunner), nullptr);

    // Five more than the price, so that the rest shows the exact sum taken.
    player().purse[Coin] = price->getnMoney() + 5;
    EXPECT_EQ(ask(recruit), accepted);
    EXPECT_EQ(posted, "SLOR_Add_Success ");
    ASSERT_TRUE(me().GetArmsById(kGunner));
    EXPECT_TRUE(me().GetArmsById(kGunner)->getbShowNew());
    EXPECT_EQ(me().getnCoin(), 5);
    // An item that is used up disappears from the bag instead of staying with a count of 0.
    EXPECT_EQ(player().bag.count(price->getnItemId()), 0u);
}

TEST_F(SoldierRequestTest, AStarCanBeComparedWithTheOneBefore) {
    const int id = record().id, star = record().star, fragment = me().GetStarTemplate(id, star)->getnItemId();
    const auto raise = [this] { me().onSoldierStarUp_Req(record().guid); };
    // Two fragments more than needed and exactly the money, so 2 and 0 must remain.
    player().bag[fragment] = me().getStarUpNeedCount(id, star) + 2;
    player().purse[Coin] = me().getStarUpNeedMoney(id, star);
    int shown = 0;
    // Reads the star while the notification is being sent: the soldier has to be up to date by
    // then, since a screen that listens would read it at this moment.
    notifications().observe(soldier, "MSG_SLOR_StarUp", [&](Object*) { shown = soldier->getnStar(); });
    EXPECT_EQ(ask(raise), accepted);
    EXPECT_EQ(posted, "SLOR_StarUp ");
    EXPECT_EQ(shown, star + 1);
    // `getpPreArms()` keeps the values from before the rise, for a comparison of old and new.
    EXPECT_GT(soldier->getnHpQf(), me().getpPreArms()->getnHpQf());
    EXPECT_EQ(player().bag[fragment], 2);
    EXPECT_EQ(me().getnCoin(), 0);

    while (me().GetStarTemplate(id, record().star + 1)) ++record().star;
    // The loop has left the record at the last star that has a template, so there is no next one
    // to buy.
    EXPECT_EQ(ask(raise), Refusals{Solr_MaxSoldierStar});
}

TEST_F(SoldierRequestTest, FullEquipmentRaisesTheQuality) {
    const auto raise = [this] { me().onSoldierQualityUp_Req(record().guid); };
    // The server's messages are noted under these names next to the notifications, which lets the
    // checks cover the order of both.
    listen(SOLR_STC_SOLDIERINFO, "soldier");
    listen(ITEM_STC_USEITEM, "used");
    for (int slot = 1; slot <= 6; ++slot) {
        // Asked again before each slot is filled, so five worn pieces of six are shown to be too
        // few as well.
        EXPECT_EQ(ask(raise), Refusals{Solr_LackEquipment});
        // Taken before the request and read after it: the answer has to change this piece in
        // place.
        const KovEquip& equip = *soldier->getEquipByIndex(slot);
        const int item = bag().getPropByEquipId(equip.getnTemplateId())->getnId();
        player().bag[item] = 1;
        EXPECT_EQ(putOn(slot), accepted);
        // The soldier's new state comes first, then the answer to the use, and the notification
        // last, when both are known.
        EXPECT_EQ(posted, "soldier used SLOR_EquipPutOn=1 ");
        EXPECT_EQ(equip.getnState(), EquipState::worn);
        EXPECT_EQ(player().bag.count(item), 0u);
    }
    // Read before the request, since the price is that of the quality being left.
    const int quality = soldier->getnQuality(), coins = me().getnCoin();
    EXPECT_EQ(ask(raise), accepted);
    EXPECT_EQ(posted, "soldier SLOR_QualityUp ");
    // The pieces are no longer worn after the rise, yet neither health nor attack may fall below
    // what it was with them.
    EXPECT_GE(soldier->getnMaxHp(), me().getpPreArms()->getnMaxHp());
    EXPECT_GE(soldier->getnAttack(), me().getpPreArms()->getnAttack());
    EXPECT_EQ(soldier->getnQuality(), quality + 1);
    EXPECT_EQ(me().getpPreArms()->getnQuality(), quality);
    EXPECT_NE(soldier->getEquipByIndex(1)->getnState(), EquipState::worn);
    EXPECT_EQ(me().getnCoin(), coins - me().getSolrSoldierQuality(record().id, quality)->getnMoney());
}

// A refusal can come as the answer to the item's use, which posts nothing, or as a message about
// wearing, which posts the notification with 0.
TEST_F(SoldierRequestTest, EitherAnswerCanRefuseEquipment) {
    player().bag.clear();
    EXPECT_EQ(putOn(1), Refusals{Item_LessItemCount});
    EXPECT_EQ(posted, "");

    // Holds back the usual answer, so that the request is still open when the other refusal
    // arrives.
    withholdNext(ITEM_CTS_USEITEM);
    const auto answerLate = [this] {
        me().onSoldierPutOn_Req(*soldier->getEquipByIndex(1), *soldier);
        // The request has to be on its way before the refusal is pushed.
        run(0.2f);
        CMD_SOLR_STC_WEAREQUIPMENT refusal;
        refusal.set_result(Solr_AlreadyHaveEquipment);
        server->sessions.front().push(refusal);
    };
    EXPECT_EQ(ask(answerLate), Refusals{Solr_AlreadyHaveEquipment});
    EXPECT_EQ(posted, "SLOR_EquipPutOn=0 ");
}

TEST_F(SoldierRequestTest, TheRetiredLeaveTheirWorth) {
    const std::string guid = record().guid;
    const size_t count = player().soldiers.size();
    // One guid is valid and one is not, and the whole request has to fail. The mark is checked
    // inside the call, because it lasts only until the refusal arrives and takes it away.
    const auto retireNobody = [&] {
        me().onDeleteSoldier_Req({guid, "nobody"});
        EXPECT_TRUE(soldier->getbToBeRetire());
    };
    EXPECT_EQ(ask(retireNobody), Refusals{Solr_LackSoldierInfo});
    EXPECT_FALSE(soldier->getbToBeRetire());
    EXPECT_EQ(player().soldiers.size(), count);

    record().level = 2;
    const int fragment = me().GetStarTemplate(record().id, record().star)->getnItemId();
    const int fragments = player().bag[fragment], coins = me().getnCoin(), quality = record().quality;
    // The guid is given twice, but the soldier leaves once: one "Delete1", one place less in the
    // list, and one payment.
    EXPECT_EQ(ask([&] { me().onDeleteSoldier_Req({guid, guid}); }), accepted);
    EXPECT_EQ(posted, "SLOR_Delete1=" + guid + " SLOR_Delete Retired_Refresh ");
    EXPECT_EQ(me().GetArmsByInstanceId(guid), nullptr);
    // The test's own reference is the last one, so the game has let go of the soldier everywhere.
    EXPECT_TRUE(soldier.isOnlyOwner());
    EXPECT_EQ(player().soldiers.size(), count - 1);
    // The formation must lose him together with the list, or it would name a soldier who no longer
    // exists.
    EXPECT_EQ(player().formation.soldiers.size(), count - 1);
    EXPECT_EQ(player().bag[fragment], fragments + me().getSoldierStarReward(soldier->getnStar())->getnItemCount());
    EXPECT_EQ(me().getnCoin(), coins + me().getSoldierQualityReward(quality)->getnMoney());
}

// The answer comes without a request and must be handled just the same.
TEST_F(SoldierRequestTest, ARetirementIsHeardWhenNobodyWaitsForIt) {
    CMD_SOLR_STC_DELETESOLDIER reply;
    reply.set_result(Success);
    reply.add_guid(record().guid);
    push(reply);
    EXPECT_EQ(me().GetArmsByInstanceId(record().guid), nullptr);
    EXPECT_EQ(posted, "SLOR_Delete1=" + record().guid + " SLOR_Delete Retired_Refresh ");
}

TEST_F(SoldierRequestTest, ExperienceStopsAtTheCommandersLimit) {
    // Gives manuals to the one soldier. No spinner may appear, so the game goes on while the
    // answer is under way.
    const auto feed = [this](int count) {
        KovPackUseData share;
        share.setpArms(soldier);
        share.setnUseCount(count);
        bag().useProp({share}, kThinManual);
        EXPECT_FALSE(spinner);
        run(0.2f);
    };
    player().bag[kThinManual] = 1000;
    requests.clear();
    // A share of nothing must not reach the server.
    feed(0);
    EXPECT_TRUE(requests.empty());
    // Two manuals give 200 points. Level 1 takes its part, and the rest counts towards level 2.
    feed(2);
    EXPECT_EQ(soldier->getnLevel(), 2);
    EXPECT_EQ(soldier->getnExp(), 200 - me().getCurLevelMaxExp(1));
    // Far more than needed: the soldier stops at level 5 with its experience full. All the manuals
    // are used up nevertheless, and the surplus is lost.
    feed(998);
    EXPECT_EQ(soldier->getnLevel(), 5);
    EXPECT_EQ(soldier->getnExp(), me().getCurLevelMaxExp(5));
    EXPECT_EQ(owned(kThinManual), 0);
}

TEST_F(SoldierRequestTest, OneSoldierEatsWhatIsNotLeftOver) {
    // `setnCount` takes what is left over, not what is eaten: with 3 in the bag and 1 left, 2 are
    // used.
    const auto left = [](int item, int count) {
        KovSoldierExpUseData use;
        use.setpProp(bag().getPropById(item));
        use.setnSrcCount(use.getpProp()->getnCount());
        use.setnCount(count);
        return use;
    };
    player().bag = {{kThinManual, 3}, {kManual, 2}};
    // `left` reads the counts on the device, so the new bag has to get there first.
    resend();
    requests.clear();
    // As many are left as there were, so nothing is eaten and nothing is sent.
    bag().soldierUseProp({left(kThinManual, 3), left(kManual, 2)}, record().guid);
    run(0.2f);
    EXPECT_TRUE(requests.empty());

    // Nobody waits for the first answer, and the second is heard all the same.
    const int health = soldier->getnMaxHp();
    bag().soldierUseProp({left(kThinManual, 1), left(kManual, 1)}, record().guid);
    // Sent before the first answer is in, so the device still counts 3 and asks for 3. The server
    // has 1 by then and refuses, which leaves the counts at 1 and 1.
    bag().soldierUseProp({left(kThinManual, 0)}, record().guid);
    run(0.5f);
    EXPECT_EQ(owned(kThinManual), 1);
    EXPECT_EQ(owned(kManual), 1);
    EXPECT_EQ(refusals, Refusals{Item_LessItemCount});
    EXPECT_GT(soldier->getnMaxHp(), health);
    EXPECT_EQ(me().getpPreArms()->getnMaxHp(), health);
}

TEST_F(SoldierRequestTest, TheServerTellsOfSingleValues) {
    server::Session& session = server->sessions.front();
    // The second guid belongs to nobody and must be passed over without disturbing what follows.
    for (const std::string& guid : {record().guid, std::string("nobody")}) {
        CMD_SOLR_STC_UPDATEEXP experience;
        experience.set_guid(guid);
        experience.set_exp(77);
        session.push(experience);
    }
    CMD_SOLR_STC_UPDATE_OTHER_STATUS message;
    // The type is also the index of the soldier: the first gets type 0 and the second type 1, both
    // with status 1. Only the first may count as mining.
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
    EXPECT_FALSE(me().GetArmsByInstanceId(player().soldiers[1].guid)->getbIsInMining());
}

}  // namespace
