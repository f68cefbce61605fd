#include "Classes/Network/socket/IPAddress.h"

#include <arpa/inet.h>
#include <netdb.h>
#include <sys/socket.h>

#include <algorithm>
#include <cstring>

#include "Classes/Network/socket/SocketAddress.h"

constexpr std::array<uint8_t, 12> kMapped{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0xFF, 0xFF};

static SocketException::ErrorCodes lookupError(int error) {
    switch (error) {
        case EAI_NONAME:
            return SocketException::InvalidHostName;
        case EAI_NODATA:
        case EAI_ADDRFAMILY:
            return SocketException::NoAddressForHost;
        case EAI_AGAIN:
            return SocketException::NameServerBusy;
        default:
            return SocketException::Unknown;
    }
}

SocketException::ErrorCodes IPAddress::SetHostName(const std::string& name, bool ipv6) {
    addrinfo wanted{};
    wanted.ai_family = ipv6 ? AF_INET6 : AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    wanted.ai_flags = AI_CANONNAME;
    addrinfo* found = nullptr;
    if (const int error = getaddrinfo(name.c_str(), nullptr, &wanted, &found)) return lookupError(error);

    if (ipv6) {
        SetAddress(&reinterpret_cast<const sockaddr_in6*>(found->ai_addr)->sin6_addr, true);
    } else {
        SetAddress(&reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr, false);
    }
    if (found->ai_canonname) name_ = found->ai_canonname;
    freeaddrinfo(found);
    return SocketException::NoError;
}

std::string IPAddress::hostName() const {
    if (!name_.empty()) return name_;
    SocketAddress address(*this, 0);
    char name[NI_MAXHOST];
    return getnameinfo(address.data(), address.SizeOf(), name, sizeof name, nullptr, 0, 0) == 0 ? name : text();
}

bool IPAddress::operator==(const std::string& name) const {
    IPAddress other;
    return other.SetHostName(name, family_ == AF_INET6) == SocketException::NoError && *this == other;
}

void IPAddress::SetAddress(const void* bytes, bool ipv6) {
    family_ = ipv6 ? AF_INET6 : AF_INET;
    bytes_ = {};
    std::memcpy(bytes_.data(), bytes, size());
    name_.clear();
}

void IPAddress::ConvertToAddressFamily(int family) {
    if (family == family_) return;
    const auto old = bytes_;
    if (family == AF_INET6) {
        std::array<uint8_t, 16> mapped;
        std::copy_n(old.begin(), 4, std::copy(kMapped.begin(), kMapped.end(), mapped.begin()));
        SetAddress(mapped.data(), true);
    } else if (family == AF_INET && std::equal(kMapped.begin(), kMapped.end(), old.begin())) {
        SetAddress(old.data() + kMapped.size(), false);
    }
}

std::string IPAddress::text() const {
    char text[INET6_ADDRSTRLEN] = "";
    inet_ntop(family_, bytes_.data(), text, sizeof text);
    return text;
}

std::string IPAddress::GetUnmappedAddressString() const {
    IPAddress unmapped = *this;
    unmapped.ConvertToAddressFamily(AF_INET);
    return unmapped.text();
}
