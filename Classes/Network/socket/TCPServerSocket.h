#pragma once
#include <memory>

#include "Classes/Network/socket/TCPSocket.h"

// Listens for connections; port 0 takes a free one, which `LocalPortNumber` tells. A server with a single thread asks
// `HasInput` before it accepts or receives, and sends with MSG_DONTWAIT.
class TCPServerSocket : public TCPSocket {
public:
    TCPServerSocket(const IPAddress& address, int port, int backlog);
    TCPServerSocket(int port, int backlog, bool ipv6);  // at all addresses of this machine

    bool isListening() const { return listening_; }

    std::unique_ptr<TCPSocket> AcceptClient();  // null when the caller has gone again

private:
    bool listening_;
};
