/*
 * Plays the campaign's chapter carousel and battlefield map by simulated touches and compares the
 * stage with the player's progress. A test first shapes the player on the server's side, then
 * enters the city, and reaches a map either through the carousel or directly with sendTo, as other
 * screens do. Progress made later goes through pass, which writes the stars and pushes them, so
 * that a map already open has to follow. Pictures, boxes and texts are then read back from the
 * stage in design coordinates, where 568 is the middle of a width of 1136. Chest requests are
 * counted among the frames that were sent.
 */
#include <algorithm>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/base/Notifications.h"
#include "server/campaign/Chapters.h"
#include "tests/support/CityTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;
using Views = std::vector<Index>;

constexpr int kBeach = 1400001, kHills = 1400002, kNight = 1400101;
// Only some fields have a name here. The one before kLuggage is reached as kLuggage - 1, so that
// field's id has to stay next to its neighbour's.
constexpr int kLanding = 1410001, kPicnic = 1410003, kLifeguard = 1410004, kLuggage = 1410007, kGullRock = 1410008,
              kBigChair = 1410009, kGoats = 1410101, kFuel = 1410103, kSuburb = 1410201, kTide = 1420002,
              kLighthouse = 1420003;
constexpr int kSweepTicket = 105001;

const std::string kBeachTitle = "Chapter 1·Beach of Boots", kHillsTitle = "Chapter 2·Dusty Hills",
                  kCityTitle = "Chapter 3·Iron City", kNightTitle = "Elite 1·Beach by Night";
constexpr const char *kEnter = "Dung_EnterNormal_N.png", *kBack = "Public_Btn_FanHui_N.png", *kMenu = "Menu_Show_N.png",
                     *kRing = "Public_V2_Guid_Quan1.png";
// Each ends its script line, so further commands can be appended directly. One side of such a sum
// must be a std::string, because two plain literals can't be added.
constexpr const char *kPageLeft = "tap 50 372 \n", *kPageRight = "tap 1086 372 \n";

std::string building(const std::string& name) { return "Image/Dungeons/BattleField/BFBuilding_" + name + ".png"; }
// The tests use "N" for a chest that still lacks stars, "S" for one that can be opened and "D" for
// an emptied one. Numbers count from 1.
std::string chest(const char* state, int number) {
    return std::string("Public_V2_Func_BaoXiang_") + state + "_" + std::to_string(number) + ".png";
}
Point middleOf(const Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }
// Both sides must be positive, so boxes that merely share an edge don't overlap.
bool overlap(const Rect& a, const Rect& b) { return common(a, b).width > 0 && common(a, b).height > 0; }

// Reads the stage anew at each call and keeps its order. The boxes are a snapshot: after a frame
// or a message the call has to be repeated.
std::vector<StageItem> picturesWith(const std::string& part) {
    std::vector<StageItem> found;
    for (const StageItem& item : readStage()) {
        if (item.picture.find(part) != std::string::npos) found.push_back(item);
    }
    return found;
}

class MapTest : public CityTest {
protected:
    // A player of this level who has three stars on all that lies before the field.
    void enterBefore(int field, int level, Size screen = {1136, 640}) {
        // The server's player is complete before the city is entered, so the client starts out
        // with this progress instead of being told of it later.
        prepare(level);
        server::advanceTo(player(), field);
        enterCity(screen);
    }
    void openCarousel() { touch("Main_Chapter_N.png"); }
    // Enters whichever chapter the carousel begins with, so the map depends on the progress set
    // before.
    void openMap() { openCarousel(), touch(kEnter); }
    void sendTo(const MapTarget& target) { features().battleFieldMap(target), run(0.1f); }
    // Zero stars are still a win: an entry is made all the same, which is what a field without
    // stars needs. Without the push the client would go on showing the old stars.
    void pass(int field, int stars) {
        player().passed[field].stars = stars;
        push(server::chapters(player()));
    }

    // Takes design coordinates, as boxOf gives them, and lets one frame pass so that the touch has
    // its effect before anything is read.
    void pressOn(Point design) { press(toScreen(design).x, toScreen(design).y), frame(); }
    void dragTo(Point design) { drag(toScreen(design).x, toScreen(design).y), frame(); }
    void liftAt(Point design) { release(toScreen(design).x, toScreen(design).y), frame(); }
    void tapOn(const std::string& what) {  // whether it answers or not
        // The point is taken once, before the press, so the finger lifts where it came down even
        // if the press moves or replaces the picture.
        const Point at = middleOf(boxOf(what));
        pressOn(at), liftAt(at), run(0.2f);
    }

