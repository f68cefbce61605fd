// The wire's format: what is sent, and what is made of bytes that follow it only in part.
#include "Classes/Network/Frame.h"

#include "engine/base/Log.h"
#include "login.pb.h"
#include "tests/network/NetworkTest.h"

using Lines = std::vector<std::string>;

// Each byte takes three characters, two digits and a blank, and the last blank may be left out:
// "86 7B" and "86 7B " both give two bytes.
static std::string bytes(const std::string& hex) {
    std::string result;
    for (size_t i = 0; i + 1 < hex.size(); i += 3)
        result += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    return result;
}

// Frames and log lines in their order.
static Lines read(const std::string& stream, size_t step) {
    Lines lines;
    // The log goes into the same list as the frames, so a test sees whether a complaint came
    // before or after a frame.
    engine::setLogSink([&](engine::LogLevel, const std::string& line) { lines.push_back(line); });
    FrameReader reader;
    for (size_t at = 0; at < stream.size(); at += step) {
        reader.feed(stream.data() + at, std::min(step, stream.size() - at));
        while (const auto frame = reader.take()) lines.push_back(std::to_string(frame->code) + ":" + frame->body);
    }
    // A body cut short shows at the end of the stream, so the sink has to be in place for this
    // call. It is removed afterwards because it holds a reference to a local list.
    reader.end();
    engine::setLogSink(nullptr);
    return lines;
}

TEST(Frames, AreFoundAmongRubbish) {
    // The two bytes after the version count the four bytes of the code and the body, high byte
    // first: 4 + 2 = 6 for "ab" and 4 for an empty body.
    const std::string ab = "86 7B 01 00 06 00 00 00 07 61 62 ", empty = "86 7B 01 00 04 00 00 00 0E ";
    const struct {
        const char* name;
        std::string hex;
        Lines expected;
    } cases[] = {
        {"two in a row", ab + empty, {"7:ab", "14:"}},
        {"high code", "86 7B 01 00 04 F0 00 00 01", {"-268435455:"}},
        {"stray byte before", "00 " + ab, {"Wrong Header Code 0", "7:ab"}},
        {"stray bytes between", ab + "FF 0A " + ab, {"7:ab", "Wrong Header Code 255", "7:ab"}},
        {"a stray 86 takes the frame behind it along", "86 86 7B 01 00 04 " + ab, {"Wrong Header Flag 134", "7:ab"}},
        {"one line for each run",
         "01 86 00 86 7B 01 00 00 " + ab + "02 03",
         {"Wrong Header Code 1", "7:ab", "Wrong Header Code 2"}},
        {"other version", "86 7B 02 " + ab, {"Wrong Header Version 2", "7:ab"}},
        {"length without room for the code", "86 7B 01 00 03 " + ab, {"Wrong Body Length 3", "7:ab"}},
        {"length that is too short", "86 7B 01 00 05 00 00 00 07 61 62 " + ab, {"7:a", "Wrong Header Code 98", "7:ab"}},
        {"length that swallows the next", "86 7B 01 00 0F 00 00 00 07 " + ab + ab, {"7:" + bytes(ab), "7:ab"}},
        {"end within the body", ab + "86 7B 01 00 06 00 00 00 0A 61", {"7:ab", "Incorrect Body Length for a 2"}},
        {"end within the header", ab + "86 7B 01 00", {"7:ab"}},
    };
    for (const auto& c : cases) {
        // Single bytes, pieces that end within a header and the whole stream at once must give the
        // same list.
        for (const size_t step : {1, 4, 1000})
            EXPECT_EQ(read(bytes(c.hex), step), c.expected) << c.name << " by " << step;
    }
}

TEST(Frames, ArePackedUpToTheLimit) {
    EXPECT_EQ(packFrame(14, ""), bytes("86 7B 01 00 04 00 00 00 0E"));
    EXPECT_EQ(packFrame(0x10130001, "ab"), bytes("86 7B 01 00 06 10 13 00 01 61 62"));
    const std::string largest(65526, 'x');
    EXPECT_EQ(read(packFrame(7, largest), 5000), Lines{"7:" + largest});
    // 4 + 65526 = 65530 is the longest length that is packed. One character more gives an empty
    // string, though two bytes could still say 65531.
    EXPECT_EQ(packFrame(7, largest + "x"), "");

    const std::string longest(65531, 'x');  // what a length can say is still read
    EXPECT_EQ(read(bytes("86 7B 01 FF FF 00 00 00 07") + longest, 5000), Lines{"7:" + longest});
}

TEST(Frames, NeedACompleteMessage) {
    RuvEntity::CMD_LG_CTS_UmengInfo message;
    KovNetworkMessage packet;
    // The token is required, so packing fails until it is set. Then the length is 07, four bytes
    // of code and three of body.
    EXPECT_FALSE(packet.pack(message, RuvEntity::LG_CTS_UmengInfo));
    message.set_umengtoken("a");
    EXPECT_TRUE(packet.pack(message, RuvEntity::LG_CTS_UmengInfo));
    EXPECT_EQ(packet.buffer, bytes("86 7B 01 00 07 20 00 00 0F 12 01 61"));
}
