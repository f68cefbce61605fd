#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "paint.h"

// Changes whenever these lines do, or an icon or figure that they name.
size_t fingerprint(const std::vector<Line>& lines, const Library& library);

// The pack's folder. It remembers what it wrote and from what, so that only what has changed is made again and what no
// recipe makes any more goes away.
class Pack {
public:
    // Everything is made again when one of the tools (the maker itself, the font) is another file than last time.
    Pack(std::filesystem::path folder, const std::vector<std::filesystem::path>& tools);

    void copy(const std::filesystem::path& from, const std::string& name);
    // Enters NAME with each ending; false if all these files stand already, made from the same source.
    bool isDue(const std::string& name, const std::vector<std::string>& endings, size_t source);
    std::string path(const std::string& name) const { return (root / name).string(); }
    size_t size() const { return made.size(); }

    // Before the due files are written: a run that breaks off must not leave them listed as sound.
    void begin() const;
    void finish() const;

private:
    using Sources = std::map<std::string, size_t>;
    void writeList(const Sources& sources) const;

    std::filesystem::path root;
    size_t toolsPrint = 0;
    Sources old, made;
};
