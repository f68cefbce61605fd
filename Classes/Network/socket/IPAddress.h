#pragma once
#include <netinet/in.h>

#include <array>
#include <cstdint>
#include <string>

#include "Classes/Network/socket/SocketException.h"

// An IPv4 or IPv6 address; 127.0.0.1 until told otherwise.
class IPAddress {
public:
    IPAddress() = default;
    IPAddress(const in_addr& address) { SetAddress(&address, false); }
    IPAddress(const in6_addr& address) { SetAddress(&address, true); }

    // Both may take the resolver seconds. A name that isn't found leaves the address as it was; an address without a
    // name goes by its numbers.
    SocketException::ErrorCodes SetHostName(const std::string& name, bool ipv6);
    std::string hostName() const;
    IPAddress& operator=(const std::string& name) { return SetHostName(name, false), *this; }

    void SetAddress(const void* bytes, bool ipv6);  // 16 or 4 of them, in network order

    // AF_INET6 maps into ::ffff:0:0/96; back to AF_INET only from there. What cannot be converted stays.
    void ConvertToAddressFamily(int family);

    bool operator==(const IPAddress& other) const { return family_ == other.family_ && bytes_ == other.bytes_; }
    bool operator!=(const IPAddress& other) const { return !(*this == other); }
    bool operator==(const std::string& name) const;

    int family() const { return family_; }
    const uint8_t* bytes() const { return bytes_.data(); }
    size_t size() const { return family_ == AF_INET6 ? 16 : 4; }
    std::string text() const;
    std::string GetUnmappedAddressString() const;  // a.b.c.d for ::ffff:a.b.c.d

private:
    int family_ = AF_INET;
    std::array<uint8_t, 16> bytes_{127, 0, 0, 1};  // zero beyond the size
    std::string name_ = "localhost";               // empty while only the numbers are known
};