    // A card is found as the parent of its title, so the title must be on the stage.
    static Node& card(const std::string& title) { return *find(title).value().node->parent(); }
    // Goes from the node's own middle through the world to design coordinates, so scale and tilt
    // of a card don't shift the result and any screen size gives the same number.
    static float xOf(const Node& node) {
        const Point middle = node.convertToWorldSpace({node.contentSize().width / 2, node.contentSize().height / 2});
        return toDesign({middle.x, middle.y, 0, 0}).x;
    }
    // Holds only if there is exactly one arrow and its middle is within one point of the field's,
    // sideways. The height isn't compared.
    static bool arrowIsOver(const std::string& field) {
        const auto arrows = picturesWith("Dung_Arrow_");
        return arrows.size() == 1 && std::abs(middleOf(arrows[0].box).x - middleOf(boxOf(field)).x) < 1;
    }
    static size_t pageButtons() { return picturesWith("Dung_SwitchArrow").size(); }
    // Counts what was sent, whatever became of it: a request that was refused or never answered
    // counts like one that succeeded.
    size_t chestRequests() const {
        const auto isOne = [](const Frame& frame) { return frame.code == CHAPTER_CTS_FETCHREWARD; };
        return static_cast<size_t>(std::count_if(requests.begin(), requests.end(), isOne));
    }
};

// --- the carousel ---

TEST_F(MapTest, TheCarouselBeginsWithTheFirstChapterThatIsNotClearAndSaysWhyOneIsClosed) {
    enterBefore(kGoats, 6);
    openCarousel();
    playScript("shot closed.png");
    // The first chapter is clear before kGoats, so the second stands in the middle although level
    // 6 can't enter it.
    EXPECT_NEAR(xOf(card(kHillsTitle)), 568, 1);
    EXPECT_TRUE(isGrey("Image/Dungeons/Scene/Chapter_2.png"));
    EXPECT_FALSE(isGrey("Image/Dungeons/Scene/Chapter_1.png"));
    EXPECT_TRUE(isGrey("Dung_EnterNormal_N.png"));
    EXPECT_FALSE(shows("Dung_EliteN.png") || shows("Dung_NormalS.png"));
    // Level and order give different reasons. The drag of 200 moves the cards by far more than
    // half of the 340 between them, so the next chapter snaps into the middle, and its tap asks
    // for Dusty Hills first.
    playScript(R"(tap "Dung_EnterNormal_N.png"
                  until "Opens at commander level 7."
                  drag 760 320 560 320 0.4
                  wait 1
                  tap 568 400
                  until "Dusty Hills\" first."
               )");
    EXPECT_EQ(views().back(), Index::mainChapter);

    // The two switches between normal and elite appear in the carousel that is already open.
    levelUp(8);
    EXPECT_TRUE(shows("Dung_EliteN.png") && shows("Dung_NormalS.png"));
}

