// The campaign as a player walks it, by its own buttons from the city into a battle and back.
#include <algorithm>

#include "Classes/campaign/KovDungeonsManager.h"
#include "server/campaign/Chapters.h"
#include "tests/battle/BattleTest.h"

using namespace engine;

namespace {

using Index = KovLayerIndex;
using Views = std::vector<Index>;

// The tests lean on the order of these fields: kPicnic comes next once kSandCastle is won, and a
// win on kBigChair leads to the map of the following chapter.
constexpr int kSandCastle = 1410002, kPicnic = 1410003, kBigChair = 1410009, kIronDuke = 1410206;
constexpr const char *kFight = "i18n/Image/PublicUI/Public_V2_Fight_N.png",
                     *kFormation = "i18n/Image/PublicUI/Public_V2_EmBattle_N.png",
                     *kAdjust = "EmBattle_ClickToAdjust.png";
// Views from the bottom of the stack to the top. A detail left open would add bfDetail at the end
// and fail the comparison.
const Views kOnTheMap{Index::mainView, Index::mainChapter, Index::battleField};

class CampaignRoadTest : public BattleTest {
protected:
    // Forgets earlier wins before advancing, so the stars on the map come from advanceTo alone.
    // The server's player must be ready before enterCity. The picture counter restarts here and
    // the width goes into the picture names.
    void enterBefore(int field, Size screen = {1136, 640}) {
        player().passed.clear();
        server::advanceTo(player(), field);
        enterCity(screen);
        pictures_ = 0;
        width_ = static_cast<int>(screen.width);
    }
    // The counter rises before it is used, so the first picture of a 1136 wide screen called
    // "chapters" becomes 1136_1_chapters.png and the files sort in walking order.
    void shot(const std::string& name) {
        playScript("wait 0.5 \n shot " + std::to_string(width_) + "_" + std::to_string(++pictures_) + "_" + name +
                   ".png");
    }
    static std::string building(int field) {
        return "Image/Dungeons/BattleField/BFBuilding_" + campaign().getBattleFieldById(field)->getsImage() + ".png";
    }
    // The arrow alternates between two pictures, so either one counts. It marks the field when the
    // horizontal centres of arrow and building differ by less than one unit; without an arrow the
    // answer is false.
    static bool isNext(int field) {
        const auto arrow =
            find("Dung_Arrow_Normal_1.png") ? find("Dung_Arrow_Normal_1.png") : find("Dung_Arrow_Normal_2.png");
        const Rect box = boxOf(building(field));
        return arrow && std::abs(arrow->box.x + arrow->box.width / 2 - box.x - box.width / 2) < 1;
    }

    void walkToDetail(int field) {
        touch("Main_Chapter_N.png"), touch("Dung_EnterNormal_N.png"), touch(building(field));
    }
    // Works from the detail and from the formation alike, as both carry the kFight button.
    void fight() { touch(kFight), awaitScene(Index::battleScene), awaitFight(); }
    void returnBy(const std::string& button) {
        touch(button);
        awaitScene(Index::mainScene);
        run(0.5f);
        closeLevelNews();
    }
    // The formation's boards have a button each, the skills' above the soldiers'.
    void openPicker(Index picker) {
        // A higher y lies further up. If buttons[0] is the upper one, siSkillSub gives true ==
        // true and picks buttons[0], while armsSub gives true == false and picks buttons[1]. The
        // order in which the stage lists them does not matter.
        std::vector<Rect> buttons;
        for (const StageItem& item : readStage()) {
            if (item.picture == kAdjust) buttons.push_back(item.box);
        }
        // A fatal failure leaves only this helper; the calling test goes on.
        ASSERT_EQ(buttons.size(), 2u);
        const Rect box = (buttons[0].y > buttons[1].y) == (picker == Index::siSkillSub) ? buttons[0] : buttons[1];
        // Boxes are in stage coordinates, but a tap needs a point on the screen.
        const Point at = toScreen({box.x + box.width / 2, box.y + box.height / 2});
        tap(at.x, at.y);
        run(0.6f);
        EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), picker);
    }

private:
    int pictures_ = 0, width_ = 0;
};

class CampaignRoadOnAScreen : public CampaignRoadTest, public testing::WithParamInterface<int> {};

