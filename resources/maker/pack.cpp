/*
 * Decides which files of the pack must be made again, by comparing fingerprints with those of the
 * last run. The constructor loads the stored list into old, and isDue() enters each wanted file in
 * made and marks the due ones in old. begin() then stores old before the work, and finish()
 * removes what only old knows and stores made. The calls must come in that order.
 */
#include "pack.h"

#include <cstdlib>
#include <fstream>
#include <set>

namespace fs = std::filesystem;

namespace {

const char* const namesFile = "contents.txt";
const char* const sourcesFile = "sources.txt";  // a line for each file: its name, a tab, its source's fingerprint

// Spells lines out as one text, with the icons and figures that any of their words might name.
struct Speller {
    const Library& library;
    std::string text;
    // Each icon or figure is spelled out once, which also ends the recursion when two of them name
    // each other.
    std::set<const Line*> seen;

    void add(const std::string& word) {
        text += word + '\n';
        for (auto* shelf : {&library.icons, &library.figures}) {
            auto found = shelf->find(word);
            if (found != shelf->end() && seen.insert(&found->second).second) add(found->second);
        }
    }
    // The marks keep the structure in the text: parts "icon sword" and "glow" give
    // "icon\nsword\n|glow\n|;", with the sword's own line after its name if the library has one.
    // The line's place is left out, so moving it within its file changes nothing here.
    void add(const Line& line) {
        for (auto& part : line.parts) {
            for (auto& word : part.words) add(word);
            for (auto& option : part.options) {
                text += option.first + '=';
                add(option.second);
            }
            text += '|';
        }
        for (auto& below : line.below) add(below);
        text += ';';
    }
};

}  // namespace

size_t fingerprint(const std::vector<Line>& lines, const Library& library) {
    Speller speller{library, {}, {}};
    for (auto& line : lines) speller.add(line);
    return std::hash<std::string>()(speller.text);
}

Pack::Pack(fs::path folder, const std::vector<fs::path>& tools) : root(std::move(folder)) {
    std::string stamps;
    for (auto& tool : tools) {
        std::error_code unknown;
        auto time = fs::last_write_time(tool, unknown);
        // A tool whose time can't be read counts as changed just now, which makes all recipe files
        // due.
        stamps += std::to_string((unknown ? fs::file_time_type::clock::now() : time).time_since_epoch().count());
    }
    toolsPrint = std::hash<std::string>()(stamps);
    std::ifstream before(root / sourcesFile);
    for (std::string line; std::getline(before, line);) {
        auto cells = split(line, '\t');
        old[cells[0]] = cells.size() > 1 ? std::strtoull(cells[1].c_str(), nullptr, 10) : 0;
    }
}

void Pack::copy(const fs::path& from, const std::string& name) {
    // Called to enter the name and create its folder; the answer is ignored, as the file is copied
    // on every run.
    isDue(name, {""}, 0);
    fs::copy_file(from, root / name, fs::copy_options::overwrite_existing);
}

bool Pack::isDue(const std::string& name, const std::vector<std::string>& endings, size_t source) {
    fs::create_directories((root / name).parent_path());
    bool due = false;
    for (auto& ending : endings) {
        std::string file = name + ending;
        // With source 12 and toolsPrint 10 the entry is 6; a toolsPrint of 11 makes it 7, so the
        // file is due. The loop goes on after the first due ending, because finish() would remove
        // a file that isn't entered.
        if (!made.emplace(file, source ^ toolsPrint).second) fail(file, "is made twice");
        due = due || old[file] != made[file] || !fs::exists(root / file);
    }
    // The endings are written together, so one due file marks them all. The 0 makes the next run
    // start them afresh if this one breaks off.
    if (due)
        for (auto& ending : endings) old[name + ending] = 0;
    return due;
}

void Pack::begin() const { writeList(old); }

void Pack::finish() const {
    std::error_code ignored;
    for (auto& entry : old)
        if (!made.count(entry.first)) fs::remove(root / entry.first, ignored);
    writeList(made);
    std::ofstream names(root / namesFile);
    for (auto& entry : made) names << entry.first << '\n';
}

void Pack::writeList(const Sources& sources) const {
    std::ofstream out(root / sourcesFile);
    for (auto& entry : sources) out << entry.first << '\t' << entry.second << '\n';
}
