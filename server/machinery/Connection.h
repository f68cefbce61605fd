#pragma once
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "Classes/Network/Frame.h"
#include "Classes/Network/socket/TCPSocket.h"

namespace server {

// One caller's line: whole frames in, whole frames out. Never waits; what the caller doesn't take yet is kept, up to
// a limit at which the line is closed.
class Connection {
public:
    explicit Connection(std::unique_ptr<TCPSocket> socket);

    void receive();       // not while a frame waits: who sends more than is taken fills his own line
    const Frame* next();  // the one that waits; null when there is none
    Frame take() { return *std::exchange(next_, {}); }  // that one

    void send(const std::string& bytes);
    void flush();

    void close() { socket_ = nullptr; }
    bool isOpen() const { return socket_ != nullptr; }

private:
    std::unique_ptr<TCPSocket> socket_;
    bool hasSpoken_ = false;
    FrameReader reader_;
    std::optional<Frame> next_;
    std::string unsent_;
};

}  // namespace server
