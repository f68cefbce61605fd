#pragma once
#include <filesystem>
#include <string>

namespace server {

// What a game with these versions has to fetch, as the text that answers its check. The folder holds the releases:
//
//     1.0.4/         files that resource version 1.0.4 has changed, as they lie in the pack
//     1.0.5-clean/   the same, for a version that does away with all downloaded before
//     1.1.0.apk      a version of the game itself
//
// `address` is where the folder's files can be had, "http://HOST:PORT/".
std::string checkVersion(const std::filesystem::path& folder, const std::string& address,
                         const std::string& resourceVersion, const std::string& appVersion);

}  // namespace server
