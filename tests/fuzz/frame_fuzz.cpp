// Any bytes give the same frames, wherever the stream is cut:
//
//     clang++ -std=c++17 -g -O1 -fsanitize=fuzzer,address,undefined -I. tests/fuzz/frame_fuzz.cpp
//         Classes/Network/Frame.cpp engine/base/Log.cpp -o frame_fuzz
#include <cstdlib>
#include <vector>

#include "Classes/Network/Frame.h"
#include "engine/base/Log.h"

static std::vector<std::string> read(const std::string& bytes, size_t cut) {
    FrameReader reader;
    std::vector<std::string> frames;
    for (const std::string& part : {bytes.substr(0, cut), bytes.substr(cut)}) {
        reader.feed(part.data(), part.size());
        while (const auto frame = reader.take()) frames.push_back(std::to_string(frame->code) + frame->body);
    }
    reader.end();
    return frames;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::setLogSink([](engine::LogLevel, const std::string&) {});
    const std::string bytes(reinterpret_cast<const char*>(data), size);
    if (size > 0 && read(bytes, 0) != read(bytes, data[size - 1] % size)) std::abort();
    return 0;
}
