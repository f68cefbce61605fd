#include "Classes/login/update/DamageCheck.h"

#include <rapidjson/document.h>
#include <tinyxml2.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/skeleton/Figure.h"
#include "engine/text/Font.h"

using engine::readFile;
namespace fs = std::filesystem;

static bool isJson(const std::string& path) {
    rapidjson::Document document;
    return engine::readJson(readFile(path), document).empty() && document.IsObject();
}

static bool isXml(const std::string& path) {
    tinyxml2::XMLDocument document;
    const std::string text = readFile(path);
    return document.Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS && document.RootElement();
}

static bool isPicture(const std::string& path) { return engine::isWholeImage(readFile(path)); }

static bool isFigure(const std::string& atlas) {
    const std::string bones = readFile(fs::path(atlas).replace_extension(".json"));
    std::string problem;
    const auto figure = engine::Figure::read(bones.empty() ? "{}" : bones, readFile(atlas), problem);
    return figure && !figure->parts.empty();
}

static bool isBitmapFont(const std::string& path) {
    const std::string text = readFile(path), count = "chars count=";
    const size_t start = text.find(count);
    if (start == text.npos) return false;
    long missing = std::strtol(text.c_str() + start + count.size(), nullptr, 10);
    for (size_t at = start; (at = text.find("\nchar ", at)) != text.npos; ++at) --missing;
    return missing <= 0;
}

static bool isWave(const std::string& path) {
    std::string mark(4, '\0');
    std::ifstream(path, std::ios::binary).read(mark.data(), 4);
    return mark == "RIFF";
}

struct Kind {
    const char* ending;
    bool (*isRight)(const std::string& path);
};
constexpr Kind kKinds[] = {
    {".json", isJson},   {".xml", isXml},      {".plist", isXml},      {".png", isPicture},
    {".jpg", isPicture}, {".atlas", isFigure}, {".fnt", isBitmapFont}, {".ttf", engine::Font::hasLetters},
    {".wav", isWave},
};

bool DamageCheck::operator()(const std::string& path) {
    const std::string stem = fs::path(path).replace_extension();
    const auto [known, isNew] = isSound_.try_emplace(stem, true);
    if (!isNew) return known->second;
    const auto isDamaged = [&stem](const Kind& kind) {
        std::error_code error;
        return fs::exists(stem + kind.ending, error) && !kind.isRight(stem + kind.ending);
    };
    const auto* const damaged = std::find_if(std::begin(kKinds), std::end(kKinds), isDamaged);
    if (damaged == std::end(kKinds)) return true;
    engine::logWarning("%s%s is damaged; the pack's own takes its place", stem.c_str(), damaged->ending);
    return known->second = false;
}
