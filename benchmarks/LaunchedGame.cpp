/*
 * Starts the real game inside a benchmark's process and takes it down again. A DataFolder comes
 * first, because it tells the file layer where to read tables and where to write. LaunchedGame
 * then builds surface, platform, channel and renderer, hands the engine's globals plain pointers
 * to them, and launches last. On the way out it clears those globals before the objects go.
 */
#include "benchmarks/LaunchedGame.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "Classes/Game.h"
#include "Classes/framework/GameApplication.h"
#include "engine/app/Director.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

using namespace engine;

DataFolder::DataFolder() : path(std::filesystem::temp_directory_path() / "kov-benchmark-XXXXXX") {
    // mkdtemp replaces the X's in place, so from here on path holds the real folder's name.
    if (!mkdtemp(path.data())) throw std::runtime_error("cannot make " + path);
    files().setSearchPaths({RESOURCES});
    files().setWritablePath(path);
    setLogSink([](LogLevel, const std::string&) {});
}

DataFolder::~DataFolder() {
    std::error_code ignored;
    // With an error code, so that a failed removal doesn't throw out of a destructor.
    std::filesystem::remove_all(path, ignored);
}

LaunchedGame::LaunchedGame(Drawing drawing, int port, int width, int height) {
    std::string error;
    const bool isShown = drawing == Drawing::inWindow;
    surface_ = isShown ? openWindow("benchmark", width, height, {}, error) : openOffscreen(width, height, {}, error);
    if (!surface_) throw std::runtime_error(error);
    platform_.reset(
        new DesktopPlatform(*surface_, {{"account", kAccount}, {"server", "127.0.0.1:" + std::to_string(port)}}));
    setPlatform(platform_.get());
    U8SDKInterface::setInstance(&channel_);
    if (drawing != Drawing::off) renderer_ = std::make_unique<Renderer>(width, height, !isShown);
    if (drawing == Drawing::intoMemory) setenv("SDL_AUDIODRIVER", "dummy", 1);  // mixed, but not heard
    if (drawing != Drawing::off) audio().openDevice();
    director().setRenderer(renderer_.get());
    director().setFrameSize({static_cast<float>(width), static_cast<float>(height)});
    gameApplication().setFirstScene(startGame);
    if (!application().launched()) throw std::runtime_error("the game doesn't start");
}

LaunchedGame::~LaunchedGame() {
    // Shut down first, while renderer, channel and platform are still there to be used.
    director().shutDown();
    director().setRenderer(nullptr);
    U8SDKInterface::setInstance(nullptr);
    setPlatform(nullptr);
}
