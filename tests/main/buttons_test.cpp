// The entrances to the features: in the city, in the menu and on the screen of challenges.
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/base/Notifications.h"
#include "tests/support/CityTest.h"

using namespace engine;
using Id = KovMainButtonId;
using Index = KovLayerIndex;

namespace {

// Touches the hub's buttons by their pictures or by position and checks which view, popup, message
// or red dot results. The tests enter the city at a chosen level and then swap hooks in
// features().hub, so a tap can be followed without the real feature behind it. Where a hook or a
// piece of data changes under a standing city, a notification is posted to make the buttons ask
// again. The scene manager is shared state, and several tests unwind its views before their next
// step.
class HubButtonsTest : public CityTest {
protected:
    // Works only while the menu is closed: an open one shows Menu_Close_N.png instead of the
    // picture touched first.
    void choose(const std::string& entry) {
        touch("Menu_Show_N.png");
        touch(entry);
    }
    // The number sits on the parent of the picture's node. A button that is not on the stage, or
    // whose parent is of another type, ends in an exception, so it can't pass for the number 0.
    static int guideOf(const std::string& button) {
        return dynamic_cast<KovMovableSprite&>(*find(button).value().node->parent()).getnMenuId();
    }
};

TEST_F(HubButtonsTest, EveryButtonOpensItsFeatureOrSaysThatItIsNotOpen) {
    const struct {
        // The picture to touch first, empty for buttons that stand in the city itself.
        const char *behind, *picture;
        Id id;
    } buttons[] = {
        {"", "Main_Chapter", Id::chapters},
        {"", "Main_Activity", Id::activities},
        {"", "Main_Card", Id::takeCard},
        {"", "Main_Shop", Id::shop},
        {"", "Main_Mail", Id::mail},
        {"", "Main_Daily", Id::dailyTasks},
        {"", "Main_Sign", Id::signIn},
        {"", "Main_Chat", Id::chat},
        {"Menu_Show", "Menu_Commander", Id::commander},
        {"Menu_Show", "Menu_Army", Id::soldiers},
        {"Menu_Show", "Menu_Science", Id::scienceSkills},
        {"Menu_Show", "Menu_Task", Id::mainTasks},
        {"Menu_Show", "Menu_Bag", Id::bag},
        {"Menu_Show", "Menu_Guild", Id::guild},
        {"Menu_Show", "Menu_Ranking", Id::ranking},
        {"Main_Challenge", "Challenge_Supply", Id::supplyDungeon},
        {"Main_Challenge", "Challenge_Tower", Id::pvpTower},
        {"Main_Challenge", "Challenge_Training", Id::trainingDungeon},
        {"Main_Challenge", "Challenge_Arena", Id::arena},
        {"Main_Challenge", "Challenge_Mining", Id::mining},
    };
    enterAt(20);
    std::vector<std::string> said;
    features().toast = [&](const std::string& words) { said.push_back(words); };
    for (const auto& button : buttons) {
        SCOPED_TRACE(button.picture);
        // Without create the entry has nothing to open, so the tap must answer with the message.
        features().hub[button.id].create = nullptr;
        // Touched only once for both halves of the round: the refused tap has to leave the menu or
        // the challenges open for the second one.
        if (*button.behind) touch(button.behind + std::string("_N.png"));
        touch(button.picture + std::string("_N.png"));
        // Takes the messages out while comparing them, so each button starts with an empty list
        // and must speak exactly once.
        EXPECT_EQ(std::exchange(said, {}), std::vector<std::string>{kNotOpen});

        offer(button.id, Index::compose);
        touch(button.picture + std::string("_N.png"));
        EXPECT_EQ(scenes().getCurrentViewIndex(), Index::compose);
        // Every button opens a view of the same index, so without going back the next check would
        // pass on the old view. This also leaves the screen of challenges.
        scenes().popToView(Index::mainView);
    }

    playScript("tap 1097 590");  // gold, which shines
    touch("Main_Gold_N.png");
    touch("Main_Vip_N.png");
    // The list was last emptied inside the loop, so these are the answers to the three taps above,
    // one each.
    EXPECT_EQ(said, std::vector<std::string>(3, kNotOpen));
}

TEST_F(HubButtonsTest, AnEntranceIsHiddenThenLockedThenOpen) {
    enterAt(4);
    // The D picture is the locked button and the N picture the open one; a hidden button shows
    // neither.
    EXPECT_FALSE(shows("Main_Challenge_D.png") || shows("Main_Challenge_N.png"));
    playScript("tap 920 60");
    levelUp(5);
    playScript(R"(tap "Main_Challenge_D.png"
                  until "Opens at level 8.")");
    // The locked button has only spoken; no view was pushed.
    EXPECT_EQ(views(), std::vector{Index::mainView});
    levelUp(8);
    touch("Main_Challenge_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::mainChallenge}));
}

TEST_F(HubButtonsTest, ChallengesStandInTheOrderOfTheirLevelsAndFollowTheCommanders) {
    enterAt(12);
    touch("Main_Challenge_N.png");
    playScript("shot challenges.png");
    // The screen of challenges covers the city's bars, menu button, chat and shop.
    EXPECT_FALSE(shows("Lv.12") || shows("Menu_Show_N.png") || shows("Main_Chat_N.png") || shows("Main_Shop_N.png"));
    const Rect first = boxOf("Challenge_Arena_N.png");
    int place = 0;
    // The arena is place 0. Each later card stands 160 further right, and the odd ones 216 lower
    // in y: place 1 is at (+160, -216), place 2 at (+320, 0), place 3 at (+480, -216).
    for (const char* card :
         {"Challenge_Supply_N.png", "Challenge_Training_D.png", "Challenge_Tower_D.png", "Challenge_Mining_D.png"}) {
        ++place;
        EXPECT_FLOAT_EQ(boxOf(card).x - first.x, 160.0f * place) << card;
        EXPECT_FLOAT_EQ(first.y - boxOf(card).y, place % 2 * 216.0f) << card;
    }
    EXPECT_TRUE(shows("Level 14") && shows("Training"));

    // The level rises while the screen is open, so the cards have to change in place: 16 is past
    // the 14 that was asked for, but not past 20.
    levelUp(16);
    EXPECT_TRUE(shows("Challenge_Tower_N.png") && shows("Level 20"));
    EXPECT_FALSE(shows("Level 14"));
    touch("Public_Btn_FanHui_N.png");
    EXPECT_TRUE(shows("Lv.16") && shows("Menu_Show_N.png") && shows("Main_Chat_N.png") && shows("Main_Shop_N.png"));
    EXPECT_FALSE(shows("Public_Btn_FanHui_N.png"));
}

TEST_F(HubButtonsTest, TheRowFillsFromTheRightWithoutGaps) {
    enterAt(20);
    // The columns are 88 apart and the fourth starts at 706 + 264 = 970.
    EXPECT_FLOAT_EQ(boxOf("Main_FirstGift_N.png").x, 706 + 3 * 88);
    EXPECT_FLOAT_EQ(boxOf("Main_Mail_N.png").x, 706);
    // With no activities the gift goes, and the sign-in button has to move up to 970, where the
    // gift stood. The notification comes after the change, since it is what makes the row look
    // again.
    features().activities = nullptr;
    notifications().post("MSG_Task_ActivityUpdated");
    EXPECT_FLOAT_EQ(boxOf("Main_Sign_N.png").x, 706 + 3 * 88);
}

TEST_F(HubButtonsTest, RedDotsFollowTheNewsOfTheirFeatures) {
    const struct {
        Id id;
        const char *picture, *news;
    } cases[] = {{Id::mail, "Main_Mail_N.png", "MSG_Mail_RedPoint"},
                 {Id::signIn, "Main_Sign_N.png", "MSG_Sign_StatusUpdated"},
                 {Id::takeCard, "Main_Card_N.png", "MSG_TCard_OnRedPoint"},
                 {Id::dailyTasks, "Main_Daily_N.png", "MSG_Task_TaskUpdated"},
                 {Id::activities, "Main_Activity_N.png", "MSG_Task_ActivityUpdated"},
                 {Id::chat, "Main_Chat_N.png", "MSG_CHAT_PChatIconPush"},
                 {Id::commander, "Menu_Show_N.png", "MSG_CMD_Updated"},
                 {Id::soldiers, "Menu_Show_N.png", "MSG_SLOR_Updated"},
                 {Id::mainTasks, "Menu_Show_N.png", "MSG_Task_TaskUpdated"}};
    enterAt(20);
    for (const auto& one : cases) features().hub[one.id].hasNotify = nullptr;  // some share the menu's dot
    for (const auto& one : cases) {
        // Ending on false puts the dot out again, so the next case that shares the menu's picture
        // starts from a dark one.
        for (const bool waits : {true, false}) {
            features().hub[one.id].hasNotify = [waits] { return waits; };
            notifications().post(one.news);
            EXPECT_EQ(hasRedDot(one.picture), waits) << one.news;
        }
    }

    // Nothing is posted here: opening the menu must be enough to ask the hook. The dot then stands
    // on the entry, not on the closing button, and returns to the menu button afterwards.
    features().hub[Id::soldiers].hasNotify = [] { return true; };
    touch("Menu_Show_N.png");
    EXPECT_TRUE(hasRedDot("Menu_Army_N.png"));
    EXPECT_FALSE(hasRedDot("Menu_Close_N.png"));
    touch("Menu_Close_N.png");
    EXPECT_TRUE(hasRedDot("Menu_Show_N.png"));
}

TEST_F(HubButtonsTest, TheMenuSlidesForTenFramesAndTakesNoTapsMeanwhile) {
    enterAt(5);  // the guild is hidden, the ranking locked
    // Silences the other entries, so only the locked ranking could light the menu's dot.
    for (const Id id : {Id::commander, Id::soldiers, Id::scienceSkills, Id::mainTasks, Id::bag})
        features().hub[id].hasNotify = nullptr;
    features().hub[Id::ranking].hasNotify = [] { return true; };
    notifications().post("MSG_CMD_Updated");
    EXPECT_FALSE(hasRedDot("Menu_Show_N.png")) << "the locked entry would show none";
    offer(Id::commander, Index::commander);
    tap(48, 48);
    run(5 / 60.0f);
    // The bag is the fifth entry and rests at 100 + 440 = 540. Halfway through the time a quarter
    // of the 880 is still to go, 220, so it stands at 320: the slide slows down towards its end.
    EXPECT_FLOAT_EQ(boxOf("Menu_Bag_N.png").x, 100 + 4 * 110 - 880 * 0.25f);
    // One tap on the menu button and one on the first entry, both during the slide and both to be
    // ignored. They use up frames themselves, so a single frame() is left before the menu counts
    // as open.
    tap(48, 48);
    tap(110, 48);
    EXPECT_FALSE(features().isMainMenuOpen());
    frame();
    EXPECT_TRUE(features().isMainMenuOpen());
    EXPECT_EQ(views(), std::vector{Index::mainView});
    EXPECT_FLOAT_EQ(boxOf("Menu_Commander_N.png").x, 100);
    // Sixth place, 650: the hidden guild leaves no gap before the ranking.
    EXPECT_FLOAT_EQ(boxOf("Menu_Ranking_D.png").x, 100 + 5 * 110);

    // The chapters' button lies under the dark at the same point. The first tap may only close the
    // menu; the same tap opens the chapters once the menu is gone.
    offer(Id::chapters, Index::mainChapter);
    playScript("tap 1060 60 \n wait 0.3");  // on the dark
    EXPECT_FALSE(shows("Menu_Bag_N.png"));
    EXPECT_EQ(views(), std::vector{Index::mainView});
    playScript("tap 1060 60");
    EXPECT_EQ(scenes().getCurrentViewIndex(), Index::mainChapter);
}

TEST_F(HubButtonsTest, TheMenusScreensTakeEachOthersPlace) {
    enterAt(20);
    offer(Id::soldiers, Index::soldierRecruit);
    offer(Id::bag, Index::pack);
    const auto openSoldier = [] { scenes().pushView(createView(Index::soldierInfo)); };

    choose("Menu_Bag_N.png");
    // The entry of the screen that is showing has the S picture. Touching it neither opens the bag
    // again nor closes the menu, so the army can be touched directly.
    choose("Menu_Bag_S.png");
    EXPECT_TRUE(features().isMainMenuOpen());
    playScript("shot selected.png");
    touch("Menu_Army_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::soldierRecruit}));

    // Kept to tell the old list from a new one: choosing the army above a soldier's screen must
    // uncover the same view.
    const KovBaseView* const list = scenes().getCurrentView();
    openSoldier();
    choose("Menu_Army_N.png");
    EXPECT_EQ(scenes().getCurrentView(), list);
    openSoldier();
    choose("Menu_Bag_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::pack}));

    scenes().popView();
    openSoldier();  // right from the city, which has to stay
    choose("Menu_Bag_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::pack}));

    // The arena is not one of the menu's screens, so the bag is laid on top of it instead of
    // replacing it.
    scenes().switchView(createView(Index::arena));
    choose("Menu_Bag_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::arena, Index::pack}));
}

TEST_F(HubButtonsTest, TheChatTakesItsButtonsPlace) {
    enterAt(20);
    features().hub[Id::chat].create = [] { return make<KovBasePopupLayer>(Index::chat); };
    touch("Main_Chat_N.png");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), Index::chat);
    EXPECT_FALSE(shows("Main_Chat_N.png"));
    // Holds the panel, so it can still be named in the notification after another popup has
    // covered it.
    const Ref<KovBasePopupLayer> panel = scenes().getCurrentPopupLayer();
    scenes().pushPopupLayer(make<KovBasePopupLayer>(Index::task));  // by itself, while the chat slides out
    notifications().post("MSG_CHAT_ClickOut", panel.get());
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), Index::task);
    scenes().popPopupLayer();
    // One pop empties the stack, which shows that the chat was taken out from beneath the other
    // popup.
    EXPECT_FALSE(scenes().getCurrentPopupLayer());
    EXPECT_TRUE(shows("Main_Chat_N.png"));
}

TEST_F(HubButtonsTest, APopupThatWaitedInTheCityLiesAboveItsBars) {
    enterAt(20);
    scenes().pushPopupLayer(make<KovBasePopupLayer>(Index::task));
    scenes().pushView(createView(Index::arena));
    scenes().popToView(Index::mainView);
    scenes().pushScene(make<KovBaseScene>(Index::battleScene));
    EXPECT_FALSE(shows("Lv.20"));
    scenes().popScene();
    // This is the place of the menu button. The popup lies above it and must catch the tap, and
    // 0.3 seconds would have been enough for the menu to slide open.
    playScript("tap 48 48 \n wait 0.3");
    EXPECT_TRUE(shows("Lv.20"));
    EXPECT_FALSE(features().isMainMenuOpen());
}

TEST_F(HubButtonsTest, TheTutorialFindsItsButtons) {
    enterAt(20);
    EXPECT_EQ(guideOf("Main_Chapter_N.png"), 1340003);
    EXPECT_EQ(guideOf("Menu_Show_N.png"), 1340009);
    EXPECT_EQ(guideOf("Main_HeadResBg.png"), 1340066);
    touch("Menu_Show_N.png");
    EXPECT_EQ(guideOf("Menu_Army_N.png"), 1340010);
    touch("Menu_Close_N.png");

    scenes().pushView(createView(Index::mainChapter));
    // The back button's number follows the view it belongs to, so the chapters' number must not
    // linger in the arena.
    EXPECT_EQ(guideOf("Public_Btn_FanHui_N.png"), 1340034);
    scenes().switchView(createView(Index::arena));
    EXPECT_EQ(guideOf("Public_Btn_FanHui_N.png"), 0);
    scenes().popView();

    offer(Id::chapters, Index::mainChapter);
    // The step is active before the tap, and the tap on the chapters' button has to complete it as
    // well as open the view.
    KovGuideManager::sharedInstance()->AddActiveStepId(133002001);
    playScript("wait 2 \n shot tutorial.png \n tap 1060 60");
    EXPECT_EQ(scenes().getCurrentViewIndex(), Index::mainChapter);
    EXPECT_FALSE(KovGuideManager::sharedInstance()->CheckStepIdActive(133002001));
}

}  // namespace
