#include "Classes/Network/socket/SocketBase.h"

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <utility>

#include "Classes/Network/socket/SocketAddress.h"
#include "engine/base/Log.h"

using Call = SocketException::Call;

constexpr int kNone = -1;

// A signal is no reason to give up.
template <class SystemCall>
static ssize_t uninterrupted(SystemCall call) {
    ssize_t result;
    do {
        result = call();
    } while (result == -1 && errno == EINTR);
    return result;
}

SocketBase::SocketBase(bool ipv6, int type) : descriptor_(socket(ipv6 ? AF_INET6 : AF_INET, type | SOCK_CLOEXEC, 0)) {}

SocketBase::~SocketBase() {
    if (descriptor_ == kNone) return;
    ShutDown();
    close(descriptor_);
}

bool SocketBase::check(int result, Call call) {
    if (result == -1) OnDisconnect({call, errno});
    return result != -1;
}

bool SocketBase::Connect(const IPAddress& address, int port, std::chrono::milliseconds patience) {
    engine::logInfo("before connect");
    const int error = connectInTime(address, port, patience);
    engine::logInfo(error ? "connect error" : "connect success");
    if (error) OnDisconnect({Call::Connect, error});
    return !error;
}

int SocketBase::connectInTime(const IPAddress& address, int port, std::chrono::milliseconds patience) {
    const int modes = fcntl(descriptor_, F_GETFL);
    if (modes == -1 || fcntl(descriptor_, F_SETFL, modes | O_NONBLOCK) == -1) return errno;

    SocketAddress to(address, port);
    if (connect(descriptor_, to.data(), to.SizeOf()) == -1) {
        if (errno != EINPROGRESS) return errno;
        using namespace std::chrono;
        const auto end = steady_clock::now() + patience;
        pollfd wait{descriptor_, POLLOUT, 0};
        const ssize_t ready = uninterrupted([&] {
            const auto left = ceil<milliseconds>(end - steady_clock::now()).count();
            return poll(&wait, 1, std::max(0, static_cast<int>(left)));
        });
        if (ready == -1) return errno;
        if (ready == 0) return ETIMEDOUT;
        int error = 0;
        socklen_t size = sizeof error;
        if (getsockopt(descriptor_, SOL_SOCKET, SO_ERROR, &error, &size) == -1) return errno;
        if (error) return error;
    }
    return fcntl(descriptor_, F_SETFL, modes) == -1 ? errno : 0;
}

bool SocketBase::Bind(const IPAddress& address, int port) {
    SocketAddress at(address, port);
    return check(bind(descriptor_, at.data(), at.SizeOf()), Call::Bind);
}

bool SocketBase::Listen(int backlog) { return check(listen(descriptor_, backlog), Call::Listen); }

int SocketBase::protAccept() {
    const int accepted = accept4(descriptor_, nullptr, nullptr, SOCK_CLOEXEC);
    check(accepted, Call::Accept);
    return accepted;
}

int SocketBase::Send(const void* data, int length, unsigned flags) {
    const int modes = static_cast<int>(flags) | MSG_NOSIGNAL;  // a peer that has gone must not end the process
    const auto sent =
        static_cast<int>(uninterrupted([&] { return send(descriptor_, data, static_cast<size_t>(length), modes); }));
    return check(sent, Call::Send) ? sent : -1;
}

int SocketBase::SendTo(const void* data, int length, const IPAddress& address, int port, unsigned flags) {
    SocketAddress to(address, port);
    const auto sent = static_cast<int>(uninterrupted([&] {
        return sendto(descriptor_, data, static_cast<size_t>(length), static_cast<int>(flags), to.data(), to.SizeOf());
    }));
    return check(sent, Call::Send) ? sent : -1;
}

int SocketBase::Recv(void* buffer, int length, unsigned flags) {
    if (descriptor_ == kNone) {
        engine::logInfo("have disconnect socket");
        return -1;
    }
    return checkReceived(
        uninterrupted([&] { return recv(descriptor_, buffer, static_cast<size_t>(length), static_cast<int>(flags)); }));
}

int SocketBase::RecvFrom(void* buffer, int length, IPAddress& address, int& port, unsigned flags) {
    SocketAddress from;
    socklen_t size = from.SizeOf();
    const int received = checkReceived(uninterrupted([&] {
        return recvfrom(descriptor_, buffer, static_cast<size_t>(length), static_cast<int>(flags), from.data(), &size);
    }));
    address = from.GetIPAddress();
    port = from.GetPortNumber();
    return received;
}

int SocketBase::checkReceived(ssize_t received) {
    if (received == -1) {
        const int error = errno;
        engine::logInfo("Android errno is %d", error);
        OnDisconnect({Call::Recv, error});
        OnDisconnect(SocketException::NotConnected);
    }
    return static_cast<int>(received);
}

bool SocketBase::HasInput(int milliseconds) const {
    pollfd input{descriptor_, POLLIN, 0};
    return poll(&input, 1, milliseconds) > 0;
}

bool SocketBase::GetSockName(IPAddress& address, int& port) {
    SocketAddress name;
    socklen_t size = name.SizeOf();
    const bool known = check(getsockname(descriptor_, name.data(), &size), Call::Name);
    address = name.GetIPAddress();
    port = name.GetPortNumber();
    return known;
}

bool SocketBase::GetPeerName(IPAddress& address, int& port) {
    SocketAddress name;
    socklen_t size = name.SizeOf();
    const bool known = check(getpeername(descriptor_, name.data(), &size), Call::Name);
    address = name.GetIPAddress();
    port = name.GetPortNumber();
    return known;
}

bool SocketBase::GetSockOpt(int level, int option, int& value) {
    socklen_t size = sizeof value;
    return check(getsockopt(descriptor_, level, option, &value, &size), Call::Option);
}

bool SocketBase::SetSockOpt(int level, int option, int value) {
    return check(setsockopt(descriptor_, level, option, &value, sizeof value), Call::Option);
}

int SocketBase::IoCntl(int command, int argument) {
    const int result = fcntl(descriptor_, command, argument);
    check(result, Call::Control);
    return result;
}

void SocketBase::ShutDown() { shutdown(descriptor_, SHUT_RDWR); }

void SocketBase::CloseSocket() {
    engine::logInfo("Close Check 1");
    ShutDown();
    const int descriptor = std::exchange(descriptor_, kNone);
    close(descriptor);
    engine::logInfo("Close Check 2 Desc is %d", descriptor);
}
