/*
 * Turns sheet descriptions, which are XML property lists, into frames found by name, and counts
 * how often each sheet was added. The short `addSheet` reads the file and passes its text to the
 * longer one, which finds the picture and files each frame that `readFrame` accepts. `sheets_`
 * knows which frames came with which sheet, while `frames_` holds the one that answers to a name;
 * a sheet added later takes over names already in use. Removing a sheet therefore has to restore
 * names that remaining sheets share with it.
 */
#include "engine/draw/FrameCache.h"

#include <tinyxml2.h>

#include <array>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

using tinyxml2::XMLElement;

// The value that follows `key` in a property list's dictionary; null when there is none.
static const XMLElement* valueOf(const XMLElement* dictionary, const char* key) {
    // A null dictionary gives null, so lookups can be nested and checked once at the end.
    const XMLElement* entry = dictionary ? dictionary->FirstChildElement("key") : nullptr;
    // An empty key has no text, and `strcmp` must not be given null.
    while (entry && (!entry->GetText() || std::strcmp(entry->GetText(), key) != 0))
        entry = entry->NextSiblingElement("key");
    return entry ? entry->NextSiblingElement() : nullptr;
}

// The numbers in a text such as "{{2,4},{30,20}}"; what is missing is 0.
static std::array<float, 4> numbersOf(const XMLElement* text) {
    std::array<float, 4> numbers{};
    const char* at = text && text->GetText() ? text->GetText() : "";
    for (float& number : numbers) {
        // Skips to the next number: over "{{" to 2, over "," to 4, over "},{" to 30. At the end of
        // the text `strtof` reads nothing and gives 0 without moving on.
        at += std::strcspn(at, "-.0123456789");
        char* end;
        number = std::strtof(at, &end);
        at = end;
    }
    return numbers;
}

static SpriteFrame* readFrame(const char* name, const XMLElement* entry, Texture* texture) {
    const auto [x, y, width, height] = numbersOf(valueOf(entry, "frame"));
    const XMLElement* const rotated = valueOf(entry, "rotated");
    // A property list writes a flag as an element called true or false, so the name counts, not
    // the text.
    const bool isRotated = rotated && std::strcmp(rotated->Name(), "true") == 0;
    // A rotated frame keeps its upright size but lies in the picture with its sides swapped: 30 by
    // 20 at (2, 4) reaches to 22 across and 34 down.
    const float right = x + (isRotated ? height : width), bottom = y + (isRotated ? width : height);
    const bool isInside = x >= 0 && y >= 0 && width > 0 && height > 0 &&
                          right <= static_cast<float>(texture->pixelWidth()) &&
                          bottom <= static_cast<float>(texture->pixelHeight());
    if (!isInside) return nullptr;
    const auto offset = numbersOf(valueOf(entry, "offset"));
    const auto source = numbersOf(valueOf(entry, "sourceSize"));
    // Without a usable source size the frame counts as untrimmed and takes its own.
    const Size sourceSize = source[0] > 0 && source[1] > 0 ? Size{source[0], source[1]} : Size{width, height};
    return make<SpriteFrame>(texture, Rect{x, y, width, height}, isRotated, Point{offset[0], offset[1]}, sourceSize,
                             name);
}

void FrameCache::addSheet(const std::string& plist) {
    // A known sheet isn't read again, since the other `addSheet` then only counts and ignores the
    // description.
    addSheet(plist, sheets_.count(plist) ? "" : files().read(plist), nullptr);
}

void FrameCache::addSheet(const std::string& plist, const std::string& description, Texture* texture) {
    if (const auto known = sheets_.find(plist); known != sheets_.end()) {
        ++known->second.users;
        return;
    }
    tinyxml2::XMLDocument document;
    document.Parse(description.data(), description.size());
    const XMLElement* const list = document.FirstChildElement("plist");
    const XMLElement* const root = list ? list->FirstChildElement("dict") : nullptr;
    const XMLElement* const picture = valueOf(valueOf(root, "metadata"), "textureFileName");
    if (!texture && picture && picture->GetText()) {
        // "ui/menu.plist" gives "ui/". Without a slash `rfind` answers npos, which plus 1 wraps to
        // 0, so the folder is empty.
        texture = textures().get(plist.substr(0, plist.rfind('/') + 1) + picture->GetText());
    }
    const XMLElement* const entries = valueOf(root, "frames");
    // Text that is no property list ends here too. The sheet isn't recorded, so a later
    // `removeSheet` finds nothing to count down.
    if (!entries || !texture) {
        logMissing("sheet", plist);
        return;
    }
    Sheet& sheet = sheets_[plist];
    sheet.users = 1;
    for (auto key = entries->FirstChildElement("key"); key; key = key->NextSiblingElement("key")) {
        const char* const name = key->GetText() ? key->GetText() : "";
        if (SpriteFrame* frame = readFrame(name, key->NextSiblingElement(), texture)) {
            // The sheet keeps its own reference, so the frame survives when another sheet takes
            // its name in `frames_`.
            sheet.frames.emplace_back(frame);
            frames_[name] = frame;
        } else {
            logMissing("frame", std::string(name) + ", damaged: it lies outside its picture");
        }
    }
}

void FrameCache::removeSheet(const std::string& plist) {
    const auto sheet = sheets_.find(plist);
    if (sheet == sheets_.end() || --sheet->second.users > 0) return;
    // Goes by name alone, even where another sheet's frame now stands; the loop below brings that
    // back. The sheet is erased afterwards, since it keeps alive the frames whose names are read
    // here.
    for (const Ref<SpriteFrame>& frame : sheet->second.frames) frames_.erase(frame->name());
    sheets_.erase(sheet);
    for (const auto& [name, other] : sheets_) {  // some of these names may stand in other sheets too
        // `try_emplace` leaves names that are still taken as they are.
        for (const Ref<SpriteFrame>& frame : other.frames) frames_.try_emplace(frame->name(), frame);
    }
}

std::vector<std::string> FrameCache::clear() {
    std::vector<std::string> added;
    // A sheet with three users is listed three times, so adding each entry again restores the
    // counts. The order is that of the hash map, not that of adding.
    for (const auto& [plist, sheet] : std::exchange(sheets_, {}))
        added.insert(added.end(), static_cast<size_t>(sheet.users), plist);
    frames_.clear();
    return added;
}

SpriteFrame* FrameCache::get(const std::string& name) {
    // The pointer holds no reference; a caller that needs the frame after its sheet has gone must
    // take a `Ref`.
    if (const auto known = frames_.find(name); known != frames_.end()) return known->second;
    logMissing("frame", name);
    return nullptr;
}

int FrameCache::users() const {
    int users = 0;
    for (const auto& [plist, sheet] : sheets_) users += sheet.users;
    return users;
}

FrameCache& frames() {
    static FrameCache cache;
    return cache;
}

}  // namespace engine