TEST_F(MapTest, CardsTurnWithTheFingerAndSnapWhenItLifts) {
    enterBefore(kLanding, 1);
    openCarousel();
    playScript("shot first.png");
    pressOn({700, 320});
    dragTo({680, 320});  // the drag begins here
    // The finger's way counts from 680, so the third step goes back. Cards move twice as far: 50
    // gives 568 - 100 = 468. The last step is 160 at once, yet moves the card by 260 and not by
    // 320. Each 100 from the middle takes 0.1 of the scale and tilts by 7.5 degrees, down to 0.6
    // and -30, which 460 has passed.
    const struct {
        float moved, x, scale, tilt;
        int selected;
    } steps[] = {
        {50, 468, 0.9f, -7.5f, 0}, {150, 268, 0.7f, -22.5f, 1}, {100, 368, 0.8f, -15, 1}, {260, 108, 0.6f, -30, 1}};
    for (const auto& step : steps) {
        SCOPED_TRACE(step.moved);
        dragTo({680 - step.moved, 320});
        Node& first = card(kBeachTitle);
        EXPECT_NEAR(xOf(first), step.x, 1);
        EXPECT_NEAR(first.scaleX(), step.scale, 0.01f);
        EXPECT_NEAR(first.rotation(), step.tilt, 0.1f);
        // The nearest card is the selected one. With 340 between cards, the first at 468 is 100
        // from the middle and the second 240; at 368 it is 200 against 140.
        EXPECT_EQ(campaign().getSelectedIndex(), step.selected);
        // The selected card has z 0, and the first one must leave that value as soon as the other
        // is selected.
        EXPECT_EQ(first.z() == 0, step.selected == 0);
    }
    run(0.3f);
    EXPECT_NEAR(xOf(card(kHillsTitle)), 448, 1) << "it must not snap under the finger";
    // 420 is 680 - 260, where the last step left the finger, so lifting adds no movement and what
    // follows is the snap alone.
    liftAt({420, 320});
    run(0.5f);
    EXPECT_NEAR(xOf(card(kHillsTitle)), 568, 1);

    // The first card now stands around 568 - 340 = 228, so this tap falls on it and not on the one
    // in the middle.
    playScript("tap 168 320 \n wait 0.3");
    EXPECT_EQ(views().back(), Index::mainChapter) << "a card at the side is no button";
}

TEST_F(MapTest, TheCarouselComesBackOnTheChapterThatTheMapShowedLast) {
    // The second size is wider than the design, which shows whether positions hold on both. The
    // width is part of each shot's name, so the second round doesn't overwrite the first.
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}}) {
        const std::string size = std::to_string(static_cast<int>(screen.width));
        enterCity(screen);
        openCarousel();
        playScript("shot carousel_" + size + ".png \n tap \"" + kCityTitle + "\" \n wait 0.2 \n shot city_" + size +
                   ".png");
        // The third chapter can only be left one way, the second one both ways.
        EXPECT_EQ(pageButtons(), 1u);
        playScript(kPageLeft + ("wait 0.6 \n shot hills_" + size + ".png"));
        EXPECT_EQ(pageButtons(), 2u);
        // The map has to outlast a reconnect and still know its chapter when the switch to elite
        // is touched.
        reconnect();
        touch("Dung_EliteN.png");
        playScript("until \"" + kNightTitle + "\" \n shot night_" + size + ".png");
        EXPECT_EQ(pageButtons(), 0u);
        touch(kBack);
        playScript("shot elite_" + size + ".png");
        // The carousel was opened on normal chapters but comes back on the elite one. Switching to
        // normal then finds Dusty Hills, the last normal map shown, and not Iron City, where the
        // carousel began. So each kind keeps its own place.
        EXPECT_NEAR(xOf(card(kNightTitle)), 568, 1);
        EXPECT_TRUE(shows("Dung_EnterElite_N.png"));
        touch("Dung_NormalN.png");
        EXPECT_NEAR(xOf(card(kHillsTitle)), 568, 1);
    }
}

// --- the map ---

TEST_F(MapTest, AllFieldsLieOnTheMapClearOfItsButtonsAndOfEachOther) {
    enterCity();
    sendTo({kHills, 0, {kSweepTicket, 5}});  // a map that has everything
    const Rect map = boxOf("Image/Dungeons/Background/Chapter_2.png"), line = boxOf("Looking for");
    // The line of text is taken across the whole width of the map, since another item's or task's
    // text may be longer than this one.
    std::vector<Rect> taken{{map.x, line.y, map.width, line.height}, boxOf(kMenu)};
    for (const char* part : {"DaChangTiao", "XinXiKuang02", "Dung_NormalS", "Dung_EliteN", "SwitchArrow", "BaoXiang"}) {
        // Without this check a picture that got another name would drop out of the list unnoticed,
        // and nothing would be tested against it.
        EXPECT_FALSE(picturesWith(part).empty()) << part;
        for (const StageItem& item : picturesWith(part)) taken.push_back(item.box);
    }
    touch(kBack);

    for (const KovChapterType type : {KovChapterType::normal, KovChapterType::elite}) {
        for (const KovChapter* chapter : campaign().chaptersOf(type)) {
            SCOPED_TRACE(chapter->getsName());
            sendTo({chapter->getnId()});
            const std::vector<StageItem> fields = picturesWith("Dungeons/BattleField/BF");
            // The pattern matches buildings and luggage alike, so a field that is not drawn, or
            // drawn twice, shows up in the number.
            EXPECT_EQ(fields.size(), chapter->fields.size());
            std::vector<Rect> others = taken;
            for (const StageItem& field : fields) {
                // The part shared with the map has the same area as the field only if the field
                // lies wholly on it.
                EXPECT_EQ(common(field.box, map).width * common(field.box, map).height,
                          field.box.width * field.box.height)
                    << field.picture;
                for (const Rect& other : others) EXPECT_FALSE(overlap(field.box, other)) << field.picture;
                // The list grows with each field, so the fields are compared with one another as
                // well as with the buttons, each pair once.
                others.push_back(field.box);
            }
            playScript("shot " + std::to_string(chapter->getnId()) + ".png");
            touch(kBack);
        }
    }
}

