#include "Classes/Network/socket/TCPClientSocket.h"

TCPClientSocket::TCPClientSocket(const IPAddress& address, int port) : TCPSocket(address.family() == AF_INET6) {
    if (!Connect(address, port)) return;  // what fails after that would hide the reason
    SetLocal();
    SetConnected();
}

void TCPClientSocket::OnDisconnect(SocketException reason) {
    exception = reason;
    if (reason.code() == SocketException::NotConnected) SetNotConnected();
}
