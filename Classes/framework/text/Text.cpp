/*
 * Fills printf-style templates, fetches texts by their id and escapes plain text for markup.
 * formatText() walks from one "%" to the next, placeAt() takes apart what follows it, and fill()
 * builds a new format from those pieces with the conversion that fits the argument's real type.
 * Thus snprintf never sees the template itself, and a wrong letter in a table can't make it
 * misread an argument.
 */
#include "Classes/framework/text/Text.h"

#include <algorithm>
#include <cstdio>

#include "Classes/framework/text/KovChangeString.h"

namespace {

// What stands between "%" and the end of a place.
struct Place {
    std::string flags, width, precision;
    char kind = 0;  // 0: an ordinary "%"
    size_t end = 0;
};

Place placeAt(const std::string& format, size_t percent) {
    if (format.compare(percent, 2, "%%") == 0) return {{}, {}, {}, '%', percent + 2};

    constexpr size_t kLongestNumber = 3;  // a slip in a table must not ask for gigabytes
    size_t at = percent + 1;
    const auto take = [&](const char* characters) {
        const size_t start = at;
        // At the end of the format the search gives npos; cut down to the size, `at` stays a valid
        // offset for substr() and compare(), which throw beyond it.
        at = std::min(format.find_first_not_of(characters, at), format.size());
        return format.substr(start, at - start);
    };
    Place place;
    place.flags = take("-+ 0");
    place.width = take("0123456789");
    if (format.compare(at, 1, ".") == 0) {
        ++at;
        place.precision = "." + take("0123456789");
    }
    // Read over and dropped, because fill() sets the length that its own argument needs: "%hd" and
    // "%lld" come to the same.
    take("hlz");
    // The precision carries its dot, hence one character more: ".123" still passes, ".1234" does
    // not.
    const bool isSane = place.width.size() <= kLongestNumber && place.precision.size() <= kLongestNumber + 1;
    if (isSane && at < format.size() && std::string("diusfg").find(format[at]) != std::string::npos) {
        place.kind = format[at];
        place.end = at + 1;
    } else {
        // Only the "%" itself is passed over. formatText() copies it and searches on right behind
        // it, so a real place later in the text is still found.
        place.end = percent + 1;
    }
    return place;
}

template <class Value>
std::string print(const std::string& format, Value value) {
    // The first call only measures. The second may write one byte more than size(), the closing
    // zero, for which a std::string has room.
    const int length = std::snprintf(nullptr, 0, format.c_str(), value);
    if (length < 0) return {};
    std::string text(static_cast<size_t>(length), '\0');
    std::snprintf(text.data(), text.size() + 1, format.c_str(), value);
    return text;
}

// The precision counts only for the kind that it was written for.
std::string fill(const Place& place, const TextArgument& argument) {
    const std::string start = "%" + place.flags + place.width;
    if (const auto* whole = std::get_if<long long>(&argument)) {
        const bool isMeant = place.kind == 'd' || place.kind == 'i' || place.kind == 'u';
        // A whole number is printed as signed even for "%u", so -1 shows as -1. For "%5.2f" the 7
        // is printed with "%5lld", without the precision.
        return print(start + (isMeant ? place.precision : "") + "lld", *whole);
    }
    if (const auto* fraction = std::get_if<double>(&argument)) {
        const bool isMeant = place.kind == 'f' || place.kind == 'g';
        // A fraction in the place of "%05d" is printed with "%05.7g".
        return print(start + (isMeant ? place.precision + place.kind : ".7g"), *fraction);
    }
    // Of the flags only "-" goes along; the others are about numbers.
    const bool isLeft = place.flags.find('-') != std::string::npos;
    return print((isLeft ? "%-" : "%") + place.width + (place.kind == 's' ? place.precision : "") + "s",
                 std::get<std::string>(argument).c_str());
}

}  // namespace

std::string formatText(const std::string& format, const std::vector<TextArgument>& arguments) {
    std::string result;
    size_t done = 0, next = 0;
    for (size_t percent; (percent = format.find('%', done)) != format.npos;) {
        result.append(format, done, percent - done);
        const Place place = placeAt(format, percent);
        if (place.kind == '%') {
            result += '%';
        } else if (place.kind && next < arguments.size()) {
            // `next` moves on only when a place takes an argument: "%d/%d" with 3 alone gives
            // "3/%d", and "%%" uses none up.
            result += fill(place, arguments[next++]);
        } else {
            result.append(format, percent, place.end - percent);
        }
        done = place.end;
    }
    return result.append(format, done, format.npos);
}

std::string text(const std::string& id) { return KovChangeString::sharedChangeString()->GetChangeString(id); }

std::string escapeMarkup(const std::string& plain) {
    std::string result;
    for (const char letter : plain) {
        if (letter == '<') {
            // Each letter of the source is looked at once, so the "&" written here isn't escaped
            // again. Escaping a text twice would show "&lt;" to the player.
            result += "&lt;";
        } else if (letter == '"') {
            result += "&quot;";
        } else if (letter == '&') {
            result += "&amp;";
        } else if (letter != '\0') {  // has no look, and would end the text
            result += letter;
        }
    }
    return result;
}
