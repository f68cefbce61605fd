/*
 * Runs the game on the desktop: main reads the options, and play readies the folders, a server, a
 * surface and the platform hooks, lets playGame run the frames, then takes things down again. The
 * helpers report trouble as a sentence and success as an empty string; play prints the sentence
 * and turns it into a failing exit code. The order of the steps counts: the writable folder comes
 * before the log, the surface before the renderer that draws with its context, and the hooks
 * before the launch.
 */
#include <pwd.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <optional>
#include <sstream>

#include "Classes/Game.h"
#include "Classes/framework/GameApplication.h"
#include "Classes/framework/screens/KovDeviceLayer.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "Classes/ui/boxes/Panel.h"
#include "desktop/DesktopChannel.h"
#include "desktop/DesktopPlatform.h"
#include "desktop/Loop.h"
#include "desktop/Options.h"
#include "desktop/sampler/Sampler.h"
#include "engine/app/Director.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/text/Label.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Process.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

// Returns the failing exit code as well, so that a caller can print and leave in one statement.
int complain(const std::string& sentence) {
    std::cerr << sentence << std::endl;
    return EXIT_FAILURE;
}

// A variable that is set but empty counts as missing. With XDG_DATA_HOME=/data the answer is
// /data/kov; with only HOME=/home/x it is /home/x/.local/share/kov.
fs::path userFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return fs::path(data) / "kov";
    const char* home = std::getenv("HOME");
    if (!home || !*home) {
        // Without HOME the user database decides; a user without an entry gives null, and then the
        // root stands in for his home.
        const passwd* user = getpwuid(getuid());
        home = user ? user->pw_dir : "/";
    }
    return fs::path(home) / ".local/share/kov";
}

