/*
 * Splits texts at a separator, turns a dotted version into a number with the help of that, and
 * words a span of time in its largest fitting unit.
 */
#include "Classes/framework/text/TextHelpers.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/text/Text.h"

std::vector<std::string> getCmdParts(std::string& text, char separator) {
    std::vector<std::string> parts;
    if (text.empty()) return parts;
    // Only one separator goes: "||a" still gives "" and "a".
    if (text.front() == separator) text.erase(0, 1);
    size_t start = 0;
    for (size_t end; (end = text.find(separator, start)) != text.npos; start = end + 1) {
        parts.push_back(text.substr(start, end - start));
    }
    // Runs without a condition, so "a|" ends with an empty part.
    parts.push_back(text.substr(start));
    return parts;
}

int GetnCurVerson(std::string version) {
    // Versions come from the network, too: no length of them may overflow.
    long long number = 0;
    for (const std::string& part : getCmdParts(version, '.')) {
        // 2.0.15 goes 2, 20, 215. The part is bounded before the sum and the sum again after it,
        // so the next round multiplies a bounded number. A part without leading digits counts as
        // 0.
        number = bounded(number * 10 + bounded(std::strtoll(part.c_str(), nullptr, 10)));
    }
    return static_cast<int>(number);
}

std::string time2String(int seconds) {
    constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour, kMonth = 30 * kDay;
    // Larger units come first and the rest is dropped: 100000 seconds are 1 day.
    if (seconds >= kMonth) return text("Arena_RecordFormat_4", seconds / kMonth);
    if (seconds >= kDay) return text("Arena_RecordFormat_3", seconds / kDay);
    if (seconds >= kHour) return text("Arena_RecordFormat_2", seconds / kHour);
    return text("Arena_RecordFormat_1", seconds >= kMinute ? seconds / kMinute : 1);
}
