// The client's connection: what arrives when, and what observers may do meanwhile.
#include <thread>

#include "Classes/Network/Limits.h"
#include "engine/app/MainThread.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "login.pb.h"
#include "tests/network/NetworkTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class ClientTest : public NetworkTest {
protected:
    // Logs each packet with these codes, then calls.
    void listen(int32_t code, std::function<void()> call = {}) {
        // The packet is written down before the call, which may disconnect or even destroy the
        // client.
        notifications().observe(owner, networkNotification(code), [=](Object* packet) {
            log += std::to_string(code) + static_cast<KovNetworkMessage*>(packet)->buffer + " ";
            if (call) call();
        });
    }
    bool sendKeepAlive() { return client()->sendMessage(CMD_LG_CTG_KEEPALIVE(), LG_CTG_KEEPALIVE); }

    struct Owner : Object {};
    const Ref<Owner> owner{new Owner};
    std::string log;
};

TEST_F(ClientTest, HandsOnOnePacketAFrame) {
    listen(1);
    connect();
    for (const char* body : {"a", "b", "c"}) peer.send(1, body);
    // Three packets need three frames, and the fourth frame adds nothing. A call for another frame
    // stands while packets wait: after the first and second, but no longer after the third.
    for (const char* expected : {"1a ", "1a 1b ", "1a 1b 1c ", "1a 1b 1c "}) {
        frame();
        EXPECT_EQ(log, expected);
        EXPECT_EQ(awaitCallForFrame(0), log.find("1c") == log.npos);  // by those that still wait
    }
}

TEST_F(ClientTest, HeartbeatsDoNotPileUp) {
    listen(1);
    listen(MSG_STC_HEARTBEAT);
    const std::string beat = std::to_string(MSG_STC_HEARTBEAT) + " ";
    connect();
    // All four arrive before the first frame. The first heartbeat keeps its place ahead of the 1,
    // and the two that come while it still waits are dropped. Once it has been handed on, a new
    // one gets through again.
    for (const int code : {MSG_STC_HEARTBEAT, MSG_STC_HEARTBEAT, MsgCode{1}, MSG_STC_HEARTBEAT}) peer.send(code);
    frame(4);
    EXPECT_EQ(log, beat + "1 ");
    peer.send(MSG_STC_HEARTBEAT);
    frame();
    EXPECT_EQ(log, beat + "1 " + beat);
}

TEST_F(ClientTest, SendsInOrderAndWatchesForAnyAnswer) {
    EXPECT_FALSE(sendKeepAlive());
    connect();
    EXPECT_TRUE(sendKeepAlive());
    CMD_LG_CTS_UmengInfo message;
    // The token is a required field, so without it the message cannot be packed. Nothing is sent,
    // as the count of two received packets shows.
    EXPECT_FALSE(client()->sendMessage(message, LG_CTS_UmengInfo));
    EXPECT_EQ(warnings, std::vector<std::string>{"pack error"});
    warnings.clear();
    message.set_umengtoken("a");
    EXPECT_TRUE(client()->sendMessage(message, LG_CTS_UmengInfo));
    frame(2);
    ASSERT_EQ(peer.received.size(), 2u);
    EXPECT_EQ(peer.received[0].code, LG_CTG_KEEPALIVE);
    // 0x12 is field 2 with a length before its content (2 * 8 + 2 = 18), and 0x01 is that length.
    // The literal is split because "\x01a" would be read as the single byte 0x1a.
    EXPECT_EQ(peer.received[1].body,
              "\x12\x01"
              "a");

    client()->setnTimeout(7);
    EXPECT_TRUE(client()->getbNeedCheck());
    EXPECT_EQ(client()->getnLastMsgcode(), LG_CTS_UmengInfo);
    // A code that nobody observes is enough: whatever arrives ends the watch and resets the
    // timeout and the last code.
    peer.send(99);
    frame();
    EXPECT_FALSE(client()->getbNeedCheck());
    EXPECT_EQ(client()->getnTimeout(), 0);
    EXPECT_EQ(client()->getnLastMsgcode(), 0);
}

TEST_F(ClientTest, WatchesARequestThatAnObserverSends) {
    listen(1, [&] { sendKeepAlive(); });
    connect();
    peer.send(1);
    frame();
    // The arriving packet ends the old watch before its observer is called. The other way round,
    // the watch for the request sent by the observer would be wiped out at once.
    EXPECT_TRUE(client()->getbNeedCheck());
    frame(2);
    EXPECT_EQ(peer.received.size(), 1u);
}

