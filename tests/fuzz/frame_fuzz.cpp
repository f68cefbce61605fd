// The frame reader against any bytes: however the stream is cut, it finds what the plainest reading of the format does.
// The tests give it streams made from a seed; ./run beside this file lets libFuzzer look for worse ones.
#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "Classes/Network/Frame.h"
#include "engine/base/Log.h"

using Frames = std::vector<std::pair<int32_t, std::string>>;

// Gives the reader the stream in pieces of the given size and takes out the finished frames after
// each. The piece must not be 0, or the loop would never move on.
static Frames readInPieces(const std::string& bytes, size_t piece) {
    // Damaged streams may make the reader log, which would drown the output. The default sink
    // returns below.
    engine::setLogSink([](engine::LogLevel, const std::string&) {});
    FrameReader reader;
    Frames frames;
    for (size_t at = 0; at < bytes.size(); at += piece) {
        reader.feed(bytes.data() + at, std::min(piece, bytes.size() - at));
        while (auto frame = reader.take()) frames.emplace_back(frame->code, std::move(frame->body));
    }
    reader.end();
    engine::setLogSink(nullptr);
    return frames;
}

// A frame is 86 7B 01, two bytes of length, four of code, then the body; the length counts the
// code and the body.
static Frames readPlainly(const std::string& bytes) {
    size_t at = 0;
    const auto next = [&](int size) {
        uint32_t number = 0;
        // The highest byte comes first. Past the end zeros are read and the position still moves
        // on, so the check of the length below ends the search.
        for (; size > 0; --size, ++at) number = number << 8 | (at < bytes.size() ? uint8_t(bytes[at]) : 0);
        return number;
    };
    Frames frames;
    while (at < bytes.size()) {
        // A byte that doesn't match is used up, and the search goes on behind it: in 86 86 7B 01
        // the second 86 is taken for a wrong 7B, and no frame begins.
        if (next(1) != 0x86 || next(1) != 0x7B || next(1) != 0x01) continue;
        const size_t length = next(2);
        // Too short to hold the code. Just the header is skipped, and what follows may start a
        // frame.
        if (length < 4) continue;
        // An unfinished frame ends the reading; nothing inside it is searched for another.
        if (at + length > bytes.size()) break;
        const auto code = static_cast<int32_t>(next(4));
        frames.emplace_back(code, bytes.substr(at, length - 4));
        at += length - 4;
    }
    return frames;
}

#ifdef FUZZING_BUILD_MODE_UNSAFE_FOR_PRODUCTION

// The first byte chooses the size of the pieces, from 1 to 256, and the rest is the stream.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    const std::string bytes(data + 1, data + size);
    if (readInPieces(bytes, data[0] + 1u) != readPlainly(bytes)) std::abort();
    return 0;
}

#else

#include <gtest/gtest.h>

#include <random>

TEST(Frames, AreFoundInAnyDamagedStream) {
    constexpr size_t kStreams = 5000;
    // The length is given because the zero byte would otherwise end the text. Most of these bytes
    // occur in headers, so damage often resembles one.
    const std::string likely("\x86\x7B\x01\x00\x03\x04\x09\xFF", 8);
    std::mt19937 chance(1);
    size_t found = 0;
    for (size_t stream = 0; stream < kStreams; ++stream) {
        std::string bytes;
        for (int n = 0; n < 5; ++n) bytes += packFrame(n, std::string(chance() % 12, likely[chance() % likely.size()]));
        for (int n = 0; n < 3; ++n) {
            // Up to two bytes vanish and up to two equal ones take their place, which shifts the
            // frames behind them.
            const size_t at = chance() % bytes.size(), lost = chance() % 3, added = chance() % 3;
            bytes.replace(at, lost, added, likely[chance() % likely.size()]);
        }
        const Frames frames = readInPieces(bytes, 1 + chance() % 40);
        ASSERT_EQ(frames, readPlainly(bytes)) << testing::PrintToString(bytes);
        found += frames.size();
    }
    EXPECT_GT(found, kStreams);  // or the damage leaves nothing to compare
}

#endif