// Sets the search path, the writable path and the log, in that order. Without an option the
// resources are looked for beside the executable, so the folder from which the game is started
// doesn't matter.
std::string findFolders(const Options& options) {
    const fs::path resources = options.resourceFolder.empty()
                                   ? fs::canonical("/proc/self/exe").parent_path() / "resources"
                                   : fs::path(options.resourceFolder);
    files().setSearchPaths({resources});
    // One file, the font, stands for all of the resources: if it is there, the folder is taken as
    // right.
    if (!files().exists(kGameFont)) {
        return "The game's resources are missing: there is no " + (resources / kGameFont).string() +
               ". Let ./play make them, or name their folder with --resources.";
    }
    const fs::path data = options.dataFolder.empty() ? userFolder() : fs::path(options.dataFolder);
    std::error_code error;
    // With an error code passed in, a failure doesn't throw, and a folder that exists already is
    // no error.
    fs::create_directories(data, error);
    // A folder that was there before may still be read-only. The reason goes into the same error
    // code, so that one message serves both cases.
    if (!error && access(data.c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
    if (error)
        return "Cannot write to " + data.string() + " (" + error.message() + "); name another folder with --data.";
    files().setWritablePath(data);
    // Only after the writable path is set, since the log's name is built from it.
    setLogFile(files().writablePath() + "log.txt");
    return {};
}

// Fills `commands` and answers an empty string, or answers a sentence that begins with the path.
std::string readScriptFile(const std::string& path, std::vector<ScriptCommand>& commands) {
    std::ifstream file(path);
    std::stringstream text;
    // Streaming an empty buffer sets the fail bit of `text`, so an empty file ends here just like
    // a missing one.
    if (!file || !(text << file.rdbuf())) return path + ": there is no such script, or nothing in it.";
    const std::string error = readScript(text.str(), commands);
    return error.empty() ? error : path + ", " + error;
}

// Who names no server plays on one of his own: in a process beside the game, or, where frames run ahead of real time,
// in step with them.
std::string startServer(Options& options, Ref<server::PracticeServer>& practice) {
    // An empty KOV_SERVER names no server. When one is named, `practice` stays null and the
    // settings stay as they are.
    const char* const named = std::getenv("KOV_SERVER");
    if (options.settings.count("server") || (named && *named)) return {};
    std::string error;
    int port = 0;
    // `practice` is filled only here; endServer later tells by it which kind of server to end.
    if (options.fast) {
        practice = new server::PracticeServer;
        practice->stepWithFrames();
        port = practice->port();
        error = practice->failure();
    } else {
        port = server::startPracticeServer(error);
    }
    // Written even if the start has failed, which is harmless: play leaves on the error before it
    // hands the settings to the platform.
    options.settings["server"] = "127.0.0.1:" + std::to_string(port);
    return error;
}

// Answers why the last of the play isn't saved, or nothing.
std::string endServer(server::PracticeServer* practice) {
    // Null means that no practice server lives in this process, so it is left to the process
    // helper.
    if (!practice) return server::endPracticeServer();
    practice->players.save();
    return practice->players.failure();
}

// Without its server the game could only blame the network, so it says what has happened, and ends.
void watchServer() {
    scheduler().every(director().scene(), "own server", 1, [](float) {
        const std::string loss = server::lossOfPracticeServer();
        if (loss.empty()) return;
        // Cancelled before the box is made, or each later check would put another box on top.
        scheduler().cancel(director().scene(), "own server");
        // Over all of the game, whose own boxes about the lost line come and go meanwhile.
        Panel* const box = KovErrorBox::create(loss, leaveGame);
        // The box and its layer both go one step above the loading screen.
        box->setZ(DeviceZ::loading + 1);
        box->getpUILayer()->setZ(DeviceZ::loading + 1);
    });
}

// The script is read first, so that a bad one ends the run before a folder is made or a server
// started.
int play(Options& options) {
    std::vector<ScriptCommand> commands;
    if (!options.script.empty()) {
        if (const std::string error = readScriptFile(options.script, commands); !error.empty()) return complain(error);
    }
    if (const std::string error = findFolders(options); !error.empty()) return complain(error);
    Ref<server::PracticeServer> practice;
    if (const std::string error = startServer(options, practice); !error.empty()) return complain(error);

    std::string error;
    const SurfaceRequest request = application().surface();
    const std::unique_ptr<Surface> surface = options.offscreen
                                                 ? openOffscreen(options.width, options.height, request, error)
                                                 : openWindow("", options.width, options.height, request, error);
    if (!surface) return complain(error);
    surface->setVerticalSync(!options.fast);
    DesktopPlatform platform(*surface, options.settings);
    setPlatform(&platform);
    DesktopChannel channel(leaveGame);
    U8SDKInterface::setInstance(&channel);
    Renderer renderer(surface->width(), surface->height(), options.offscreen);
    // Draws a frame of its own before reading it, because the director may have no renderer and so
    // no frame to read. ScriptPlayer calls this when it wants a picture.
    const auto picture = [&] {
        renderer.draw(*director().scene());
        director().redraw();  // this one is not shown
        return renderer.read();
    };

    // Where nobody watches, a frame costs its pixels only when a picture is asked for.
    if (!options.offscreen || !options.fast) director().setRenderer(&renderer);
    // Sound is for a player in real time: both offscreen and fast runs leave the device closed.
    if (!options.offscreen && !options.fast) audio().openDevice();
    if (options.fast) wallClock().set(wallClock().now());
    // Tests whether a seed was given, not its value, so a seed of 0 counts too. It comes before
    // the launch, so that the first scene draws from the seeded numbers.
    if (options.seed) seedRandom(*options.seed);
    director().setFrameSize({static_cast<float>(surface->width()), static_cast<float>(surface->height())});
    gameApplication().setFirstScene(options.sampler ? createSampler : startGame);

    // Stays a failure if the launch fails; the clearing up below runs in either case.
    int code = EXIT_FAILURE;
    if (application().launched()) {
        watchServer();
        std::optional<ScriptPlayer> script;
        if (!options.script.empty()) script.emplace(std::move(commands), "", picture);
        code = playGame(options.offscreen ? nullptr : surface.get(), options.fast, script ? &*script : nullptr);
        // Only prints: the exit code stays the one that playGame gave.
        if (script && !script->failure().empty()) complain(options.script + ", " + script->failure());
    }
    // The director goes first, while the renderer, the platform and the channel still exist. These
    // are locals known elsewhere by plain pointers, so the pointers are cleared before the
    // function returns.
    director().shutDown();
    director().setRenderer(nullptr);
    U8SDKInterface::setInstance(nullptr);
    setPlatform(nullptr);
    // The server ends after the game. A play that couldn't be saved turns even a good exit code
    // into a failure.
    const std::string unsaved = endServer(practice);
    return unsaved.empty() ? code : complain(unsaved);
}

}  // namespace

// Help and version answer before play, so they touch no folder, server or window.
int main(int count, char** arguments) {
    Options options;
    if (const std::string wrong = readOptions(count, arguments, options); !wrong.empty()) return complain(wrong);
    if (options.help) {
        std::cout << helpText();
        return EXIT_SUCCESS;
    }
    if (options.version) {
        std::cout << BUILD_TYPE << "\n" << LIBRARIES << "\n";
        return EXIT_SUCCESS;
    }
    return play(options);
}
