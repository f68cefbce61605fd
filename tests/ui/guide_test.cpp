// The tutorial: what the server opens and closes, what buttons show of it, and how pressing them leads on.
#include "Classes/framework/Features.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/KovImageHelper.h"
#include "character.pb.h"
#include "engine/audio/Audio.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "tests/ui/GuideTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

TEST_F(GuideTest, TheServerOpensAndClosesSteps) {
    // Passing false delivers the list as at login: the steps become active, but nothing is logged
    // as opened.
    open({133002001, 133007001}, false);
    EXPECT_EQ(news(), "");  // the login's list comes before all buttons
    EXPECT_TRUE(guide().CheckMenuCanActive(1340001));
    EXPECT_FALSE(guide().CheckMenuCanActive(1340002));
    // 133002001 is open already and is not announced a second time.
    open({133002001, 133007002});
    EXPECT_EQ(news(), "open7002 ");

    scenes().pushPopupLayer(make<Popup>());
    open({133002003, 133002004});  // the first waits for the main view
    EXPECT_EQ(news(), "open2004 ");
    guide().RealActiveDelayStep();
    EXPECT_EQ(news(), "open2003 ");
    // The waiting step has been released, so asking again must not open it twice.
    guide().RealActiveDelayStep();
    EXPECT_EQ(news(), "");

    close(133007001);  // alone
    EXPECT_EQ(news(), "close7001 ");
    open({133002002});
    news();
    close(133002002);  // with its group
    // The group closes in the order in which its steps were opened above; the hint 133007002 is
    // not part of it.
    EXPECT_EQ(news(), "close2001 close2004 close2003 close2002 ");
    // Closing a step that was not open changes nothing.
    close(133999001);
    EXPECT_EQ(news(), "");
}

// The line breaks: the player stays where he is, and what was lost on the way is made up for.
TEST_F(GuideTest, AfterAReconnectBothSidesAgree) {
    const Ref<KovMovableSprite> target(button({300, 300}, 1340001));
    open({133002001, 133007001}, false);
    // The login's list does not tell the buttons, so this one drops its id and takes it again to
    // pick up the step.
    target->SetMenuId(0), target->SetMenuId(1340001, panel);
    tap(300, 300);
    EXPECT_EQ(reported(), std::vector<int>{133002001});
    news();
    open({133002001, 133007001}, false);  // that report was lost
    EXPECT_EQ(news(), "");
    // The server still lists a step that was completed here, so the report is sent again. The step
    // itself does not reopen, and its successor stays active.
    EXPECT_EQ(reported(), std::vector<int>{133002001});
    EXPECT_FALSE(guide().CheckStepIdActive(133002001));
    EXPECT_TRUE(guide().CheckStepIdActive(133002002));
    // A step that the list no longer names is closed here as well.
    open({133002001}, false);  // the hints were closed meanwhile
    EXPECT_EQ(news(), "close7001 ");
    // Plays the rest of the lesson to its end without buttons; the delayed step has to be released
    // before it can be completed.
    guide().RemoveProcessedStepId(133002002);
    guide().RealActiveDelayStep();
    guide().RemoveProcessedStepId(133002003);
    guide().RemoveProcessedStepId(133002004);
    // Empties both records, so that what follows comes from the next list alone.
    reported(), news();
    open({133002002, 133007001}, false);  // the lesson has ended here; another has begun
    EXPECT_EQ(news(), "open7001 ");
    // The server is still in the middle of a lesson that is over here, so it is told the last step
    // and not the one that it named.
    EXPECT_EQ(reported(), std::vector<int>{133002004});
}

TEST_F(GuideTest, OfTwoStepsOnOneButtonTheOneThatIsStillOpenShows) {
    button({300, 300}, 1340004);
    // The one opened last is shown first; closing it brings back the words of the other.
    open({133007002, 133007001});
    EXPECT_EQ(said(), "Look here");
    close(133007001);
    EXPECT_EQ(said(), "And here");
}

TEST_F(GuideTest, AnotherSoldierTakesAnIconsHintButNotItsForcedStep) {
    const Ref<KovArms> soldier(new KovArms);
    KovIcon* const icon = KovIcon::create();
    place(panel, icon, {{300, 300}});
    // Both steps open before the icon has an id: SetMenuId has to find a step that is already
    // waiting.
    open({133007001, 133002001});
    icon->SetMenuId(1340004, panel);
    EXPECT_EQ(said(), "Look here");
    // The hint belonged to the soldier that was shown, so it goes with him. The forced step
    // further down stays, for without its button it would block everything.
    icon->setArms(soldier);
    EXPECT_EQ(said(), "");

    icon->SetMenuId(1340001, panel);
    icon->setArms(soldier);
    EXPECT_EQ(said(), "Go!");
}

