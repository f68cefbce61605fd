// The chat in the city, with a second player on a line of his own.
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/social/chat/ChatCell.h"
#include "Classes/social/chat/KovChatManager.h"
#include "chat.pb.h"
#include "engine/base/Clock.h"
#include "league.pb.h"
#include "server/Time.h"
#include "server/Veteran.h"
#include "server/pvp/Rivals.h"
#include "tests/social/GuildTest.h"
#include "tests/support/Grey.h"
#include "tests/support/Guest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

// Drives the chat panel with scripted taps and typed words, while a second player, Bob, sends and
// hears lines on a connection of his own. What the player does goes through openChat, type, send
// and choose, which work on what the screen shows; tell and heardByBob go past the screen, so both
// ends of a line can be compared. A guild has to be entered before the player's login, and the
// panel opened before anything is typed. Some tests also set values in the client's own managers
// or push messages that no ordinary server would send.
constexpr const char *kHandle = "Public_V2_Chat_TongXunQi_XuanFu_N.png", *kMinus = "Public_V2_Btn_JianHao_Xiao_N.png";

class ChatTest : public GuildTest {
protected:
    // The base comes first, as it empties the world of guilds and readies the server that Bob's
    // line is built on. Bob's record gets its name and its veteran's standing before his Guest is
    // made.
    void SetUp() override {
        GuildTest::SetUp();
        allowText("Lv.");  // the keyboard lifts the list above the screen's edge
        player("Bob").name = "Bob";
        server::makeVeteran(player("Bob"));
        bob = std::make_unique<Guest>(*server, "Bob");
    }
    // Bob's line was built on the server, so it goes before the base takes its own things down.
    void TearDown() override {
        bob = nullptr;
        GuildTest::TearDown();
    }

    // Makes a guild of four: two strangers, the first of them its leader, then the player and Bob.
    // It writes straight into the world and tells no client, so the tests call it before openChat
    // brings the player in.
    void enterGuild() { addGuild("Lions", 2).members.insert({{player().guid, NormalMember}, {"Bob", NormalMember}}); }
    // Enters the city only if the player isn't there yet, so a test may prepare something in the
    // city first. The wait lets the panel finish its slide, during which it takes no taps.
    void openChat() {
        if (scenes().getCurrentSceneIndex() != Index::mainScene) enterCity();
        playScript("tap \"Main_Chat_N.png\" \n wait 0.6");
    }
    // Taps the box at the panel's foot first, and fails if that hasn't brought up the keyboard.
    // The words are added to whatever the box still holds.
    static void type(const std::string& words) {
        playScript("tap 200 36 \n wait 0.4 \n type \"" + words + "\" \n wait 0.1");
        EXPECT_TRUE(isRaised());
    }
    // Heights count from the bottom of the screen, so a Send button higher than 300 means that the
    // keyboard has pushed the box up.
    static bool isRaised() { return boxOf("Send").y > 300; }  // above the keyboard
    static void send() { playScript("tap \"Send\" \n wait 0.6"); }
    static void choose(const std::string& line, const std::string& choice) {
        playScript("tap \"" + line + "\" \n wait 0.4 \n tap \"" + choice + "\" \n wait 0.6");
    }

    // Bob says something over his own connection, and the server has to accept it. The short run
    // afterwards gives the line time to reach the player's screen.
    void tell(ChatType channel, const std::string& words) {
        // Without this, a second line soon after the first could be refused for its haste.
        player("Bob").company.worldLineAt = 0;
        CMD_CHAT_CTS_SENDCHATINFO line;
        line.set_type(channel);
        if (channel == Private) line.set_targetname(player().name);
        line.set_content(words);
        EXPECT_EQ(bob->ask<CMD_CHAT_STC_SENDCHATINFO>(line).returncode(), Success);
        run(0.2f);
    }
    // Gives the words of the latest message of this kind, but only if it carries exactly one
    // record. None or several give an empty string, so a line that was doubled within a message
    // fails the comparison too.
    template <class Records>
    std::string heardByBob() {
        bob->listen();
        const auto records = bob->last<Records>();
        return records.chatrecords_size() == 1 ? records.chatrecords(0).content() : "";
    }

    // Compares whole texts and counts them, where shows could not tell one copy from two.
    static long count(const std::string& words) {
        const std::vector<StageItem> stage = readStage();
        return std::count_if(stage.begin(), stage.end(), [&](const StageItem& item) { return item.text == words; });
    }

    std::unique_ptr<Guest> bob;
};

