/*
 * Runs both ends of a local connection from the test's thread. A frame first waits for the
 * client's outstanding work, then lets the peer accept and read, and then runs the scheduler
 * callbacks in which packets reach their observers. The clock is set to a fixed time, which stands
 * until a test lets it follow the real one.
 */
#include "tests/network/NetworkTest.h"

#include <netinet/tcp.h>

#include "engine/app/PendingWork.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"

using namespace engine;

void Peer::step() {
    if (!client_ && listener_.HasInput()) {
        client_ = listener_.AcceptClient();
        client_->SetSockOpt(IPPROTO_TCP, TCP_NODELAY, 1);  // what is sent has arrived
    }
    char bytes[4096];
    // Reads while input is waiting, so receiving does not block the thread that must also run the
    // client.
    while (client_ && client_->HasInput()) {
        const int count = client_->RecvData(bytes, sizeof bytes);
        if (count <= 0) return hangUp();
        reader_.feed(bytes, static_cast<size_t>(count));
    }
    while (auto frame = reader_.take()) received.push_back(std::move(*frame));
}

void Peer::sendBytes(const std::string& bytes) {
    step();
    ASSERT_EQ(client_->SendData(bytes.data(), static_cast<int>(bytes.size())), static_cast<int>(bytes.size()));
}

size_t Peer::offer(const std::string& bytes) {
    step();
    // Without waiting, a full line yields a negative result, which counts as nothing taken.
    const int sent = client_->SendData(bytes.data(), static_cast<int>(bytes.size()), MSG_DONTWAIT);
    return sent < 0 ? 0 : static_cast<size_t>(sent);
}

void NetworkTest::SetUp() {
    setLogSink([this](LogLevel level, const std::string& line) {
        if (level != LogLevel::info) warnings.push_back(line);
    });
    wallClock().set(1767265200);
}

void NetworkTest::TearDown() {
    KovNetwork::destroy();
    notifications().clear();
    scheduler().clear();
    // The sink refers to this fixture and must go before it does.
    setLogSink(nullptr);
    for (const std::string& line : warnings) ADD_FAILURE() << "unexpected warning: " << line;
}

void NetworkTest::frame(int count) {
    while (count-- > 0) {
        ASSERT_TRUE(PendingWork::wait(5));
        peer.step();
        scheduler().beginFrame();
        scheduler().runFrameCallbacks(Scheduler::Phase::beforeActions, 1.0f / 60);
    }
}
