#pragma once
#include <sys/socket.h>

#include <atomic>

#include "Classes/Network/socket/SocketBase.h"

// A stream that knows both of its ends.
class TCPSocket : public SocketBase {
public:
    explicit TCPSocket(bool ipv6) : SocketBase(ipv6, SOCK_STREAM) {}
    explicit TCPSocket(int descriptor) : SocketBase(descriptor) { SetLocal(); }

    void SetLocal();
    void SetConnected();
    void SetNotConnected() { connected_ = false; }

    // Return how many bytes went through, or -1; a receive of 0 means that the other side has closed.
    int SendData(const void* data, int length, unsigned flags = 0);
    int RecvData(void* buffer, int length, unsigned flags = 0);

    const IPAddress& LocalIPAddress();
    int LocalPortNumber();
    const IPAddress& RemoteIPAddress();
    int RemotePortNumber();

private:
    std::atomic<bool> connected_{false};  // a failed receive clears it while others send
    bool localKnown_ = false;
    IPAddress localAddress_, remoteAddress_;
    int localPort_ = 0, remotePort_ = 0;
};
