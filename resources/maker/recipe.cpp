/*
 * Turns recipe text into Line records and looks values up in them. readRecipe parses a file line
 * by line, hangs indented lines below the last top line and folds continuation lines into the line
 * before. expand then makes one copy of a line for each name its brace groups give, and Choice
 * puts the same picks into the rest of the line. Values stay text until a lookup turns them into
 * numbers, and bad input ends the program through fail.
 */
#include "recipe.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

void fail(const std::string& place, const std::string& message) {
    std::fprintf(stderr, "%s: %s\n", place.c_str(), message.c_str());
    std::_Exit(1);
}

double toNumber(const std::string& text, const std::string& place) {
    char* end = nullptr;
    double value = std::strtod(text.c_str(), &end);
    // strtod stops at once on an empty text, which would look like a full read, so that case has
    // its own test. Anything left over, as in "12px", fails.
    if (text.empty() || *end) fail(place, "'" + text + "' is no number");
    return value;
}

// Empty parts are kept and there is at least one, which toPair needs for parts[0]: "a,,b" gives
// three parts, an empty text one.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    size_t start = 0;
    for (size_t end; (end = text.find(separator, start)) != std::string::npos; start = end + 1)
        parts.push_back(text.substr(start, end - start));
    parts.push_back(text.substr(start));
    return parts;
}

std::pair<double, double> toPair(const std::string& text, char separator, const std::string& place) {
    auto parts = split(text, separator);
    double first = toNumber(parts[0], place);
    return {first, parts.size() > 1 ? toNumber(parts[1], place) : first};
}

bool Words::has(const std::string& word) const {
    for (auto& each : words)
        if (each == word) return true;
    return false;
}

std::string Words::word(size_t index, const std::string& fallback) const {
    return index < words.size() ? words[index] : fallback;
}

std::string Words::text(const std::string& key, const std::string& fallback) const {
    auto found = options.find(key);
    return found == options.end() ? fallback : found->second;
}

double Words::number(const std::string& key, double fallback) const {
    auto found = options.find(key);
    return found == options.end() ? fallback : toNumber(found->second, key);
}

std::pair<double, double> Words::pair(const std::string& key, double first, double second) const {
    auto found = options.find(key);
    if (found == options.end()) return {first, second};
    bool size = found->second.find('x') != std::string::npos;
    auto value = toPair(found->second, size ? 'x' : ',', key);
    // One number for step is followed by 0 instead of being repeated: step=8 gives 8 and 0.
    if (key == "step" && found->second.find(',') == std::string::npos) value.second = 0;
    return value;
}

namespace {

std::vector<Words> parse(const std::string& text) {
    std::vector<Words> parts(1);
    for (size_t i = 0; i < text.size();) {
        if (text[i] == ' ' || text[i] == '\t') {
            ++i;
            continue;
        }
        // Only a '#' before a space or at the end starts a comment; "#a" is an ordinary word.
        if (text[i] == '#' && (i + 1 == text.size() || text[i + 1] == ' ')) break;
        if (text[i] == '|') {
            parts.emplace_back();
            ++i;
            continue;
        }
        std::string word, key;
        bool quoted = false, keyed = false;
        // Bars and '#' count only where a word begins, so "a|b" is one word. Quote marks are
        // dropped, but blanks between them stay in the word.
        for (; i < text.size() && (quoted || (text[i] != ' ' && text[i] != '\t')); ++i) {
            if (text[i] == '"')
                quoted = !quoted;
            else if (text[i] == '=' && !quoted && !keyed) {
                key.swap(word);
                keyed = true;
            } else
                word += text[i];
        }
        if (keyed)
            parts.back().options[key] = word;
        else
            parts.back().words.push_back(word);
    }
    return parts;
}

using Group = std::vector<std::string>;

// The members of "{a,b}" or "{1..12}". In a look, "{0..1..0}" runs evenly through as many steps as its name has.
Group members(const std::string& text, size_t steps) {
    if (text.find("..") == std::string::npos) return split(text, ',');
    std::vector<double> stops;
    for (size_t start = 0, end; start != std::string::npos; start = end == std::string::npos ? end : end + 2) {
        end = text.find("..", start);
        stops.push_back(std::strtod(text.substr(start, end == std::string::npos ? end : end - start).c_str(), nullptr));
    }
    Group group;
    if (!steps) {
        for (int i = int(stops[0]); i <= int(stops[1]); ++i) group.push_back(std::to_string(i));
        return group;
    }
    for (size_t i = 0; i < steps; ++i) {
        // For 0..1..0 in five steps, at is 0, 0.5, 1, 1.5, 2 and the numbers are 0, 0.5, 1, 0.5,
        // 0. Capping left at the last stop but one keeps left + 1 in range at the end.
        double at = steps > 1 ? double(i) / (steps - 1) * (stops.size() - 1) : 0;
        size_t left = std::min(size_t(at), stops.size() - 2);
        char number[32];
        std::snprintf(number, sizeof number, "%.4g", stops[left] + (stops[left + 1] - stops[left]) * (at - left));
        group.push_back(number);
    }
    return group;
}

// The three lists run in parallel with one entry for each brace group of a name: its members,
// whether it was written as a run, and the index of the member in use.
struct Choice {
    std::vector<Group> groups;
    std::vector<bool> runs;
    std::vector<size_t> picks;

