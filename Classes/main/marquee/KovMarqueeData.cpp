/*
 * Turns a table row into fixed words and colours, and weaves the server's words between them. The
 * constructor parses the row once; compose then builds a fresh list of coloured pieces for an
 * announcement.
 */
#include "Classes/main/marquee/KovMarqueeData.h"

using namespace engine;

// "RRGGBB"; what is no digit counts as 0.
static Color colorOf(const std::string& code) {
    const auto digit = [&code](size_t at) {
        const char c = at < code.size() ? code[at] : '0';
        if (c >= '0' && c <= '9') return c - '0';
        if (c >= 'a' && c <= 'f') return c - 'a' + 10;
        return c >= 'A' && c <= 'F' ? c - 'A' + 10 : 0;
    };
    // Two digits make one channel, so "FF8000" gives 255, 128, 0, and a code that is too short
    // ends in zeros.
    const auto part = [&digit](size_t at) { return static_cast<uint8_t>(digit(at) * 16 + digit(at + 1)); };
    return {part(0), part(2), part(4)};
}

KovMarqueeFormatData::KovMarqueeFormatData(const TableRow& row)
    : nRepeatCount(row.i("RepeatCount")), vParamsList(row.list("Format")) {
    for (const std::string& code : row.list("Color")) vColorList.push_back(colorOf(code));
}

KovMarqueeData KovMarqueeFormatData::compose(const std::vector<std::string>& sent) const {
    KovMarqueeData all;
    if (sent.empty() || vParamsList.empty()) return all;
    all.push_back({vParamsList.front(), {}});
    // Fixed words A, B, C with x and y sent read A x B y C. With a single colour the result stops
    // at A x B.
    for (size_t i = 0; i < sent.size() && i < vColorList.size(); ++i) {
        all.push_back({sent[i], vColorList[i]});
        if (i + 1 < vParamsList.size()) all.push_back({vParamsList[i + 1], {}});
    }
    return all;
}
