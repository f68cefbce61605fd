// The mailbox as the player meets it: the list, both kinds of letters, and what comes out of them.
#include "server/social/Mail.h"

#include <algorithm>

#include "Classes/social/mail/KovMailManager.h"
#include "engine/base/Clock.h"
#include "engine/draw/Image.h"
#include "engine/files/Files.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "tests/support/CityTest.h"
#include "tests/support/Folders.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

constexpr const char *kMail = "Main_Mail_N.png", *kParcel = "【The post is here】", *kFromHome = "【News from home】";
constexpr const char *kClosed = "Image/Mail/Mail_XinFeng_Unopen.png", *kClip = "Image/Mail/Mail_HuiXingZhen.png";
constexpr int kManual = 105003, kDuck = 105012, kDay = 86400;

// Letters reach the game in two ways: add() posts them through the server, which then also answers
// for them, while pushLetter() sends the game one that the server has never stored. The tests read
// the result from the list, the open letter, and the player's bag and purse.
class MailTest : public CityTest {
protected:
    void open() {
        // A test that has already entered the city, perhaps with another screen or with letters
        // added, keeps what it has.
        if (scenes().getCurrentSceneIndex() != Index::mainScene) enterCity();
        touch(kMail);
        ASSERT_EQ(top(), Index::mailList);
    }
    // The letter is a copy, so one pattern can serve for several calls. Title, sender, words and
    // time are overwritten; what the caller sets beforehand is how long it lasts.
    void add(const std::string& title, const server::Goods& goods = {}, server::Letter letter = {}) {
        letter.title = title;
        letter.sender = "Bo";
        letter.words = "Some words about " + title + ".";
        letter.time = wallClock().seconds();
        server::enclose(letter, goods);
        server::post(server->players, player(), letter);
    }
    // Past the server, as another one might.
    void pushLetter(const MailInfo& mail) {
        CMD_MAIL_STC_SENDMAIL message;
        message.set_type(1);
        *message.add_mailinfos() = mail;
        push(message);
    }

    static Index top() { return scenes().getCurrentPopupLayerIndex(); }
    static long countOf(const std::string& picture) {
        const std::vector<StageItem> stage = readStage();
        return std::count_if(stage.begin(), stage.end(),
                             [&](const StageItem& item) { return item.picture == picture; });
    }
    static void shot(const std::string& name) { playScript("shot " + name + ".png"); }
    static void settle() { playScript("wait 1.2"); }
    // Bright pixels of the picture, in the last row that these words' list lets through.
    static long inkAtEdge(const std::string& words, const std::string& picture) {
        const auto item = find(words);
        // Words that aren't on the stage count as no ink, so the caller's check fails instead of
        // reading a wrong place.
        if (!item) return 0;
        const char* const test = testing::UnitTest::GetInstance()->current_test_info()->name();
        // The picture is read back from the disk, so the same test must have taken it under this
        // name before.
        const Image image = decodeImage(files().read(kPictureFolder + "/MailTest." + test + "/" + picture + ".png"));
        const Point from = toScreen({item->onView.x, item->onView.y});
        // Rows of the image count from the top, but y on the screen from the bottom, hence the
        // subtraction; the 2 goes just inside the edge. Each pixel has four bytes, and the second
        // is green.
        const auto green = [&, row = image.height - std::lround(from.y) - 2](long x) {
            return image.pixels[static_cast<size_t>((row * image.width + x) * 4 + 1)];
        };
        long bright = 0;
        for (long x = std::lround(from.x); x < toScreen({item->onView.x + item->onView.width, 0}).x; ++x)
            bright += green(x) > 200;
        return bright;
    }
};

