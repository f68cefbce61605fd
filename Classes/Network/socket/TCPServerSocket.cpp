#include "Classes/Network/socket/TCPServerSocket.h"

#include "Classes/Network/socket/SocketAddress.h"

TCPServerSocket::TCPServerSocket(const IPAddress& address, int port, int backlog)
    : TCPSocket(address.family() == AF_INET6) {
    SetSockOpt(SOL_SOCKET, SO_REUSEADDR, 1);
    listening_ = Bind(address, port) && Listen(backlog);
    SetLocal();
}

TCPServerSocket::TCPServerSocket(int port, int backlog, bool ipv6)
    : TCPServerSocket(SocketAddress::WildCard(ipv6), port, backlog) {}

std::unique_ptr<TCPSocket> TCPServerSocket::AcceptClient() {
    const int descriptor = protAccept();
    if (descriptor == -1) return nullptr;
    auto client = std::make_unique<TCPSocket>(descriptor);
    client->SetConnected();
    return client;
}
