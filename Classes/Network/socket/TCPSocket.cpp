#include "Classes/Network/socket/TCPSocket.h"

#include <netinet/tcp.h>

void TCPSocket::SetLocal() {
    GetSockName(localAddress_, localPort_);
    localKnown_ = true;
}

void TCPSocket::SetConnected() {
    GetPeerName(remoteAddress_, remotePort_);
    SetSockOpt(IPPROTO_TCP, TCP_NODELAY, 1);  // a small message would wait for the receipt of the one before
    connected_ = true;
}

int TCPSocket::SendData(const void* data, int length, unsigned flags) {
    if (!connected_) OnDisconnect(SocketException::NotConnected);
    return Send(data, length, flags);
}

int TCPSocket::RecvData(void* buffer, int length, unsigned flags) {
    if (connected_) return Recv(buffer, length, flags);
    OnDisconnect(SocketException::NotConnected);
    return -1;
}

const IPAddress& TCPSocket::LocalIPAddress() {
    if (!localKnown_) OnDisconnect(SocketException::NotBound);
    return localAddress_;
}

int TCPSocket::LocalPortNumber() {
    if (!localKnown_) OnDisconnect(SocketException::NotBound);
    return localPort_;
}

const IPAddress& TCPSocket::RemoteIPAddress() {
    if (!connected_) OnDisconnect(SocketException::NotConnected);
    return remoteAddress_;
}

int TCPSocket::RemotePortNumber() {
    if (!connected_) OnDisconnect(SocketException::NotConnected);
    return remotePort_;
}