TEST_F(MailTest, FromTheRedDotToTheGoods) {
    enterCity();
    EXPECT_TRUE(hasRedDot(kMail));
    open();
    EXPECT_TRUE(shows(kParcel) && shows(kFromHome) && shows("Grandmother"));
    EXPECT_EQ(countOf(kClosed), 2);
    EXPECT_EQ(countOf(kClip), 1);
    shot("1-list");

    // Both are read before collecting, so that the checks below see only what the parcel brings.
    const int ducks = player().bag[kDuck], dollars = player().purse[Coin];
    touch(kParcel);
    playScript("wait 0.4");
    ASSERT_EQ(top(), Index::mailInfo);
    EXPECT_TRUE(shows("X2000") && shows("X100") && shows("Major Mia"));
    shot("2-parcel");
    // The duck lies below the edge of the letter and has to be scrolled into view before it can be
    // touched.
    playScript("drag 780 140 780 300 0.3 \n wait 1");
    touch("Item_Duck.png");
    EXPECT_TRUE(shows("Never leaves a soldier behind."));
    shot("3-parcel-scrolled");
    playScript("tap 780 400");
    touch("Collect");
    settle();
    ASSERT_EQ(top(), Index::mailList);
    // A parcel leaves the list once it is collected, while a letter without goods stays there
    // after reading and merely counts as opened.
    EXPECT_FALSE(shows(kParcel));
    EXPECT_EQ(player().bag[kDuck], ducks + 1);
    EXPECT_EQ(player().purse[Coin], dollars + 2000);

    touch(kFromHome);
    playScript("wait 0.4");
    ASSERT_EQ(top(), Index::mailInfo);
    shot("4-letter");
    // Three quick drags with a long wait reach the end of the letter, however far each one rolls.
    playScript("drag 780 140 780 490 0.1 \n drag 780 140 780 490 0.1 \n drag 780 140 780 490 0.1 \n wait 2");
    shot("5-letter-end");
    touch("Close");
    settle();
    EXPECT_EQ(countOf(kClosed), 0);
    touch("Collect all");
    EXPECT_TRUE(shows("There is nothing to collect."));
    shot("6-read");
    touch("Public_V2_Btn_GuanBi_N.png");
    EXPECT_EQ(top(), Index::none);
    EXPECT_FALSE(hasRedDot(kMail));
}

TEST_F(MailTest, ALetterThatGoesOnBelowTheEdgeShowsACutLineThere) {
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}, Size{2048, 1536}}) {
        enterCity(screen);
        touch(kMail);
        for (const TableRow& letter : server::table("Mail_LetterConfig")) {
            if (letter.b("Ranking")) continue;
            const std::string name = letter.s("Id") + "_" + std::to_string(static_cast<int>(screen.width));
            touch("【" + letter.s("Title") + "】");
            playScript("wait 0.4");
            shot(name);
            // More than ten bright pixels in the lowest row mean that a line is cut there, which
            // tells the reader that the text goes on.
            EXPECT_GT(inkAtEdge(letter.s("Words"), name), 10) << name;
            playScript("tap 30 300 \n wait 0.4");
        }
    }
}

TEST_F(MailTest, MailArrivesOverTheOpenListWhichKeepsItsPlace) {
    server::Letter kept;
    kept.stays = kDay;
    enterCity();
    // The even letters stay for a day after they are collected and the odd ones go at once. Their
    // gold adds up to 36.
    for (int n = 1; n <= 8; ++n) add("Letter " + std::to_string(n), {{Gold, n}}, n % 2 == 0 ? kept : server::Letter());
    settle();
    open();
    playScript("drag 600 120 600 420 0.5 \n wait 2");
    const float before = boxOf("【Letter 6】").y;
    add("Late news", {{Coin, 5}});
    settle();
    // The new letter goes in above, so Letter 5 now stands where Letter 6 was. Late news itself is
    // out of view, because the list doesn't jump to its top.
    EXPECT_NEAR(boxOf("【Letter 5】").y, before, 1) << "each has moved down by one";
    EXPECT_FALSE(shows("【Late news】"));
    shot("1-scrolled");

    const int gold = player().purse[Gold];
    EXPECT_FALSE(isGrey("Collect all"));
    touch("Collect all");
    settle();
    EXPECT_TRUE(isGrey("Collect all"));
    // The letters give 1 to 8, together 36, and the parcel of the first day gives the other 100.
    EXPECT_EQ(player().purse[Gold], gold + 36 + 100);
    EXPECT_TRUE(!shows(kClip) && shows("【Letter 8】") && shows(kFromHome) && !shows("【Letter 7】"));
    shot("2-collected");
    touch("【Letter 8】");
    EXPECT_TRUE(shows("Close") && !shows("Collect"));
    playScript("wait 0.4 \n tap 30 300 \n wait 0.4");
    // Ten seconds past the day Letter 8 has run out, and it must leave the open list without any
    // request by the player.
    wallClock().advance(kDay + 10);
    settle();
    EXPECT_FALSE(shows("【Letter 8】"));

    playScript("drag 600 450 600 120 0.1 \n wait 2");
    touch("【Arena reward】");
    playScript("wait 0.4");
    shot("3-arena");
}