TEST_F(MapTest, FieldsShowHowTheyStandAndOnlyOpenOnesAnswer) {
    const std::string luggage = "Image/Dungeons/BattleField/BFLuggage_";
    enterBefore(kLifeguard, 6);
    openMap();
    // The three fields before kLifeguard have nine stars, and this takes two away on a map already
    // open: 3 + 3 + 1 = 7. Only fields that were won show stars, hence seven bright and two grey
    // ones.
    pass(kPicnic, 1);
    playScript("shot fields.png");
    EXPECT_TRUE(shows("7/24") && shows(kMenu));
    EXPECT_EQ(picturesWith("Dung_Star.png").size(), 7u);
    EXPECT_EQ(picturesWith("Dung_StarGray.png").size(), 2u);
    EXPECT_TRUE(arrowIsOver(building("Lifeguard")));
    EXPECT_EQ(pageButtons(), 0u);
    for (const std::string& closed : {building("Tank"), luggage + "Open.png"}) {
        EXPECT_TRUE(isGrey(closed));
        tapOn(closed);
        EXPECT_EQ(views().back(), Index::battleField) << closed;
    }

    pass(kLuggage - 1, 2);  // two fields are open now
    // Lifeguard is open and still not won, but the arrow goes to the later of the two open fields.
    EXPECT_TRUE(arrowIsOver(luggage + "Open.png"));
    touch(luggage + "Open.png");
    EXPECT_TRUE(shows("Lost luggage"));
    // The win arrives while the field's details cover the map, so the map must have changed by the
    // time it is seen again. Luggage that has been won stops answering, whereas Picnic can be
    // entered again.
    pass(kLuggage, 0);
    touch(kBack);
    playScript("shot won_once.png");
    EXPECT_TRUE(arrowIsOver(building("GullRock")));
    tapOn(luggage + "Clear.png");
    EXPECT_EQ(views().back(), Index::battleField);
    touch(building("Picnic"));
    EXPECT_TRUE(shows("The picnic"));
}

TEST_F(MapTest, APageSlidesInBesideTheOldOneWhateverFallsIntoTheSlide) {
    const auto landscapes = [] { return picturesWith("Dungeons/Background/"); };
    enterCity();
    sendTo({kBeach});
    const float left = landscapes().at(0).box.x;
    playScript(kPageRight + std::string("wait 0.05 \n shot sliding.png"));
    ASSERT_EQ(landscapes().size(), 2u);
    // The new page enters from the right, one page width of 1110 behind the old one, and the title
    // has already changed.
    EXPECT_NEAR(landscapes()[1].box.x - landscapes()[0].box.x, 1110, 1);
    EXPECT_TRUE(shows(kHillsTitle));

    const float before = landscapes()[1].box.x;
    notifications().post("MSG_Chapter_DataUpdated");
    ASSERT_EQ(landscapes().size(), 2u);
    // No frame has run since the position was read, so it must be exactly the same: an update may
    // redraw the pages but neither restart nor jump the slide.
    EXPECT_EQ(landscapes()[1].box.x, before);
    // A second turn in mid-slide drops the oldest page at once, so there are never three chapters
    // in play. Turning left afterwards ends on chapter 2, which shows that this tap did lead on to
    // chapter 3.
    playScript(kPageRight);
    for (const StageItem& landscape : landscapes())
        EXPECT_NE(landscape.picture, "Image/Dungeons/Background/Chapter_1.png");
    playScript(kPageLeft + std::string("wait 0.6"));
    ASSERT_EQ(landscapes().size(), 1u);
    EXPECT_EQ(landscapes()[0].picture, "Image/Dungeons/Background/Chapter_2.png");
    EXPECT_NEAR(landscapes()[0].box.x, left, 0.1f);
}

