// Makes the game's resource pack from recipes: make_resources OUTPUT [--recipes DIR] [--font FILE]

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <set>
#include <thread>

#include "makers.h"
#include "sheets.h"

namespace fs = std::filesystem;

namespace {

// Steps that don't depend on each other, done on all cores.
class Jobs {
public:
    void add(std::function<void()> job) { jobs.push_back(std::move(job)); }
    void run() {
        std::atomic<size_t> next{0};
        std::vector<std::thread> threads;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            threads.emplace_back([&] {
                for (size_t job; (job = next++) < jobs.size();) jobs[job]();
            });
        for (auto& thread : threads) thread.join();
        jobs.clear();
    }

private:
    std::vector<std::function<void()>> jobs;
};

// The pack's folder. It remembers what it wrote, so that what no recipe makes any more goes away.
class Pack {
public:
    explicit Pack(fs::path folder) : root(std::move(folder)), list(root / "contents.txt") {
        std::ifstream before(list);
        for (std::string name; std::getline(before, name);) old.insert(name);
    }
    std::string file(const std::string& name, std::initializer_list<const char*> endings = {""}) {
        for (auto* ending : endings)
            if (!made.insert(name + ending).second) fail(name + ending, "is made twice");
        fs::create_directories((root / name).parent_path());
        return (root / name).string();
    }
    void finish() {
        std::error_code ignored;
        for (auto& name : old)
            if (!made.count(name)) fs::remove(root / name, ignored);
        std::ofstream out(list);
        for (auto& name : made) out << name << "\n";
    }
    size_t size() const { return made.size(); }

private:
    fs::path root, list;
    std::set<std::string> old, made;
};

std::vector<Line> readAll(const fs::path& folder) {
    std::vector<fs::path> files;
    for (auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    std::vector<Line> lines;
    for (auto& file : files)
        for (auto& line : readRecipe(file.string())) lines.push_back(line);
    return lines;
}

// Tables, texts and whatever else is written by hand stands beside the recipes and is copied as it is.
void copyHandWritten(const fs::path& folder, Pack& pack) {
    for (auto* part : {"i18n", "Data", "Image", "Sound"}) {
        if (!fs::exists(folder / part)) continue;
        for (auto& entry : fs::recursive_directory_iterator(folder / part))
            if (entry.is_regular_file())
                fs::copy_file(entry.path(), pack.file(fs::relative(entry.path(), folder).generic_string()),
                              fs::copy_options::overwrite_existing);
    }
}

struct Sheet {
    std::vector<Line> lines;
    std::vector<Trimmed> frames;
};

void make(const std::vector<Line>& recipes, const Library& library, Pack& pack) {
    Jobs jobs;
    std::map<std::string, Sheet> sheets;
    for (auto& section : recipes) {
        std::string kind = section.parts[0].word(0), path = section.parts[0].word(1);
        if (kind == "icon" || kind == "figure") continue;
        for (auto& recipe : section.below)
            for (auto& line : expand(recipe)) {
                std::string name = path + "/" + line.parts[0].words[0];
                if (kind == "sheet") {
                    sheets[path].lines.push_back(line);
                } else if (kind == "folder") {
                    jobs.add(
                        [&library, line, file = pack.file(name + ".png")] { paintPicture(line, library).save(file); });
                } else if (kind == "digits") {
                    jobs.add([&library, line, file = pack.file(name, {".png", ".fnt"})] {
                        writeDigits(file, line, library);
                    });
                } else if (kind == "skeletons") {
                    jobs.add([&library, line, file = pack.file(name, {".png", ".atlas", ".json"})] {
                        writeSkeleton(file, line, library);
                    });
                } else if (kind == "sounds") {
                    jobs.add([line, file = pack.file(name + ".wav")] { writeSound(file, line); });
                } else {
                    fail(section.place, "no section is called '" + kind + "'");
                }
            }
    }
    for (auto& entry : sheets) {
        Sheet& sheet = entry.second;
        sheet.frames.resize(sheet.lines.size(), {"", Picture(1, 1)});
        std::set<std::string> names;
        for (size_t i = 0; i < sheet.lines.size(); ++i) {
            std::string name = sheet.lines[i].parts[0].words[0];
            if (!names.insert(name).second) fail(sheet.lines[i].place, name + " is already in this sheet");
            jobs.add(
                [&sheet, &library, i, name] { sheet.frames[i] = trim(name, paintPicture(sheet.lines[i], library)); });
        }
    }
    jobs.run();
    for (auto& entry : sheets)
        jobs.add(
            [&entry, file = pack.file(entry.first, {".png", ".plist"})] { writeSheet(file, entry.second.frames); });
    jobs.run();
}

}  // namespace

int main(int count, char** arguments) {
    fs::path recipes = "resources/recipes", output;
    Library library;
    for (int i = 1; i < count; ++i) {
        bool more = i + 1 < count;
        if (!std::strcmp(arguments[i], "--recipes") && more)
            recipes = arguments[++i];
        else if (!std::strcmp(arguments[i], "--font") && more)
            library.fontFile = arguments[++i];
        else if (arguments[i][0] != '-' && output.empty())
            output = arguments[i];
        else
            fail(arguments[i], "usage: make_resources OUTPUT [--recipes DIR] [--font FILE]");
    }
    if (output.empty() || !fs::is_directory(recipes))
        fail(recipes.string(), "usage: make_resources OUTPUT [--recipes DIR] [--font FILE]");
    if (!fs::exists(library.fontFile)) fail(library.fontFile, "the font is missing");
    auto lines = readAll(recipes);
    for (auto& line : lines) {
        std::string kind = line.parts[0].word(0), name = line.parts[0].word(1);
        if (kind == "icon") library.icons[name] = line;
        if (kind == "figure") library.figures[name] = line;
    }
    Pack pack(output);
    fs::copy_file(library.fontFile, pack.file("Data/Langmanyayuan.ttf"), fs::copy_options::overwrite_existing);
    copyHandWritten(recipes.parent_path().empty() ? fs::path(".") : recipes.parent_path(), pack);
    make(lines, library, pack);
    pack.finish();
    std::printf("%zu resource files in %s\n", pack.size(), output.string().c_str());
}
