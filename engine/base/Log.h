#pragma once
#include <functional>
#include <string>

namespace engine {

enum class LogLevel { info, warning, error };

// The platform log: one line a call, safe from every thread. `format` is always our own text, never data.
[[gnu::format(printf, 1, 2)]] void logInfo(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logError(const char* format, ...);

// Warns of something missing: once for each kind and name, however often it is asked for.
void logMissing(const char* kind, const std::string& name);

// The error stream gets warnings and errors; this file, begun anew, gets every line. "" only ends the last one.
// In both, a line that keeps coming, or a flood of lines of one format, is counted instead of written.
void setLogFile(const std::string& path);
void flushLog();  // writes what has been counted; done by itself from time to time, and when the program returns

// Takes every line in place of both. Tests listen here, for a warning that nobody announced is a fault.
// Called by the thread that logs, one line at a time. An empty function restores stream and file.
void setLogSink(std::function<void(LogLevel, const std::string&)> sink);

}  // namespace engine
