#include "engine/base/Log.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <mutex>
#include <set>
#include <thread>
#include <tuple>

namespace engine {

namespace {

using Time = std::chrono::steady_clock;

// Within one span, so many of the same line and so many different ones of a format are written.
constexpr std::chrono::seconds kSpan(10);
constexpr int kMostRepeats = 3;
constexpr size_t kMostOfAFormat = 100;

struct Tally {
    std::map<std::string, int> written;
    size_t counted = 0;
    LogLevel level = LogLevel::info;
    std::string last;
};

std::mutex mutex;
std::function<void(LogLevel, const std::string&)> sink;
int file = -1;
Time::time_point spanEnd;
auto& tallies = *new std::map<const char*, Tally>;  // by format; never destroyed, for others log as they end

void print(LogLevel level, const std::string& line) {
    static const char* const marks[] = {"", "warning: ", "error: "};
    const std::string text = marks[static_cast<int>(level)] + line + '\n';
    if (level != LogLevel::info) std::fputs(text.c_str(), stderr);
    // Unbuffered: a crash loses nothing, and a forked process shares the file. Of a failure there is nobody to tell.
    if (file != -1) std::ignore = ::write(file, text.data(), text.size());
}

void endSpan() {
    for (const auto& [format, tally] : tallies) {
        if (tally.counted) print(tally.level, std::to_string(tally.counted) + " more like: " + tally.last);
    }
    tallies.clear();
    spanEnd = Time::now() + kSpan;
}

bool isOnlyCounted(LogLevel level, const char* format, const std::string& line) {
    [[maybe_unused]] static const int atEnd = std::atexit(flushLog);
    if (Time::now() > spanEnd) endSpan();
    Tally& tally = tallies[format];
    if (tally.written.size() < kMostOfAFormat && tally.written[line] < kMostRepeats) {
        ++tally.written[line];
        return false;
    }
    ++tally.counted;
    tally.level = level;
    tally.last = line;
    return true;
}

// A line without a format is always written.
void write(LogLevel level, const char* format, const std::string& line) {
    std::lock_guard<std::mutex> lock(mutex);
    if (sink) return sink(level, line);
    if (!format || !isOnlyCounted(level, format, line)) print(level, line);
}

void format(LogLevel level, const char* format, va_list arguments) {
    va_list again;
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, again);
    va_end(again);
    if (length < 0) return;
    std::string line(static_cast<size_t>(length), '\0');
    std::vsnprintf(line.data(), line.size() + 1, format, arguments);
    write(level, format, line);
}

}  // namespace

void logInfo(const char* text, ...) {
    va_list arguments;
    va_start(arguments, text);
    format(LogLevel::info, text, arguments);
    va_end(arguments);
}

void logWarning(const char* text, ...) {
    va_list arguments;
    va_start(arguments, text);
    format(LogLevel::warning, text, arguments);
    va_end(arguments);
}

void logError(const char* text, ...) {
    va_list arguments;
    va_start(arguments, text);
    format(LogLevel::error, text, arguments);
    va_end(arguments);
}

static std::mutex seenMutex;
static std::set<std::string> seen;  // what is missing, and has been named

void logMissing(const char* kind, const std::string& name) {
    {
        std::lock_guard<std::mutex> lock(seenMutex);
        if (!seen.insert(std::string(kind) + '\n' + name).second) return;
    }
    write(LogLevel::warning, nullptr, std::string("missing ") + kind + ": " + name);
}

// What a running game has written isn't ours to empty. One that has just died leaves its server, but not for long.
static bool isFree() {
    constexpr std::chrono::milliseconds kPause(10);
    constexpr int kTries = 100;
    for (int tries = 1; flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tries) {
        if (tries == kTries) return false;
        std::this_thread::sleep_for(kPause);
    }
    return true;
}

void setLogFile(const std::string& path) {
    std::lock_guard<std::mutex> lock(mutex);
    endSpan();
    if (file != -1) close(file);
    file = path.empty() ? -1 : open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (file == -1 && !path.empty()) print(LogLevel::warning, "cannot write " + path + ": " + std::strerror(errno));
    if (file != -1 && isFree()) std::ignore = ftruncate(file, 0);
    flock(file, LOCK_SH | LOCK_NB);  // the next one to start sees all that run
}

void flushLog() {
    std::lock_guard<std::mutex> lock(mutex);
    endSpan();
}

void setLogSink(std::function<void(LogLevel, const std::string&)> newSink) {
    {
        std::lock_guard<std::mutex> lock(seenMutex);
        seen.clear();  // a new listener hasn't heard of it
    }
    std::lock_guard<std::mutex> lock(mutex);
    sink = std::move(newSink);
}

}  // namespace engine
