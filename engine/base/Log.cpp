#include "engine/base/Log.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>
#include <set>

namespace engine {

namespace {

std::mutex mutex;
std::function<void(LogLevel, const std::string&)> sink;

void write(LogLevel level, const std::string& line) {
    std::lock_guard<std::mutex> lock(mutex);
    if (sink) return sink(level, line);
    static const char* const marks[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%s\n", marks[static_cast<int>(level)], line.c_str());
}

void format(LogLevel level, const char* format, va_list arguments) {
    va_list again;
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, again);
    va_end(again);
    if (length < 0) return;
    std::string line(static_cast<size_t>(length), '\0');
    std::vsnprintf(line.data(), line.size() + 1, format, arguments);
    write(level, line);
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

void logMissing(const char* kind, const std::string& name) {
    static std::mutex seenMutex;
    static std::set<std::string> seen;
    {
        std::lock_guard<std::mutex> lock(seenMutex);
        if (!seen.insert(std::string(kind) + '\n' + name).second) return;
    }
    write(LogLevel::warning, std::string("missing ") + kind + ": " + name);
}

void setLogSink(std::function<void(LogLevel, const std::string&)> newSink) {
    std::lock_guard<std::mutex> lock(mutex);
    sink = std::move(newSink);
}

}  // namespace engine
