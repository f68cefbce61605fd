#include "Classes/Network/KovNetwork.h"

#include <ctime>

#include "Classes/Network/Limits.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"

using namespace engine;

std::string networkNotification(int32_t code) {
    char name[32];
    std::snprintf(name, sizeof name, "network_notify_%x", static_cast<unsigned>(code));
    return name;
}

static void post(const Frame& frame) {
    const Ref<KovNetworkMessage> packet(new KovNetworkMessage(frame.code, frame.body));
    notifications().post(networkNotification(frame.code), packet);
}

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

    bConnected = true;
    bIsGSEnvironment = isGameServer;
    watch(false, 0);
    scheduler().everyFrame(
        this, "recvMessage", [this](float) { recvMessage(); }, Scheduler::Phase::beforeActions);
    sendThread = std::async(std::launch::async, [this] { sendData(); });
    recvThread = std::async(std::launch::async, [this] { recvData(); });
    return true;
}

void KovNetwork::disconnect() {
    if (!bConnected) return;
    {
        std::lock_guard<std::mutex> lock(sendQueueMutex);
        bStop = true;
        sendCondition.notify_one();
    }
    // A write to a peer that doesn't read would never end by itself.
    if (sendThread.wait_for(kLastWrite) != std::future_status::ready) pSocket->ShutDown();
    sendThread.get();
    pSocket->ShutDown();
    recvThread.get();
    pSocket->CloseSocket();
    pSocket = nullptr;

    // An observer may ask for anything, the next connection or the client's end, so all must be over before they hear.
    const Ref<KovNetwork> held(this);
    const std::deque<Frame> received = std::exchange(vRecvQueue, {});
    vSendQueue.clear();
    writing.reset();
    bStop = false;
    bConnected = false;
    watch(false, 0);
    scheduler().cancel(this, "recvMessage");
    for (const Frame& frame : received) post(frame);
    if (!bConnected) notifications().post("network_disconnected");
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
        vSendQueue.push_back({code, std::move(packet.buffer)});
    }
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

    // Frames that run ahead of real time give an answer a moment, or they would reach its time-out first.
    if (bNeedCheck && wallClock().isDriven()) pSocket->HasInput(kAnswerMoment.count());

    // Read here as well as by the thread: what has arrived counts from this frame on, however late the thread wakes.
    if (!recvAvailable()) {
        disconnect();
        notifications().post("network_connection_error");
        return;
    }
    Frame frame;
    {
        std::lock_guard<std::mutex> lock(recvQueueMutex);
        if (vRecvQueue.empty()) return;
        frame = std::move(vRecvQueue.front());
        vRecvQueue.pop_front();
    }
    watch(false, 0);  // before its observers send the next request
    post(frame);
}

void KovNetwork::wakeSender() {
    std::lock_guard<std::mutex> lock(sendQueueMutex);
    if (vSendQueue.empty()) return;
    if (!writing) writing.emplace();
    sendCondition.notify_one();
}

void KovNetwork::sendData() {
    std::unique_lock<std::mutex> lock(sendQueueMutex);
    while (!bStop) {
        if (vSendQueue.empty()) {
            writing.reset();
            sendCondition.wait(lock);
            continue;
        }
        const Outgoing& next = vSendQueue.front();  // stays in place while others are queued behind it
        lock.unlock();
        const bool sent = sendDataReal(next.frame);
        logInfo("send %x %s", static_cast<unsigned>(next.code), sent ? "success" : "failed");
        lock.lock();
        vSendQueue.pop_front();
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

void KovNetwork::recvData() {
    constexpr int kForever = -1;
    do {
        pSocket->HasInput(kForever);
    } while (recvAvailable());
}

// Takes what has arrived off the wire; false once the connection has ended.
bool KovNetwork::recvAvailable() {
    std::lock_guard<std::mutex> lock(recvQueueMutex);
    if (!pSocket->HasInput()) return true;
    char bytes[65536];
    const int count = pSocket->RecvData(bytes, sizeof bytes);
    if (count <= 0) {
        reader.end();
        return false;
    }
    reader.feed(bytes, static_cast<size_t>(count));
    while (std::optional<Frame> frame = reader.take()) {
        // The game's clock belongs to the main thread.
        const std::time_t now = std::time(nullptr);
        std::tm time{};
        localtime_r(&now, &time);
        logInfo("recv %x %02d:%02d:%02d", static_cast<unsigned>(frame->code), time.tm_hour, time.tm_min, time.tm_sec);
        vRecvQueue.push_back(std::move(*frame));
    }
    return true;
}
