/*
 * Packs messages into frames and cuts a received stream back into them. The reader holds its bytes
 * in one buffer with an offset: feeding drops what lies before the offset and appends, taking
 * moves the offset past a frame or past refused bytes. Take until nothing comes back, since one
 * feed may complete several frames.
 */
#include "Classes/Network/Frame.h"

#include <algorithm>
#include <utility>

#include "Classes/Network/Limits.h"
#include "engine/base/Log.h"

constexpr uint8_t kStart[] = {0x86, 0x7B, 0x01};
// These come to 3, 5 and 9 bytes.
constexpr size_t kStartSize = sizeof kStart, kLengthEnd = kStartSize + 2, kHeaderSize = kLengthEnd + 4;

static void append(std::string& bytes, uint32_t number, int size) {
    while (size-- > 0) bytes += static_cast<char>(number >> (8 * size));
}

static uint32_t number(const uint8_t* bytes, int size) {
    uint32_t value = 0;
    for (int i = 0; i < size; ++i) value = value << 8 | bytes[i];
    return value;
}

std::string packFrame(int32_t code, const std::string& body) {
    if (body.size() > kLargestBody) return {};
    std::string bytes(reinterpret_cast<const char*>(kStart), kStartSize);
    bytes.reserve(kHeaderSize + body.size());
    // The length includes the code: a body of 10 bytes gives 14, written 00 0E. The largest body
    // gives 65530, which still fits two bytes.
    append(bytes, static_cast<uint32_t>(body.size() + 4), 2);
    append(bytes, static_cast<uint32_t>(code), 4);
    return bytes += body;
}

bool beginsFrame(const char* bytes, size_t count) {
    return std::equal(kStart, kStart + std::min(count, kStartSize), reinterpret_cast<const uint8_t*>(bytes));
}

void FrameReader::feed(const char* bytes, size_t count) {
    bytes_.erase(0, at_);
    at_ = 0;
    bytes_.append(bytes, count);
}

std::optional<Frame> FrameReader::take() {
    while (at_ < bytes_.size()) {
        const auto* head = reinterpret_cast<const uint8_t*>(bytes_.data()) + at_;
        const size_t left = bytes_.size() - at_;

        const size_t known = std::min(left, kStartSize);
        // Compares only the bytes that are there, so a lone 86 waits for more. With 86 7B 02,
        // wrong is 2 and all three bytes are skipped.
        const auto wrong = static_cast<size_t>(std::mismatch(kStart, kStart + known, head).first - kStart);
        if (wrong < known) {
            static const char* const names[] = {"Header Code", "Header Flag", "Header Version"};
            skip(wrong + 1, names[wrong], head[wrong]);
            continue;
        }

        if (left < kLengthEnd) break;
        const uint32_t length = number(head + kStartSize, 2);
        // Below 4 there is no room for the code, and length - 4 would wrap around.
        if (length < 4) {
            skip(kLengthEnd, "Body Length", length);
            continue;
        }

        if (left < kLengthEnd + length) break;
        at_ += kLengthEnd + length;
        isSkipping_ = false;
        return Frame{static_cast<int32_t>(number(head + kLengthEnd, 4)),
                     {reinterpret_cast<const char*>(head) + kHeaderSize, length - 4}};
    }
    return {};
}

void FrameReader::skip(size_t count, const char* part, uint32_t value) {
    // Only the first skip of a run is logged; take clears the flag at the next whole frame.
    if (!std::exchange(isSkipping_, true)) engine::logWarning("Wrong %s %u", part, value);
    at_ += count;
}

void FrameReader::end() {
    if (bytes_.size() - at_ >= kHeaderSize) {
        const auto* head = reinterpret_cast<const uint8_t*>(bytes_.data()) + at_;
        engine::logInfo("Incorrect Body Length for %x %u", number(head + kLengthEnd, 4),
                        number(head + kStartSize, 2) - 4);
    }
    *this = {};
}
