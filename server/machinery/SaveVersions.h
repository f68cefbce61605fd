#pragma once
#include <rapidjson/fwd.h>

namespace server {

// The version in which players.json is written. A file without one is of version 1.
extern const int kSaveVersion;

// Brings an older save up to it, one version a step. False for one from a newer server.
bool modernise(rapidjson::Document& save);

}  // namespace server
