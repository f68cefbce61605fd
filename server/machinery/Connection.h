#pragma once
#include <memory>
#include <optional>
#include <string>

#include "Classes/Network/Frame.h"
#include "Classes/Network/socket/TCPSocket.h"

namespace server {

// One caller's line: whole frames in, whole frames out. Never waits; what the caller doesn't take yet is kept, up to
// a limit at which the line is closed.
class Connection {
public:
    explicit Connection(std::unique_ptr<TCPSocket> socket);

    void receive();
    std::optional<Frame> next() { return reader_.take(); }

    void send(const std::string& bytes);
    void flush();

    void close() { socket_ = nullptr; }
    bool isOpen() const { return socket_ != nullptr; }

private:
    std::unique_ptr<TCPSocket> socket_;
    FrameReader reader_;
    std::string unsent_;
};

}  // namespace server