    // A list in the look follows the first group of the name that has as many members, a run the name's own run;
    // $1 is the member itself.
    std::string fill(std::string text, const std::string& place) const {
        // This comes before the braces, so $1 may stand inside a list. A '$' as the last character
        // stays.
        for (size_t i; (i = text.find('$')) != std::string::npos && i + 1 < text.size();) {
            size_t index = size_t(text[i + 1] - '1');
            if (index >= groups.size()) fail(place, "no group for " + text.substr(i, 2));
            text.replace(i, 2, groups[index][picks[index]]);
        }
        for (size_t open; (open = text.find('{')) != std::string::npos;) {
            size_t close = text.find('}', open);
            if (close == std::string::npos) fail(place, "'{' without '}'");
            std::string inside = text.substr(open + 1, close - open - 1);
            bool run = inside.find("..") != std::string::npos, done = false;
            for (size_t g = 0; g < groups.size() && !done; ++g) {
                if (run && !runs[g]) continue;
                // With a name a{x,y}{1..4}, {red,blue} follows the first group, while {0..1} skips
                // it and gives 0, 0.3333, 0.6667, 1 along the second.
                Group group = members(inside, groups[g].size());
                if (group.size() != groups[g].size()) continue;
                text.replace(open, close - open + 1, group[picks[g]]);
                done = true;
            }
            if (!done) fail(place, "no group of the name fits {" + inside + "}");
        }
        return text;
    }
};

}  // namespace

std::vector<Line> readRecipe(const std::string& file) {
    std::vector<Line> lines;
    std::ifstream input(file);
    std::string text, name = std::filesystem::path(file).filename().string();
    for (int number = 1; std::getline(input, text); ++number) {
        size_t indent = text.find_first_not_of(" \t");
        if (indent == std::string::npos) continue;
        Line line{name + ":" + std::to_string(number), parse(text), {}};
        if (line.parts[0].words.empty() && line.parts[0].options.empty() && line.parts.size() == 1) continue;
        if (line.parts[0].words.empty()) {
            if (lines.empty()) fail(line.place, "nothing to continue");
            // If the last top line has indented lines, the last of those is continued, whatever
            // the indent of the continuation.
            auto& last = lines.back().below.empty() ? lines.back() : lines.back().below.back();
            // insert leaves keys that are already there, so the earlier line wins; within one line
            // parse lets the last value win.
            last.parts.back().options.insert(line.parts[0].options.begin(), line.parts[0].options.end());
            last.parts.insert(last.parts.end(), line.parts.begin() + 1, line.parts.end());
        } else if (indent && !lines.empty()) {
            // Deeper indents make no further level: all such lines land in the same list.
            lines.back().below.push_back(line);
        } else {
            lines.push_back(line);
        }
    }
    return lines;
}

std::vector<Line> expand(const Line& line) {
    Choice choice;
    // The text around the groups, one piece more than there are groups: a{1,2}b gives "a" and "b".
    std::vector<std::string> fixed{""};
    std::string name = line.parts[0].word(0);
    for (size_t i = 0; i < name.size(); ++i) {
        if (name[i] != '{') {
            fixed.back() += name[i];
            continue;
        }
        size_t close = name.find('}', i);
        if (close == std::string::npos) fail(line.place, "'{' without '}'");
        std::string inside = name.substr(i + 1, close - i - 1);
        choice.groups.push_back(members(inside, 0));
        choice.runs.push_back(inside.find("..") != std::string::npos);
        fixed.emplace_back();
        i = close;
    }
    choice.picks.assign(choice.groups.size(), 0);
    std::vector<Line> lines;
    for (;;) {
        Line made = line;
        std::string full = fixed[0];
        for (size_t g = 0; g < choice.groups.size(); ++g) full += choice.groups[g][choice.picks[g]] + fixed[g + 1];
        made.parts[0].words[0] = full;
        for (size_t p = 0; p < made.parts.size(); ++p) {
            auto& part = made.parts[p];
            for (size_t w = p ? 0 : 1; w < part.words.size(); ++w)
                part.words[w] = choice.fill(part.words[w], line.place);
            for (auto& option : part.options) option.second = choice.fill(option.second, line.place);
        }
        lines.push_back(made);
        // Counts up with the last group quickest: a{1,2}{x,y} gives a1x, a1y, a2x, a2y. Once each
        // group has wrapped, g is 0 and the list is complete; a name without groups gives one
        // line.
        size_t g = choice.groups.size();
        while (g && ++choice.picks[g - 1] == choice.groups[g - 1].size()) choice.picks[--g] = 0;
        if (!g) return lines;
    }
}
