#pragma once
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "Classes/Network/Frame.h"
#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/socket/TCPServerSocket.h"

// The other end of a connection, on this machine and in this thread.
class Peer {
public:
    void step();  // takes a caller, and what came in
    void send(int32_t code, const std::string& body = {}) { sendBytes(packFrame(code, body)); }
    void sendBytes(const std::string& bytes);
    size_t offer(const std::string& bytes);  // answers how many the line has taken without waiting
    void hangUp() { client_ = nullptr; }
    int port() { return listener_.LocalPortNumber(); }

    std::vector<Frame> received;

private:
    TCPServerSocket listener_{IPAddress(), 0, 4};
    std::unique_ptr<TCPSocket> client_;
    FrameReader reader_;
};

// Client and peer without the rest of the engine, so that the same tests run under the thread sanitizer in a small
// build. A warning that a test leaves in the log fails it.
class NetworkTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    void connect() { ASSERT_TRUE(client()->connect("127.0.0.1", peer.port(), true)); }
    KovNetwork* client() { return KovNetwork::sharedInstance(); }
    void frame(int count = 1);

    Peer peer;
    std::vector<std::string> warnings;
};
