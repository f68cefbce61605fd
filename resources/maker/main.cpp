// Makes the game's resource pack from recipes: make_resources OUTPUT [--recipes DIR] [--font FILE]

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <functional>
#include <set>
#include <thread>

#include "makers.h"
#include "pack.h"
#include "sheets.h"

namespace fs = std::filesystem;

namespace {

// Steps that don't depend on each other, done on all cores.
class Jobs {
public:
    void add(std::function<void()> job) { jobs.push_back(std::move(job)); }
    // Each thread takes the next index from a shared counter until it passes the end, so long and
    // short jobs even out. The list is read without a lock, so no job may add to the same Jobs
    // while it runs.
    void run() {
        std::atomic<size_t> next{0};
        std::vector<std::thread> threads;
        // hardware_concurrency may return 0 when it can't tell; one thread is started even then,
        // or no job would run.
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            threads.emplace_back([&] {
                for (size_t job; (job = next++) < jobs.size();) jobs[job]();
            });
        // The threads use next and the list by reference, so they must end before either goes
        // away.
        for (auto& thread : threads) thread.join();
        jobs.clear();
    }

private:
    std::vector<std::function<void()>> jobs;
};

std::vector<Line> readAll(const fs::path& folder) {
    std::vector<fs::path> files;
    for (auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    // A directory walk has no fixed order. Sorting keeps a sheet's lines, and with them its
    // fingerprint, the same from run to run.
    std::sort(files.begin(), files.end());
    std::vector<Line> lines;
    for (auto& file : files)
        for (auto& line : readRecipe(file.string())) lines.push_back(line);
    return lines;
}

// Tables, texts and whatever else is written by hand stands beside the recipes and is copied as it is.
void copyHandWritten(const fs::path& folder, Pack& pack) {
    // Names are taken relative to the parent folder, so they keep their i18n/ prefix in the pack.
    // The i18n folder must exist, as the iterator throws otherwise.
    for (auto& entry : fs::recursive_directory_iterator(folder / "i18n"))
        if (entry.is_regular_file()) pack.copy(entry.path(), fs::relative(entry.path(), folder).generic_string());
}

// "cut=1,2" makes the tiles NAME_1 and NAME_2 of one wide picture, so that they meet without a seam.
// With "tight" they are NAME1 and NAME2.
std::vector<std::string> tileEndings(const Line& line) {
    std::string cut = line.parts[0].text("cut");
    if (cut.empty()) return {".png"};
    auto endings = split(cut, ',');
    for (auto& ending : endings) ending = (line.parts[0].has("tight") ? "" : "_") + ending + ".png";
    return endings;
}

void writeTiles(const std::string& path, const Line& line, const Library& library) {
    Picture whole = paintPicture(line, library);
    auto endings = tileEndings(line);
    // A picture 300 wide with three endings gives tiles of 100, for which it is shifted by 0, -100
    // and -200.
    int width = whole.width() / int(endings.size());
    for (size_t i = 0; i < endings.size(); ++i) {
        Picture tile(width, whole.height());
        // The cast matters: int times size_t would be unsigned and wrap round instead of going
        // negative.
        cairo_set_source_surface(tile.brush(), whole.image(), -width * double(i), 0);
        cairo_paint(tile.brush());
        tile.save(path + endings[i]);
    }
}

// frames[i] is the trimmed picture of lines[i]. Sections with the same path add to the same sheet.
struct Sheet {
    std::vector<Line> lines;
    std::vector<Trimmed> frames;
};

// Plans first and paints later: the loops ask the pack on one thread what is due and only queue
// the work. Sheets need a second round, as a sheet can be written only when all its frames are
// painted.
void make(const std::vector<Line>& recipes, const Library& library, Pack& pack) {
    Jobs jobs, afterwards;
    std::map<std::string, Sheet> sheets;
    for (auto& section : recipes) {
        std::string kind = section.parts[0].word(0), path = section.parts[0].word(1);
        if (kind == "icon" || kind == "figure") continue;
        for (auto& recipe : section.below)
            for (auto& line : expand(recipe)) {
                std::string name = path + "/" + line.parts[0].words[0];
                auto write = [&](const std::vector<std::string>& endings, auto writer) {
                    // The line is captured by copy because the list from expand() is gone when the
                    // job runs. The path is worked out here, so the jobs don't touch the pack.
                    if (pack.isDue(name, endings, fingerprint({line}, library)))
                        jobs.add([&library, line, writer, file = pack.path(name)] { writer(file, line, library); });
                };
                if (kind == "sheet")
                    sheets[path].lines.push_back(line);
                else if (kind == "folder")
                    write(tileEndings(line), writeTiles);
                else if (kind == "digits")
                    write({".png", ".fnt"}, writeDigits);
                else if (kind == "skeletons")
                    write({".png", ".atlas", ".json"}, writeSkeleton);
                else if (kind == "sounds")
                    write({".wav"}, [](auto& file, auto& sound, auto&) { writeSound(file + ".wav", sound); });
                else
                    fail(section.place, "no section is called '" + kind + "'");
            }
    }
    for (auto& entry : sheets) {
        Sheet& sheet = entry.second;
        if (!pack.isDue(entry.first, {".png", ".plist"}, fingerprint(sheet.lines, library))) continue;
        // Gives each frame its slot before any job starts. The jobs then write to different
        // elements of a vector that no longer grows, and need no lock.
        sheet.frames.resize(sheet.lines.size(), {"", Picture(1, 1)});
        std::set<std::string> names;
        for (size_t i = 0; i < sheet.lines.size(); ++i) {
            std::string name = sheet.lines[i].parts[0].words[0];
            if (!names.insert(name).second) fail(sheet.lines[i].place, name + " is already in this sheet");
            jobs.add(
                [&sheet, &library, i, name] { sheet.frames[i] = trim(name, paintPicture(sheet.lines[i], library)); });
        }
        afterwards.add([&sheet, file = pack.path(entry.first)] { writeSheet(file, sheet.frames); });
    }
    // Comes after the last isDue(), which marks the due files in the list that begin() stores, and
    // before the first job overwrites one of them.
    pack.begin();
    jobs.run();
    afterwards.run();
}

}  // namespace

int main(int count, char** arguments) {
    fs::path recipes = "resources/recipes", output;
    Library library;
    for (int i = 1; i < count; ++i) {
        // An option in last place has no value and so ends in the usage message.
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
    // Icons and figures enter the library before anything is painted or fingerprinted, so a recipe
    // may name one from a file that sorts later.
    for (auto& line : lines) {
        std::string kind = line.parts[0].word(0), name = line.parts[0].word(1);
        if (kind != "icon" && kind != "figure") continue;
        if (!(kind == "icon" ? library.icons : library.figures).emplace(name, line).second)
            fail(line.place, "another " + kind + " is already called '" + name + "'");
    }
    Pack pack(output, {arguments[0], library.fontFile});
    pack.copy(library.fontFile, "Data/Langmanyayuan.ttf");
    // For resources/recipes this is resources; a bare folder name has an empty parent, so the
    // current folder is used.
    copyHandWritten(recipes.parent_path().empty() ? fs::path(".") : recipes.parent_path(), pack);
    make(lines, library, pack);
    // Must follow make(): a file listed last time but not entered by now is removed.
    pack.finish();
    std::printf("%zu resource files in %s\n", pack.size(), output.string().c_str());
}
