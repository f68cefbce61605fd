#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>

// What the command line asks for.
struct Options {
    int width = 1136, height = 640;
    std::string dataFolder, resourceFolder, script;  // empty when not given
    std::map<std::string, std::string> settings;     // for the game, by the flag's name: "server", "update-server"
    std::optional<uint32_t> seed;
    bool offscreen = false, fast = false, sampler = false;
    bool help = false, version = false;
};

// Answers what is wrong with the first argument that is, or nothing.
std::string readOptions(int count, const char* const* arguments, Options& options);

std::string helpText();