TEST_F(MapTest, TheLastWinTurnsThePageOnlyToAChapterThatIsOpen) {
    enterBefore(kBigChair, 6);
    openMap();
    // The chapter is now clear, but the next one needs level 7, so the page stays and turning it
    // by hand names the level.
    pass(kBigChair, 3);
    playScript(kPageRight + std::string("until \"Opens at commander level 7.\""));
    levelUp(7);
    // Winning a field again in a chapter that is already clear must not turn the page, even though
    // the next chapter is open by now.
    pass(kLanding, 3);
    EXPECT_TRUE(shows(kBeachTitle)) << "it was clear before";

    enterBefore(kBigChair, 7);
    openMap();
    touch(building("BigChair"));
    // This time the last win comes at level 7 and under the field's details. The page has turned
    // when they close, and the carousel's selection has moved along.
    pass(kBigChair, 3);
    touch(kBack);
    EXPECT_TRUE(shows(kHillsTitle));
    EXPECT_EQ(campaign().getSelectedIndex(), 1);
}

TEST_F(MapTest, TheTutorialFindsTheOpenFieldOfTheFirstChapterAndItsThirdOne) {
    // Expects the building's picture to be a direct child of the KovMovableSprite that carries the
    // id. The cast isn't checked, so a change in that nesting has to be followed here.
    const auto guideOf = [](const std::string& name) {
        return static_cast<KovMovableSprite*>(find(building(name)).value().node->parent())->getnMenuId();
    };
    enterBefore(kLifeguard, 6);
    openMap();
    EXPECT_EQ(guideOf("SandCastle"), 0);
    EXPECT_EQ(guideOf("Picnic"), 1340039);
    EXPECT_EQ(guideOf("Lifeguard"), 1340040);
    EXPECT_EQ(guideOf("Tank"), 0);
    // Fuel is the third field of the second chapter and still gets no id: the tutorial's marks
    // belong to the first chapter alone.
    sendTo({kHills});
    EXPECT_EQ(guideOf("Fuel"), 0);
}

TEST_F(MapTest, TheSwitchLeadsToTheLastChapterThatCanBeEntered) {
    enterBefore(kSuburb, 13);  // the third chapter is the first that isn't clear, and closed
    sendTo({kNight});
    touch("Dung_NormalN.png");
    EXPECT_TRUE(shows(kHillsTitle));
}

TEST_F(MapTest, AnEliteChapterWaitsForItsNormalOneAndForNothingElse) {
    enterBefore(kLighthouse, 15);
    pass(kLighthouse, 3);
    sendTo({kNight});
    // Elite 1 has been played up to and including kLighthouse, yet the page is refused because of
    // the normal chapters.
    playScript(kPageRight + std::string("until \"On to NORMAL!\" \n shot refused.png"));
    EXPECT_TRUE(shows(kNightTitle));

    // Clears the wins of the first half, so that no elite field has been won when the second card
    // is entered. Elite 1 without stars doesn't keep it shut.
    player().passed.clear();
    enterBefore(kSuburb, 15);
    openCarousel();
    touch("Dung_EliteN.png");
    playScript("drag 760 320 560 320 0.4 \n wait 1");
    touch("Dung_EnterElite_N.png");
    EXPECT_TRUE(arrowIsOver(building("Landslide")));
}

TEST_F(MapTest, AChapterWithoutStarsHasAnEmptyBar) {
    enterAt(1);
    // Luggage gives no stars, so a chapter of this one field has a maximum of 0 and its bar can't
    // be a share of anything. The fields are exchanged before the map is opened, because the map
    // is built from them.
    campaign().getChapterById(kBeach)->fields = {campaign().getBattleFieldById(kLuggage)};
    sendTo({kBeach});
    EXPECT_TRUE(shows("0/0") && shows("Dung_Progress_Back.png"));
    EXPECT_FALSE(shows("Dung_Progress_Fore_Normal.png"));
}

