#pragma once
#include <sys/socket.h>

#include "Classes/Network/socket/IPAddress.h"

// An address with its port, in the form that system calls take.
class SocketAddress {
public:
    SocketAddress() = default;  // room for an answer of either family
    SocketAddress(const IPAddress& address, int port);

    static IPAddress WildCard(bool ipv6);  // all addresses of this machine

    IPAddress GetIPAddress() const;
    int GetPortNumber() const;

    sockaddr* data() { return reinterpret_cast<sockaddr*>(&storage_); }
    socklen_t SizeOf() const;

private:
    const sockaddr_in& v4() const { return reinterpret_cast<const sockaddr_in&>(storage_); }
    const sockaddr_in6& v6() const { return reinterpret_cast<const sockaddr_in6&>(storage_); }

    sockaddr_storage storage_{};
};
