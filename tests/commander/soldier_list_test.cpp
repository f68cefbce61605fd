/*
 * Tests the list of soldiers on two levels: one test calls listSoldiers directly and compares its
 * three groups tab by tab, the others drive the screen by script and look at the stage. cards()
 * picks the cards in reading order and read() turns each into one line of text, so that a whole
 * tab can be compared with a plain list. The server's player and soldiers are prepared before
 * enterCity; later changes come through recruiting, give, pay or reconnect, and the open list has
 * to follow them.
 */
#include "Classes/commander/soldiers/SoldierCard.h"
#include "Classes/commander/soldiers/SoldierLists.h"
#include "tests/commander/SoldiersTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kSniper = 102008, kHowitzer = 102009, kRhino = 102010, kThunderbolt = 102012;
constexpr int kPlainAmmo = 114011, kPlainVest = 114021;
// Height within a card that parts its name from the texts below it. It also decides whether a card
// counts as being in sight.
constexpr float kNameY = 150;  // on a card

class SoldierListTest : public SoldiersTest {
protected:
    // The cards whose names are in sight, in the order in which one reads them.
    static std::vector<StageItem> cards() {
        std::vector<StageItem> all;
        for (const StageItem& item : readStage()) {
            // Only the window's top edge is checked. With a window from y 100 to 500, a card at y
            // 340 has its name line at 490 and counts, while one at 360 has it at 510 and is left
            // out.
            const bool showsName = item.box.y + kNameY < item.window.y + item.window.height;
            if (dynamic_cast<SoldierCard*>(item.node.get()) && showsName) all.push_back(item);
        }
        // y grows upwards, so the negated y puts the upper row first, and x orders the cards
        // within a row. Cards at (300, 200), (0, 200) and (0, 400) come out as (0, 400), (0, 200),
        // (300, 200).
        std::sort(all.begin(), all.end(), [](const StageItem& a, const StageItem& b) {
            return std::pair(-a.box.y, a.box.x) < std::pair(-b.box.y, b.box.x);
        });
        return all;
    }

    // "Medic Recruit!", "Tank 3/10", or "Drone Lv.4" with a "*" for its red dot.
    static Texts read() {
        Texts lines;
        const std::vector<StageItem> stage = readStage();
        for (const StageItem& card : cards()) {
            Texts words;
            for (const StageItem& item : stage) {
                // Climbs from the item to its ancestors and ends either at this card or at null,
                // which means that the item belongs elsewhere.
                const Node* node = item.node;
                while (node && node != card.node) node = node->parent();
                // The dot is a picture, so it has to be noted before the next line skips whatever
                // has no text.
                if (node && item.picture == "Public_Func_HongDian.png") words.push_back("*");
                if (!node || item.text.empty() || item.text.find("Power") == 0) continue;
                // The name goes to the front wherever the stage lists it; all else keeps the
                // stage's order behind it. A name met after "Lv.9" and "*" still gives "Rifleman
                // Lv.9 *".
                words.insert(item.box.y > card.box.y + kNameY ? words.begin() : words.end(), item.text);
            }
            std::string& line = lines.emplace_back();
            for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
        }
        return lines;
    }

    // Without those who may join the army one day.
    static std::vector<int> idsOf(const std::vector<const SolrBaseSoldier*>& kinds) {
        std::vector<int> ids;
        for (const SolrBaseSoldier* kind : kinds) {
            // The bound is inclusive: 102012 stays and 102013 is dropped.
            if (kind->getnSoldierId() <= kThunderbolt) ids.push_back(kind->getnSoldierId());
        }
        return ids;
    }
};

