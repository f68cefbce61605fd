/*
 * Opens datagram sockets on SocketBase and notes the addresses and ports they end up with. The
 * server binds in its constructor, while the connected kind can be given its peer later.
 */
#include "Classes/Network/socket/UDPSocket.h"

#include "Classes/Network/socket/SocketAddress.h"

UDPServerSocket::UDPServerSocket(const IPAddress& address, int port) : UDPSocket(address.family() == AF_INET6) {
    Bind(address, port);
    // Read back after the bind, since a request for port 0 learns its real port only here.
    GetSockName(localAddress, localPort);
}

UDPServerSocket::UDPServerSocket(int port, bool ipv6) : UDPServerSocket(SocketAddress::WildCard(ipv6), port) {}

UDPConnectedSocket::UDPConnectedSocket(const IPAddress& address, int port, bool ipv6) : UDPConnectedSocket(ipv6) {
    Connect(address, port);
}

void UDPConnectedSocket::Connect(const IPAddress& address, int port) {
    // Set from the result, so a failed connect leaves sending and receiving to throw NotConnected.
    connected_ = SocketBase::Connect(address, port);
    remoteAddress = address;
    remotePort = port;
    GetSockName(localAddress, localPort);
}

int UDPConnectedSocket::SendDatagram(const void* data, int length, unsigned flags) {
    if (!connected_) throw SocketException(SocketException::NotConnected);
    return Send(data, length, flags);
}

int UDPConnectedSocket::ReceiveDatagram(void* buffer, int length, unsigned flags) {
    if (!connected_) throw SocketException(SocketException::NotConnected);
    return Recv(buffer, length, flags);
}