TEST_F(GuideTest, AHintMayLoseTheNodeThatItStandsOn) {
    Node* const board = Node::create();
    panel->addChild(board);
    // The second argument is the node that the hint is placed on, which here is not the button's
    // own parent.
    button({300, 300}, 0)->SetMenuId(1340004, board);
    open({133007001});
    board->removeFromParent();
    run(0.1f);
    EXPECT_EQ(said(), "");
    // The step was still open without its words, so the tap completes it and opens the next.
    tap(300, 300);
    EXPECT_EQ(said(), "And here");  // on the button now
}

TEST_F(GuideTest, WordsStandBesideTheButtonAndOnTheScreen) {
    // The box stands 300 to the right of a button at x 300, but 300 to the left of one at x 800.
    // It lies 120 below the button's middle, and where that would give 40 - 120 = -80 it stops at
    // 0.
    const struct {
        Point button;
        int menuId, step;
        Point words;  // the lower left corner of the box
    } cases[] = {
        {{300, 300}, 1340001, 133002001, {600, 180}},
        {{800, 300}, 1340001, 133002001, {500, 180}},
        {{300, 40}, 1340001, 133002001, {600, 0}},
    };
    for (const auto& test : cases) {
        KovMovableSprite* const target = button(test.button, test.menuId);
        open({test.step});
        auto* const words = shown<KovNFGuideTextLayer>();
        ASSERT_TRUE(words);
        EXPECT_EQ(words->convertToWorldSpace({0, 0}), test.words);
        // Takes away the button and the step, so that the next case can open the same step on a
        // new one.
        target->removeFromParent();
        guide().RemoveGuideStep(test.step);
    }
}

TEST_F(GuideTest, TheRingKeepsOutsideItsButtonAndTheCaption) {
    constexpr float kAround = 16;
    for (const int step : {133002001, 133007001}) {  // one is forced
        KovMovableSprite* const target = button({300, 300}, step == 133002001 ? 1340001 : 1340004);
        open({step});
        // Draws a frame first, because the ring follows its button only then. The button at 250,
        // 270 with 100 x 60 should give a ring at 234, 254 with 132 x 92.
        const auto expectAround = [&](Rect edge) {
            frame();
            const GuideRing& ring = *shown<GuideRing>();
            EXPECT_EQ(ring.toWorld().around(ring.contentSize()),
                      (Rect{edge.x - kAround, edge.y - kAround, edge.width + 2 * kAround, edge.height + 2 * kAround}));
        };
        expectAround({250, 270, 100, 60});
        target->setPosition(400, 200);
        target->setImage(Layer::create({200, 80}));
        // The position is the button's middle: 400 - 200 / 2 = 300 and 200 - 80 / 2 = 160.
        expectAround({300, 160, 200, 80});
        Layer* const stars = Layer::create({60, 20});
        // Hangs 10 below the button and stays within its width, so the edge drops to 150 and the
        // height grows to 90.
        stars->setPosition(70, -10);
        target->addChild(stars);
        expectAround({300, 150, 200, 90});
        // Anchored at its top on the lower edge, so the caption lies wholly below the button and
        // the edge drops by its full height.
        Label* const caption = placeLabel(target, "Go", {}, {{100, 0}, {0.5f, 1}});
        expectAround({300, 160 - caption->contentSize().height, 200, 80 + caption->contentSize().height});
        const SpriteFrame* const before = shown<GuideRing>()->frame();
        run(0.3f);
        EXPECT_NE(shown<GuideRing>()->frame(), before);  // it pulses
        target->removeFromParent();
        guide().RemoveGuideStep(step);
    }
}

TEST_F(GuideTest, AHintStaysWithItsButton) {
    KovMovableSprite* const target = button({300, 300}, 1340004);
    open({133007001});
    auto* const words = shown<KovNFGuideTextLayer>();
    ASSERT_TRUE(words);
    // The words hang on the panel and not on the button, so place and visibility have to be
    // carried over to them, as the next lines test.
    EXPECT_EQ(words->parent(), panel);
    EXPECT_EQ(words->position(), (Point{300, 300}));
    target->setPosition(400, 200);
    frame();
    EXPECT_EQ(words->position(), (Point{400, 200}));
    for (const bool isVisible : {false, true}) {
        target->setVisible(isVisible);
        frame();
        EXPECT_EQ(words->isVisible(), isVisible);
    }

    close(133007001);
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
    open({133007001});
    target->removeFromParent();
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
    // The step is still open, so the button's return brings the hint back without word from the
    // server.
    panel->addChild(target);
    EXPECT_TRUE(shown<KovNFGuideTextLayer>());
    news();
    tap(400, 200);
    EXPECT_EQ(news(), "close7001 open7002 click4 ");
    EXPECT_EQ(reported(), std::vector<int>{133007001});
    // The message completes the step of the menu id that it carries, without a tap.
    notifications().post("MSG_NewerGuide_DelayOpt", Value::create(1340004));
    EXPECT_EQ(reported(), std::vector<int>{133007002});
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
}

