#pragma once
#include <functional>
#include <string>

#include "engine/base/Object.h"

namespace engine {

struct HttpReply {
    bool ok = false;  // an answer came, with a status below 400
    int status = 0;
    std::string tag, body, error;
};

// Asks for a page on a worker thread; the answer arrives on the main thread, unless its owner has gone by then.
void httpGet(Object* owner, const std::string& url, const std::string& tag,
             std::function<void(const HttpReply&)> answered);

// For CURLOPT_NOPROXY: those that the user names, and this machine, since a proxy would look for the server on its own.
std::string hostsWithoutProxy();

}  // namespace engine
