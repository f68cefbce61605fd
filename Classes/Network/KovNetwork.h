#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <future>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "Classes/Network/Frame.h"
#include "Classes/Network/KovNetworkMessage.h"
#include "Classes/Network/socket/TCPClientSocket.h"
#include "engine/app/PendingWork.h"
#include "engine/base/Object.h"

// The name under which a packet with this code is posted, the KovNetworkMessage being the object.
std::string networkNotification(int32_t code);

// The game's one connection, to the login server or to a gateway. A thread writes, a thread reads; each frame hands at
// most one packet to its observers; while too many wait, no more is read, which holds the server back. The end of a
// connection is posted as "network_disconnected"; if it was lost rather than closed, "network_connection_error"
// follows.
class KovNetwork : public engine::Object {
public:
    static KovNetwork* sharedInstance();
    static void destroy();

    // Stands still until the connection is made or has failed. Connected already, it stays with the old one.
    bool connect(const std::string& host, int port, bool isGameServer);
    // What was received is delivered first, what was queued is not sent any more. Fit for observers, too.
    void disconnect();

    // Answers whether the message was queued. It leaves with the next frame.
    bool sendMessage(const google::protobuf::MessageLite& message, RuvEntity::MsgCode code);

    // Tells a lost game server from a lost login server, so it outlives the connection.
    bool getbIsGSEnvironment() const { return bIsGSEnvironment; }
    void setbIsGSEnvironment(bool is) { bIsGSEnvironment = is; }

    // The watch over answers: the client starts it with each request and ends it with any packet, the device layer
    // counts its seconds.
    bool getbNeedCheck() const { return bNeedCheck; }
    void setbNeedCheck(bool need) { bNeedCheck = need; }
    int getnTimeout() const { return nTimeout; }
    void setnTimeout(int seconds) { nTimeout = seconds; }
    int getnLastMsgcode() const { return nLastMsgcode; }
    void setnLastMsgcode(int code) { nLastMsgcode = code; }

private:
    struct Outgoing {
        int32_t code;
        std::string frame;
    };

    KovNetwork() = default;
    ~KovNetwork() override { disconnect(); }
    static engine::Ref<KovNetwork>& instance();

    void endThreads();
    void deliverRest();
    void watch(bool need, int code);
    void recvMessage();
    void wakeSender();
    void catchUp();
    std::optional<Frame> takeReceived();
    void sendData();
    bool sendDataReal(const std::string& bytes);
    bool awaitRoom();
    bool isFull();
    void recvData();
    void recvDataReal();

    bool bIsGSEnvironment = false;
    bool bNeedCheck = false;
    int nTimeout = 0;
    int nLastMsgcode = 0;

    bool bConnected = false;
    std::atomic<bool> bStop{false};  // set under both queues' mutexes, so that neither thread sleeps through it
    std::unique_ptr<TCPClientSocket> pSocket;
    std::future<void> pSendThread, pRecvThread;
    std::optional<std::deque<Frame>> rest;  // of a closed connection, until all have heard of its end

    std::mutex sendQueueMutex;  // guards these four
    std::condition_variable sendCondition;
    std::deque<Outgoing> vSendQueue;
    size_t nDue = 0;  // of the queue: those whose frame has come
    std::optional<engine::PendingWork> writing;

    std::mutex readMutex;  // guards the reader, and reading from the socket
    FrameReader reader;
    std::atomic<bool> bRecvError{false};

    std::mutex recvQueueMutex;  // guards these three
    std::condition_variable recvCondition;
    std::deque<Frame> vRecvQueue;
    size_t nRecvBytes = 0;  // that the queue holds
};
