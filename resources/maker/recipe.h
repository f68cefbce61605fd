#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

// What stands between two bars of a recipe line: plain words, then key=value options.
struct Words {
    std::vector<std::string> words;
    std::map<std::string, std::string> options;

    bool has(const std::string& word) const;
    std::string word(size_t index, const std::string& fallback = "") const;
    std::string text(const std::string& key, const std::string& fallback = "") const;
    double number(const std::string& key, double fallback) const;
    std::pair<double, double> pair(const std::string& key, double first, double second) const;
};

// One line of a recipe with its indented lines below it; lines keep their place for messages.
struct Line {
    std::string place;
    std::vector<Words> parts;
    std::vector<Line> below;
};

// Reads a recipe file. Lines end at a lone '#'; a line that begins with '|' or an option continues the one above.
std::vector<Line> readRecipe(const std::string& file);

// Writes out the brace groups of a line: one line for each name that the first word stands for.
std::vector<Line> expand(const Line& line);

std::vector<std::string> split(const std::string& text, char separator);
std::pair<double, double> toPair(const std::string& text, char separator, const std::string& place);
double toNumber(const std::string& text, const std::string& place);

// Ends the program with a message that names the place in the recipes.
[[noreturn]] void fail(const std::string& place, const std::string& message);
