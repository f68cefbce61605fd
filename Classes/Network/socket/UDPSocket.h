#pragma once
#include <sys/socket.h>

#include "Classes/Network/socket/SocketBase.h"

// Datagrams to and from anybody. Sending and receiving answer the number of bytes, or -1.
class UDPSocket : protected SocketBase {
public:
    explicit UDPSocket(bool ipv6) : SocketBase(ipv6, SOCK_DGRAM) {}

    int SendDatagram(const void* data, int length, const IPAddress& address, int port, unsigned flags = 0) {
        return SendTo(data, length, address, port, flags);
    }
    int ReceiveDatagram(void* buffer, int length, IPAddress& address, int& port, unsigned flags = 0) {
        return RecvFrom(buffer, length, address, port, flags);
    }
};

// The same at a port that others know; port 0 takes a free one.
class UDPServerSocket : public UDPSocket {
public:
    UDPServerSocket(const IPAddress& address, int port);
    UDPServerSocket(int port, bool ipv6);  // at all addresses of this machine

    IPAddress localAddress;
    int localPort = 0;
};

// Datagrams to and from one peer. Without a peer, sending and receiving throw a SocketException.
class UDPConnectedSocket : protected SocketBase {
public:
    explicit UDPConnectedSocket(bool ipv6) : SocketBase(ipv6, SOCK_DGRAM) {}
    UDPConnectedSocket(const IPAddress& address, int port, bool ipv6);

    void Connect(const IPAddress& address, int port);
    void DisConnect() { connected_ = false; }

    int SendDatagram(const void* data, int length, unsigned flags = 0);
    int ReceiveDatagram(void* buffer, int length, unsigned flags = 0);

    IPAddress localAddress, remoteAddress;
    int localPort = 0, remotePort = 0;

private:
    bool connected_ = false;
};
