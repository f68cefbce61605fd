/*
 * Runs scripts against the current scene and draws pictures off screen when the player asks for
 * one. Reading errors and playing errors both come back as text, where an empty one means success;
 * `playScript` turns that into an expectation. Texts on a shot are checked as it is taken.
 */
#include "tests/support/PlayScript.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <memory>

#include "desktop/Loop.h"
#include "desktop/Surface.h"
#include "engine/app/Director.h"
#include "engine/draw/Renderer.h"
#include "tests/support/Folders.h"
#include "tests/support/TextCheck.h"

using namespace engine;

// One surface for the whole process, since textures that were drawn stay in it.
static Image takePicture() {
    static std::string error;
    // Released on purpose, so it is never destroyed. If opening fails, that is not tried again:
    // each later picture reports the same error.
    static const Surface* surface = openOffscreen(1, 1, {}, error).release();
    if (!surface) {
        ADD_FAILURE() << error;
        return {};
    }
    const Size size = director().frameSize();
    Renderer renderer(static_cast<int>(size.width), static_cast<int>(size.height), true);
    renderer.draw(*director().scene());
    return renderer.read();
}

static std::vector<std::string>& allowedTexts() {
    static std::map<const testing::TestInfo*, std::vector<std::string>> byTest;
    // Keyed by the running test, so that what one test allows does not count for the next.
    return byTest[testing::UnitTest::GetInstance()->current_test_info()];
}

void allowText(const std::string& part) { allowedTexts().push_back(part); }

static void checkTexts(const std::string& picture) {
    for (const TextFault& fault : findTextFaults()) {
        // A fault can involve two texts, and an allowed part in either of them excuses it.
        const auto names = [&](const std::string& part) {
            return fault.text.find(part) != std::string::npos || fault.other.find(part) != std::string::npos;
        };
        if (std::none_of(allowedTexts().begin(), allowedTexts().end(), names))
            ADD_FAILURE() << picture << ": " << fault.what;
    }
}

std::string failureOf(const std::string& script) {
    std::vector<ScriptCommand> commands;
    if (const std::string error = readScript(script, commands); !error.empty()) return error;
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    const std::string folder = kPictureFolder + "/" + test->test_suite_name() + "." + test->name();
    // The callback refers to the player that is just being constructed, so it may run only once
    // the constructor is done. Pictures for commands other than `shot` are not checked for texts.
    ScriptPlayer player(std::move(commands), folder, [&] {
        if (player.command().name == "shot") checkTexts(folder + "/" + player.command().text);
        return takePicture();
    });
    while (!player.isOver()) stepFast(&player);
    return player.failure();
}

void playScript(const std::string& script) { EXPECT_EQ(failureOf(script), ""); }
