// Texts: how places are filled whatever a table holds, and how strings come apart.
#include "Classes/framework/text/Text.h"

#include <climits>

#include "Classes/framework/text/KovChangeString.h"
#include "Classes/framework/text/KovCharHelper.h"
#include "Classes/framework/text/TextHelpers.h"
#include "engine/files/Files.h"
#include "tests/support/EngineTest.h"

namespace {

class GameTextTest : public EngineTest {};

TEST_F(GameTextTest, PlacesTakeArgumentsInOrderAndNeverMore) {
    // Too few arguments leave the remaining places as written, and surplus ones are dropped. An
    // argument of another kind than its place is written in its own way, so 2.5 stays 2.5 at %d.
    // Text that was put in is not searched for places again, which is why "x%d" keeps its %d.
    // Places of an unsupported form stay as they are and use up no argument.
    const struct {
        const char* format;
        std::vector<TextArgument> arguments;
        const char* expected;
    } cases[] = {
        {"%s has %d of %05.1f%%", {"Ann", 3ll, 7.25}, "Ann has 3 of 007.2%"},
        {"%-4d|%4s|%+.2d|%ld", {1ll, "ab", 5ll, 6ll}, "1   |  ab|+05|6"},
        {"%d and %s", {1ll}, "1 and %s"},
        {"%d", {1ll, 2ll}, "1"},
        {"%s %d %d %.3f %u", {7ll, "x%d", 2.5, 4ll, -1ll}, "7 x%d 2.5 4 -1"},  // of another kind
        {"100% %n %*d %999999999d %", {1ll}, "100% %n %*d %999999999d %"},
        {"", {1ll}, ""},
    };
    for (const auto& c : cases) EXPECT_EQ(formatText(c.format, c.arguments), c.expected) << c.format;
}

TEST_F(GameTextTest, MarkupKeepsPlainTextsPlain) {
    // An entity in a plain text is escaped once more, so that the reader sees the characters as
    // they were written. The closing bracket may stay.
    EXPECT_EQ(escapeMarkup("<a> & &amp; &#60;"), "&lt;a> &amp; &amp;amp; &amp;#60;");
    // Without the escaped quotes the argument would end the attribute and add one of its own.
    EXPECT_EQ(markup(R"(<Label id="%s"/>)", R"(a" x="1)").source, R"(<Label id="a&quot; x=&quot;1"/>)");
    const Markup icon = markup("<Icon id=\"%d\"/>", 7);
    // An argument that is Markup already goes in unchanged, while the plain "<3" beside it is
    // escaped.
    EXPECT_EQ(markup("<Label>%s%s</Label>", "<3", icon).source, "<Label>&lt;3<Icon id=\"7\"/></Label>");
}

TEST_F(GameTextTest, TheFirstOfTwoEqualIdsWinsAndAMissingOneStandsForItself) {
    ASSERT_TRUE(
        engine::writeFile(folder() + "texts.json", R"({"A":"first","B":7,"A":"second","1_android":"nofound"})"));
    KovChangeString texts;
    EXPECT_TRUE(texts.init((folder() + "texts.json").c_str()));
    EXPECT_EQ(texts.GetChangeString("A"), "first");
    // The value 7 is no string, so B counts as missing and gives back its id.
    EXPECT_EQ(texts.GetChangeString("B"), "B");
    EXPECT_EQ(texts.GetTTFName(1), "nofound");
    // A font without an entry gets its id with a folder before it; for number 1 the entry's text
    // is returned as it stands.
    EXPECT_EQ(texts.GetTTFName(2), "Data/strings/2_android");
    EXPECT_NE(text("CONFIRM"), "CONFIRM");
    EXPECT_EQ(text("NoSuchText"), "NoSuchText");
}

TEST_F(GameTextTest, ElapsedTimeIsToldInItsLargestUnit) {
    // The steps are at 3600, 86400 and 2592000 seconds, the last being 30 days. Numbers are
    // rounded down: 3599 / 60 gives 59 and 2591999 / 86400 gives 29. Less than a minute, even a
    // negative time, is told as 1 of the smallest unit.
    const struct {
        int seconds;
        const char* unit;
        int number;
    } cases[] = {{-5, "1", 1},     {59, "1", 1},    {3599, "1", 59},    {3600, "2", 1},
                 {86399, "2", 23}, {86400, "3", 1}, {2591999, "3", 29}, {2592000, "4", 1}};
    for (const auto& c : cases)
        EXPECT_EQ(time2String(c.seconds), text(std::string("Arena_RecordFormat_") + c.unit, c.number)) << c.seconds;
}

TEST_F(GameTextTest, StringsComeApartAtTheirSeparator) {
    using Parts = std::vector<std::string>;
    // An empty text has no parts, but a single separator has one empty part. A separator at the
    // start adds none, one at the end does.
    const struct {
        std::string text;
        Parts parts;
    } cases[] = {{"", {}}, {"a|b", {"a", "b"}}, {"a||b|", {"a", "", "b", ""}}, {"|", {""}}};
    // Each case is copied, because getCmdParts changes the string it is given.
    for (auto c : cases) EXPECT_EQ(getCmdParts(c.text, '|'), c.parts) << c.text;
    std::string own = "|x|y";
    EXPECT_EQ(getCmdParts(own, '|'), (Parts{"x", "y"}));
    // The leading separator is gone from the caller's own string.
    EXPECT_EQ(own, "x|y");
    EXPECT_EQ(GetnCurVerson("1.2.3"), 123);
    EXPECT_EQ(GetnCurVerson("2.0"), 20);
    // Each part is added to ten times the number so far: 1, then 1 * 10 + 10 = 20, then 20 * 10 +
    // 2 = 202. Parts above 9 therefore run into the place before them.
    EXPECT_EQ(GetnCurVerson("1.10.2"), 202);
    EXPECT_EQ(GetnCurVerson(""), 0);
    // A number too large for an int stops at the greatest one instead of wrapping round.
    EXPECT_EQ(GetnCurVerson("99999999999999999999.9.9"), INT_MAX);
}

TEST_F(GameTextTest, CharactersAreMeasuredFromEitherEnd) {
    const std::string text = "a\xC3\xA9\xE6\xB0\xB4\xF0\x9F\x98\x80\xE4\xB8";  // one to four bytes, and one cut short
    // Forward, a character's length is found at its first byte; backward, at its last. The
    // three-byte character at 3 to 5 gives 3 at index 3 or at index 5. Bytes in between and those
    // of the character cut short count as 1.
    const std::vector<int> forward{1, 2, 1, 3, 1, 1, 4, 1, 1, 1, 1, 1}, backward{1, 1, 2, 1, 1, 3, 1, 1, 1, 4, 1, 1};
    for (int i = 0; i < static_cast<int>(text.size()); ++i) {
        int length = 0;
        EXPECT_TRUE(KovCharHelper::ParseCharByIndex(text, i, length));
        EXPECT_EQ(length, forward[static_cast<size_t>(i)]) << i;
        EXPECT_TRUE(KovCharHelper::ParseCharByIndex_reverse(text, i, length));
        EXPECT_EQ(length, backward[static_cast<size_t>(i)]) << i;
    }
    // The index just past the end is outside too. The calls fail, yet leave 1 in the length that
    // began as 0.
    for (int outside : {-1, static_cast<int>(text.size())}) {
        int length = 0;
        EXPECT_FALSE(KovCharHelper::ParseCharByIndex(text, outside, length));
        EXPECT_FALSE(KovCharHelper::ParseCharByIndex_reverse(text, outside, length));
        EXPECT_EQ(length, 1);
    }
    EXPECT_TRUE(KovCharHelper::IsAllNumber("09"));
    EXPECT_FALSE(KovCharHelper::IsAllNumber("0x9"));
    EXPECT_TRUE(KovCharHelper::IsAllCharacter("azAZ"));
    EXPECT_FALSE(KovCharHelper::IsAllCharacter("a1"));
    EXPECT_TRUE(KovCharHelper::IsNumberOrCharacter("a1Z"));
    // The bytes of an accented letter are neither digits nor letters here.
    EXPECT_FALSE(KovCharHelper::IsNumberOrCharacter("a\xC3\xA9"));
}

}  // namespace
