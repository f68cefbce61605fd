#pragma once
#include <atomic>
#include <filesystem>
#include <functional>
#include <string>
#include <thread>

#include "Classes/Network/socket/TCPServerSocket.h"

namespace server {

// Answers a game's version check and hands out the files of a folder of releases (see Releases.h), over HTTP on the
// loopback address. It serves one caller after the other on a thread of its own, since the game may wait for a download
// between two frames.
class UpdateService {
public:
    struct Answer {
        int status = 200;
        std::string body;
        size_t breaksAt = std::string::npos;  // no more of the body is sent
        bool lingers = false;                 // the line stays open until the caller leaves
    };
    // Sees every answer before it goes, on the service's thread. For tests.
    using Amend = std::function<void(const std::string& target, Answer& answer)>;

    explicit UpdateService(const std::filesystem::path& releases, int wantedPort = 0, Amend amend = {});
    ~UpdateService();

    bool isListening() const { return listener_.isListening(); }
    int port() const { return port_; }

private:
    void serve(TCPSocket& caller) const;
    std::string readTarget(TCPSocket& caller) const;
    Answer answerTo(const std::string& target) const;

    const std::filesystem::path releases_;
    const Amend amend_;
    TCPServerSocket listener_;
    const int port_;
    std::atomic<bool> stopping_{false};
    std::thread thread_;
};

}  // namespace server
