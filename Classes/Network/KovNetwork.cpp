#include "Classes/Network/KovNetwork.h"

#include <netinet/tcp.h>

#include <algorithm>
#include <ctime>

#include "Classes/Network/Limits.h"
#include "engine/app/MainThread.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "msgcode.pb.h"

using namespace engine;

std::string networkNotification(int32_t code) {
    char name[32];
    std::snprintf(name, sizeof name, "network_notify_%x", static_cast<unsigned>(code));
    return name;
}

static void post(Frame frame) {
    const Ref<KovNetworkMessage> packet(new KovNetworkMessage(frame.code, std::move(frame.body)));
    notifications().post(networkNotification(frame.code), packet);
}

static size_t memoryOf(const Frame& frame) { return sizeof frame + frame.body.size(); }
static bool isHeartbeat(const Frame& frame) { return frame.code == RuvEntity::MSG_STC_HEARTBEAT; }

Ref<KovNetwork>& KovNetwork::instance() {
    // Made first, so that they are still there when the process ends connected.
    scheduler();
    notifications();
    static Ref<KovNetwork> instance;
    return instance;
}

KovNetwork* KovNetwork::sharedInstance() {
    if (!instance()) instance() = new KovNetwork;
    return instance();
}

void KovNetwork::destroy() {
    const Ref<KovNetwork> old = std::exchange(instance(), nullptr);
    if (old) old->disconnect();
}

bool KovNetwork::connect(const std::string& host, int port, bool isGameServer) {
    const Ref<KovNetwork> held(this);
    deliverRest();  // or what its observers ask would go to the new server
    if (bConnected) return true;

    IPAddress address;
    int error = address.SetHostName(host, false);
    const std::string where = error ? host : address.text();
    if (!error) {
        pSocket = std::make_unique<TCPClientSocket>(address, port);
        error = pSocket->exception.load().code();
    }
    if (error) {
        pSocket = nullptr;
        logWarning("Create TCP Socket Failed Code %d. Address: %s Port: %d", error, where.c_str(), port);
        return false;
    }
    logInfo("Create TCP Socket Success. Address: %s Port: %d", where.c_str(), port);
    pSocket->SetSockOpt(IPPROTO_TCP, TCP_NODELAY, 1);  // a request would wait for the receipt of the one before

    bConnected = true;
    bIsGSEnvironment = isGameServer;
    watch(false, 0);
    scheduler().everyFrame(
        this, "recvMessage", [this](float) { recvMessage(); }, Scheduler::Phase::beforeActions);
    pSendThread = std::async(std::launch::async, [this] { sendData(); });
    pRecvThread = std::async(std::launch::async, [this] { recvData(); });
    return true;
}

void KovNetwork::disconnect() {
    if (!bConnected) return;
    endThreads();
    pSocket->CloseSocket();
    pSocket = nullptr;

    // An observer may ask for anything, the next connection or the client's end, so all must be over before they hear.
    vSendQueue.clear();
    nDue = nRecvBytes = 0;
    writing.reset();
    reader.end();
    bConnected = false;
    bRecvError = bStop = false;
    watch(false, 0);
    scheduler().cancel(this, "recvMessage");
    rest = std::exchange(vRecvQueue, {});
    deliverRest();
}

void KovNetwork::endThreads() {
    {
        std::scoped_lock lock(sendQueueMutex, recvQueueMutex);
        bStop = true;
    }
    sendCondition.notify_one();
    recvCondition.notify_one();
    pSendThread.wait_for(kLastWrite);  // a write to a peer that doesn't read would never end by itself
    pSocket->ShutDown();
    pSendThread.get();
    pRecvThread.get();
}

void KovNetwork::deliverRest() {
    const Ref<KovNetwork> held(this);
    while (rest && !rest->empty()) {
        Frame frame = std::move(rest->front());
        rest->pop_front();
        post(std::move(frame));
    }
    if (std::exchange(rest, std::nullopt)) notifications().post("network_disconnected");
}

bool KovNetwork::sendMessage(const google::protobuf::MessageLite& message, RuvEntity::MsgCode code) {
    if (!bConnected) return false;
    KovNetworkMessage packet;
    if (!packet.pack(message, code)) {
        logError("pack error");
        return false;
    }
    {
        std::lock_guard<std::mutex> lock(sendQueueMutex);
        if (vSendQueue.size() >= kMostUnsent) {
            logWarning("the server doesn't read; %x is not sent", static_cast<unsigned>(code));
            return false;
        }
        vSendQueue.push_back({code, std::move(packet.buffer)});
    }
    callForFrame();
    watch(true, code);
    return true;
}

