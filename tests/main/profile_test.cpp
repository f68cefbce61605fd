/*
 * Plays through the commander's profile and the popups that open from it: the choice of portraits,
 * the settings and the black list. Most tests enter the city, open the profile with the kOpen
 * script and go on by taps, then compare what is drawn with what the client's managers and the
 * server's player hold. Entering the city a second time shows whether a choice has been kept. The
 * last test leaves the screens out and sends portrait requests straight to the server.
 */
#include <algorithm>

#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/profile/KovCCHeadIcon.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "desktop/Stage.h"
#include "engine/audio/Audio.h"
#include "engine/files/UserDefaults.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "system.pb.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Names = std::vector<std::string>;

// Finds the profile by the girl's portrait, so it works as long as that one is worn. It waits for
// a text of the profile and ends with a line break, so that a test can append its own steps.
constexpr const char* kOpen = R"(tap "Head_girl.png"
                                 until "Soldiers' top level"
                              )";

size_t shown(const std::string& picture) {
    const std::vector<StageItem> stage = readStage();
    return static_cast<size_t>(
        std::count_if(stage.begin(), stage.end(), [&](const StageItem& item) { return item.picture == picture; }));
}

// The portraits that can be seen in the choice; a ticked one is followed by "tick".
Names choice() {
    Names names;
    for (const StageItem& item : readStage()) {
        // Climbs from the drawn item through its parents. The portraits in the city and in the
        // profile have no KovCCHeadIcon above them and are left out that way.
        const Node* icon = item.node;
        while (icon && !dynamic_cast<const KovCCHeadIcon*>(icon)) icon = icon->parent();
        if (icon && item.picture.find("Head_") == 0) names.push_back(item.picture);
        if (icon && item.picture == "Public_V2_Func_GouZi.png") names.push_back("tick");
    }
    return names;
}

class ProfileTest : public CityTest {
protected:
    void SetUp() override {
        CityTest::SetUp();
        prepare(1, {kRifleman, kRocketeer, kDrone});
    }
    void TearDown() override {
        KovSoundManager::sharedInstance()->setbOpenBGMusic(true);  // it outlives the test
        KovSoundManager::sharedInstance()->setbOpenSoundEffect(true);
        CityTest::TearDown();
    }

    // The commander as the client knows him, whereas player() is the server's record. A test that
    // looks at both sees whether the two agree.
    static KovCommander& commander() { return *KovProtagonistManager::sharedInstance()->GetCommander(); }
};

TEST_F(ProfileTest, ShowsTheCommanderAndEachPopupClosesAlone) {
    // The signs <, & and > must appear as they are and not be taken for markup.
    player().name = "WWW<&>WW";
    player().level = 7;
    player().exp = 12;
    for (const Size screen : {Size{1136, 640}, Size{1024, 768}}) {
        enterCity(screen);
        const std::string size = std::to_string(static_cast<int>(screen.width));
        // Each popup is closed while the one below stays. A tap at 568 450 lies within the
        // settings and leaves them open, one at 260 320 lies beside them and closes them, and the
        // profile must still be there afterwards.
        playScript(kOpen + formatText(R"(until "WWW<&>WW"
                                         until "VIP.0"
                                         until "12/%d"
                                         shot profile_%s.png
                                         tap "Portrait"
                                         until "Commander"
                                         shot portraits_%s.png
                                         tap "Public_V2_Btn_GuanBi_N.png"
                                         gone "Commander"
                                         tap "Settings"
                                         until "Music"
                                         shot settings_%s.png
                                         tap 568 450
                                         until "Music"
                                         tap 260 320
                                         gone "Music")",
                                      {server::expOfLevel("Cmad_LevelUpConfig", 7), size, size, size}));
        EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::protagonist);
        // The wide screen closes the profile by a tap beside it, the other one by its button, so
        // both ways are tried.
        playScript(screen.width == 1136 ? "tap 100 320" : R"(tap "Public_V2_Btn_GuanBi_N.png")");
        EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    }
}

TEST_F(ProfileTest, TheHighestLevelShowsNoExperience) {
    enterCity();
    // Set on the client alone and before the profile opens, which reads it then. At the top level
    // there is no next one to count towards, so a word stands in place of the numbers.
    commander().setnLevel(KovCommandManager::sharedInstance()->getCommandMaxLevel());
    playScript(kOpen + std::string(R"(until "Full")"));
}

TEST_F(ProfileTest, AChosenPortraitShowsEverywhereAndIsKept) {
    enterCity();
    playScript(kOpen + std::string(R"(tap "Portrait")"));
    // The worn portrait comes first, and its tick right after it.
    EXPECT_EQ(choice().at(1), "tick");
    playScript(R"(tap "Head_rocketeer.png"
                  gone "Commander")");
    EXPECT_EQ(player().icon, "Head_rocketeer");
    EXPECT_EQ(shown("Head_rocketeer.png"), 2u) << "in the profile and in the city";
    EXPECT_EQ(shown("Head_girl.png"), 0u);

    // Enters again, so that the portrait has to come from what the server has kept. kOpen would
    // not find the profile now, because the girl's picture is gone from the city.
    enterCity();
    playScript(R"(tap "Head_rocketeer.png"
                  tap "Portrait")");
    const Names offered = choice();
    EXPECT_EQ(std::count(offered.begin(), offered.end(), "tick"), 1);
    // The tick follows its portrait, so the entry before it names the chosen one: with the tick at
    // index 2, that is index 1.
    EXPECT_EQ(std::find(offered.begin(), offered.end(), "tick")[-1], "Head_rocketeer.png");
    playScript(R"(tap "Head_girl.png"
                  gone "Commander")");
    EXPECT_EQ(commander().getsIcon(), "Head_girl");
}

