#include <cmath>
#include <filesystem>

#include "Classes/Network/socket/TCPClientSocket.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/update/KovNetResource.h"
#include "engine/draw/FrameCache.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"
#include "engine/nodes/ProgressNode.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/BitmapFont.h"
#include "engine/text/Label.h"
#include "tests/login/UpdateTest.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

// --- the check ---

TEST_F(UpdateTest, WithoutAServiceTheRoadGoesOnWithWhatWasDownloaded) {
    device.settings["update-server"] = "";
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(asked(true), Names());
    EXPECT_EQ(files().read("a.txt"), "old a");
}

TEST_F(UpdateTest, AGameThatIsUpToDateTellsItsVersionsAndGoesOn) {
    tables().setsAppVersion("1.0 b&c");
    answerCheck(R"({"returnflag": 2, "resversion": "7.0.0"})");
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(asked(true),
              Names{"/CheckVersion.ashx?resourceVersion=1.0.4&softVersion=1.0%20b%26c&packName=com.brenx.kov"});
    expectAsBefore();
}

TEST_F(UpdateTest, OneFailedCheckGoesUnnoticed) {
    plan("/CheckVersion.ashx",
         [isFirst = true](Reply& answer) mutable { answer.status = std::exchange(isFirst, false) ? 503 : 200; });
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(asked(true).size(), 2u);
    expectUpdated();
}

TEST_F(UpdateTest, AServiceThatCannotBeReachedIsAskedAgainByTheButton) {
    const std::string address = std::exchange(device.settings["update-server"], "127.0.0.1:1");
    launch();
    playScript(R"(until "Can't check for updates"
                  shot unreachable.png)");
    device.settings["update-server"] = address;
    playScript(R"(tap "OK"
                  until "Home beach")");
    expectUpdated();
}

TEST_F(UpdateTest, AnAnswerThatMeansNothingCanBeAskedForAgain) {
    for (const char* body : {"<html>Welcome to the hotel</html>", R"({"returnflag": 9})"}) {
        expectWarning("the update service's answer");
        answerCheck(body);
        launch();
        playScript(R"(until "strange answer")");
        answerCheck(R"({"returnflag": 2})");
        playScript(R"(tap "OK"
                      until "Home beach")");
    }
}

TEST_F(UpdateTest, AnAnswerThatOffersNothingStopsTheRoad) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"returnflag": 1, "firstVerIsforce": true, "resourceList": []})", "The update is empty"},
        {R"({"returnflag": 1, "resourceList": "none"})", "The update is empty"},
        {R"({"returnflag": 3, "returnurl": ""})", "isn't ready yet"},
        {R"({"returnflag": 4})", "has a problem"},
    };
    for (const auto& [body, message] : cases) {
        SCOPED_TRACE(body);
        answerCheck(body);
        launch();
        expectStop(message);
    }
}

// --- resources ---

TEST_F(UpdateTest, AnUpdateComesIntoUseBeforeTheLogin) {
    launch();
    EXPECT_EQ(files().read("a.txt"), "old a");
    playScript(kLoggedIn);
    expectUpdated();
    EXPECT_EQ(files().read("z.txt"), "z");
    EXPECT_EQ(fs::status(folder() + "DV_Trqm/Resources/deep").permissions(), fs::perms::owner_all);

    asked();
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(asked(), Names());
}

