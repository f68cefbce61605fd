// Addresses, streams and datagrams, and what each reports when it fails.
#include <sys/socket.h>

#include <cerrno>
#include <thread>

#include "Classes/Network/socket/MutualExclusion.h"
#include "Classes/Network/socket/TCPClientSocket.h"
#include "Classes/Network/socket/TCPServerSocket.h"
#include "Classes/Network/socket/UDPSocket.h"
#include "tests/network/NetworkTest.h"

TEST(Sockets, ConvertAddresses) {
    IPAddress address;
    ASSERT_EQ(address.SetHostName("192.168.0.1", false), SocketException::NoError);
    const IPAddress v4 = address;
    // An IPv4 address has a mapped form in IPv6, and the way back restores it. The two forms are
    // not equal although they name one host.
    address.ConvertToAddressFamily(AF_INET6);
    EXPECT_EQ(address.text(), "::ffff:192.168.0.1");
    EXPECT_EQ(address.GetUnmappedAddressString(), "192.168.0.1");
    EXPECT_NE(address, v4);
    address.ConvertToAddressFamily(AF_INET);
    EXPECT_EQ(address, v4);
    EXPECT_TRUE(address == "192.168.0.1");
    EXPECT_FALSE(address == "192.168.1.1");

    ASSERT_EQ(address.SetHostName("::1", true), SocketException::NoError);
    // ::1 is no mapped address and so has no IPv4 form; it stays as it was.
    address.ConvertToAddressFamily(AF_INET);
    EXPECT_EQ(address.text(), "::1");
}

TEST(Sockets, EachCallHasItsOwnReadingOfAnError) {
    using Call = SocketException::Call;
    EXPECT_EQ(SocketException(Call::Connect, ECONNREFUSED).code(), 14);
    EXPECT_EQ(SocketException(Call::Send, ECONNREFUSED).code(), 29);
    EXPECT_EQ(SocketException(Call::Bind, EACCES).text(), "Permission to Access the specified Port Number is denied\n");
    // Listen has no reading for EPIPE, so the text gives the bare number, 32 as 0x20.
    EXPECT_EQ(SocketException(Call::Listen, EPIPE).text(), "An unknown error occured (errno = 0x00000020)\n");
}

// The peer already listens on this port. The second listener is still constructed, and isListening
// tells that it failed.
TEST_F(NetworkTest, APortServesOne) { EXPECT_FALSE(TCPServerSocket(IPAddress(), peer.port(), 1).isListening()); }

TEST_F(NetworkTest, ASilentHostIsGivenUp) {
    struct Caller : TCPSocket {
        Caller() : TCPSocket(false) {}
        void OnDisconnect(SocketException reason) override { reasons.push_back(reason.code()); }
        std::vector<int> reasons;
    };
    // A server that takes nobody says nothing once its queue is full.
    TCPServerSocket busy(IPAddress(), 0, 0);
    // How many calls a full queue still takes is up to the system, so several are made. The
    // callers that got through stay in the array and keep their places until one is left without
    // an answer.
    Caller callers[8];
    for (Caller& caller : callers) {
        if (caller.Connect(IPAddress(), busy.LocalPortNumber(), std::chrono::milliseconds(50))) continue;
        EXPECT_EQ(caller.reasons, std::vector<int>{SocketException::ConnectionTimeout});
        return;
    }
    FAIL() << "all were answered";
}

TEST_F(NetworkTest, AStreamCarriesNumbersAndTextsUntilItEnds) {
    TCPServerSocket server(IPAddress(), 0, 1);
    TCPClientSocket here(IPAddress(), server.LocalPortNumber());
    std::unique_ptr<TCPSocket> there = server.AcceptClient();
    EXPECT_EQ(there->RemotePortNumber(), here.LocalPortNumber());
    // Sent high byte first, so it can be read back as 0x0102 and 0xF3F4.
    there->SendBinary32Bits(0x0102F3F4);
    there->SendBinary16Bits(0x6162);
    // Sending stops after the first ';', so "d" never leaves. With the 0x61 and 0x62 before it the
    // reader sees "abc;".
    there->SendASCII("c;d", ';');
    there->SendASCII("e", ';');
    // The bytes 00 07: the 00 ends the "e", which was sent without an end, and the 07 is too
    // little for the 32 bits read last, which gives 0.
    there->SendBinary16Bits(7);
    there = nullptr;
    EXPECT_EQ(here.RecvBinary16Bits(), 0x0102);
    EXPECT_EQ(here.RecvBinary16Bits(), 0xF3F4);
    EXPECT_EQ(here.RecvASCII(';'), "abc;");
    EXPECT_EQ(here.RecvASCII('\0'), "e");
    EXPECT_EQ(here.RecvBinary32Bits(), 0);

    // The first write learns that nobody is there; a later one would raise the signal that ends a process.
    while (here.exception.load().code() != SocketException::NotConnected) here.SendData("x", 1);
    EXPECT_EQ(here.SendData("x", 1), -1);
}

TEST_F(NetworkTest, DatagramsGoThereAndBack) {
    UDPServerSocket server(IPAddress(), 0);
    UDPConnectedSocket client(IPAddress(), server.localPort, false);
    char bytes[8] = "";
    IPAddress from;
    int port = 0;
    ASSERT_EQ(client.SendDatagram("ab", 2), 2);
    EXPECT_EQ(server.ReceiveDatagram(bytes, sizeof bytes, from, port), 2);
    // The port is taken from the datagram that came, and it is where the reply goes.
    ASSERT_EQ(port, client.localPort);
    ASSERT_EQ(server.SendDatagram("cde", 3, from, port), 3);
    EXPECT_EQ(client.ReceiveDatagram(bytes, sizeof bytes), 3);
    EXPECT_STREQ(bytes, "cde");
    client.DisConnect();
    EXPECT_THROW(client.SendDatagram("ab", 2), SocketException);
}

TEST(Mutexes, AreOfTheKindAskedFor) {
    MutualExclusion recursive(MutualExclusion::Recursive), checking(MutualExclusion::ErrorChecking);
    recursive.Lock();
    ASSERT_TRUE(recursive.TryLock());
    recursive.Unlock();
    // One of two locks is left. Another thread has to try, as the owner would be let in again.
    std::thread([&] { EXPECT_FALSE(recursive.TryLock()); }).join();
    recursive.Unlock();

    checking.Lock();
    EXPECT_THROW(checking.Lock(), ThreadException);
    checking.Unlock();
}

TEST(Mutexes, LetAThreadSleepUntilItIsWoken) {
    Condition condition;
    bool done = false;
    // Taken before the worker starts, so `done` cannot change between the test of it and the
    // sleep. Waiting gives the mutex up and takes it again; the loop is there because a wait may
    // end without a signal.
    condition.mutex.Lock();
    std::thread worker([&] {
        condition.mutex.Lock();
        done = true;
        condition.Signal();
        condition.mutex.Unlock();
    });
    while (!done) condition.Wait();
    condition.mutex.Unlock();
    worker.join();
}
