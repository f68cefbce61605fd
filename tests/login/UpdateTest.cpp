/*
 * Runs the game against an update service on the same machine and checks the files and the version
 * left behind. SetUp lays out the old resources and the new release, then starts the service and
 * points the game's settings to it. Each request passes through one function that notes its target
 * and lets a plan change the answer, so plans must be made before the request they are meant for.
 * The expectations compare the resource folder as a whole and the version both as saved and as the
 * tables report it. The noted targets and the plans share one mutex.
 */
#include "tests/login/UpdateTest.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

#include "Classes/login/update/KovNetResource.h"
#include "Classes/login/update/ResourceChange.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"
#include "engine/text/Label.h"

using namespace engine;
namespace fs = std::filesystem;

constexpr const char* kCheck = "/CheckVersion.ashx";

void UpdateTest::SetUp() {
    RoadTest::SetUp();
    const auto amend = [this](const std::string& target, Reply& answer) {
        const std::lock_guard<std::mutex> lock(mutex_);
        targets_.push_back(target);
        // Plans go by the path alone, so what follows the question mark in a check doesn't matter.
        const auto plan = plans_.find(target.substr(0, target.find('?')));
        if (plan != plans_.end()) plan->second(answer);
    };
    service.emplace(folder() + "releases", 0, amend);
    device.settings = phone.settings;
    // The port is asked of the running service, so this has to follow the emplace.
    device.settings["update-server"] = "127.0.0.1:" + std::to_string(service->port());
    device.shared = folder() + "card";
    setPlatform(&device);

    put("DV_Trqm/Resources/", kOld);
    put("releases/1.0.5/", {{"a.txt", "new a"}, {"deep/b b.bin", kLarge}, {"z.txt", "z"}});
    userDefaults().setString("TRQM_RV", "1.0.4");
    // Saved at once, because expectVersion reloads the defaults and must find 1.0.4 where no
    // update took place.
    userDefaults().flush();
    tables().setsResVersion("1.0.4");
    tables().setsAppVersion("1.0.0");
}

void UpdateTest::TearDown() {
    RoadTest::TearDown();
    // After the game has been taken down, so that the service is there as long as the game may ask
    // it.
    service.reset();
    const ResourceChange change;  // what was read outlives the test
    files().setSearchPaths({kResourceFolder});
}

void UpdateTest::put(const std::string& place, const Contents& contents) {
    for (const auto& [name, content] : contents) writeFile(folder() + place + name, content);
}

Contents UpdateTest::contentsOf(const std::string& place) {
    Contents contents;
    std::error_code none;
    // With the error code a missing folder gives no files instead of an exception.
    for (const auto& file : fs::recursive_directory_iterator(folder() + place, none)) {
        if (file.is_regular_file())
            contents[file.path().lexically_relative(folder() + place)] = files().read(file.path());
    }
    return contents;
}

// --- the service ---

void UpdateTest::plan(const std::string& path, std::function<void(Reply&)> change) {
    const std::lock_guard<std::mutex> lock(mutex_);
    plans_[path] = std::move(change);
}

void UpdateTest::answerCheck(const std::string& body) {
    plan(kCheck, [body](Reply& answer) { answer.body = body; });
}

void UpdateTest::amendCheck(const std::string& part, const std::string& replacement) {
    // The part has to occur in the answer: if find fails, replace throws. The strings are copied,
    // as the plan runs later.
    plan(kCheck, [=](Reply& answer) { answer.body.replace(answer.body.find(part), part.size(), replacement); });
}

Names UpdateTest::asked(bool checks) {
    const std::lock_guard<std::mutex> lock(mutex_);
    // The list is emptied whichever kind is wanted. After asked(true) the files requested before
    // it are gone as well, so a test can't get both with two calls.
    Names names = std::exchange(targets_, {});
    const auto isOther = [checks](const std::string& target) { return (target.find(kCheck) == 0) != checks; };
    names.erase(std::remove_if(names.begin(), names.end(), isOther), names.end());
    return names;
}

// --- the download ---

void UpdateTest::launchIntoStall() {
    // The large file has two megabytes, so the answer stops at half, which awaitStall reads from
    // the label.
    plan(kLargeFile, [](Reply& answer) { answer.breaksAt = kMegabyte, answer.lingers = true; });
    launch();
    awaitStall();
}

void UpdateTest::awaitStall() {
    silence();  // or the server would wait for the download before each frame
    const auto isHalf = [](const Label* label) { return label->text() == "1.0 of 2.0 MB"; };
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    // The labels start out empty, so at least one frame runs before the stage is read. After a
    // minute the assertion leaves this method.
    for (std::vector<Label*> labels; std::none_of(labels.begin(), labels.end(), isHalf); labels = onStage<Label>()) {
        ASSERT_LT(std::chrono::steady_clock::now(), end);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frame();
    }
}

// --- the outcome ---

void UpdateTest::expectVersion(const std::string& version) {
    // Without the reload the value in memory would be compared, and an update that was never saved
    // would pass.
    userDefaults().reload();
    EXPECT_EQ(userDefaults().getString("TRQM_RV"), version);
    EXPECT_EQ(tables().getsResVersion(), version);
}

void UpdateTest::expectAsBefore() {
    EXPECT_TRUE(contentsOf("DV_Trqm/Resources") == kOld);
    expectVersion("1.0.4");
}

void UpdateTest::expectUpdated() {
    const Contents all = {{"a.txt", "new a"}, {"deep/b b.bin", kLarge}, {"kept.txt", "kept"}, {"z.txt", "z"}};
    // Compared as a bool, which keeps the two megabytes of the large file out of a failure's
    // message.
    EXPECT_TRUE(contentsOf("DV_Trqm/Resources") == all);
    // Counted from the folder above: the four files in Resources and no fifth elsewhere, such as a
    // part of a download.
    EXPECT_EQ(contentsOf("DV_Trqm").size(), all.size()) << "something is left beside the folder";
    EXPECT_TRUE(onStage<KovNetResource>().empty());
    expectVersion("1.0.5");
}

void UpdateTest::expectStop(const std::string& message) {
    // After the message is closed the script taps the place of the start button, then waits to
    // give a login the time to show itself.
    playScript("until \"" + message + "\"\ntap \"OK\"\ngone \"" + message + "\"\nwait 0.5\ntap 568 91\nwait 1");
    EXPECT_TRUE(requests.empty());
    // A single check: neither closing the message nor the tap asked again.
    EXPECT_EQ(asked(true).size(), 1u);
    expectAsBefore();
}