TEST_F(ClientTest, TellsOfALostConnectionAfterWhatCameBefore) {
    listen(1);
    notifications().observe(owner, "network_connection_error",
                            [&](Object*) { log += client()->getbIsGSEnvironment() ? "lost" : "?"; });
    connect();
    peer.send(1, "a");
    peer.send(1, "b");
    // The first eleven bytes of a packet whose rest does not come. It must not be handed on, nor
    // spoil the first packet of the next connection.
    peer.sendBytes(packFrame(1, "half").substr(0, 11));
    peer.hangUp();
    // The loss is told after both whole packets, which take a frame each, and while the client
    // still counts as being in the game server's environment.
    frame(5);
    EXPECT_EQ(log, "1a 1b lost");
    EXPECT_FALSE(sendKeepAlive());
    connect();
    peer.send(1, "c");
    frame();
    EXPECT_EQ(log, "1a 1b lost1c ");
}

TEST_F(ClientTest, AnObserverMayDisconnect) {
    Peer other;
    listen(1, [&] { client()->disconnect(); });
    listen(2, [&] {
        EXPECT_FALSE(sendKeepAlive());  // it would reach the next server
        client()->disconnect();
    });
    // Connecting anew from within an observer is allowed, and what is sent after it goes to the
    // new server.
    listen(3, [&] {
        EXPECT_TRUE(client()->connect("127.0.0.1", other.port(), true));
        EXPECT_TRUE(sendKeepAlive());
    });
    // Refused as for 2: the packet belongs to the line that has been left.
    listen(4, [&] { EXPECT_FALSE(sendKeepAlive()); });
    notifications().observe(owner, "network_disconnected", [&](Object*) { log += "end"; });
    connect();
    for (const int code : {1, 2, 3, 4}) peer.send(code);
    frame();
    // After a disconnect the rest does not wait for further frames: all four are handed on in this
    // one, and the end is announced last.
    EXPECT_EQ(log, "1 2 3 4 end");
    frame(2);
    other.step();
    EXPECT_EQ(other.received.size(), 1u);
    EXPECT_TRUE(client()->getbNeedCheck());
    EXPECT_TRUE(peer.received.empty());
}

TEST_F(ClientTest, WhatIsStillQueuedReachesNoServer) {
    connect();
    EXPECT_TRUE(sendKeepAlive());
    // No frame has run since the keep-alive was queued. It must vanish with its connection and not
    // go out on the next one, even though that leads to the same peer.
    client()->disconnect();
    frame();
    connect();
    frame(3);
    EXPECT_TRUE(peer.received.empty());
}

TEST_F(ClientTest, KeepsItsConnectionWhenAskedForAnother) {
    connect();
    // Answers true because a connection exists, but the new address and the flag are ignored: the
    // environment stays as it was, and the keep-alive reaches the first peer.
    EXPECT_TRUE(client()->connect("127.0.0.1", Peer().port(), false));
    EXPECT_TRUE(client()->getbIsGSEnvironment());
    EXPECT_TRUE(sendKeepAlive());
    frame(2);
    EXPECT_EQ(peer.received.size(), 1u);
}

// On the device's clock nothing but the two threads touches the socket, and they race the frames.
TEST_F(ClientTest, LosesNothingInRealTime) {
    constexpr size_t kPackets = 50;
    wallClock().follow();
    bool lost = false;
    listen(1, [&] { sendKeepAlive(); });
    listen(2);  // unanswered: a write to a peer that has gone resets the line, with all that is still on it
    notifications().observe(owner, "network_connection_error", [&](Object*) { lost = true; });
    const auto until = [&](const auto& come) {
        for (; !come(); frame()) std::this_thread::yield();
    };
    for (int round = 0; round < 10; ++round) {
        std::string expected;
        log.clear();
        peer.received.clear();
        connect();
        for (const int code : {1, 2}) {
            for (size_t n = 0; n < kPackets; ++n) {
                peer.send(code, std::to_string(n));
                expected += std::to_string(code) + std::to_string(n) + " ";
            }
            // In the first pass this waits until all 50 answers have been read. In the second it
            // holds at once, as nothing new is sent back, so the packets with code 2 may still be
            // under way when the peer hangs up.
            until([&] { return peer.received.size() == kPackets; });
        }
        peer.hangUp();
        // Takes the flag and lowers it in one step, ready for the next round.
        until([&] { return std::exchange(lost, false); });
        EXPECT_EQ(log, expected);
    }
}

TEST_F(ClientTest, AnObserverMayDestroyTheClient) {
    listen(1, [&] { KovNetwork::destroy(); });
    connect();
    peer.send(1);
    // The second frame shows that the scheduler goes on without the destroyed client. Asking for
    // the instance afterwards yields a new one without a connection.
    frame(2);
    EXPECT_FALSE(client()->getbIsGSEnvironment());
}

