/*
 * Gives each test an engine in a known state and moves it only by frames of fixed length. Touches
 * go to the input and are followed by one frame each, so that the nodes can react. Warnings are
 * gathered from the log throughout and compared with the announced ones at the end, when the
 * engine is already down.
 */
#include "tests/support/EngineTest.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"
#include "engine/input/Input.h"

using namespace engine;

constexpr double kStart = 1767265200;  // 1 January 2026, 11:00 UTC, in the first year that the server believes

void EngineTest::SetUp() {
    // Files of the tests that run beside this one lie elsewhere.
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    folder_ = testing::TempDir() + "kov_" + test->test_suite_name() + "_" + test->name() + "/";
    // A run that broke off may have left files here.
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);

    setLogSink([this](LogLevel level, const std::string& line) {
        if (level != LogLevel::info) warnings_.push_back(line);
    });
    wallClock().set(kStart);
    seedRandom(1);
    files().setSearchPaths({kResourceFolder});
    files().setWritablePath(folder_);
    userDefaults().reload();
    director().setFrameSize({1136, 640});
    director().setContentScale(1);
    director().setgSceneSize({1136, 640});
    scene = Node::create();
    scene->setContentSize({1136, 640});
    director().run(scene);
}

void EngineTest::TearDown() {
    scene = nullptr;
    // Comes before the sink is removed, so that warnings from shutting down are still gathered and
    // judged below.
    director().shutDown();
    setLogSink(nullptr);
    for (const std::string& part : expected_) {
        const auto found = std::find_if(warnings_.begin(), warnings_.end(),
                                        [&](const std::string& line) { return line.find(part) != std::string::npos; });
        if (found == warnings_.end()) {
            ADD_FAILURE() << "no warning with: " << part;
        } else {
            // One announcement uses up one warning: the same warning twice needs two
            // announcements, and what remains fails the test.
            warnings_.erase(found);
        }
    }
    for (const std::string& line : warnings_) ADD_FAILURE() << "unexpected warning: " << line;
    std::filesystem::remove_all(folder_);
}

void EngineTest::run(float seconds) {
    // Rounds to the nearest frame, but runs at least one: 0.7 s gives 42 frames, and 0.001 s still
    // gives 1.
    const int frames = std::max(1, static_cast<int>(seconds * 60 + 0.5f));
    for (int i = 0; i < frames; ++i) director().step(1.0f / 60);
}

void EngineTest::press(float x, float y) {
    input().touchBegan(0, {x, y});
    frame();
}

void EngineTest::drag(float x, float y) {
    input().touchMoved(0, {x, y});
    frame();
}

void EngineTest::release(float x, float y) {
    input().touchEnded(0, {x, y});
    frame();
}

void EngineTest::tap(float x, float y) {
    press(x, y);
    release(x, y);
}