// --- chests ---

TEST_F(MapTest, AStarThatAChestLacksIsSeenBeforeIt) {
    enterBefore(kLifeguard, 6);
    // One star here and three on each of the next two fields make seven, one short of the eight
    // that the first chest needs. The unfilled part of the bar must begin left of that chest
    // instead of being hidden under it.
    pass(kLanding, 1);
    openMap();
    playScript("shot seven.png");
    ASSERT_TRUE(shows("7/24"));
    EXPECT_LT(picturesWith("Dung_Progress_Back").front().box.x, boxOf(chest("N", 1)).x);
}

TEST_F(MapTest, AChestTellsWhatItHoldsOpensOnceAndStaysEmpty) {
    enterBefore(kLifeguard, 6);
    openMap();
    for (const auto& [number, name] :
         {std::pair{2, std::string("Gold")},
          {3, campaign().getChapterById(kBeach)->chests[2].rewards.at(0).getpProp()->getsFullName()}}) {
        // Nine stars open the first chest only. The others need 16 and 24, that is 8 times their
        // number, and tell so only while the finger is down.
        const Point at = middleOf(boxOf(chest("N", number)));
        pressOn(at);
        playScript("shot tips_" + std::to_string(number) + ".png");
        EXPECT_TRUE(shows(name) && shows(std::to_string(8 * number)));
        liftAt(at);
        EXPECT_FALSE(shows(name));
    }
    EXPECT_EQ(chestRequests(), 0u);

    const auto dollars = player().purse[Coin];
    playScript("tap \"" + chest("S", 1) +
               "\" \n until \"Star reward\" \n wait 1 \n shot opened.png \n tap \"OK\" \n wait 0.5");
    // After a reconnect the chest must still be empty, as the server knows it. Pressing it then
    // shows no tips and sends no second request.
    reconnect();
    playScript("shot empty.png");
    pressOn(middleOf(boxOf(chest("D", 1))));
    EXPECT_FALSE(shows("Collect"));
    liftAt(middleOf(boxOf(chest("D", 1))));
    run(0.2f);
    EXPECT_EQ(chestRequests(), 1u);
    EXPECT_EQ(player().purse[Coin], dollars + 3000);
    EXPECT_EQ(picturesWith("BaoXiang").size(), 3u);
}

TEST_F(MapTest, AChestThatFailsToOpenCanBeTriedAgain) {
    enterBefore(kLifeguard, 6);
    openMap();
    // Three failures follow one another: a refusal, an answer that is withheld until the
    // reconnect, and a cut connection. Each touch needs the chest in its "S" state again, and with
    // the last, successful one there are four requests.
    refuseNext(CHAPTER_CTS_FETCHREWARD, 1);
    touch(chest("S", 1));
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);

    withholdNext(CHAPTER_CTS_FETCHREWARD);
    touch(chest("S", 1));
    reconnect();

    cutNext(CHAPTER_CTS_FETCHREWARD);
    touch(chest("S", 1));
    // Nobody calls reconnect() after the cut; the client has eight seconds to recover by itself.
    run(8);
    playScript("tap \"" + chest("S", 1) + "\" \n until \"Star reward\"");
    EXPECT_EQ(chestRequests(), 4u);
}

TEST_F(MapTest, TipsAndSlidesGoWithTheirScreen) {
    enterBefore(kFuel, 9);
    openMap();
    const Point shut = middleOf(boxOf(chest("N", 3)));
    pressOn(shut);
    // The push replaces the chests while a finger is still on one. The tips have to go with the
    // old chest, and lifting the finger afterwards must do no harm.
    pass(kFuel, 1);
    EXPECT_FALSE(shows("Collect")) << "its chest has been replaced";
    liftAt(shut);

    // Turning back and forth leaves a slide under way, so the tips and a moving landscape are both
    // there when the scene is left.
    playScript(kPageLeft + std::string(kPageRight));
    pressOn(shut);
    ASSERT_TRUE(shows("Collect"));
    // Weak references don't keep the nodes alive, so they show whether anything else still holds
    // them once the login scene has come.
    const Weak<Node> tips = find("Collect")->node.get(), landscape = picturesWith("Background/").at(0).node.get();
    scenes().backToLoginScene();
    run(2);
    liftAt(shut);
    EXPECT_FALSE(tips || landscape);
}

