#pragma once
#include <string>

// Why a socket call failed: one of our codes, and the system's number where the code alone says too little.
// Sockets hand it to `OnDisconnect`; only a UDPConnectedSocket throws one.
class alignas(8) SocketException {  // a whole word, which threads can share on every compiler
public:
    enum ErrorCodes {
        NoError,
        InvalidHostName,
        NoAddressForHost,
        NameServerBusy,
        ProtocolNotSupported,
        OutOfKernelMemory,
        NotAnIPv4Address,
        NoDescriptorsLeft,
        CreationDenied,
        OutOfMemory,
        ProtocolUnknown,
        BadDescriptor,
        BadPointer,
        AlreadyConnected,
        ConnectionRefused,
        ConnectionTimeout,
        NetworkUnreachable,
        HostUnreachable,
        AddressInUse,
        ConnectInProgress,
        PreviousConnectInProgress,
        WrongAddressFamily,
        BroadcastNotEnabled,
        AlreadyBound,
        PortDenied,
        ListenNotSupported,
        NoTCPSocket,
        NoPendingConnection,
        FirewallForbids,
        NotConnected,
        WouldBlock,
        Interrupted,
        InvalidArgument,
        MessageTooBig,
        NotBound,
        OptionNotSupported,
        Unknown,
    };

    // Each has its own reading of the system's error numbers.
    enum class Call { Connect, Send, Recv, Name, Option, Bind, Listen, Accept, Control };

    SocketException(ErrorCodes code = NoError, int systemError = 0) : code_(code), systemError_(systemError) {}
    SocketException(Call call, int systemError);

    ErrorCodes code() const { return code_; }
    std::string text() const;

private:
    ErrorCodes code_;
    int systemError_;
};