TEST_F(UpdateTest, TheTablesInMemoryAreReadAgain) {
    put("releases/1.0.6/i18n/Data/JsonData/",
        {{"Glob_GlobalConfig.json", R"({"data": [{"Name": "MainOpenLevel", "Value": "77"}]})"},
         {"Glob_GlobalTipsConfig.json", R"({"data": [{"Name": "Tip", "Message": "tip"}]})"},
         {"Glob_ErrorCode.json", R"({"data": [{"Code": "1", "Message": "error"}]})"},
         {"Loading_WarmPrompt.json", R"({"data": [{"Id": "1", "Text": "prompt"}]})"},
         {"ChangeString.json", R"({"CONFIRM": "Aye"})"},
         {"SoundConfig.json", R"({"data": [{"Id": "1", "FileName": "new.wav"}]})"},
         {"Res_Public.json", R"({"data": ["new.png"]})"},
         {"Animation.json", R"({"data": [{"Name": "Public_JuHua", "FrameCount": "1"}]})"}});
    launch();
    EXPECT_EQ(KovJsonManager::getGlobalConfig("MainOpenLevel").i(), 1);
    playScript(kLoggedIn);
    EXPECT_EQ(KovJsonManager::getGlobalConfig("MainOpenLevel").i(), 77);
    EXPECT_EQ(KovJsonManager::getGlobalTipsConfig("Tip"), "tip");
    EXPECT_EQ(KovJsonManager::getGlobalErrcode(1), "error");
    EXPECT_EQ(KovJsonManager::getLoadingWarmPrompt(1), "prompt");
    EXPECT_EQ(text("CONFIRM"), "Aye");
    EXPECT_EQ(KovSoundManager::sharedInstance()->GetSoundFileFromId(1), "Sound/new.wav");
    EXPECT_EQ(tables().GetResListFromResType(ResourceType::common), Names{"new.png"});
    EXPECT_EQ(KovAnimationManager::sharedInstance()->animationWithName("Public_JuHua", 1)->frames().size(), 1u);
    expectVersion("1.0.6");
}

TEST_F(UpdateTest, PicturesAreReadAgainWithAllThatDescribesThem) {
    const auto pack = [this](const std::string& place, int width) {
        const std::string mark = std::to_string(width);
        put(place, {{"x.plist",
                     "<plist><dict><key>frames</key><dict><key>x</key><dict><key>frame</key><string>{{0,0},{" + mark +
                         ",1}}</string></dict></dict><key>metadata</key><dict><key>textureFileName"
                         "</key><string>x.png</string></dict></dict></plist>"},
                    {"x.fnt", "common lineHeight=" + mark + "\npage id=0 file=\"x.png\"\nchars count=0\n"},
                    {"y.atlas", "x.png\nx 0 0 " + mark + " 1\n"},
                    {"y.json", "{}"}});
        const Image picture{width, 1, true, std::vector<uint8_t>(static_cast<size_t>(width) * 4, 255)};
        ASSERT_TRUE(writePng(picture, folder() + place + "x.png"));
    };
    const auto widths = [] {
        return std::vector<float>{static_cast<float>(textures().get("x.png")->pixelWidth()),
                                  frames().get("x")->sourceSize().width, BitmapFont::find("x.fnt")->lineHeight()};
    };
    pack("DV_Trqm/Resources/", 2);
    pack("releases/1.0.6/", 1);
    launch();
    frames().addSheet("x.plist");
    EXPECT_EQ(widths(), std::vector<float>(3, 2));
    EXPECT_TRUE(Skeleton::create("y.json", "y.atlas"));
    playScript(kLoggedIn);
    EXPECT_EQ(widths(), std::vector<float>(3, 1));
    EXPECT_TRUE(Skeleton::create("y.json", "y.atlas")) << "its part was wider than the picture is now";
    frames().removeSheet("x.plist");
}

TEST_F(UpdateTest, FilesThatAreRightAlreadyAreNotFetched) {
    put("DV_Trqm/Resources/", contentsOf("releases/1.0.5"));
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(asked(), Names());
    expectUpdated();
}

TEST_F(UpdateTest, ACleanUpdateFetchesAllAndTakesTheOldAwayOnlyOnceItIsWhole) {
    const Contents clean = {{"a.txt", "old a"}, {"kept.txt/is a folder now", "y"}};
    put("releases/1.0.6-clean/", clean);
    const std::string other = "/1.0.6-clean/kept.txt/is%20a%20folder%20now";
    plan(other, [](Reply& answer) { answer.status = 404; });
    expectWarning("downloadFile");
    launch();
    expectStop("The update failed");

    plan(other);
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(contentsOf("DV_Trqm/Resources"), clean);
    expectVersion("1.0.6");
}

