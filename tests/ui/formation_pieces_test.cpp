// The cell and the skill icon of a formation, and the order of its rows.
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/units/KovEmbArmCell.h"
#include "Classes/ui/units/KovSiSkillIcon.h"
#include "server/player/Levels.h"
#include "tests/support/CityTest.h"

using namespace engine;

namespace {

// Fixture that enters the city with a prepared player and lays out a skill icon and two formation
// cells from markup. The skills are learned before the city is entered, and the first usable one
// is what the tests show on the icon.
class FormationPiecesTest : public CityTest {
protected:
    void SetUp() override {
        CityTest::SetUp();
        prepare(6);
        server::learnSkills(player());
        enterCity();
        KovRichLayer* const row = KovRichLayer::createWithContent(markup(R"(
            <Layer width="400" height="90">
              <KovSiSkillIcon id="skill" x="0" y="0"/><KovEmbArmCell id="free" x="150" y="0"/>
              <KovEmbArmCell id="closed" x="300" y="0"/>
            </Layer>)"));
        panel = KovRootUILayer::drawPanel(true);
        place(panel, row, middle({0, -150}));
        // Only this cell is set to the special empty state; the one named free stays as the markup
        // made it.
        row->get<KovEmbArmCell>("closed")->setSpecialNull();
        icon = row->get<KovSiSkillIcon>("skill");
        skill = KovCommandManager::sharedInstance()->GetCanUseScienceSkill().at(0);
    }

    // Plain pointers that keep nothing alive: after the panel is removed, a test must not touch
    // the panel or the icon again.
    Node* panel = nullptr;
    KovSiSkillIcon* icon = nullptr;
    KovScienceSkill* skill = nullptr;
};

TEST_F(FormationPiecesTest, ARefilledIconKeepsItsNameAndBadgeAndLosesItsOtherMarks) {
    using Icon = KovSiSkillIcon;
    skill->setbShowNew(true);
    const std::string level = formatText("Lv.%d", {textArgument(skill->getpTempSkill()->getnLevel())});
    // Each pair is a text or picture to look for and whether it survives a second setSkill without
    // flags. The name and the badge do, the level, the chosen mark and the ring do not.
    const std::pair<std::string, bool> stays[] = {{skill->getpTempSkill()->getsSkillTitle(), true},
                                                  {"Login_NEWS.png", true},
                                                  {level, false},
                                                  {"EM_YiXuanZhe.png", false},
                                                  {"Public_V2_Icon_JiNengXuanZhongKuang.png", false}};
    icon->setSkill(skill, Icon::kChosen | Icon::kName | Icon::kLevel | Icon::kNew | Icon::kRing);
    playScript("shot marks.png");
    for (const auto& [mark, kept] : stays) EXPECT_TRUE(shows(mark)) << mark;
    // Without flags the icon shows the same skill again, which must not simply add to the marks
    // from before.
    icon->setSkill(skill);
    for (const auto& [mark, kept] : stays) EXPECT_EQ(shows(mark), kept) << mark;
    icon->setSkill(nullptr);
    EXPECT_FALSE(icon->isVisible());
}

TEST_F(FormationPiecesTest, TipsShowWhileTheFingerRestsAndGoWithTheirIcon) {
    // The tips tell what the next level brings, so its description shows whether they are open.
    const std::string next = skill->getpNextTempSkill()->getsSkillDesc();
    icon->setSkill(skill);
    icon->showTips(true);
    const std::string picture = skill->getpTempSkill()->getsIconId() + ".png";
    holdDuring(picture, [&] {
        playScript("shot tips.png");
        EXPECT_TRUE(shows(next));
    });
    EXPECT_FALSE(shows(next));
    holdDuring(picture, [&] {
        // Removes the panel while the finger is still down: the tips must go at once and not wait
        // for the lift.
        panel->removeFromParent();
        EXPECT_FALSE(shows(next));
    });
}

TEST_F(FormationPiecesTest, ARowBeginsWithTheCommanderAndTheStrongerOrMoreWoundedOfAKindComesFirst) {
    KovProtagonistManager& state = *KovProtagonistManager::sharedInstance();
    // With no strength at all, the commander can owe the first place only to being the commander.
    state.GetCommander()->setnFight(0);
    // The commander is named last and "retired" belongs to nobody: the unknown id is dropped,
    // which leaves two, and the commander moves to the front.
    const std::vector<KovUnitData*> row =
        unitsInRow({player().soldiers[0].guid, "retired", state.GetCommander()->getsInstanceID()});
    ASSERT_EQ(row.size(), 2u);
    EXPECT_EQ(row[0], state.GetCommander());

    // All of one kind, so only strength and health can decide between two of them.
    const auto rifleman = [](int fight, float health) {
        const Ref<KovArms> soldier(new KovArms);
        soldier->setnTemplateId(kRifleman);
        soldier->setnFight(fight);
        soldier->setnMaxHp(100);
        soldier->setfPreTowerHp(health);
        return soldier;
    };
    // Strength goes before wounds: 11 beats 10 although the weaker one is worse hurt. Health
    // decides only between equals, as in the next line.
    EXPECT_TRUE(ComparePosArg(*rifleman(11, 1), *rifleman(10, 0.5f)));
    EXPECT_TRUE(ComparePosArg(*rifleman(10, 0.5f), *rifleman(10, 1)));
    // Equal units must compare false both ways, or sorting with this function would be undefined.
    EXPECT_FALSE(ComparePosArg(*rifleman(10, 1), *rifleman(10, 1)));
}

}  // namespace
