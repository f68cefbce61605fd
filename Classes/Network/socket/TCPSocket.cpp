#include "Classes/Network/socket/TCPSocket.h"

#include <algorithm>

void TCPSocket::SetLocal() {
    GetSockName(localAddress_, localPort_);
    localKnown_ = true;
}

void TCPSocket::SetConnected() {
    GetPeerName(remoteAddress_, remotePort_);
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

void TCPSocket::sendWhole(const void* data, int length, unsigned flags) {
    if (SendData(data, length, flags) != length) OnDisconnect(SocketException::Unknown);
}

void TCPSocket::sendNumber(uint32_t value, int size, unsigned flags) {
    const uint32_t ordered = htonl(value << 8 * (4 - size));
    sendWhole(&ordered, size, flags);
}

uint32_t TCPSocket::recvNumber(int size, unsigned flags) {
    uint32_t value = 0;
    for (uint8_t byte; size > 0; --size, value = value << 8 | byte) {
        if (RecvData(&byte, 1, flags) != 1) return 0;
    }
    return value;
}

void TCPSocket::SendASCII(const std::string& text, char terminator, unsigned flags) {
    sendWhole(text.c_str(), static_cast<int>(std::min(text.find(terminator), text.size()) + 1), flags);
}

std::string TCPSocket::RecvASCII(char terminator, unsigned flags) {
    std::string text;
    for (char byte; RecvData(&byte, 1, flags) == 1; text += byte) {
        if (byte == terminator) return terminator ? text + byte : text;
    }
    return text;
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