TEST_F(UpdateTest, ACleanVersionWithoutFilesGoesBackToThePack) {
    fs::create_directories(folder() + "releases/1.0.6-clean");
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(contentsOf("DV_Trqm"), Contents());
    expectVersion("1.0.6");
}

TEST_F(UpdateTest, ADownloadThatIsCutOffChangesNothingAndGoesOnAtTheNextStart) {
    plan(kLargeFile, [](Reply& answer) { answer.breaksAt = kMegabyte; });
    expectWarning("downloadFile");
    launch();
    playScript(R"(until "The update failed"
                  shot cut.png)");
    expectStop("The update failed");
    playScript(R"(until "Downloading new content"
                  until "1.0 of 2.0 MB"
                  shot half.png)");
    EXPECT_FLOAT_EQ(std::round(onStage<ProgressNode>().at(0)->percentage()), 50);

    plan(kLargeFile);
    put("DV_Trqm/Update/", {{"of another update.txt", "?"}, {"z.txt", "x"}});
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(asked(), (Names{kLargeFile, "/1.0.5/z.txt"}));
    expectUpdated();
}

TEST_F(UpdateTest, AFileWithTheWrongDigestOrSizeIsThrownAway) {
    plan("/1.0.5/a.txt", [](Reply& answer) { answer.body = "new A"; });
    expectWarning("came damaged");
    launch();
    expectStop("arrived damaged");

    plan("/1.0.5/a.txt");
    amendCheck(R"("size":5)", R"("size":6)");
    expectWarning("came damaged");
    launch();
    expectStop("arrived damaged");
    EXPECT_EQ(contentsOf("DV_Trqm/Update"), Contents());
}

TEST_F(UpdateTest, ADownloadWithoutAnEndIsBrokenOff) {
    const auto flood = [](Reply& answer) { answer.body = kLarge, answer.lingers = true; };
    plan("/1.0.5/a.txt", flood);
    expectWarning("came damaged");
    launch();
    expectStop("arrived damaged");

    put("releases/", {{"1.1.0.apk", kLarge}});
    amendCheck("totalSize", "unknown");
    plan("/1.1.0.apk", flood);
    device.space = 2 * kMegabyte;
    expectWarning("downloadFile");
    launch();
    expectStop("Not enough free space");
    EXPECT_EQ(contentsOf("card"), Contents());
}

TEST_F(UpdateTest, AFileWithoutADigestIsTakenAsItComes) {
    amendCheck("md5", "unknown");
    plan("/1.0.5/a.txt", [](Reply& answer) { answer.body = "any a"; });
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(files().read("a.txt"), "any a");
}

TEST_F(UpdateTest, ATotalOfNothingShowsAnEmptyBar) {
    amendCheck("totalSize", "unknown");
    plan("/1.0.5/z.txt", [](Reply& answer) { answer.status = 404; });
    expectWarning("downloadFile");
    launch({1024, 768});
    expectStop("The update failed");
    playScript("shot nothing.png");
    EXPECT_EQ(onStage<ProgressNode>().at(0)->percentage(), 0);
}

TEST_F(UpdateTest, AnUpdateNeedsAMegabyteMoreThanIsStillToCome) {
    put("DV_Trqm/Update/", {{"a.txt", "new a"}});
    device.space = 3 * kMegabyte;  // the last file has one byte
    launch();
    expectStop("Not enough free space");

    ++device.space;
    launch();
    playScript(kLoggedIn);
    expectUpdated();
}

