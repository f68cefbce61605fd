#pragma once
#include "Classes/Network/socket/TCPSocket.h"

// Connects as it is made; `exception` then tells how that went, and later why the connection ended.
class TCPClientSocket : public TCPSocket {
public:
    TCPClientSocket(const IPAddress& address, int port);

    void OnDisconnect(SocketException reason) override;

    std::atomic<SocketException> exception{SocketException()};  // both of the client's threads may report
};
