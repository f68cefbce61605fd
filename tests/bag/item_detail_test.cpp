// What an item is for and where it is found, and the rows of fields that other popups share with it.
#include <algorithm>

#include "Classes/framework/text/Text.h"
#include "engine/widgets/ScrollView.h"
#include "server/campaign/Chapters.h"
#include "tests/support/CityTest.h"

using namespace engine;

namespace {

using Texts = std::vector<std::string>;

constexpr int kPlainRadio = 114061, kEliteRadio = 114064, kAlloy = 105022, kGoldenPage = 105043;

// Opens the popup of one item and reads its list as plain words, so that a test can compare all
// sections and their order in one go.
class ItemDetailTest : public CityTest {
protected:
    static void open(int item) {
        features().itemDetail(item);
        playScript("wait 0.5");
    }

    // All words of the popup's list from the top, and in a row from the left.
    static Texts readList() {
        // Sorted by row and then by x. The height is divided by 20 and rounded, so texts at 402
        // and 396 both fall into row 20 and are read from left to right. The minus puts the upper
        // rows first.
        std::map<std::pair<float, float>, std::string> found;
        Node* table = nullptr;
        for (const StageItem& item : readStage()) {
            if (dynamic_cast<ScrollView*>(item.node.get())) table = item.node;
        }
        auto& list = static_cast<ScrollView&>(*table);
        // Moves on by one view height at a time, so no row is skipped. With a least offset of -400
        // and a height of 300 it stops at -400, -100 and 200. The list is left at its last stop,
        // which some tests make use of.
        for (float y = list.minOffset().y, step = list.viewSize().height; y < step; y += step) {
            list.setContentOffset({0, y});
            for (const StageItem& item : readStage()) {
                // Climbs to the list or to the root. Words that end at the root belong to
                // something outside the list.
                const Node* around = item.node;
                while (around && around != &list) around = around->parent();
                if (!around || item.text.empty()) continue;
                // Measured inside the moving container, where a place does not change by
                // scrolling. A text that is seen at two stops therefore gets the same key and is
                // kept once.
                const Point at = list.container()->convertToNodeSpace(item.node->convertToWorldSpace({}));
                found[{-std::round(at.y / 20), std::round(at.x)}] = item.text;
            }
        }
        Texts texts;
        for (const auto& [at, words] : found) texts.push_back(words);
        return texts;
    }

    // Keeps just the headings, for a test that cares about which sections there are and not what
    // is in them.
    static Texts titlesOf(Texts texts) {
        const Texts titles{"Worn by", "Used to make", "Where to find it"};
        const auto isOther = [&](const std::string& words) { return !std::count(titles.begin(), titles.end(), words); };
        texts.erase(std::remove_if(texts.begin(), texts.end(), isOther), texts.end());
        return texts;
    }
};

TEST_F(ItemDetailTest, ShowsTheSectionsThatAnItemHas) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        enterCity(screen);
        const std::string size = std::to_string(static_cast<int>(screen.width));

        open(kPlainRadio);
        playScript("shot wearers_" + size + ".png");
        // Read between the two pictures, so the second one shows the end of the list.
        const Texts radio = readList();
        playScript("shot fields_" + size + ".png");
        EXPECT_EQ(radio, (Texts{"Worn by", "Rifleman", "Rocketeer", "Used to make", "Field radio", "Where to find it",
                                "Chapter 1 Beach of Boots", "The picnic", "Chapter 2 Dusty Hills", "Hill fort",
                                "Chapter 3 Iron City", "Night shift"}));
        playScript("tap 30 320 \n gone \"Plain radio\"");

        open(kEliteRadio);
        playScript("drag 568 150 568 300 0.3 \n wait 1 \n shot qualities_" + size + ".png");
        EXPECT_TRUE(shows("+1"));
        // This radio is part of no recipe and found in no field, so those headings must be missing
        // and not stand over nothing.
        EXPECT_EQ(titlesOf(readList()), Texts{"Worn by"});
        playScript("tap \"Public_V2_Btn_GuanBi_N.png\" \n gone \"Elite radio\"");

        open(kGoldenPage);
        playScript("shot words_" + size + ".png");
        // Where no field has the item, a sentence takes the place of the rows.
        EXPECT_EQ(readList(), (Texts{"Where to find it", "Tower shop and the sign-in calendar."}));
    }
}

TEST_F(ItemDetailTest, AFieldLeadsToTheMapOnlyWhenItsChapterIsOpen) {
    prepare(8);
    enterCity();
    std::vector<MapTarget> jumps;
    // Records the jumps instead of making them, so that a tap on a closed field can be seen to do
    // nothing.
    features().battleFieldMap = [&](const MapTarget& target) { jumps.push_back(target); };
    open(kAlloy);
    readList();  // to its end
    // Two fields that are closed for different reasons, the level and an unfinished chapter, and
    // each must name its own.
    playScript(R"(shot elite.png
                  tap "Landslide"
                  until "Opens at level 15."
                  gone "Opens at level 15."
                  tap "Night watch"
                  until "Finish an earlier chapter first.")");
    EXPECT_TRUE(jumps.empty());

    // Opens the chapter on the server. The popup stays open and must follow the new data.
    server::advanceTo(player(), 1410101);
    player().passed[1420001] = {3, 1};
    reconnect();
    EXPECT_TRUE(shows("2/3"));
    const Rect name = boxOf("Night watch");
    // A drag that begins on the name scrolls the list and must not count as a tap on it.
    playScript(formatText("drag %f %f %f %f 0.2 \n wait 1", {name.x, name.y, name.x, name.y + 40}));
    EXPECT_TRUE(jumps.empty());
    touch("Night watch");
    ASSERT_EQ(jumps.size(), 1u);
    // Nobody has asked for a number here, so the count is 0, unlike a jump that starts from a
    // recipe.
    EXPECT_EQ(std::tuple(jumps[0].chapterId, jumps[0].fieldId, jumps[0].item.id, jumps[0].item.count),
              std::tuple(1400101, 1420001, kAlloy, 0));
}

}  // namespace
