/*
 * Reads the command line into Options and prints the help, both from the one table kFlags. For
 * each argument readOptions finds the row, takes the next argument if the row wants a value, and
 * lets the row's read function check and store it. The first failure ends the reading with a
 * message, and by then earlier flags have already been stored.
 */
#include "desktop/Options.h"

#include <algorithm>
#include <charconv>

namespace {

// Longer sides than this no graphics driver draws.
constexpr int kLongestSide = 16384;

// The whole text has to be the number: an empty one, "12px" or " 5" fails, and so does one too
// large for T.
template <class T>
bool readNumber(const std::string& text, T& number) {
    const char* end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    return result.ec == std::errc() && result.ptr == end;
}

// "1136x640" is cut at the first x into "1136" and "640"; "1136x640x2" fails, as "640x2" is no
// number. Options change only after both sides have passed.
bool readSize(const std::string& text, Options& options) {
    const size_t cross = text.find('x');
    if (cross == std::string::npos) return false;
    int width = 0, height = 0;
    if (!readNumber(text.substr(0, cross), width) || !readNumber(text.substr(cross + 1), height)) return false;
    if (width < 1 || height < 1 || width > kLongestSide || height > kLongestSide) return false;
    options.width = width;
    options.height = height;
    return true;
}

// A host alone will do, but not a port alone. "host:8080" passes; "host:" has no number, and
// "host:65536" is out of range.
bool isAddress(const std::string& text) {
    const size_t colon = text.rfind(':');
    if (colon == 0 || text.empty()) return false;
    if (colon == std::string::npos) return true;
    int port = 0;
    return readNumber(text.substr(colon + 1), port) && port > 0 && port < 65536;
}

bool readSeed(const std::string& text, Options& options) {
    // Unsigned, so a minus sign is refused, and so is 4294967296.
    uint32_t seed = 0;
    if (!readNumber(text, seed)) return false;
    options.seed = seed;
    return true;
}

// Stores first and judges afterwards; an empty text is what it refuses.
bool keep(std::string& place, const std::string& text) {
    place = text;
    return !text.empty();
}

bool keepAddress(Options& options, const char* name, const std::string& text) {
    options.settings[name] = text;
    return isAddress(text);
}

// The assignment is also the answer, always true. Flags without a value therefore never get to the
// message in readOptions that would need one.
bool turnOn(bool& flag) { return flag = true; }

struct Flag {
    const char* name;
    const char* value;  // null: the flag takes none
    const char* help;
    // A plain function pointer, so the lambdas in the table cannot capture anything. False means
    // that the value is refused.
    bool (*read)(Options& options, const std::string& value);
};

using O = Options;
using S = const std::string;

// A new flag needs only a row here; parser and help both follow.
const Flag kFlags[] = {
    {"--size", "WxH", "pixels of the screen, 1136x640 unless given", [](O& o, S& v) { return readSize(v, o); }},
    {"--data", "DIR", "where the game writes; otherwise a folder of the user's",
     [](O& o, S& v) { return keep(o.dataFolder, v); }},
    {"--resources", "DIR", "pictures, tables, sounds; otherwise beside the program",
     [](O& o, S& v) { return keep(o.resourceFolder, v); }},
    {"--server", "HOST[:PORT]", "the login server", [](O& o, S& v) { return keepAddress(o, "server", v); }},
    {"--update-server", "HOST[:PORT]", "the server of new versions",
     [](O& o, S& v) { return keepAddress(o, "update-server", v); }},
    {"--seed", "N", "makes chance repeat itself", [](O& o, S& v) { return readSeed(v, o); }},
    {"--offscreen", nullptr, "draws into memory: no window, no display", [](O& o, S&) { return turnOn(o.offscreen); }},
    {"--fast", nullptr, "frames of 1/60 s as fast as they come", [](O& o, S&) { return turnOn(o.fast); }},
    {"--script", "FILE", "plays the file's commands, then ends", [](O& o, S& v) { return keep(o.script, v); }},
    {"--sampler", nullptr, "shows what screens are made of, in place of the game",
     [](O& o, S&) { return turnOn(o.sampler); }},
    {"--help", nullptr, "shows this", [](O& o, S&) { return turnOn(o.help); }},
    {"--version", nullptr, "shows the build type and the libraries", [](O& o, S&) { return turnOn(o.version); }},
};

}  // namespace

// An empty answer means success.
std::string readOptions(int count, const char* const* arguments, Options& options) {
    const std::string pointer = "; see --help";
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        const Flag* flag = nullptr;
        for (const Flag& known : kFlags) {
            if (name == known.name) flag = &known;
        }
        if (!flag) return "unknown flag " + name + pointer;
        // Checked before the step to the next argument, which would otherwise go past the end.
        if (flag->value && i + 1 == count) return name + " wants " + flag->value + pointer;
        const std::string value = flag->value ? arguments[++i] : "";
        // Reads flag->value without a test for null, so a row without one must have a read that
        // never fails.
        if (!flag->read(options, value)) return name + " wants " + flag->value + ", not \"" + value + "\"" + pointer;
    }
    return {};
}

std::string helpText() {
    constexpr size_t kColumn = 32;
    std::string text = "game [flags]\n";
    for (const Flag& flag : kFlags) {
        std::string line = std::string("  ") + flag.name + (flag.value ? std::string(" ") + flag.value : "");
        // Pads to the column where the help begins; a longer line still gets one space.
        // "--update-server HOST[:PORT]" takes 29 characters with its indent, so three are added.
        line.resize(std::max(kColumn, line.size() + 1), ' ');
        text += line + flag.help + "\n";
    }
    return text;
}
