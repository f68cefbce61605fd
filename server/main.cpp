// The practice server as a program of its own, for several games at once.
#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <map>
#include <optional>
#include <string>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "server/Veteran.h"
#include "server/economy/Payment.h"
#include "server/login/UpdateService.h"
#include "server/machinery/Limits.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Process.h"

// The default ports stand here as text, so a change to kLoginPort or kUpdatePort has to be made
// here too.
constexpr char kHelp[] =
    "practice-server [flags]\n"
    "  --port N         where it listens, on this machine only; 8002 unless given, 0 takes a free one\n"
    "  --data DIR       where players and log are kept; the working folder unless given\n"
    "  --resources DIR  the game's tables; beside the program unless given\n"
    "  --updates DIR    a folder of releases that it offers as updates; none unless given\n"
    "  --update-port N  where it does so; 8080 unless given, 0 takes a free one\n"
    "  --pay NAME:GOOD  starts no server: leaves a note that this commander has paid for a good of "
    "Recharge_BaseConfig\n"
    "  --veteran NAME   starts no server: adds an account of this name, whose commander has everything\n"
    "  --help           shows this\n"
    "Any account may log in with any token that isn't empty.\n";

static int complain(const std::string& sentence) {
    std::cerr << sentence << std::endl;
    return EXIT_FAILURE;
}

int main(int count, char** arguments) {
    // These keys are also the list of flags that are accepted. The tables' default place goes by
    // the program's own path, not by the folder it is started from.
    std::map<std::string, std::string> flags = {
        {"--port", std::to_string(server::kLoginPort)},
        {"--data", "."},
        {"--updates", ""},
        {"--pay", ""},
        {"--veteran", ""},
        {"--update-port", std::to_string(server::kUpdatePort)},
        {"--resources", std::filesystem::canonical("/proc/self/exe").parent_path() / "resources"},
    };
    // Flags come in pairs with their values, hence the steps of two. --help is only seen where a
    // flag is due.
    for (int i = 1; i < count; i += 2) {
        if (arguments[i] == std::string("--help")) {
            std::cout << kHelp;
            return EXIT_SUCCESS;
        }
        const auto flag = flags.find(arguments[i]);
        // Empty values are refused, so further down an empty string means that the flag wasn't
        // given.
        if (flag == flags.end() || i + 1 == count || !*arguments[i + 1])
            return complain(std::string("What is ") + arguments[i] + "? See --help.");
        flag->second = arguments[i + 1];
    }
    // The -1 matters: for a number too large for an int, such as 99999999999, from_chars reads all
    // digits but leaves the variable alone, and the check for negative ones catches it.
    int port = -1, updatePort = -1;
    for (const auto& [flag, place] : {std::pair{"--port", &port}, {"--update-port", &updatePort}}) {
        const std::string& number = flags[flag];
        const char* const end = number.data() + number.size();
        // Stopping before the end means that something else follows the digits, as in 80x.
        if (std::from_chars(number.data(), end, *place).ptr != end || *place < 0 || *place > 65535) {
            return complain(flag + (" wants a number up to 65535, not " + number));
        }
    }
    engine::files().setSearchPaths({flags["--resources"]});
    // A missing table would merely read as empty, so a wrong folder is caught here by one file
    // that has to be there.
    if (!engine::files().exists("i18n/Data/JsonData/Glob_GlobalConfig.json")) {
        return complain("There are no tables in " + flags["--resources"] + "; name their folder with --resources.");
    }
    // Has to come before anything that makes a Players, whose constructor takes its folder from
    // this path.
    engine::files().setWritablePath(flags["--data"]);
    // A running server collects such notes in step(), at its save interval.
    if (const std::string& order = flags["--pay"]; !order.empty()) {
        if (const std::string fault = server::leavePaymentNote(order); !fault.empty()) return complain(fault);
        std::cout << "Paid. It is credited as soon as the commander plays." << std::endl;
        return EXIT_SUCCESS;
    }
    if (const std::string& name = flags["--veteran"]; !name.empty()) {
        const std::string fault = server::addVeteran(name);
        return fault.empty() ? EXIT_SUCCESS : complain(fault);
    }
    const engine::Ref<server::PracticeServer> practice(new server::PracticeServer(port));
    if (!practice->failure().empty()) return complain(practice->failure());
    // Only now, because the server's start has created the folder. A second server that doesn't
    // get the lock has already left, without touching the log of the first.
    engine::setLogFile(engine::files().writablePath() + "practice/log.txt");

    std::optional<server::UpdateService> updates;
    if (const std::string& releases = flags["--updates"]; !releases.empty()) {
        if (!std::filesystem::is_directory(releases)) return complain("There is no folder " + releases + ".");
        updates.emplace(releases, updatePort);
        if (!updates->isListening()) return complain("Port " + flags["--update-port"] + " is taken.");
    }

    // Asks the server for its port, since the flag may have been 0.
    std::cout << "Listening on port " << practice->port() << std::endl;
    if (updates) std::cout << "Updates on port " << updates->port() << std::endl;
    // Found in namespace `server` through its argument. The condition always holds, so only a
    // signal ends the loop; a failed last save becomes the exit code.
    const std::string unsaved = serve(*practice, [] { return true; });
    return unsaved.empty() ? EXIT_SUCCESS : complain(unsaved);
}