TEST_F(GuideTest, ASoundMayWaitForTheLoadingScreen) {
    button({300, 300}, 1340004);
    // Sounds are numbered in the order they start, so the next one to start will be before + 1.
    const int before = audio().play("Sound/tab.wav");
    open({133007002});
    EXPECT_FALSE(audio().isPlaying(before + 1));
    notifications().post("MSG_NewerGuide_PlaySound");
    EXPECT_TRUE(audio().isPlaying(before + 1));
    // Closing the step also stops its sound, by the next frame at the latest.
    close(133007002);
    frame();
    EXPECT_FALSE(audio().isPlaying(before + 1));
}

TEST_F(GuideTest, AMenuItemCompletesItsStepBeforeItsCallback) {
    KovGuideMenuItem* const item =
        KovImageHelper::CreateMenuItem("Public_Btn_Huang_N.png", "Public_Btn_Huang_S.png", "GO", {});
    item->setCallback([this](MenuItem*) { log += "chosen "; });
    Menu* const menu = Menu::create({item});
    menu->setPosition(600, 300);
    panel->addChild(menu);
    // False because no step is open for this id yet; the step that opens afterwards still finds
    // the item.
    EXPECT_FALSE(item->SetMenuId(1340004, panel));
    open({133007001});
    EXPECT_EQ(shown<KovNFGuideTextLayer>()->position(), (Point{600, 300}));
    news();
    tap(600, 300);
    EXPECT_EQ(news(), "close7001 open7002 chosen ");
    // Somebody says it, and stands aside.
    EXPECT_EQ(shown<KovNFGuideTextLayer>()->position(), (Point{400, 210}));
}

TEST_F(GuideTest, TheCitysButtonsWaitForTheirMenuAndOnlyLeadToTheCards) {
    bool isOpen = false;
    features().isMainMenuOpen = [&] { return isOpen; };
    KovMovableSprite* const target = button({300, 300}, 1340008);
    open({133007001, 133005001});
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
    isOpen = true;
    // Opening the menu does not in itself bring the hint. Setting the id again makes the button
    // ask once more, and true says that a step is active.
    EXPECT_TRUE(target->SetMenuId(1340008, panel));
    EXPECT_TRUE(shown<KovNFGuideTextLayer>());

    target->SetMenuId(1340005, panel);
    tap(300, 300);
    // For this id a tap on a button reports nothing and the step stays open; only the menu item
    // below completes it.
    EXPECT_EQ(reported(), std::vector<int>{});
    EXPECT_TRUE(KovMovableSprite::CheckIsActive(1340005));

    KovGuideMenuItem* const item = KovGuideMenuItem::create(Layer::create({100, 60}), nullptr, nullptr);
    panel->addChild(Menu::create({item}));
    item->SetMenuId(1340005, panel);
    item->activate();
    EXPECT_EQ(reported(), std::vector<int>{133005001});
}

TEST_F(GuideTest, TheFirstBattleBringsSoldiers) {
    features().soldierCard = [this](int soldier) { log += std::to_string(soldier) + " "; };
    features().mainScene = [this] { log += "main "; };
    // The loading steps are run by hand, since the soldiers and items below come from what they
    // load.
    for (const char* step : {"Solr_Soldier", "KovPropManager"}) features().loadingSteps.at(step)();
    open({133001001}, false);
    EXPECT_TRUE(guide().getbGuideSpecialBattle());
    const KovGuideManager::Units units = KovGuideManager::initGuideBattleData();
    EXPECT_EQ(units.selfLand.size(), 4u);
    EXPECT_EQ(units.selfSky.size(), 2u);
    EXPECT_EQ(units.rivals.size(), 7u);

    CMD_CRT_STC_SPECIALSOLDIER message;
    // An answer without soldiers neither shows a card nor leads on to the main scene.
    receive(message);
    EXPECT_EQ(news(), "");
    for (const int item : {113001, 112001, 113002}) message.add_soldiers(item);  // the second is no card
    receive(message);
    // The repeated message must not line up the same cards a second time.
    receive(message);  // the answer to a repeated report
    // Two cards but three ends: the one too many must not open the main scene again.
    for (int closed = 0; closed < 3; ++closed) notifications().post("MSG_TCard_OnSoldierCardFinish");
    EXPECT_EQ(news(), "102001 102002 main ");
}

}  // namespace
