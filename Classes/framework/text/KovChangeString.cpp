/*
 * Loads a JSON object of strings into a table and answers lookups by id, falling back to the id
 * itself.
 */
#include "Classes/framework/text/KovChangeString.h"

#include <rapidjson/document.h>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"

KovChangeString* KovChangeString::sharedChangeString() {
    static KovChangeString* texts = nullptr;
    if (!texts) {
        texts = new KovChangeString;
        texts->init();
    }
    return texts;
}

bool KovChangeString::init(const char* path) {
    rapidjson::Document document;
    // A file that cannot be read or holds no object leaves the earlier table in place, and the
    // result is still true.
    if (!JsonHelperToLoadFromFile(path, document) || !document.IsObject()) return true;
    texts_.clear();
    texts_.reserve(document.MemberCount());
    for (const auto& text : document.GetObject()) {
        if (text.value.IsString()) texts_.emplace(text.name.GetString(), text.value.GetString());
    }
    return true;
}

std::string KovChangeString::GetChangeString(const std::string& id) const {
    const std::string* words = lookUp(texts_, id);
    return words ? *words : id;
}

std::string KovChangeString::GetTTFName(int number) const {
    // For number 3 the entry "3_android" is looked up. The value "nofound" is returned bare;
    // anything else gets the directory in front.
    const std::string name = GetChangeString(std::to_string(number) + "_android");
    return name == "nofound" ? name : "Data/strings/" + name;
}