TEST_F(MailTest, ARefusalChangesNothing) {
    server::Letter shortLived;
    shortLived.until = wallClock().seconds() + 2 * kDay;
    enterCity();
    add("Old bread", {{Gold, 9}}, shortLived);
    settle();
    open();
    // One refusal covers the whole request, so both the parcel and the bread keep their clips.
    refuseNext(MAIL_CTS_FETCHREWARD, Fail);
    touch("Collect all");
    EXPECT_EQ(countOf(kClip), 2);

    const int gold = player().purse[Gold];
    touch("【Old bread】");
    // Three days pass while the letter is open, one more than it lasts. Collecting then brings
    // only a message, and the letter stays until the player closes it.
    wallClock().advance(3 * kDay);
    touch("Collect");
    playScript("until \"This mail has expired.\"");
    EXPECT_EQ(top(), Index::mailInfo);
    shot("expired");
    playScript("tap 30 300 \n wait 0.4");
    EXPECT_FALSE(shows("【Old bread】"));
    EXPECT_EQ(player().purse[Gold], gold);
}

TEST_F(MailTest, AReconnectLosesAndDoublesNothing) {
    enterCity({2048, 1536});
    open();
    shot("list");
    touch(kParcel);
    reconnect();
    shot("parcel");
    EXPECT_EQ(top(), Index::mailInfo);

    // The goods are out, and then the line breaks before the game hears of it.
    const int ducks = player().bag[kDuck];
    // The real handler runs on the request just received, so the goods do reach the bag, but the
    // connection closes right after it. The game has to find out by reconnecting.
    answerNext(MAIL_CTS_FETCHREWARD, [this](server::Session& asking) {
        server::handlers().handle(asking, Frame(requests.back()));
        asking.connection.close();
    });
    touch("Collect");
    playScript("wait 3");
    // Exactly one duck more: whatever the game does after the break, the parcel must not pay
    // twice.
    EXPECT_EQ(player().bag[kDuck], ducks + 1);
    EXPECT_EQ(top(), Index::mailList);
    EXPECT_TRUE(!shows(kParcel) && shows(kFromHome));
    EXPECT_EQ(mails().getvMailList().size(), 1u);
    touch("Collect all");
    EXPECT_TRUE(shows("There is nothing to collect."));
}

TEST_F(MailTest, HostileTextsShowLetterForLetterInTheirPlace) {
    const std::string texts[] = {"<Label>&lt;b&gt; & \"x\"</Label>",
                                 "%s%n%d %100000d",
                                 std::string(26, 'W'),
                                 "one\ntwo\r\n\nthree",
                                 "cut \xE5\xAE off \xFF",
                                 std::string(3000, 'M')};
    open();
    // The parcel is emptied first, so that Collect below can only mean the hostile letter.
    touch("Collect all");
    for (size_t n = 0; n < std::size(texts); ++n) {
        SCOPED_TRACE(texts[n].substr(0, 40));
        const std::string& words = texts[n];
        allowText(words);
        MailInfo mail;
        mail.set_guid("hostile");
        mail.set_title(words), mail.set_sender(words), mail.set_message(words);
        // The remaining time is already negative, so the letter can be opened and read, but
        // collecting from it has to end with the message that it has expired.
        mail.set_unixtime(INT32_MAX), mail.set_totremaintime(0), mail.set_remaintime(-1), mail.set_status(0);
        mail.set_type(0);
        for (const int type : {0, 0, 0, 0, 0, 1, 3, 8, 10, 11}) {
            Reward& reward = *mail.add_rewards();
            reward.set_type(static_cast<RewardType>(type));
            reward.set_amount(UINT32_MAX);
            // Type 0 carries an item number that should mean nothing to the game, and the other
            // types carry none; the amount is the largest that fits.
            reward.set_itemid(type == 0 ? 99999999u : 0u);
        }
        // Every second letter has no goods, so both forms of the letter are tried, the one with
        // Close and the one with Collect.
        if (n % 2 == 1) mail.clear_rewards();
        pushLetter(mail);
        // A title takes one line in the list, so each line feed becomes a blank while the carriage
        // return is left as it is. The open letter must still show the words unchanged.
        const std::string inLine = n == 3 ? "one two\r  three" : words;
        // The text of 3000 letters is excused here, as it can't stand whole in one row.
        EXPECT_TRUE(shows("【" + inLine + "】") || words.size() > 1000);
        shot(std::to_string(n) + "-list");
        // The letter is opened by its place in the list and not by its title, which may be cut
        // there.
        playScript("tap 700 450 \n wait 0.5");
        ASSERT_EQ(top(), Index::mailInfo);
        EXPECT_TRUE(shows(words));
        shot(std::to_string(n) + "-letter");
        if (n % 2 == 1) {
            touch("Close");
        } else {
            touch("Collect");
            EXPECT_TRUE(shows("This mail has expired."));
            playScript("tap 30 300");
        }
        playScript("wait 0.5");
        ASSERT_EQ(top(), Index::mailList);
    }
}

}  // namespace
