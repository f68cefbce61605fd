// The guild's history.
#include <algorithm>
#include <cmath>

#include "Classes/framework/text/Text.h"
#include "engine/base/Clock.h"
#include "tests/social/GuildTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Gives a guild a history of chosen events, opens the log and reads the screen back as lines of
// text. openLog writes the events into the server's world before the panel opens, and lines turns
// scattered pieces of text into rows by their height. The tests then check order, dates, scrolling
// and whether long names keep within the list.
constexpr int kMinute = 60, kDay = 86400;
constexpr float kListLeft = 274, kListWidth = 590, kRow = 35;  // design pixels of the game area

class GuildLogTest : public GuildTest {
protected:
    // The first call makes the guild and goes to its hall; later ones only replace the events and
    // open the panel again, so the last panel has to be closed before.
    void openLog(const std::vector<server::GuildEvent>& events) {
        if (world().empty()) {
            addGuild("Lions", 3).members[player().guid] = NormalMember;
            openGuild();
            playScript("tap \"Guild hall\" \n wait 1");
        }
        world().begin()->second.log = events;
        playScript("tap \"Log\" \n wait 0.5");
        ASSERT_EQ(popup(), KovLayerIndex::guildLog);
    }
    void close() { touch("Public_V2_Btn_GuanBi_N.png"); }

    // The lines in sight from the top down, with "|" between their pieces.
    static std::vector<std::string> lines() {
        std::vector<StageItem> words;
        for (const StageItem& item : readStage()) {
            // Keeps what lies in the list's area; the limit on the window's width leaves out texts
            // of wider windows, such as the panel's own.
            const bool isOnList = item.box.x >= kListLeft - 1 && item.box.y > 90 && item.box.y < 440;
            if (!item.text.empty() && isOnList && item.window.width < 600) words.push_back(item);
        }
        const auto middle = [](const StageItem& item) { return item.box.y + item.box.height / 2; };
        float top = 0;
        for (const StageItem& item : words) top = std::max(top, middle(item));
        // Rows are counted from the highest text, in steps of 35. Middles at 400, 366 and 364 give
        // rows 0, 1 and 1, so small differences in height don't split a line.
        const auto row = [&](const StageItem& item) { return std::lround((top - middle(item)) / kRow); };
        std::stable_sort(words.begin(), words.end(), [&](const StageItem& a, const StageItem& b) {
            return row(a) != row(b) ? row(a) < row(b) : a.box.x < b.box.x;
        });
        std::vector<std::string> all;
        for (size_t i = 0; i < words.size(); ++i) {
            if (i > 0 && row(words[i]) == row(words[i - 1]))
                all.back() += "|" + words[i].text;
            else
                all.push_back(words[i].text);
        }
        return all;
    }
};

TEST_F(GuildLogTest, TellsWhatHasHappenedDayByDay) {
    wallClock().set(1777680000);  // in May 2026
    const std::tm now = wallClock().local();
    // Takes the hours, minutes and seconds of the local time off, so the days change where the log
    // changes them, in any time zone.
    const int64_t midnight = wallClock().seconds() - now.tm_hour * 3600 - now.tm_min * kMinute - now.tm_sec;
    // Given from the oldest on, ten minutes before midnight and ten and twenty after. The log
    // turns them round and puts a date over each day.
    openLog({{Add, {"Rex"}, midnight - 10 * kMinute},
             {Delete, {"Rex", "Ada"}, midnight + 10 * kMinute},
             {ToBeVice, {"Max"}, midnight + 20 * kMinute}});
    const std::tm before = wallClock().local(midnight - 1);
    const auto date = [](const std::tm& day) { return formatText("%02d-%02d", {day.tm_mon + 1, day.tm_mday}); };
    EXPECT_EQ(lines(), (std::vector<std::string>{date(now), "00:20|Max|is a vice leader now",
                                                 "00:10|Rex|has been expelled by|Ada", date(before),
                                                 "23:50|Rex|has joined the guild"}));
    shot("1-days");
    close();

    std::vector<server::GuildEvent> many;
    for (int i = 0; i < 40; ++i) {
        const int kind = i % 7 + 1;
        // A fifth of a day apart, 17280 seconds: 40 events fill the eight days before midnight,
        // and the kinds run from 1 to 7 over and over.
        many.push_back({kind, {"Rex"}, midnight - (40 - i) * kDay / 5});
        if (kind == Delete) many.back().names.push_back("Ada");
    }
    openLog(many);
    shot("2-many");
    playScript("drag 568 120 568 420 0.2 \n wait 3 \n shot 3-scrolled.png");
    const std::vector<std::string> scrolled = lines();
    reconnect();
    EXPECT_EQ(lines(), scrolled);
    close();
    // An event without its name still gets a row with the time. At midnight sharp it belongs to
    // the new day.
    openLog({{Add, {}, midnight}});
    EXPECT_EQ(lines(), (std::vector<std::string>{date(now), "00:00"}));
    close();
    openLog({});
    EXPECT_TRUE(lines().empty());
}

TEST_F(GuildLogTest, NamesStayInTheirLine) {
    std::string chinese, endless;
    for (int i = 0; i < 8; ++i) chinese += "军";
    for (int i = 0; i < 200; ++i) endless += "far too long ";
    std::vector<server::GuildEvent> events;
    // Wide letters, Chinese ones, a line end, format signs, markup, broken bytes and 2600 letters,
    // each as both names of one event.
    for (const std::string& name : {std::string("WWWWWWWW"), chinese, std::string("a\nb"), std::string("%s%n %d"),
                                    std::string("<Label/>&lt;"), std::string("caf\xff\xc3"), endless})
        events.push_back({Delete, {name, name}, wallClock().seconds()});
    allowText("%s%n");
    openLog(events);
    shot("names");
    int names = 0;
    for (const StageItem& item : readStage()) {
        if (item.text.empty() || item.window.width > 600) continue;
        ++names;
        EXPECT_GE(item.box.x, kListLeft - 1) << item.text;
        EXPECT_LE(item.box.x + item.box.width, kListLeft + kListWidth + 1) << item.text;
        // Lower than a row, so no name has been broken into a second line.
        EXPECT_LT(item.box.height, 35) << item.text;
    }
    // One date, and four pieces for each of the seven events: time, name, words and name, 29 in
    // all. A piece that vanished would show here.
    EXPECT_EQ(names, 1 + 7 * 4);
}

}  // namespace