TEST_F(ChatTest, OneTapSendsAlsoWhileTheKeyboardIsOpen) {
    enterGuild();
    // One line is a day old, 86400 seconds, so that it stands under the mark for earlier talk.
    server->players.world.chat = {{"Head_boy", "Bob", 30, "", "Good night!", wallClock().seconds() - 86400}};
    openChat();
    EXPECT_TRUE(shows("[earlier]") && shows("Good night!"));
    shot("1-world");
    type("Hello, world!");
    shot("2-typed");
    send();
    // Three things at once: the line is on the list, the box is empty again and shows its prompt,
    // and one of the day's lines has been used.
    EXPECT_TRUE(shows("Hello, world!") && shows("Write a message") && shows("(9)"));
    EXPECT_EQ(heardByBob<CMD_CHAT_STC_SENDPUBLICRECORDS>(), "Hello, world!");
    tell(Public, "Hello, Ada! What a lovely day for chat.");
    shot("3-said");

    type("Hello, Lions!");
    playScript("tap 900 300 \n wait 0.5");
    EXPECT_TRUE(shows("Hello, Lions!") && !isRaised()) << "a tap beside the panel only closes the keyboard";
    // The words were typed under World and stay in the box through the change of tab; they go to
    // the channel that is open when Send is tapped.
    touch("Guild"), send();
    EXPECT_EQ(heardByBob<CMD_CHAT_STC_SENDLEAGUERECORDS>(), "Hello, Lions!");
    tell(League, "Roar!");
    shot("4-guild");

    // Neither the open keyboard nor the unsent words may cost a second tap: the handle closes the
    // whole panel at once.
    type("unfinished");
    playScript(std::string("tap \"") + kHandle + "\" \n wait 0.6");
    EXPECT_EQ(popup(), Index::none);
    EXPECT_TRUE(shows("Main_Chat_N.png"));

    enterCity({1024, 768});
    openChat();
    shot("5-tablet");
    playScript("tap \"Write a message\" \n wait 0.5 \n shot 6-tablet.png");
}

TEST_F(ChatTest, ARowGrowsWithItsLines) {
    // From three lines to four a row grows by 24. At that step two lines would need only 91, so 98
    // is the least height, which even an empty message keeps.
    const std::pair<const char*, float> cases[] = {{"", 98}, {"1", 98}, {"1\n2\n3", 115}, {"1\n2\n3\n4", 139}};
    for (const auto& [words, height] : cases) {
        ChatRecord record;
        record.set_content(words);
        EXPECT_EQ(ChatCell::heightOf(record), height) << words;
    }
}

TEST_F(ChatTest, WhispersAreAnnouncedAndAnsweredFromTheNameMenu) {
    enterCity();
    EXPECT_FALSE(hasRedDot("Main_Chat_N.png"));
    tell(Private, "Psst!");
    EXPECT_TRUE(hasRedDot("Main_Chat_N.png"));
    openChat();
    shot("1-dot");
    EXPECT_TRUE(hasRedDot("Public_V2_Btn_YeQian_LanSe_N.png"));
    touch("Whispers");
    // An open tab wears its other picture, ending in S, so the dot is looked for there.
    EXPECT_TRUE(shows("Psst!") && !hasRedDot("Public_V2_Btn_YeQian_LanSe_S.png"));

    choose("Psst!", "Whisper");
    EXPECT_TRUE(isRaised());
    playScript("type \"Yes?\" \n wait 0.1");
    send();
    EXPECT_EQ(heardByBob<CMD_CHAT_STC_SENDPRIVATERECORDS>(), "Yes?");
    // This one arrives while Whispers is open, so it counts as read at once.
    tell(Private, "Never mind.");
    EXPECT_FALSE(chat().getbHaveNewPrivateMessage());
    shot("2-whispers");

    playScript("tap \"Yes?\" \n wait 0.4");
    EXPECT_EQ(popup(), Index::chatClickName) << "for him who has received it";
    shot("3-menu");
    // The first tap closes the name menu, the second the chat beneath it.
    playScript("tap 900 300 \n wait 0.5 \n tap 900 300 \n wait 0.5");
    EXPECT_EQ(popup(), Index::none);
    EXPECT_FALSE(hasRedDot("Main_Chat_N.png"));

    // A whisper can also be started from elsewhere, here with another panel open: the chat has to
    // come up on Bob's whispers, addressed to him.
    scenes().pushPopupLayer(make<KovBasePopupLayer>(Index::task));
    features().privateChat("Bob");
    playScript("wait 0.6");
    EXPECT_TRUE(shows("Never mind.") && shows("To"));
    touch("World"), choose("Every single day.", "Whisper");
    EXPECT_TRUE(shows(server::madeCommander(server->players, 61).name));
}

