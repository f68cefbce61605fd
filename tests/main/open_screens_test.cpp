// Screens that stay open while the server tells of something new.
#include <algorithm>
#include <cctype>
#include <functional>
#include <iterator>
#include <set>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/map/KovBFDetailLayer.h"
#include "Classes/economy/shop/KovShop.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/KovMainButton.h"
#include "league.pb.h"
#include "server/machinery/Handlers.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/pvp/TowerHolders.h"
#include "task.pb.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class OpenScreensTest : public CityTest {
protected:
    // A picture goes without its number, which changes while it moves; with a running clock, the words do too.
    static std::set<std::string> looks(bool hasClock = false) {
        // Takes out the digits alone, so "12:59" and "13:00" both become ":".
        const auto dropNumbers = [](std::string& name) {
            name.erase(std::remove_if(name.begin(), name.end(), ::isdigit), name.end());
        };
        // A set of texts and pictures: where an item stands, and how many times it appears, does
        // not count in a comparison.
        std::set<std::string> all;
        for (StageItem& item : readStage()) {
            dropNumbers(item.picture);
            if (hasClock) dropNumbers(item.text);
            all.insert(item.text + item.picture);
        }
        return all;
    }

    // As a task does that is fetched in a popup over the screen.
    void bring(const server::Good& news) {
        // Remembers what was on top, which may be nothing. After the news, popups are taken away
        // one a second until the same one, or none, is on top again.
        const Ref<KovBasePopupLayer> screen = scenes().getCurrentPopupLayer();
        server::give(session(), player(), {news});
        push(CMD_Task_STC_TaskLIST());
        for (run(1); scenes().getCurrentPopupLayer() != screen; run(1)) scenes().popPopupLayer();
    }

    // The server does what it is asked for, but the line breaks before its answer.
    void loseAnswer(int32_t request) {
        // The line is closed before the request is handled. The player on the server changes all
        // the same, but the answer can no longer go out; the other way round, the client would get
        // it.
        answerNext(request, [this](server::Session& line) {
            line.connection.close();
            server::handlers().handle(line, requests.back());
        });
    }

    // A failure lists just the entries that one side has and the other lacks. The algorithm needs
    // both ranges sorted, which sets are.
    static void expectSame(const std::set<std::string>& now, const std::set<std::string>& anew) {
        std::vector<std::string> differences;
        std::set_symmetric_difference(now.begin(), now.end(), anew.begin(), anew.end(),
                                      std::back_inserter(differences));
        EXPECT_EQ(differences, std::vector<std::string>());
    }

    // Covers the city with another view and uncovers it again. The "city" row below needs this,
    // since its open function does nothing and the detour alone makes the city come up anew.
    static void backToCity() {
        scenes().popToRootView();
        scenes().pushView(createView(KovLayerIndex::mainChallenge));
        scenes().popToView(KovLayerIndex::mainView);
    }
};

// Each screen is read three times: before the news, after the news while still open, and after
// leaving and opening it again. The last two must agree, so a screen that stays open has to
// refresh itself as fully as a new one.
TEST_F(OpenScreensTest, ShowWhatTheyWouldWhenOpenedAnew) {
    constexpr int kGunnerCard = 113005, kField = 1410001;
    const server::Good level{CharacterExp, 9000}, vip{VIPExp, 1000};
    const struct {
        const char* name;
        server::Good news;
        void (*open)();
    } screens[] = {
        {"city", level, [] {}},
        {"gear", {CharacterExp, 1}, [] { openHubFeature(KovMainButtonId::commander); }},
        {"skills", level, [] { openHubFeature(KovMainButtonId::commander), playScript("tap \"Skills\""); }},
        {"field",
         {Item, 1, kGunnerCard},
         [] { scenes().pushView(KovBFDetailLayer::create(*campaign().getBattleFieldById(kField), WantedItem{})); }},
        {"arena", {ArenaCoin, 5}, [] { features().shop(kArenaShop); }},
        {"tower", {TowerCoin, 5}, [] { features().shop(kTowerShop); }},
        {"cards", vip, [] { openHubFeature(KovMainButtonId::takeCard); }},
        {"profile", vip, [] { features().profile(); }},
    };
    for (const auto& screen : screens) {
        SCOPED_TRACE(screen.name);
        // TowerCoin occurs in the tower row alone, so this gives 16 to that row and 14 to the
        // others.
        prepare(screen.news.type == TowerCoin ? 16 : 14);
        server::learnSkills(player());
        enterCity();
        screen.open();
        run(1);
        const auto before = looks();
        bring(screen.news);
        playScript(formatText("shot %s.png", {screen.name}));
        const auto now = looks();
        backToCity();
        screen.open();
        // Read without the second that the first opening was given, so a screen that filled itself
        // later would differ here.
        const auto anew = looks();
        // Guards the comparison below: news that changes nothing on the screen would make it pass
        // without testing anything.
        EXPECT_NE(now, before);
        expectSame(now, anew);
    }
}

