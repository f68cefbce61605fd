#pragma once
#include <string>
#include <unordered_map>

// Tells whether the game can read a file that was downloaded, by what its ending promises. Files that differ in nothing
// but their endings belong together, like a sheet and its picture: with one of them all are damaged. Remembers what it
// has found, and warns once.
class DamageCheck {
public:
    bool operator()(const std::string& path);

private:
    std::unordered_map<std::string, bool> isSound_;  // by path without the ending
};
