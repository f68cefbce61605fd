// The player's soldiers: what the server's lists do to them, and what the bag has for them.
#include <climits>

#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Notifications.h"
#include "tests/player/PlayerTest.h"

namespace {

constexpr int kRifleman = 102001, kRocketeer = 102002, kThunderbolt = 102012;

class ArmyTest : public PlayerTest {
protected:
    // The value goes into the message as `isupdate`, so the order counts: 0, 1 and 2.
    enum Kind { changed, added, all };

    void SetUp() override {
        PlayerTest::SetUp();
        load();
        for (const char* name : {"MSG_SLOR_Updated", "MSG_SLOR_ListUpdate"})
            engine::notifications().observe(scene, name, [this, name](auto) { posted += name + std::string(" "); });
    }

    static void receive(Kind kind, const std::vector<RuvEntity::SoldierInfo>& soldiers) {
        RuvEntity::CMD_SOLR_STC_SOLDIERINFO message;
        message.set_isupdate(kind);
        for (const auto& info : soldiers) *message.add_soldier_list() = info;
        player().onSoldierListEvent(message);
    }

    static KovPropManager& bag() { return *KovPropManager::sharedInstance(); }

    std::string posted;
};

TEST_F(ArmyTest, AWholeListRefillsTheSoldiersThatItKnows) {
    receive(all, {soldier("b", kRocketeer), soldier("a", kRifleman)});
    engine::Ref<KovArms> stays = player().GetArmsByInstanceId("a");
    // One is held and the other just watched: "b" must really be gone after the next list, while
    // "a" must be the same object and not a copy.
    engine::Weak<KovArms> goes = player().GetArmsByInstanceId("b");
    // The message says nothing of these three. The next list must keep the damage and the health
    // and take back the mark.
    stays->setnBattleHurt(700);
    stays->setfPreTowerHp(0.5f);
    stays->setbShowNew(true);

    posted.clear();
    receive(all, {soldier("c", kRocketeer), soldier("a", kRifleman, 2, 5)});
    EXPECT_EQ(player().GetArms(), (std::vector<KovArms*>{stays, player().GetArmsByInstanceId("c")}));
    EXPECT_EQ(stays->getnLevel(), 5);
    EXPECT_EQ(stays->getnBattleHurt(), 700);
    EXPECT_EQ(stays->getfPreTowerHp(), 0.5f);
    EXPECT_FALSE(stays->getbShowNew());
    EXPECT_FALSE(goes);
    EXPECT_EQ(posted, "MSG_SLOR_Updated MSG_SLOR_ListUpdate ");
}

TEST_F(ArmyTest, NewSoldiersAreMarkedUntilTheyWereSeen) {
    receive(all, {soldier("a", kRifleman)});
    EXPECT_FALSE(player().IsHaveNewArms());
    // A whole list marks nobody; an addition marks its own soldiers alone.
    receive(added, {soldier("b", kRocketeer)});
    EXPECT_TRUE(player().GetArmsByInstanceId("b")->getbShowNew());
    EXPECT_FALSE(player().GetArmsByInstanceId("a")->getbShowNew());
    player().ResetAllArmsNonew();
    EXPECT_FALSE(player().IsHaveNewArms());
}

TEST_F(ArmyTest, AChangeKeepsThePictureBefore) {
    receive(all, {soldier("a", kRifleman, 1)});
    EXPECT_EQ(player().getpPreArms(), nullptr);
    receive(changed, {soldier("a", kRifleman, 2)});
    // The picture is a separate object with the old quality, 1, though it shares the template; the
    // soldier itself already has 2.
    EXPECT_EQ(player().getpPreArms()->getnQuality(), 1);
    EXPECT_EQ(player().getpPreArms()->getpBaseData(), player().GetSoldierById(kRifleman));
    EXPECT_EQ(player().GetArmsByInstanceId("a")->getnQuality(), 2);

    expectWarning("UpdateSoldier error");
    // A change for an unknown soldier is not taken as an addition; it gives a warning and no
    // soldier.
    receive(changed, {soldier("x", kRocketeer)});
    EXPECT_EQ(player().GetArmsByInstanceId("x"), nullptr);
}

TEST_F(ArmyTest, SkillsAndEquipmentFollowTheMessage) {
    auto info = soldier("a", kRifleman);
    const std::vector<int> skillIds = player().GetSoldierById(kRifleman)->getsSkillId();
    ASSERT_GE(skillIds.size(), 2u);
    auto* skill = info.add_skill_info();
    // Indexes count from 1, so 2 belongs to skillIds[1], and slot 3 below to entry 2 of the
    // quality's equipment list.
    skill->set_index(2);
    skill->set_template_id(skillIds[1]);
    info.add_equipment()->set_index(3);
    receive(all, {info});

    KovArms* arms = player().GetArmsByInstanceId("a");
    const auto& skills = arms->getvSoldierSkills();
    ASSERT_EQ(skills.size(), skillIds.size());
    // The soldier shows a skill for each id of the template; the message decides which of them are
    // active.
    EXPECT_FALSE(skills[0].getbIsActivate());
    EXPECT_TRUE(skills[1].getbIsActivate());
    EXPECT_EQ(skills[1].getnSkillIndex(), 2);
    const KovEquip* worn = arms->getEquipByIndex(3);
    EXPECT_EQ(worn->getnState(), EquipState::worn);
    // The message names the slot alone; what is worn there follows from the soldier's quality.
    EXPECT_EQ(worn->getpBaseData()->getnId(), arms->getpSoldierQuality()->getvEquipList()[2]);
    EXPECT_EQ(arms->getEquipByIndex(2)->getnState(), EquipState::missing);
    EXPECT_EQ(arms->getEquipByIndex(7), nullptr);

    expectWarning("SoldierQuality templateid = 102001, quality = 99 error");
    // Quality 99 is not found, so the equipment stays as it was, down to the same object.
    receive(changed, {soldier("a", kRifleman, 99)});
    EXPECT_EQ(arms->getEquipByIndex(3), worn);
    EXPECT_EQ(worn->getnState(), EquipState::worn);
}

TEST_F(ArmyTest, OneQualityIsShownAndTheOtherChoosesTheEquipment) {
    auto info = soldier("a", kRifleman, 2);
    for (int slot = 1; slot <= 6; ++slot) info.add_equipment()->set_index(slot);
    for (int shown : {4, INT_MAX}) {
        info.mutable_battle_info()->set_quality(static_cast<uint32_t>(shown));
        receive(all, {info});
        const KovArms& arms = *player().GetArmsByInstanceId("a");
        EXPECT_EQ(arms.getnQuality(), shown);
        EXPECT_EQ(arms.getpSoldierQuality(), player().getSolrSoldierQuality(kRifleman, 2));
        // The six slots are full, so the point depends on whether a higher quality can follow the
        // one shown.
        EXPECT_EQ(arms.getbRedPointUsable(), shown != INT_MAX) << "nothing follows the highest number";
    }
}

TEST_F(ArmyTest, TheBagFillsFreeSlots) {
    const int quality = 3;  // its equipment is made from other equipment, and needs a level
    const KovEquipTemplate* equip =
        player().getEquipTemplateById(player().getSolrSoldierQuality(kRifleman, quality)->getvEquipList()[0]);
    const KovProp* item = bag().getPropByEquipId(equip->getnId());
    // The cases need both: without materials nothing could be made, and with a limit of 1 there
    // would be no level below it.
    ASSERT_FALSE(item->vMaterialProps.empty());
    ASSERT_GT(equip->getnLimitLevel(), 1);

    const struct {
        bool isHeld, isMakeable, isEarly;
        EquipState state;
        bool redPoint;
    } cases[] = {
        {false, false, false, EquipState::missing, false},     {true, false, false, EquipState::held, true},
        {true, true, true, EquipState::heldEarly, false},      {false, true, false, EquipState::makeable, true},
        {false, true, true, EquipState::makeableEarly, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.state));
        // The bag outlives a case, so the counts are set each time, to 0 as well. The materials
        // get exactly what is needed, the least that must do.
        bag().setCount(item->getnId(), c.isHeld ? 1 : 0);
        for (size_t i = 0; i < item->vMaterialProps.size(); ++i) {
            bag().setCount(item->vMaterialProps[i]->getnId(), c.isMakeable ? item->vMaterialCounts[i] : 0);
        }
        auto info = soldier("a", kRifleman, quality, equip->getnLimitLevel() - (c.isEarly ? 1 : 0));
        // The other five slots are worn, so the red point hangs on slot 1 alone.
        for (int slot = 2; slot <= 6; ++slot) info.add_equipment()->set_index(slot);
        receive(all, {info});
        EXPECT_EQ(player().GetArmsByInstanceId("a")->getEquipByIndex(1)->getnState(), c.state);
        // A red point needs equipment that can be put on now: held or makeable, with the level
        // reached. When the item is both held and makeable, held wins.
        EXPECT_EQ(player().getbArmyUpdate(), c.redPoint);
    }
}

