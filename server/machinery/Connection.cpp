#include "server/machinery/Connection.h"

#include <netinet/tcp.h>

#include "engine/base/Log.h"
#include "server/machinery/Limits.h"

namespace server {

Connection::Connection(std::unique_ptr<TCPSocket> socket) : socket_(std::move(socket)) {
    socket_->SetSockOpt(IPPROTO_TCP, TCP_NODELAY, 1);  // many small frames in a row would wait for each other's receipt
}

void Connection::receive() {
    if (next() || !socket_ || !socket_->HasInput()) return;
    char bytes[kMostBytesAStep];
    const int count = socket_->RecvData(bytes, sizeof bytes);
    if (count <= 0) return close();
    // A web page can make a browser call, and put frames into what it sends.
    if (!std::exchange(hasSpoken_, true) && !beginsFrame(bytes, static_cast<size_t>(count))) {
        engine::logWarning("a caller is no game; its line is closed");
        return close();
    }
    reader_.feed(bytes, static_cast<size_t>(count));
}

const Frame* Connection::next() {
    if (!next_) next_ = reader_.take();
    return next_ ? &*next_ : nullptr;
}

void Connection::send(const std::string& bytes) {
    if (!socket_) return;
    unsent_ += bytes;
    flush();
    if (unsent_.size() <= kMostUnreadBytes) return;
    engine::logWarning("a caller doesn't read its answers; its line is closed");
    close();
}

void Connection::flush() {
    if (!socket_ || unsent_.empty()) return;
    // A line that is broken rather than full shows itself when it is next read.
    const int sent = socket_->SendData(unsent_.data(), static_cast<int>(unsent_.size()), MSG_DONTWAIT);
    if (sent > 0) unsent_.erase(0, static_cast<size_t>(sent));
}

}  // namespace server