// Rows with an empty deed lose the request that opening the screen sends; the others open it
// undisturbed and lose the answer to what the deed asks for. Either way, the screen left open must
// end up like one opened afresh.
TEST_F(OpenScreensTest, ShowWhatTheyWouldWhenOpenedAnewAlsoAfterALostAnswer) {
    constexpr const char* kRename =
        "tap 804 358 \n wait 0.3 \n tap 568 341 \n wait 0.3 \n type \"!\" \n tap \"OK\" \n tap \"OK\"";
    const auto openHall = [](const char* popup) {
        scenes().pushView(features().guildHall());
        playScript(std::string("wait 1 \n ") + popup);
    };
    // The first row must stay first: it shows the guilds to join while the player is in none. The
    // loop makes the player leader of the Lions at its end, and the following rows use the hall
    // and its management.
    const struct {
        int32_t request;
        std::function<void()> open;
        const char* deed;
    } screens[] = {
        {LEAGUE_CTS_LEAGUELIST, [] { scenes().pushView(features().guildJoin()); }, ""},
        {LEAGUE_CTS_LEAGUE_LOG, [&] { openHall("tap \"Log\""); }, ""},
        {LEAGUE_CTS_CHANGE_LEAGUE_NAME, [&] { openHall("tap \"Manage\" \n tap \"Settings\""); }, kRename},
        {MINING_CTS_REFRESHOTHERMINEINFO, [&] { openHubFeature(KovMainButtonId::mining), touch("Mining_Rob.png"); },
         ""},
        {CHAT_CTS_SENDCHATINFO, [] { openHubFeature(KovMainButtonId::chat); },
         "wait 0.6 \n tap 200 36 \n wait 0.4 \n type \"Hello!\" \n tap \"Send\""},
        {CHAT_CTS_REMOVECHARACTER, [] { features().blackList(); }, "tap \"Public_V2_Btn_JianHao_Xiao_N.png\""},
        {SYSTEMSETTINGS_CTS_CHANGEICON, [] { features().profile(); },
         "tap \"Portrait\" \n tap \"Head_medic.png\" \n tap \"Public_V2_Btn_GuanBi_N.png\""},
    };
    server::Guild& guild = server->players.world.guilds["lions"];
    // Gives the rows something to work on: an entry for the log, and below it Rex for the black
    // list.
    guild.name = "Lions", guild.emblem = "1|1|1|1", guild.log = {{Create, {"Ada"}, 1}};
    player().company.deaf = {"Rex"};
    for (const auto& screen : screens) {
        SCOPED_TRACE(MsgCode_Name(screen.request));
        enterCity();
        *screen.deed ? loseAnswer(screen.request) : cutNext(screen.request);
        // Opens once the break has been arranged, because in rows without a deed the opening
        // itself sends the request.
        screen.open();
        playScript(screen.deed);
        // Leaves time for the break and for what the client does about it, so that the screen is
        // read when it has settled.
        run(5);
        // Digits in the words are dropped as well, because seconds pass between the two readings
        // and a running time would differ.
        const auto now = looks(true);
        backToCity();
        screen.open();
        // The new screen asks the server again, and its answers need a moment before the reading.
        run(1);
        expectSame(now, looks(true));
        guild.members[player().guid] = Leader;  // from the second screen on
    }
}

// Through the menu a second one can open over the first, in which the same has been refused before.
TEST_F(OpenScreensTest, TheUpperOfTwoAloneShowsWhatWasAskedThere) {
    using Index = KovLayerIndex;
    constexpr int kMedicBook = 112004, kRiflemanBook = 112001;
    const auto openSoldier = [] { features().soldierInfo("soldier0"); };
    const struct {
        const char* name;
        int request;
        void (*open)();
        const char* ask;
        std::vector<Index> popups;
    } screens[] = {
        {"recruits",
         SOLR_CTS_ADDSOLDIER,
         [] { openHubFeature(KovMainButtonId::soldiers); },
         "tap \"Recruit!\" \n tap \"OK\"",
         {Index::takeCardSoldierPop}},
        {"star", SOLR_CTS_UPSTAR, openSoldier, "tap \"Star up\" \n tap \"OK\"", {Index::soldierAdvance}},
        {"retiring",
         SOLR_CTS_DELETESOLDIER,
         openSoldier,
         "tap \"Retire\" \n wait 0.4 \n tap \"Retire\" \n tap \"OK\"",
         {Index::soldierRetired}},
        {"tower",
         TOWER_CTS_FETCHREWARD,
         [] { openHubFeature(KovMainButtonId::pvpTower); },
         "tap 1007 185",  // the last box
         {Index::towerPass, Index::reward}},
    };
    for (const auto& screen : screens) {
        SCOPED_TRACE(screen.name);
        prepare(30, {kRifleman, kRifleman});
        player().bag = {{kMedicBook, 20}, {kRiflemanBook, 20}};
        // The reference is to the climb stored in the player, so the next line changes what the
        // server goes by. Fifteen beaten and fourteen opened leave one box to fetch.
        server::Climb& climb = player().tower.climb = server::newClimb(server->players, player(), false);
        climb.beaten = 15, climb.opened = 14;
        enterCity();
        screen.open();
        // Refuses a single request; the same one, asked from the second screen, goes through.
        refuseNext(screen.request, Character_LevelLimited);
        playScript(screen.ask + std::string("\n wait 1.5"));
        // After the refusal no popup may be left, not even the one that asked for confirmation.
        EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
        screen.open();
        playScript(screen.ask + std::string("\n wait 1.5"));
        std::vector<Index> popups;
        for (const auto& popup : scenes().getCurrentView()->vPopupList) popups.push_back(popup->getnIndex());
        // The whole list is compared, so a popup that comes twice fails as surely as one that is
        // missing.
        EXPECT_EQ(popups, screen.popups);
    }
}

}  // namespace