TEST_F(ClientTest, ReportsWhyItCannotConnect) {
    int port;
    {
        // Listens just long enough to learn a port number; once the peer is gone, nobody answers
        // there.
        Peer gone;
        port = gone.port();
    }
    EXPECT_FALSE(client()->connect("127.0.0.1", port, true));
    // Names ending in .invalid are reserved and do not resolve.
    EXPECT_FALSE(client()->connect("no.such.host.invalid", 1, true));
    ASSERT_EQ(warnings.size(), 2u);
    EXPECT_EQ(warnings[0], "Create TCP Socket Failed Code 14. Address: 127.0.0.1 Port: " + std::to_string(port));
    EXPECT_NE(warnings[1].find("Address: no.such.host.invalid"), std::string::npos);
    // These warnings were expected; left in the list, they would fail the test in TearDown.
    warnings.clear();
}

TEST_F(ClientTest, LeavesAPeerThatDoesNotRead) {
    connect();
    CMD_LG_CTS_UmengInfo message;
    message.set_umengtoken(std::string(65000, 'x'));
    // 200 messages of 65000 bytes make 13 million, more than a line takes whose other end does not
    // read. They are still accepted, because sending only queues them.
    for (int i = 0; i < 200; ++i) EXPECT_TRUE(client()->sendMessage(message, LG_CTS_UmengInfo));
    // Runs the frame by hand, because frame() would let the peer read.
    scheduler().beginFrame();
    scheduler().runFrameCallbacks(Scheduler::Phase::beforeActions, 0);
    // The writing is stuck, so work stays outstanding. Disconnecting has to end it at once, which
    // the wait of zero seconds below checks.
    EXPECT_FALSE(PendingWork::wait(0.2));
    client()->disconnect();
    EXPECT_TRUE(PendingWork::wait(0));
}

TEST_F(ClientTest, QueuesOnlySoManyRequests) {
    connect();
    for (size_t n = 0; n < kMostUnsent; ++n) ASSERT_TRUE(sendKeepAlive());
    // The queue is full, as no frame has run to empty it. One request too many is refused with a
    // single warning, and after two frames there is room again.
    EXPECT_FALSE(sendKeepAlive());
    EXPECT_EQ(std::exchange(warnings, {}).size(), 1u);
    frame(2);
    EXPECT_TRUE(sendKeepAlive());
}

class FloodTest : public ClientTest {
protected:
    static constexpr size_t kBody = 60000, kMostPackets = 1000;  // far more than the system's own buffers hold

    void SetUp() override {
        ClientTest::SetUp();
        notifications().observe(owner, networkNotification(1), [this](Object* packet) {
            // Bodies are told apart by their fill character, which changes with each number, so a
            // lost, doubled or swapped neighbour fails here.
            EXPECT_TRUE(static_cast<KovNetworkMessage*>(packet)->buffer == body(heard++));
        });
        connect();
    }

    static std::string body(size_t number) { return std::string(kBody, static_cast<char>(number)); }

    // Sends while no frame runs, until the line takes no more.
    void flood() {
        // Twenty refusals in a row, 5 ms apart, count as a full line; whatever is taken in between
        // starts the count again.
        for (int refusals = 0; refusals < 20 && sent < kMostPackets;) {
            if (unsent.empty()) unsent = packFrame(1, body(sent++));
            const size_t taken = peer.offer(unsent);
            // Keeps the part that was not taken, so the next offer goes on in the middle of the
            // packet and the stream stays whole.
            unsent.erase(0, taken);
            refusals = taken ? 0 : refusals + 1;
            if (!taken) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }

    std::string unsent;
    size_t sent = 0, heard = 0;
};

TEST_F(FloodTest, TheServerIsHeldBackAndLosesNothing) {
    wallClock().follow();
    flood();
    // The line filled up before all 60 million bytes were out, so the client stopped reading
    // instead of hoarding them.
    EXPECT_LT(sent, kMostPackets);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    // Frames make room, and the rest of the last packet is offered again after each. That packet
    // already counts in sent, so the numbers meet only when it has arrived whole.
    for (; heard < sent && std::chrono::steady_clock::now() < end; frame()) unsent.erase(0, peer.offer(unsent));
    EXPECT_EQ(heard, sent);
}

TEST_F(FloodTest, AFullClientCanLeaveAndBeginAnew) {
    flood();
    client()->disconnect();
    // No frame has run since the flood, so what was heard is what disconnecting handed on. That
    // bounds how much the client had stored.
    EXPECT_LE(heard, kMostReceived / kBody + 3);

    Peer other;
    listen(2);
    ASSERT_TRUE(client()->connect("127.0.0.1", other.port(), true));
    other.send(2, "a");
    frame();
    // Nothing left over from the flood may come in over the new connection.
    EXPECT_EQ(log, "2a ");
}

}  // namespace
