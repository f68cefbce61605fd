#pragma once
#include "Classes/Network/Limits.h"
#include "Classes/Network/socket/IPAddress.h"
#include "Classes/Network/socket/SocketException.h"

// A descriptor and the system calls on it. A call that fails hands its reason to `OnDisconnect` and returns false or
// -1. One thread may send and one receive while a third shuts down; closing needs the socket for itself.
class SocketBase {
public:
    SocketBase(bool ipv6, int type);
    explicit SocketBase(int descriptor) : descriptor_(descriptor) {}
    SocketBase(const SocketBase&) = delete;
    SocketBase& operator=(const SocketBase&) = delete;
    virtual ~SocketBase();

    virtual void OnDisconnect(SocketException) {}

    bool Connect(const IPAddress& address, int port, std::chrono::milliseconds patience = kConnectTime);
    bool Bind(const IPAddress& address, int port);
    bool Listen(int backlog);
    int protAccept();  // a new descriptor

    int Send(const void* data, int length, unsigned flags);
    int Recv(void* buffer, int length, unsigned flags);
    int SendTo(const void* data, int length, const IPAddress& address, int port, unsigned flags = 0);
    int RecvFrom(void* buffer, int length, IPAddress& address, int& port, unsigned flags = 0);
    // Whether a receive or accept wouldn't wait, be it because the other side has gone. Waits itself for that long,
    // -1 being for ever.
    bool HasInput(int milliseconds = 0) const;

    bool GetSockName(IPAddress& address, int& port);
    bool GetPeerName(IPAddress& address, int& port);
    bool GetSockOpt(int level, int option, int& value);
    bool SetSockOpt(int level, int option, int value);
    int IoCntl(int command, int argument);

    void ShutDown();  // ends the calls that wait on this socket
    void CloseSocket();

private:
    bool check(int result, SocketException::Call call);
    int checkReceived(ssize_t received);
    int connectInTime(const IPAddress& address, int port, std::chrono::milliseconds patience);

    int descriptor_;
};