TEST_F(ProfileTest, ARefusedPortraitChangesNothing) {
    enterCity();
    // Cleared after entering, so the client still believes in the rocketeer and offers his
    // portrait, while the server no longer finds him and refuses.
    player().soldiers.clear();
    playScript(kOpen + std::string(R"(tap "Portrait"
                                      tap "Head_rocketeer.png"
                                      until "Recruit this soldier first.")"));
    // The choice stays open after a refusal, and neither side has taken the new portrait.
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::ccHead);
    EXPECT_EQ(commander().getsIcon(), "Head_girl");
    EXPECT_EQ(player().icon, "Head_girl");
}

TEST_F(ProfileTest, TheChoiceHoldsOnePortraitOfEachKindOfSoldier) {
    player().soldiers.clear();
    // The formation is emptied too, so that it names no soldier who is gone.
    player().formation.soldiers.clear();
    enterCity();
    playScript(kOpen + std::string(R"(tap "Portrait"
                                      shot none.png)"));
    EXPECT_EQ(choice(), (Names{"Head_girl.png", "tick"}));

    // Recruits each matching row twice, under different guids, so a choice that listed soldiers
    // rather than kinds would show its portraits double.
    for (int copy = 0; copy < 2; ++copy) {
        for (const TableRow& row : server::table("Solr_Soldier")) {
            if (row.i("Type") == 1)
                player().soldiers.push_back(server::recruit(row.i("Id"), server->players.newGuid()));
        }
    }
    enterCity();
    playScript(kOpen + std::string(R"(tap "Portrait"
                                      shot top.png
                                      drag 370 200 370 400 0.3
                                      wait 2
                                      shot foot.png)"));
    EXPECT_EQ(choice().size(), player().soldiers.size() / 2);
    EXPECT_EQ(player().icon, "Head_girl") << "a drag chooses nothing";
}

TEST_F(ProfileTest, TheSwitchesActAtOnceAndAreKept) {
    enterCity();
    // Sounds are numbered as they begin.
    const auto playing = [] {
        // Starts a sound to learn the newest number, then counts which of the earlier ones still
        // play. If it gets 5, then 4, 3, 2 and 1 are asked; the probe itself is not counted. It
        // goes to audio() directly, past the switches under test.
        int count = 0;
        for (int id = audio().play(KovSoundManager::sharedInstance()->GetSoundFileFromId(136200004)); --id > 0;)
            count += audio().isPlaying(id);
        return count;
    };
    // The wait lets the sounds of the taps die away, so that the music alone is left to count.
    playScript(kOpen + std::string(R"(tap "Settings"
                                      wait 2)"));
    EXPECT_EQ(playing(), 1) << "the music";
    playScript(R"(tap 650 384
                  wait 2
                  shot music_off.png)");
    EXPECT_EQ(playing(), 0);
    // The first tap brings the music back and the second turns the effects off, so the two
    // switches end up in opposite states.
    playScript(R"(tap 650 384
                  wait 2
                  tap 650 288
                  wait 2)");
    EXPECT_EQ(playing(), 1);
    EXPECT_FALSE(KovSoundManager::sharedInstance()->getbOpenSoundEffect());
    // Reads the settings from storage again, so values that were merely held in memory would be
    // lost. Each default below is the opposite of what is expected, and a missing entry fails too.
    userDefaults().reload();
    EXPECT_TRUE(userDefaults().getBool("BGMusic", false));
    EXPECT_FALSE(userDefaults().getBool("SoundEffect", true));

    enterCity();
    // Of the two switches just the effects are off, so the picture tapped here is theirs, and the
    // tap turns them on again.
    playScript(kOpen + std::string(R"(tap "Settings"
                                      tap "PuSettingClose.png")"));
    EXPECT_TRUE(KovSoundManager::sharedInstance()->getbOpenSoundEffect());
}

TEST_F(ProfileTest, TheBlackListOpensOverTheSettings) {
    enterCity();
    playScript(kOpen + std::string(R"(tap "Settings"
                                      tap "View"
                                      until "Blocked players"
                                      until "Nobody here. How nice!"
                                      tap "Public_V2_Btn_GuanBi_N.png"
                                      gone "Nobody here. How nice!")"));
    // Closing the black list uncovers the settings from which it was opened.
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::setting);
}

using ProfileServerTest = ServerTest;

TEST_F(ProfileServerTest, OnlyOnesOwnCommanderAndSoldiersLendTheirPortraits) {
    logIn();
    // The cases run in this order on one player, each starting from the portrait that the last
    // accepted one left. A soldier's portrait needs such a soldier, a commander's must fit the
    // gender, and a name with its file ending is no valid id.
    const std::pair<const char*, ErrorCode> cases[] = {
        {"Head_rifleman", Success},
        {"Head_girl", SystemSettings_GenderError},
        {"Head_boyArmor", SystemSettings_IconError},
        {"Head_jet", SystemSettings_NotHaveSoldier},
        {"Head_boy.png", SystemSettings_IconError},
        {"Head_boy", Success},
    };
    for (const auto& [icon, expected] : cases) {
        const std::string before = player().icon;
        CMD_SYSTEMSETTINGS_CTS_CHANGEICON message;
        message.set_iconid(icon);
        // Emptied for each case, because the whole list is compared below.
        refusals.clear();
        request(owner, message).answer<CMD_SYSTEMSETTINGS_STC_CHANGEICONRESPONSE>().send();
        // The spinner goes when the request has been settled either way; before that, the old
        // portrait would still be found.
        until([&] { return !spinner; });
        EXPECT_EQ(refusals, expected == Success ? std::vector<int>() : std::vector<int>{expected}) << icon;
        EXPECT_EQ(player().icon, expected == Success ? icon : before);
    }
}

}  // namespace