TEST_F(ArmyTest, FullEquipmentLeadsToTheNextQuality) {
    const int highest = player().GetSoldierById(kRifleman)->getnMaxQuality();
    for (int quality : {highest - 1, highest}) {
        auto info = soldier("a", kRifleman, quality);
        for (int slot = 1; slot <= 6; ++slot) info.add_equipment()->set_index(slot);
        receive(all, {info});
        // With six slots worn the next step is a higher quality, and at the highest there is none.
        EXPECT_EQ(player().getbArmyUpdate(), quality < highest);
    }
    // The full soldier is back at the quality that gave a point above, so the mark for retirement
    // is what takes it away.
    player().GetArmsByInstanceId("a")->setnQuality(highest - 1);
    player().GetArmsByInstanceId("a")->setbToBeRetire(true);
    player().updateArmyState();
    EXPECT_FALSE(player().getbArmyUpdate());
}

TEST_F(ArmyTest, RecruitsAreTemplatesWithoutASoldier) {
    const auto offers = [](int templateId) {
        for (const SolrBaseSoldier* soldier : player().GetToRecruitSoldier()) {
            if (soldier->getnSoldierId() == templateId) return true;
        }
        return false;
    };
    receive(all, {soldier("a", kRifleman), soldier("b", kRifleman)});
    // Two soldiers of one template count as two and give one icon.
    EXPECT_EQ(player().getSoldierCountById(kRifleman), 2);
    EXPECT_EQ(player().GetAllSoliderIcons(), std::vector<std::string>{"Head_rifleman.png"});
    EXPECT_FALSE(offers(kRifleman));
    EXPECT_TRUE(offers(kRocketeer));
    EXPECT_FALSE(offers(kThunderbolt));  // hidden
    const int star = player().GetSoldierById(kThunderbolt)->getnSrcStar();
    // One star item in the bag is enough to offer a template that is otherwise hidden.
    bag().setCount(player().GetStarTemplate(kThunderbolt, star)->getnItemId(), 1);
    EXPECT_TRUE(offers(kThunderbolt));
}

}  // namespace