TEST_F(UpdateTest, NamesThatHaveNoPlaceInTheFolderAreRefused) {
    const std::string absolute = "/" + folder() + "outside.txt";
    for (const std::string& name :
         Names{"", "/", "../z.txt", "/../../z.txt", "deep/../../z.txt", absolute, "deep/", ".", "kept.txt/z.txt",
               "i18n", "/i18n/Data", std::string(kGameFont) + "/z.txt"}) {
        SCOPED_TRACE(name);
        amendCheck(R"("localUrl":"/z.txt")", R"("localUrl":")" + name + '"');
        expectWarning("must not write");
        launch();
        expectStop("server has a problem");
        EXPECT_EQ(contentsOf("DV_Trqm").size(), kOld.size());
    }

    plan("/CheckVersion.ashx");
    put("releases/1.0.6-clean/", {{"i18n", "no folder"}});
    expectWarning("must not write");
    launch();
    expectStop("server has a problem");
}

TEST_F(UpdateTest, AFileThatStandsForAFolderOfThePackGivesWay) {
    put("DV_Trqm/Resources/", {{"i18n", "no folder"}});
    put("releases/1.0.6/i18n/Data/JsonData/", {{"ChangeString.json", R"({"CONFIRM": "Aye"})"}});
    launch();
    playScript(kLoggedIn);
    EXPECT_EQ(text("CONFIRM"), "Aye");
}

TEST_F(UpdateTest, NoVersionIsStoredUntilEveryFileIsInPlace) {
    const std::string obstacle = folder() + "DV_Trqm/Resources/z.txt";
    plan("/1.0.5/z.txt", [obstacle](Reply&) { fs::create_directory(obstacle); });
    expectWarning("cannot replace");
    launch();
    playScript(R"(until "The update failed")");
    expectVersion("1.0.4");

    plan("/1.0.5/z.txt");
    fs::remove(obstacle);
    launch();
    playScript(kLoggedIn);
    expectUpdated();
}

TEST_F(UpdateTest, AChangeThatTheGamesEndCutOffIsFinishedBeforeTheFirstFileIsRead) {
    put("DV_Trqm/Whole/", {{"a.txt", "new a"}});
    launch();
    EXPECT_EQ(files().read("a.txt"), "new a");
}

TEST_F(UpdateTest, ANewerPackDoesAwayWithWhatAnOlderVersionHasDownloaded) {
    userDefaults().setString("TRQM_RV", "1.0.2");
    launch();
    EXPECT_EQ(files().read("a.txt"), "");
    EXPECT_EQ(contentsOf("DV_Trqm"), Contents());
}

TEST_F(UpdateTest, WithoutWiFiThePlayerIsAskedFirst) {
    device.network = 0;
    launch({1600, 720});
    playScript(R"(until "aren't on Wi-Fi"
                  shot question.png
                  tap "Cancel"
                  until "again on Wi-Fi"
                  wait 1
                  shot declined.png)");
    EXPECT_EQ(asked(), Names());
    expectAsBefore();

    launch();
    playScript(R"(tap "OK"
                  until "Home beach")");
    expectUpdated();
}