TEST_F(SoldierListTest, EachTabHasItsSoldiersInTheirOrder) {
    enlist(kRifleman, "strong", 20);
    enlist(kTank, "tank", 5);
    player().bag = {{handbookOf(kMedic), 20}, {handbookOf(kHelicopter), 999}, {handbookOf(kGunner), 9},
                    {handbookOf(kRhino), 2},  {handbookOf(kSniper), 2},       {handbookOf(kDrone), 10}};
    enterCity();
    // All else being equal, the lower template comes first.
    for (const char* guid : {"soldier0", "soldier1"}) army().GetArmsByInstanceId(guid)->setnFight(1);

    using Ids = std::vector<int>;
    // The drone with its 10 handbooks can be had only under old, because soldier1 is a drone
    // already. The order of notGet depends on the tab: under all, the gunner with 9 handbooks
    // leads and those with none come last, while under land the rocketeer with none stands before
    // the gunner.
    const struct {
        SoldierTab tab;
        Ids canGet;
        Texts has;
        Ids notGet;
    } cases[] = {
        {SoldierTab::all,
         {kMedic, kHelicopter},
         {"strong", "tank", "soldier0", "soldier1"},
         {kGunner, kSniper, kRhino, kRocketeer, kHowitzer, kGunship}},
        {SoldierTab::old, {kDrone}, {}, {kRifleman, kTank}},
        {SoldierTab::air, {kHelicopter}, {"soldier1"}, {kGunship}},
        {SoldierTab::land, {kMedic}, {"strong", "tank", "soldier0"}, {kRocketeer, kGunner, kSniper, kHowitzer, kRhino}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(static_cast<int>(one.tab));
        const SoldierLists lists = listSoldiers(one.tab);
        EXPECT_EQ(idsOf(lists.canGet), one.canGet);
        EXPECT_EQ(lists.has, one.has);
        EXPECT_EQ(idsOf(lists.notGet), one.notGet);
    }
}

TEST_F(SoldierListTest, ShowsItsFourTabs) {
    server::Soldier& jet = enlist(kThunderbolt, "jet", 30);
    jet.quality = 14, jet.star = 5, jet.worn = {1, 2, 5};
    soldier("soldier0").level = 9;
    player().bag = {{handbookOf(kMedic), 20}, {handbookOf(kGunner), 9}, {handbookOf(kRifleman), 12}, {kPlainAmmo, 1}};
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        enterCity(screen);
        const std::string size = std::to_string(static_cast<int>(screen.width)) + ".png";
        openList();
        // An odd number of recruits shares its last row with the strongest soldier.
        EXPECT_EQ(read(), (Texts{"Medic Recruit!", "Thunderbolt+3 Lv.30", "Rifleman Lv.9 *", "Drone Lv.1"}));
        playScript("shot all_" + size + "\n drag 500 120 500 440 0.5 \n wait 1 \n shot lower_" + size);

        touch("Recruits");
        EXPECT_EQ(read().front(), "Rifleman Recruit!");
        EXPECT_TRUE(shows("Army_LaoBinZhaoMu.png"));
        playScript("shot recruits_" + size);
        touch("Air");
        EXPECT_EQ(read(), (Texts{"Thunderbolt+3 Lv.30", "Drone Lv.1", "Helicopter 0/40", "Gunship 0/60"}));
        EXPECT_TRUE(shows("Army_XinBinZhaoMu.png"));
        // Three groups follow one another: who can be recruited, who serves, and who still lacks
        // handbooks. The last show what is held and what is needed, 9 of 20 for the gunner.
        touch("Land");
        EXPECT_EQ(read(), (Texts{"Medic Recruit!", "Rifleman Lv.9 *", "Rocketeer 0/10", "Gunner 9/20"}));
    }
}