TEST_P(CampaignRoadOnAScreen, LeadsThroughTheFormationToAWinAndBackToTheNextField) {
    const Size screens[] = {{1136, 640}, {1024, 768}};
    enterBefore(kSandCastle, screens[GetParam()]);
    touch("Main_Chapter_N.png");
    shot("chapters");
    touch("Dung_EnterNormal_N.png");
    shot("map");
    // The three stars at the start and the three won below make the 6/24 that is expected after
    // the battle.
    EXPECT_TRUE(shows("3/24") && isNext(kSandCastle));
    touch(building(kSandCastle));
    shot("detail");
    touch(kFormation);
    shot("formation");

    openPicker(Index::armsSub);
    shot("soldiers");
    touch("i18n/Image/EmBattle/EmChangeText_N.png");
    shot("start_position");
    touch("Public_V2_Btn_GuanBi_N.png");
    playScript("tap \"OK\" \n wait 0.6");
    openPicker(Index::siSkillSub);
    shot("skills");
    playScript("tap \"OK\" \n wait 0.6");

    fight();
    shot("fight");
    awaitResult();
    run(2);
    shot("result");
    returnBy("OK");
    shot("map_after");
    EXPECT_EQ(views(), kOnTheMap);
    EXPECT_EQ(player().passed[kSandCastle].stars, 3);
    EXPECT_TRUE(shows("6/24") && isNext(kPicnic));
    touch(building(kPicnic));
    EXPECT_TRUE(shows("The picnic"));
}

// The values are indices into the screens array of the test, so another screen needs another value
// here.
INSTANTIATE_TEST_SUITE_P(Two, CampaignRoadOnAScreen, testing::Values(0, 1));

TEST_F(CampaignRoadTest, ADefeatAndARetreatLeadBackToAnUnchangedMap) {
    prepare(19, {});
    enterBefore(kIronDuke);
    walkToDetail(kIronDuke);
    fight();
    awaitResult();
    shot("defeat");
    EXPECT_NE(reports().back().result(), Report::AttackerWin);
    returnBy("OK");
    EXPECT_EQ(views(), kOnTheMap);
    EXPECT_TRUE(shows("12/15") && isNext(kIronDuke));

    // The second attempt goes through the formation and ends by the pause menu, so both entrances
    // and both ways of not winning are covered.
    touch(building(kIronDuke));
    touch(kFormation);
    fight();
    touch("Battle_Pause_N.png");
    returnBy("Battle_Exit_N.png");
    shot("left");
    EXPECT_EQ(views(), kOnTheMap);
    EXPECT_TRUE(shows("12/15") && isNext(kIronDuke));
}

TEST_F(CampaignRoadTest, AgainLeadsToTheDetailAndAChaptersLastWinToTheNextMap) {
    enterBefore(kBigChair);
    walkToDetail(kBigChair);
    fight();
    awaitResult();
    run(2);
    // The field is already won here, yet Again must lead to its detail and not to the next map.
    // Only the OK after the second win moves on.
    returnBy("Again");
    shot("again");
    EXPECT_EQ(views().back(), Index::bfDetail);
    EXPECT_TRUE(shows("The big chair"));

    fight();
    awaitResult();
    run(2);
    returnBy("OK");
    shot("next_chapter");
    EXPECT_EQ(views(), kOnTheMap);
    EXPECT_TRUE(shows("Chapter 2·Dusty Hills") && shows("0/15"));
    touch("Public_Btn_FanHui_N.png");
    // The index counts from zero, so 1 is the second chapter: going back from its map must not
    // select the first again.
    EXPECT_EQ(campaign().getSelectedIndex(), 1);
}

TEST_F(CampaignRoadTest, OfTwoMapsABattleLeadsBackToTheOneThatItWasFoughtFrom) {
    enterBefore(kBigChair);
    walkToDetail(kBigChair);
    // Lays a second map over the open detail of kBigChair, so the stack holds two maps of which
    // only the upper one shows kSandCastle's battle.
    features().battleFieldMap({campaign().getBattleFieldById(kSandCastle)->getpChapter()->getnId(), kSandCastle});
    touch(building(kSandCastle));
    fight();
    awaitResult();
    run(2);
    returnBy("Again");
    EXPECT_TRUE(shows("Sand castle"));

    fight();
    touch("Battle_Pause_N.png");
    returnBy("Battle_Exit_N.png");
    // Leaving the battle drops the upper detail but keeps the lower map with its own detail, which
    // the return button then uncovers.
    EXPECT_EQ(views(),
              (Views{Index::mainView, Index::mainChapter, Index::battleField, Index::bfDetail, Index::battleField}));
    touch("Public_Btn_FanHui_N.png");
    EXPECT_TRUE(shows("The big chair"));
}

}  // namespace
