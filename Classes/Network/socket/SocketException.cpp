#include "Classes/Network/socket/SocketException.h"

#include <cerrno>
#include <cstdio>

static const char* const texts[] = {
    "No Error",
    "Specified Host Name is Invalid",
    "No IP Address for this host",
    "DNS Error - Try again later",
    "Protocol Type not Supported",
    "Out of Kernel Memory",
    "IP Address is not an IPv4-mapped IPv6 address, cannot convert it to an IPv4 address",
    "No Descriptors left for Socket",
    "Permission to create Socket denied",
    "Out of Memory Error",
    "Protocol unknown or not available",
    "Bad Socket Descriptor",
    "Pointer is outside the user's address space",
    "The socket is already connected",
    "Server refused the Connection",
    "Timeout while attempting connection",
    "The Network is unreachable",
    "The specified IP Host is unreachable",
    "The provided Address is already in use",
    "Socket is Non-Blocking, operation currently in progress",
    "Socket is Non-Blocking, previous connect still in progress",
    "Incorrect Address Family",
    "Broadcast flag was not enabled",
    "The socket is already bound to an address",
    "Permission to Access the specified Port Number is denied",
    "Listen Operation not Supported on this Socket",
    "Cannot Accept Connection - not a TCP Socket",
    "Socket is Non-Blocking, no pending connections",
    "Firewall rules forbid connection",
    "Illegal operation on an unconnected Socket",
    "Socket is Non-Blocking, requested operation would block",
    "The send/receive was interrupted by a signal",
    "An invalid argument was presented",
    "Message too Big for atomic transmission",
    "Local Socket is not bound to an address/port number",
    "This options is unsupported at the specified Code Level",
    "An unknown error occured",
};

using Call = SocketException::Call;

static const struct {
    Call call;
    int systemError;
    SocketException::ErrorCodes code;
} meanings[] = {
    {Call::Connect, EBADF, SocketException::BadDescriptor},
    {Call::Connect, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Connect, EACCES, SocketException::BroadcastNotEnabled},
    {Call::Connect, EFAULT, SocketException::BadPointer},
    {Call::Connect, EAFNOSUPPORT, SocketException::WrongAddressFamily},
    {Call::Connect, EADDRINUSE, SocketException::AddressInUse},
    {Call::Connect, ENETUNREACH, SocketException::NetworkUnreachable},
    {Call::Connect, EISCONN, SocketException::AlreadyConnected},
    {Call::Connect, ETIMEDOUT, SocketException::ConnectionTimeout},
    {Call::Connect, ECONNREFUSED, SocketException::ConnectionRefused},
    {Call::Connect, EHOSTUNREACH, SocketException::HostUnreachable},
    {Call::Connect, EALREADY, SocketException::PreviousConnectInProgress},
    {Call::Connect, EINPROGRESS, SocketException::ConnectInProgress},

    {Call::Send, EINTR, SocketException::Interrupted},
    {Call::Send, EBADF, SocketException::BadDescriptor},
    {Call::Send, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Send, EAGAIN, SocketException::WouldBlock},
    {Call::Send, ENOMEM, SocketException::OutOfKernelMemory},
    {Call::Send, ENOBUFS, SocketException::OutOfKernelMemory},
    {Call::Send, EFAULT, SocketException::BadPointer},
    {Call::Send, EINVAL, SocketException::InvalidArgument},
    {Call::Send, EPIPE, SocketException::NotConnected},
    {Call::Send, ECONNREFUSED, SocketException::NotConnected},
    {Call::Send, EMSGSIZE, SocketException::MessageTooBig},
    {Call::Send, EHOSTUNREACH, SocketException::HostUnreachable},

    {Call::Recv, EINTR, SocketException::Interrupted},
    {Call::Recv, EBADF, SocketException::BadDescriptor},
    {Call::Recv, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Recv, EAGAIN, SocketException::WouldBlock},
    {Call::Recv, EFAULT, SocketException::BadPointer},
    {Call::Recv, EINVAL, SocketException::InvalidArgument},
    {Call::Recv, ENOTCONN, SocketException::NotConnected},
    {Call::Recv, ECONNREFUSED, SocketException::NotConnected},

    {Call::Name, EBADF, SocketException::BadDescriptor},
    {Call::Name, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Name, EFAULT, SocketException::BadPointer},
    {Call::Name, ENOBUFS, SocketException::OutOfKernelMemory},

    {Call::Option, EBADF, SocketException::BadDescriptor},
    {Call::Option, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Option, EFAULT, SocketException::BadPointer},
    {Call::Option, ENOPROTOOPT, SocketException::OptionNotSupported},

    {Call::Bind, EBADF, SocketException::BadDescriptor},
    {Call::Bind, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Bind, EACCES, SocketException::PortDenied},
    {Call::Bind, EINVAL, SocketException::AlreadyBound},
    {Call::Bind, EADDRINUSE, SocketException::AddressInUse},

    {Call::Listen, EBADF, SocketException::BadDescriptor},
    {Call::Listen, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Listen, EOPNOTSUPP, SocketException::ListenNotSupported},

    {Call::Accept, EPERM, SocketException::FirewallForbids},
    {Call::Accept, EBADF, SocketException::BadDescriptor},
    {Call::Accept, ENOTSOCK, SocketException::BadDescriptor},
    {Call::Accept, EAGAIN, SocketException::NoPendingConnection},
    {Call::Accept, ENOMEM, SocketException::OutOfMemory},
    {Call::Accept, EFAULT, SocketException::BadPointer},
    {Call::Accept, EAFNOSUPPORT, SocketException::NoTCPSocket},

    {Call::Control, EPERM, SocketException::CreationDenied},
    {Call::Control, EINTR, SocketException::Interrupted},
    {Call::Control, EBADF, SocketException::BadDescriptor},
    {Call::Control, EAGAIN, SocketException::WouldBlock},
    {Call::Control, EACCES, SocketException::WouldBlock},
    {Call::Control, EFAULT, SocketException::InvalidArgument},
    {Call::Control, EINVAL, SocketException::InvalidArgument},
    {Call::Control, EMFILE, SocketException::NoDescriptorsLeft},
    {Call::Control, ENOLCK, SocketException::NoDescriptorsLeft},
};

SocketException::SocketException(Call call, int systemError) : SocketException(Unknown, systemError) {
    for (const auto& meaning : meanings) {
        if (meaning.call == call && meaning.systemError == systemError) code_ = meaning.code;
    }
}

std::string SocketException::text() const {
    if (code_ > Unknown) return {};
    std::string text = texts[code_];
    if (code_ == Unknown && systemError_ != 0) {
        char number[32];
        std::snprintf(number, sizeof number, " (errno = %#.8x)", static_cast<unsigned>(systemError_));
        text += number;
    }
    return text + '\n';
}
