#pragma once
#include <sys/socket.h>

#include <atomic>
#include <cstdint>
#include <string>

#include "Classes/Network/socket/SocketBase.h"

// A stream that knows both of its ends.
class TCPSocket : public SocketBase {
public:
    explicit TCPSocket(bool ipv6) : SocketBase(ipv6, SOCK_STREAM) {}
    explicit TCPSocket(int descriptor) : SocketBase(descriptor) { SetLocal(); }

    void SetLocal();
    void SetConnected();
    void SetNotConnected() { connected_ = false; }

    // Return how many bytes went through, or -1; a receive of 0 means that the other side has closed.
    int SendData(const void* data, int length, unsigned flags = 0);
    int RecvData(void* buffer, int length, unsigned flags = 0);

    // Numbers go with their highest byte first. One that the end of the connection cuts short reads as 0.
    void SendBinary16Bits(int value, unsigned flags = 0) { sendNumber(static_cast<uint32_t>(value), 2, flags); }
    void SendBinary32Bits(long value, unsigned flags = 0) { sendNumber(static_cast<uint32_t>(value), 4, flags); }
    int RecvBinary16Bits(unsigned flags = 0) { return static_cast<int>(recvNumber(2, flags)); }
    long RecvBinary32Bits(unsigned flags = 0) { return recvNumber(4, flags); }

    // A text up to its first terminator and with it; one that has none ends in a zero byte. A zero terminator is not
    // part of what is received.
    void SendASCII(const std::string& text, char terminator, unsigned flags = 0);
    std::string RecvASCII(char terminator, unsigned flags = 0);

    const IPAddress& LocalIPAddress();
    int LocalPortNumber();
    const IPAddress& RemoteIPAddress();
    int RemotePortNumber();

private:
    void sendWhole(const void* data, int length, unsigned flags);
    void sendNumber(uint32_t value, int size, unsigned flags);
    uint32_t recvNumber(int size, unsigned flags);

    std::atomic<bool> connected_{false};  // a failed receive clears it while others send
    bool localKnown_ = false;
    IPAddress localAddress_, remoteAddress_;
    int localPort_ = 0, remotePort_ = 0;
};
