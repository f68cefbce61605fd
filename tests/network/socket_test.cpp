// Addresses, and a server's port.
#include <sys/socket.h>

#include "Classes/Network/socket/TCPServerSocket.h"
#include "tests/network/NetworkTest.h"

TEST(Sockets, ConvertAddresses) {
    IPAddress address;
    ASSERT_EQ(address.SetHostName("192.168.0.1", false), SocketException::NoError);
    const IPAddress v4 = address;
    address.ConvertToAddressFamily(AF_INET6);
    EXPECT_EQ(address.text(), "::ffff:192.168.0.1");
    EXPECT_NE(address, v4);
    address.ConvertToAddressFamily(AF_INET);
    EXPECT_EQ(address, v4);

    ASSERT_EQ(address.SetHostName("::1", true), SocketException::NoError);
    address.ConvertToAddressFamily(AF_INET);
    EXPECT_EQ(address.text(), "::1");
}

TEST_F(NetworkTest, APortServesOne) { EXPECT_FALSE(TCPServerSocket(IPAddress(), peer.port(), 1).isListening()); }