void KovNetwork::watch(bool need, int code) {
    bNeedCheck = need;
    nTimeout = 0;
    nLastMsgcode = code;
}

void KovNetwork::recvMessage() {
    wakeSender();
    if (wallClock().isDriven()) catchUp();
    if (bRecvError) {
        disconnect();
        if (!bConnected) notifications().post("network_connection_error");
    } else if (std::optional<Frame> frame = takeReceived()) {
        watch(false, 0);  // before its observers send the next request
        post(std::move(*frame));
    }
}

void KovNetwork::wakeSender() {
    std::lock_guard<std::mutex> lock(sendQueueMutex);
    if (vSendQueue.empty()) return;
    nDue = vSendQueue.size();
    if (!writing) writing.emplace();
    sendCondition.notify_one();
}

// For frames that run ahead of real time: what has arrived counts from this frame on, however late the thread wakes,
// and an answer is given a moment, or they would reach its time-out first.
void KovNetwork::catchUp() {
    recvDataReal();
    std::unique_lock<std::mutex> lock(recvQueueMutex);
    const bool isWaiting = bNeedCheck && vRecvQueue.empty();
    lock.unlock();
    if (isWaiting) pSocket->HasInput(kAnswerMoment.count());
}

std::optional<Frame> KovNetwork::takeReceived() {
    std::lock_guard<std::mutex> lock(recvQueueMutex);
    if (vRecvQueue.empty()) return {};
    Frame frame = std::move(vRecvQueue.front());
    vRecvQueue.pop_front();
    nRecvBytes -= memoryOf(frame);
    recvCondition.notify_one();
    if (!vRecvQueue.empty()) callForFrame();
    return frame;
}

void KovNetwork::sendData() {
    std::unique_lock<std::mutex> lock(sendQueueMutex);
    while (true) {
        sendCondition.wait(lock, [this] { return bStop || nDue > 0; });
        if (bStop) return;
        const Outgoing& next = vSendQueue.front();  // stays in place while others are queued behind it
        lock.unlock();
        const bool sent = sendDataReal(next.frame);
        logInfo("send %x %s", static_cast<unsigned>(next.code), sent ? "success" : "failed");
        lock.lock();
        vSendQueue.pop_front();
        if (--nDue == 0) writing.reset();
    }
}

bool KovNetwork::sendDataReal(const std::string& bytes) {
    for (size_t done = 0; done < bytes.size();) {
        const int sent = pSocket->SendData(bytes.data() + done, static_cast<int>(bytes.size() - done));
        if (sent < 0) return false;
        done += static_cast<size_t>(sent);
    }
    return true;
}

// False when the connection is closed before there is any.
bool KovNetwork::awaitRoom() {
    std::unique_lock<std::mutex> lock(recvQueueMutex);
    recvCondition.wait(lock, [this] { return bStop || nRecvBytes < kMostReceived; });
    return nRecvBytes < kMostReceived;
}

bool KovNetwork::isFull() {
    std::lock_guard<std::mutex> lock(recvQueueMutex);
    return nRecvBytes >= kMostReceived;
}

void KovNetwork::recvData() {
    constexpr int kForever = -1;
    while (!bRecvError && awaitRoom()) {
        pSocket->HasInput(kForever);
        recvDataReal();
    }
}

// Takes what has arrived off the wire, and never waits for more.
void KovNetwork::recvDataReal() {
    std::lock_guard<std::mutex> reading(readMutex);
    if (bRecvError || isFull() || !pSocket->HasInput()) return;
    char bytes[65536];
    const int count = pSocket->RecvData(bytes, sizeof bytes);
    if (count <= 0) {
        bRecvError = true;
        return;
    }
    reader.feed(bytes, static_cast<size_t>(count));
    while (std::optional<Frame> frame = reader.take()) {
        // The game's clock belongs to the main thread.
        const std::time_t now = std::time(nullptr);
        std::tm time{};
        localtime_r(&now, &time);
        logInfo("recv %x %02d:%02d:%02d", static_cast<unsigned>(frame->code), time.tm_hour, time.tm_min, time.tm_sec);
        std::lock_guard<std::mutex> lock(recvQueueMutex);
        // One says as much as many, and a game that takes none for hours would come back to thousands.
        if (isHeartbeat(*frame) && std::any_of(vRecvQueue.begin(), vRecvQueue.end(), isHeartbeat)) continue;
        nRecvBytes += memoryOf(*frame);
        vRecvQueue.push_back(std::move(*frame));
        callForFrame();
    }
}