TEST_F(ChatTest, EachRefusalSaysWhyAndKeepsWhatWasTyped) {
    openChat();
    touch("Guild");
    EXPECT_TRUE(shows("Join a guild first.") && shows("Every single day."));
    KovCommander& ada = *KovProtagonistManager::sharedInstance()->GetCommander();
    // Waits until the reason has come and gone, so that the next check can't take an old message
    // for its own. No request may have been sent since the test began, which shows that the client
    // itself refuses.
    const auto refuses = [&](const char* why) {
        playScript(std::string("tap \"Send\" \n until \"") + why + "\" \n gone \"" + why + '"');
        EXPECT_EQ(sent(CHAT_CTS_SENDCHATINFO), 0);
    };
    refuses("Write something first.");
    EXPECT_FALSE(isGrey("Send"));
    type("Hello!");
    ada.setnLevel(4), refuses("You need level 5 for this.");
    ada.setnLevel(5), chat().setnWChatSchTime(7), refuses("Not so fast! Seconds to wait: 7");
    touch("Whispers");
    refuses("Who hears this? Tap a message in World.");
    // Grey only by its looks: the tap just before was still answered with the reason.
    EXPECT_TRUE(isGrey("Send"));
    touch("World"), choose("Every single day.", "Whisper");
    chat().setvBlackList({server::madeCommander(server->players, 61).name}), refuses("You have blocked this player.");
    // Now two reasons hold, the block and the level, and the level is the one that is told.
    ada.setnLevel(4), refuses("You need level 5 for this.");
    EXPECT_TRUE(shows("Hello!"));
    touch("World"), choose("Every single day.", "Block");
    EXPECT_TRUE(shows("You have blocked this player already."));
    // Twenty names fill the list, even when they are all the same.
    chat().setvBlackList(std::vector<std::string>(20, "somebody"));
    playScript("wait 1"), choose("Every single day.", "Block");
    EXPECT_TRUE(shows("You can't block any more players."));
}

TEST_F(ChatTest, MoreLinesAreForSale) {
    // With today as the day of the count, the player starts with no lines left, as the (0) below
    // shows.
    player().company.worldLinesDay = server::today();
    player().purse[Gold] = 15;
    openChat();
    type("Hello!");
    send();
    shot("offer");
    EXPECT_TRUE(shows("Hello!") && shows("(0)"));
    // Ten lines for 10 gold: 15 becomes 5. The words are still in the box, so the next send needs
    // no typing.
    playScript("tap \"OK\" \n until \"(10)\" \n gone \"Thank you, commander!\"");
    EXPECT_EQ(player().purse[Gold], 5);
    send();
    EXPECT_TRUE(shows("(9)"));
    // Server and client each keep a count, so both are emptied. The waiting time goes too, or its
    // refusal would come before the offer. The 5 gold left don't pay for another ten lines.
    player().company.boughtLines = 0;
    chat().setnWChatCurFreeNum(0), chat().setnWChatSchTime(0);
    type("Again!");
    playScript("tap \"Send\" \n wait 0.6 \n tap \"OK\" \n until \"Not enough gold. Get some more?\"");
}

TEST_F(ChatTest, ANameGoesOnTheBlackListAndOffItInTheSettings) {
    openChat();
    tell(Public, "Buy my used tank!");
    choose("Buy my used tank!", "Block");
    EXPECT_TRUE(shows("You won't hear from this player any more."));
    tell(Public, "Last chance!");
    // A block holds for what comes later; lines already on the list stay.
    EXPECT_TRUE(shows("Buy my used tank!") && !shows("Last chance!"));
    playScript("tap 900 300 \n wait 0.5");

    const auto open = R"(tap "Head_girl.png"
                         tap "Settings"
                         tap "View"
                         wait 0.3)";
    playScript(open);
    shot("1-listed");
    // The first tap on the minus is refused, and Bob has to stay listed; the second is let
    // through.
    refuseNext(CHAT_CTS_REMOVECHARACTER, Chat_RemoveTargetNotExist);
    touch(kMinus);
    EXPECT_TRUE(shows("Bob") && shows("You haven't blocked this player."));
    touch(kMinus);
    EXPECT_TRUE(shows("Bob is no longer blocked.") && shows("Nobody here. How nice!"));
    playScript("wait 1");
    shot("2-empty");

    CMD_CHAT_STC_SENDBLACKLIST list;
    list.add_namelist("");
    for (const std::string& name : kHostileTexts) allowText(name), list.add_namelist(name);
    push(list);
    playScript(R"(tap "Public_V2_Btn_GuanBi_N.png"
                  tap "View"
                  wait 0.3
                  shot 3-hostile.png
                  drag 500 200 500 480 0.3
                  wait 1
                  shot 4-hostile.png)");
}

