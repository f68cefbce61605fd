#include "Classes/Network/socket/SocketAddress.h"

#include <cstring>

SocketAddress::SocketAddress(const IPAddress& address, int port) {
    const auto netPort = htons(static_cast<uint16_t>(port));
    if (address.family() == AF_INET6) {
        auto& v6 = reinterpret_cast<sockaddr_in6&>(storage_);
        v6.sin6_family = AF_INET6;
        v6.sin6_port = netPort;
        std::memcpy(&v6.sin6_addr, address.bytes(), address.size());
    } else {
        auto& v4 = reinterpret_cast<sockaddr_in&>(storage_);
        v4.sin_family = AF_INET;
        v4.sin_port = netPort;
        std::memcpy(&v4.sin_addr, address.bytes(), address.size());
    }
}

IPAddress SocketAddress::WildCard(bool ipv6) { return ipv6 ? IPAddress(in6addr_any) : IPAddress(in_addr{INADDR_ANY}); }

IPAddress SocketAddress::GetIPAddress() const {
    return storage_.ss_family == AF_INET6 ? IPAddress(v6().sin6_addr) : IPAddress(v4().sin_addr);
}

int SocketAddress::GetPortNumber() const {
    return ntohs(storage_.ss_family == AF_INET6 ? v6().sin6_port : v4().sin_port);
}

socklen_t SocketAddress::SizeOf() const {
    switch (storage_.ss_family) {
        case AF_INET6:
            return sizeof(sockaddr_in6);
        case AF_INET:
            return sizeof(sockaddr_in);
        default:
            return sizeof storage_;
    }
}