TEST_F(UpdateTest, WhoStopsInTheMiddleOfADownloadDoesNotHoldUpTheOthersForEver) {
    plan("/1.0.5/z.txt", [](Reply& answer) { answer.body.assign(32 * kMegabyte, 'L'); });  // more than a line holds
    TCPClientSocket stopped(IPAddress(), service->port()), next(IPAddress(), service->port());
    const auto ask = [](TCPSocket& line, const std::string& name) {
        const std::string request = "GET " + name + " HTTP/1.1\r\n\r\n";
        line.SendData(request.data(), static_cast<int>(request.size()));
    };
    ask(stopped, "/1.0.5/z.txt");
    ask(next, "/CheckVersion.ashx");
    char first = 0;
    ASSERT_TRUE(next.HasInput(30'000));
    EXPECT_EQ(next.RecvData(&first, 1), 1);
}

// --- the screen's end ---

TEST_F(UpdateTest, ALogoutBreaksTheDownloadOff) {
    launchIntoStall();
    expectAsBefore();
    const Weak<Node> screen = onStage<KovNetResource>().at(0);
    plan(kLargeFile);
    channel.logout();
    run(2.0f / 60);
    EXPECT_FALSE(screen);

    server->stepWithFrames();
    playScript(kLoggedIn);
    EXPECT_EQ(asked(), (Names{"/1.0.5/a.txt", kLargeFile, kLargeFile, "/1.0.5/z.txt"}));
    expectUpdated();
}

TEST_F(UpdateTest, ASecondLoginReplacesTheScreen) {
    launchIntoStall();
    const Weak<Node> first = onStage<KovNetResource>().at(0);
    channel.login();
    until([&] { return !first; });
    awaitStall();
    EXPECT_EQ(onStage<KovNetResource>().size(), 1u);
}

TEST_F(UpdateTest, AScreenTakesItsQuestionWithIt) {
    device.network = 0;
    launch();
    playScript(R"(until "aren't on Wi-Fi")");
    device.network = 1;
    channel.login();
    playScript(kLoggedIn);
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    expectUpdated();
}

// --- a new package ---

TEST_F(UpdateTest, ANewPackageIsFetchedAnewAndHandedToTheInstaller) {
    put("releases/", {{"1.1.0.apk", kLarge}});
    put("card/DV_Trqm/", {{"1.1.0.apk", kLarge}});
    amendCheck("totalSize", "unknown");
    launch();
    playScript(R"(until "Downloading the new version"
                  until "2.0 of 2.0 MB"
                  wait 1
                  shot package.png)");
    EXPECT_EQ(asked(), Names{"/1.1.0.apk"});
    EXPECT_EQ(device.installed, Names{folder() + "card/DV_Trqm/1.1.0.apk"});
    EXPECT_TRUE(contentsOf("card/DV_Trqm") == (Contents{{"1.1.0.apk", kLarge}}));
    EXPECT_EQ(contentsOf("DV_Trqm"), Contents());
    expectVersion("0");
    EXPECT_TRUE(requests.empty());
}

TEST_F(UpdateTest, APackageThatTheDeviceRefusesChangesNothing) {
    put("releases/", {{"1.1.0.apk", "package"}});
    device.installs = false;
    expectWarning("doesn't install");
    launch();
    playScript(R"(until "can't install the new version"
                  shot refused.png)");
    expectStop("can't install the new version");
    EXPECT_EQ(device.installed.size(), 1u);
}

TEST_F(UpdateTest, APackageThatIsWrongIsNotInstalled) {
    put("releases/", {{"1.1.0.apk", "package"}});
    plan("/1.1.0.apk", [](Reply& answer) { answer.body = "garbage"; });
    expectWarning("came damaged");
    launch();
    expectStop("arrived damaged");

    device.space = kMegabyte;
    launch();
    expectStop("Not enough free space");

    for (const char* name : {"/", "/.."}) {
        amendCheck("/1.1.0.apk", name);
        expectWarning("must not write");
        launch();
        expectStop("server has a problem");
    }
    EXPECT_EQ(device.installed, Names());
    EXPECT_EQ(contentsOf("card"), Contents());
}

// --- the service ---

TEST_F(UpdateTest, TheServiceHandsOutNothingBesideItsReleases) {
    put("", {{"secret.txt", "secret"}});
    for (const std::string& path : Names{"/%2e%2e/secret.txt", "/" + folder() + "secret.txt", "/1.0.5"}) {
        int status = 0;
        httpGet(owner, "http://" + device.settings["update-server"] + path, "",
                [&](const HttpReply& reply) { status = reply.status; });
        until([&] { return status != 0; });
        EXPECT_EQ(status, 404) << path;
    }
}

}  // namespace