// --- sent by another screen ---

TEST_F(MapTest, AnErrandMarksItsFieldCountsAlongAndLeavesTheCarouselAlone) {
    enterCity();
    openCarousel();
    player().bag[kSweepTicket] = 3;
    // The bag was changed on the server only; the reconnect brings the three tickets to the
    // client.
    reconnect();
    sendTo({kBeach, kPicnic, {kSweepTicket, 5}});
    playScript("until \"(Owned: 3/5)\" \n shot item.png");
    EXPECT_LT((middleOf(boxOf(kRing)) - middleOf(boxOf(building("Picnic")))).length(), 1);
    // The chest holds ten tickets, so the line goes from 3 to 13 while the map stays open.
    playScript("tap \"" + chest("S", 1) + "\" \n tap \"OK\" \n until \"(Owned: 13/5)\" \n wait 0.5");

    playScript(kPageRight + std::string("wait 0.6"));
    EXPECT_FALSE(shows(kRing));
    // An amount of 0 asks for no total, so only the number owned is shown. This map lies on top of
    // the first one, which keeps its own errand: going back and turning to the beach brings the
    // ring back.
    sendTo({kNight, kTide, {kSweepTicket, 0}});  // a second one, as by way of the bag
    playScript("until \"(Owned: 13)\" \n shot elite.png");
    touch(kBack);
    playScript(kPageLeft + std::string("wait 0.6"));
    EXPECT_TRUE(shows(kBeachTitle) && shows(kRing));
    touch(kBack);
    // The maps opened by errands showed other chapters, but the carousel is still on the one it
    // had before.
    EXPECT_NEAR(xOf(card(kCityTitle)), 568, 1);

    sendTo({kBeach, kLuggage});
    EXPECT_FALSE(shows(kRing)) << "there is nothing more to win";
    EXPECT_FALSE(shows("Looking for"));
}

TEST_F(MapTest, ATaskGoesBeforeTheItemAndAFragmentKnowsHowManyItTakes) {
    enterCity();
    int wins = 1;
    // The state is asked for again at each task message, and the lambda refers to wins, which
    // therefore has to outlive the map. The angle brackets must appear as plain text.
    sendTo({kBeach, kGullRock, {kSweepTicket, 5}, [&wins] {
                return MapTarget::TaskState{"Win <three> battles", wins, 3};
            }});
    playScript("until \"Win <three> battles\" \n until \"(1/3)\" \n shot task.png");
    EXPECT_FALSE(shows("Looking for"));
    wins = 2;
    notifications().post("MSG_Task_TaskUpdated");
    EXPECT_TRUE(shows("(2/3)"));
    touch(building("GullRock"));
    // The last change comes while the field's details cover the map, and must be visible on
    // return.
    wins = 3;
    notifications().post("MSG_Task_TaskUpdated");
    touch(kBack);
    EXPECT_TRUE(shows("(3/3)"));
    touch(kBack);

    const KovProp& fragment = *KovPropManager::sharedInstance()->getPropByType(PropType::fragment).at(0);
    // The 999 asked for doesn't show. A fragment is counted against the number it takes to compose
    // the whole.
    sendTo({kBeach, 0, {fragment.getnId(), 999}});
    EXPECT_TRUE(shows("(Owned: " + std::to_string(fragment.getnCount()) + "/" +
                      std::to_string(fragment.getnComposeCount()) + ")"));
}

TEST_F(MapTest, TheMenuStaysAwayFromAMapThatAnEventHasOpened) {
    enterCity();
    // What lies beneath the map decides about the menu, and the field's details follow the map in
    // this. Three steps back close details, map and opener, so the next round starts from the main
    // view again.
    for (const auto& [opener, hasMenu] : {std::pair{Index::activity, false}, {Index::pack, true}}) {
        scenes().pushView(createView(opener));
        sendTo({kBeach});
        EXPECT_EQ(shows(kMenu), hasMenu);
        touch(building("Picnic"));
        EXPECT_EQ(shows(kMenu), hasMenu);
        touch(kBack), touch(kBack), touch(kBack);
        EXPECT_EQ(views(), Views{Index::mainView});
    }
}

}  // namespace
