// What the server announces to everybody.
#include "Classes/main/marquee/KovMarqueeData.h"
#include "chat.pb.h"
#include "tests/support/CityTest.h"

using namespace engine;

namespace {

constexpr float kTurn = 6;  // seconds that the settings give an announcement
// Ids sent with the records; the row behind kNewsTwice takes two turns running, that of kCards
// takes one.
constexpr int kCards = 1, kGuild = 4, kNewsTwice = 3;

class MarqueeTest : public CityTest {
protected:
    void announce(int id, const std::vector<std::string>& words) {
        RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD record;
        record.set_id(id);
        for (const std::string& word : words) record.add_paramlist(word);
        push(record);
    }
};

TEST(MarqueeFormat, PutsWhatIsSentBetweenItsWords) {
    // The format splits at its bars into a, b and c, and each colour belongs to one sent word. In
    // the second colour "0z" reads as 0, as z is no hex digit, "fF" as 255 and "0a" as 10.
    const Table table("test", R"({"data": [{"Color": "FF0000|0zfF0a", "Format": "a|b|c"}]})");
    const KovMarqueeFormatData format(*table.begin());
    // The line ends with the format word after the last one sent: "1" alone gives a1b, without the
    // c. Nothing sent gives no line at all, and a third word finds no place and is dropped.
    const std::pair<std::vector<std::string>, std::string> cases[] = {
        {{}, ""}, {{"1"}, "a1b"}, {{"1", "2"}, "a1b2c"}, {{"1", "2", "3"}, "a1b2c"}};
    for (const auto& [sent, expected] : cases) {
        std::string line;
        for (const MarqueeWords& part : format.compose(sent)) line += part.words;
        EXPECT_EQ(line, expected);
    }
    const KovMarqueeData parts = format.compose({"1", "2"});
    EXPECT_EQ(parts[1].color, (Color{255, 0, 0}));
    EXPECT_EQ(parts[2].color, (Color{255, 255, 255}));
    EXPECT_EQ(parts[3].color, (Color{0, 255, 10}));
}

TEST_F(MarqueeTest, ShowsOneAfterTheOtherAsOftenAsTheTableSays) {
    enterAt(12);
    announce(kCards, {"Ada <3", "a Gunship"});
    // An id that the table lacks must not take a turn: the loop below expects the storm right
    // after the cards.
    announce(99, {"unknown"});
    announce(kNewsTwice, {"a storm"});
    playScript("wait 1 \n shot banner.png");
    for (const char* words : {"Ada <3", "a storm", "a storm"}) {
        EXPECT_TRUE(shows(words));
        // Exactly one of the two may be visible: the gunship in the first turn, the news in the
        // other two.
        EXPECT_NE(shows("a Gunship"), shows("News: "));
        run(kTurn);
    }
    EXPECT_FALSE(shows("Image/MainScene/Main_Marquee.png"));

    announce(kGuild, {"Ada", std::string(120, 'W')});
    run(1);
    EXPECT_GT(boxOf("Ada").x, boxOf("Image/MainScene/Main_Marquee.png").x);  // what is too long shrinks
}

TEST_F(MarqueeTest, RunsOutUnseenInABattleAndWhileCardsAreDrawn) {
    enterAt(12);
    scenes().pushScene(make<KovBaseScene>(KovLayerIndex::battleScene));
    for (const char* words : {"first", "second", "third"}) announce(kGuild, {words, "Wolves"});
    run(1);
    EXPECT_FALSE(shows("first"));
    scenes().popScene();
    scenes().pushView(createView(KovLayerIndex::takeCard));
    // Turns go on while hidden. After 1 + 6 seconds the second is due under the card view, and
    // after 6 more the third; had the time stood still, "third" would not show yet.
    run(kTurn);
    EXPECT_FALSE(shows("second"));
    scenes().popView();
    run(kTurn);
    EXPECT_TRUE(shows("third"));

    scenes().backToLoginScene();
    EXPECT_FALSE(shows("third"));
}

}  // namespace
