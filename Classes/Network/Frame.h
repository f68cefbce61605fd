#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>

// One message on the wire: 86 7B 01, two bytes of length, four bytes of code, the body; numbers with their highest
// byte first. The length counts code and body.
struct Frame {
    int32_t code = 0;
    std::string body;
};

// The frame's bytes; none when the body is too large.
std::string packFrame(int32_t code, const std::string& body);

// Whether these can be a frame's first bytes.
bool beginsFrame(const char* bytes, size_t count);

// Cuts a stream into frames. What is no frame is skipped, with one line in the log for all up to the next frame. A byte
// once refused isn't looked at again, so a frame that follows a stray 86 is lost with it.
class FrameReader {
public:
    void feed(const char* bytes, size_t count);
    std::optional<Frame> take();  // empty until more is fed
    void end();                   // the stream broke off; the next byte begins a new one

private:
    void skip(size_t count, const char* part, uint32_t value);

    std::string bytes_;
    size_t at_ = 0;
    bool isSkipping_ = false;
};