TEST_F(SoldierListTest, RecruitsANewKindAndASecondOfAKind) {
    player().bag = {{handbookOf(kMedic), 19}, {handbookOf(kDrone), 10}};
    enterCity();
    openList();
    // With 19 of 20 handbooks a tap on the medic only opens his information. The one given below
    // completes the price.
    playScript("tap \"Medic\" \n wait 0.4");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::newSoldierInfo);
    touch("Public_V2_Btn_GuanBi_N.png");

    give(handbookOf(kMedic));
    // The first request is turned down. The question must close all the same and leave the button
    // usable for the second try.
    refuseNext(SOLR_CTS_ADDSOLDIER, Solr_LackSoldierInfo);
    playScript(R"(tap "Recruit!"
                  until "20 x Medic handbook and 1000 dollars"
                  wait 0.4
                  shot question.png
                  tap "OK"
                  until "isn't in your army")");
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    playScript("tap \"Recruit!\" \n tap \"OK\" \n wait 0.5");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::takeCardSoldierPop);
    playScript("tap 100 100 \n tap \"OK\" \n wait 0.5");
    EXPECT_EQ(army().getSoldierCountById(kMedic), 1);
    // The ten drone handbooks would pay for another drone, but this tab doesn't offer a second of
    // a kind; the next script has to go to Recruits for it.
    EXPECT_FALSE(shows("Recruit!"));

    playScript(
        "tap \"Recruits\" \n tap \"Recruit!\" \n tap \"OK\" \n wait 0.5 \n tap 100 100 \n tap \"OK\" \n wait 0.5");
    EXPECT_EQ(army().getSoldierCountById(kDrone), 2);
    EXPECT_EQ(read().size(), 3u);  // still one card a kind
    EXPECT_FALSE(shows("Recruit!"));

    playScript("tap \"Army_GongFanKeZhi.png\" \n wait 0.4");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::forbear);
}

TEST_F(SoldierListTest, RedDotsComeAndGoWithTheBag) {
    enterCity();
    openList();
    give(kPlainVest);
    const Texts with = read();
    EXPECT_NE(std::find(with.begin(), with.end(), "Rifleman Lv.1 *"), with.end());
    touch("Menu_Show_N.png");
    EXPECT_TRUE(hasRedDot("Menu_Army_S.png"));
    touch("Menu_Close_N.png");

    server::pay(session(), player(), {{Item, 1, kPlainVest}});
    touch("Menu_Show_N.png");
    EXPECT_FALSE(hasRedDot("Menu_Army_S.png"));
    // std::find compares whole lines, so "Rifleman Lv.1" is found only if no " *" follows it.
    const Texts without = read();
    EXPECT_NE(std::find(without.begin(), without.end(), "Rifleman Lv.1"), without.end());
}

TEST_F(SoldierListTest, KeepsItsPlaceAndDoesNothingWhileItIsCovered) {
    // The levels run from 1 to 30 and start over, so six of the 200 have level 30.
    for (int number = 0; number < 200; ++number) enlist(kRifleman, "r" + std::to_string(number), 1 + number % 30);
    enterCity();
    openList();
    playScript("tap \"Land\" \n drag 500 100 500 480 0.2 \n wait 3");
    const Texts there = read();
    const float y = cards().front().box.y;
    ASSERT_LE(there.size(), 8u);
    // Guards the setup: a first card of level 30 would mean that the list has hardly moved, and
    // keeping its place would prove nothing.
    ASSERT_NE(there.front(), "Rifleman Lv.30");

    give(handbookOf(kMedic));
    reconnect();
    EXPECT_EQ(read(), there);
    EXPECT_EQ(cards().front().box.y, y);

    // A weak reference turns null when its node is destroyed, which tells whether the list was
    // rebuilt beneath the view that covers it. The label holds just the level, so "Lv.27" is cut
    // out of "Rifleman Lv.27".
    const Weak<Node> label = find(there.front().substr(there.front().find("Lv.")))->node.get();
    playScript("tap 300 300 \n wait 0.1");
    ASSERT_EQ(scenes().getCurrentViewIndex(), KovLayerIndex::soldierInfo);
    give(kPlainVest);
    EXPECT_TRUE(label) << "the covered list was filled anew";
    touch("Public_Btn_FanHui_N.png");
    EXPECT_EQ(read().front(), there.front() + " *");
    EXPECT_EQ(cards().front().box.y, y);

    // Together with the one given before the reconnect this makes 20, the medic's price.
    give(handbookOf(kMedic), 19);  // one more card above
    EXPECT_EQ(read().front(), "Medic Recruit!");
}

}  // namespace
