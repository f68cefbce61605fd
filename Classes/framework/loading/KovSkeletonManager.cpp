/*
 * Keeps the JSON texts of skeletons under their atlas names and supplies them to engine::Skeleton
 * through the text source set in the constructor. Texts read elsewhere come in by add, and
 * getJsonContent reads those that are absent. Removing a text also removes the picture of the same
 * base name.
 */
#include "Classes/framework/loading/KovSkeletonManager.h"

#include <utility>

#include "engine/draw/Texture.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Skeleton.h"

// "boy.atlas" gives "boy." and the ending.
static std::string beside(const std::string& atlasName, const char* ending) {
    // Without a dot, npos + 1 wraps to 0 and the ending alone is returned.
    return atlasName.substr(0, atlasName.rfind('.') + 1) + ending;
}

KovSkeletonManager* KovSkeletonManager::sharedInstance() {
    static auto* const manager = new KovSkeletonManager;
    return manager;
}

// Until the first text is here, figures read their files themselves.
KovSkeletonManager::KovSkeletonManager() {
    engine::Skeleton::setTextSource([this](const std::string& jsonFile) { return getJsonContent(jsonFile); });
}

std::string KovSkeletonManager::readFile(const std::string& atlasName) {
    return engine::files().read(beside(atlasName, "json"));
}

void KovSkeletonManager::add(const std::string& atlasName, std::string text) {
    mJsonTexts[atlasName] = std::move(text);
}

void KovSkeletonManager::prepare(const std::string& atlasName) {
    engine::Skeleton::create(beside(atlasName, "json"), atlasName);
}

const std::string& KovSkeletonManager::getJsonContent(const std::string& name) {
    const bool isJson = name.find(".json") != name.npos;
    const auto [text, isNew] = mJsonTexts.try_emplace(isJson ? beside(name, "atlas") : name);
    // The entry exists before the read, so even an empty result is kept and not read again.
    if (isNew) text->second = readFile(text->first);
    return text->second;
}

void KovSkeletonManager::removeForKey(const std::string& atlasName) {
    if (mJsonTexts.erase(atlasName)) engine::textures().remove(beside(atlasName, "png"));
}

void KovSkeletonManager::removeAll() {
    // The map is emptied before the first picture goes.
    for (const auto& [atlasName, text] : std::exchange(mJsonTexts, {}))
        engine::textures().remove(beside(atlasName, "png"));
}