TEST_F(ChatTest, AReconnectLosesAndDoublesNothingAndTheNextPlayerSeesNoneOfIt) {
    enterGuild();
    openChat();
    tell(Public, "one"), tell(Private, "secret");
    session().connection.close();
    // Said while the player's line is down, so it can only reach him with what the server sends
    // after his return.
    tell(Public, "meanwhile");
    run(8);
    playScript("drag 300 180 300 480 0.2 \n wait 1");  // a new line brings a reader back to it
    tell(Public, "two");
    // A lost line would count 0 and a doubled one 2.
    EXPECT_TRUE(count("one") == 1 && count("meanwhile") == 1 && count("two") == 1 && popup() == Index::chat);
    touch("Whispers");
    EXPECT_EQ(count("secret"), 1);

    phone.settings["account"] = "other";
    scenes().backToLoginScene();
    awaitScene(Index::login), run(2);
    walkIntoCity("other");
    // World is left out here, as its lines are for everybody; whispers and guild talk belong to
    // the player before.
    EXPECT_TRUE(chat().getRecords(Private).empty() && chat().getRecords(League).empty());
    EXPECT_EQ(popup(), Index::none);
}

TEST_F(ChatTest, NothingWorksWhileThePanelSlidesAndABoxThatComesMeanwhileStays) {
    enterCity();
    // A third of the usual wait, so the panel is still on its way. The places are read at this
    // moment and tapped as bare points: a tab, the handle and the space beside the panel, none of
    // which may answer yet.
    playScript("tap \"Main_Chat_N.png\" \n wait 0.2");
    const Rect whispers = boxOf("Whispers"), handle = boxOf(kHandle);
    playScript(formatText("tap %g %g \n tap %g %g \n tap 1000 300 \n wait 0.5",
                          {whispers.x + 60, whispers.y + 9, handle.x + 45, handle.y + 60}));
    EXPECT_TRUE(popup() == Index::chat && shows("Every single day."));
    playScript(std::string("tap \"") + kHandle + '"');
    // The chat is sliding out when the new panel comes. The end of the slide has to remove the
    // chat and not whatever is on top by then.
    scenes().pushPopupLayer(make<KovBasePopupLayer>(Index::task));
    playScript("wait 0.6");
    EXPECT_TRUE(popup() == Index::task && !shows("World"));
}

// Whatever a server may send: the lines keep to their rows, and everything still works.
TEST_F(ChatTest, HostileLinesShowLetterForLetterInTheirPlace) {
    openChat();
    int number = 0;
    for (const std::string& words : kHostileTexts) {
        SCOPED_TRACE(words.substr(0, 40));
        allowText(words);
        ChatRecord line;
        line.set_sendericon(words);
        line.set_sendername(words);
        line.set_senderlevel(INT32_MIN);
        line.set_content(words);
        line.set_sendtime(INT32_MAX);
        CMD_CHAT_STC_SENDPUBLICRECORDS news;
        CMD_CHAT_STC_SENDPRIVATERECORDS whispers;
        news.set_isupdate(true), whispers.set_isupdate(true);
        *news.add_chatrecords() = *whispers.add_chatrecords() = line;
        // The same line once more, now from the player to the hostile name, so that whispers of
        // both directions are shown. The records added before are copies and don't change with it.
        line.set_sendername(player().name), line.set_recvname(words);
        *whispers.add_chatrecords() = line;
        push(news), push(whispers);
        EXPECT_TRUE(shows(words));
        // The row is tapped by its place, since words with quotes or line ends can't be written
        // into a script.
        playScript(formatText("wait 0.5 \n shot %d-world.png \n tap 300 140 \n wait 0.5 \n tap \"Whisper\" \n wait 0.6",
                              {number}));
        EXPECT_TRUE(isRaised());
        playScript(formatText("tap 900 300 \n wait 0.5 \n shot %d-whispers.png \n tap \"World\"", {number++}));
    }
}

}  // namespace
