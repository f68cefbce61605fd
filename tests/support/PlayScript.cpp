#include "tests/support/PlayScript.h"

#include <gtest/gtest.h>

#include <memory>

#include "desktop/Loop.h"
#include "desktop/Surface.h"
#include "engine/app/Director.h"
#include "engine/draw/Renderer.h"
#include "tests/support/Folders.h"

using namespace engine;

// One surface for the whole process, since textures that were drawn stay in it.
static Image takePicture() {
    static std::string error;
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

std::string failureOf(const std::string& script) {
    std::vector<ScriptCommand> commands;
    if (const std::string error = readScript(script, commands); !error.empty()) return error;
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    ScriptPlayer player(std::move(commands), kPictureFolder + "/" + test->test_suite_name() + "." + test->name(),
                        takePicture);
    while (!player.isOver()) stepFast(&player);
    return player.failure();
}

void playScript(const std::string& script) { EXPECT_EQ(failureOf(script), ""); }
