#pragma once
#include <chrono>
#include <cstddef>

// Sizes and times of the connection, each with its reason.

constexpr size_t kLargestBody = 65535 - 9;            // a server may keep a whole frame's size in 16 bits
constexpr size_t kMostReceived = 1 << 20;             // bytes that wait for their frames; a login brings far less
constexpr size_t kMostUnsent = 1024;                  // requests; only a server that has stopped reading leaves as many
constexpr std::chrono::seconds kConnectTime(8);       // the game stands still meanwhile
constexpr std::chrono::milliseconds kLastWrite(500);  // for a request under way when the connection is closed
constexpr std::chrono::milliseconds kAnswerMoment(1);  // a frame, where frames run ahead of real time
