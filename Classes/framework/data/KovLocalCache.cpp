#include "Classes/framework/data/KovLocalCache.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <cstdlib>

#include "engine/files/Files.h"
#include "engine/files/Json.h"

static std::string pathOf(const std::string& file) { return engine::files().writablePath() + file; }

// An object in any case; empty when the file is missing or damaged.
static rapidjson::Document load(const std::string& file) {
    rapidjson::Document document;
    engine::readJson(engine::files().read(pathOf(file)), document);
    if (!document.IsObject()) document.SetObject();
    return document;
}

void KovLocalCache::writeStringValue(const std::string& file, const std::string& key, const std::string& value) {
    rapidjson::Document document = load(file);
    auto& allocator = document.GetAllocator();
    rapidjson::Value text(value.c_str(), allocator);
    const auto known = document.FindMember(key.c_str());
    if (known != document.MemberEnd()) {
        known->value = text;
    } else {
        document.AddMember(rapidjson::Value(key.c_str(), allocator), text, allocator);
    }
    rapidjson::StringBuffer content;
    rapidjson::Writer<rapidjson::StringBuffer> writer(content);
    document.Accept(writer);
    engine::writeFile(pathOf(file), content.GetString());
}

void KovLocalCache::writeIntValue(const std::string& file, const std::string& key, int value) {
    writeStringValue(file, key, std::to_string(value));
}

void KovLocalCache::writeBoolValue(const std::string& file, const std::string& key, bool value) {
    writeStringValue(file, key, value ? "1" : "0");
}

std::optional<std::string> KovLocalCache::readValue(const std::string& file, const std::string& key) {
    const rapidjson::Document document = load(file);
    const auto found = document.FindMember(key.c_str());
    if (found == document.MemberEnd() || !found->value.IsString()) return std::nullopt;
    return found->value.GetString();
}

std::string KovLocalCache::readStringValue(const std::string& file, const std::string& key) {
    return readValue(file, key).value_or("");
}

int KovLocalCache::readIntValue(const std::string& file, const std::string& key) {
    return std::atoi(readStringValue(file, key).c_str());
}

bool KovLocalCache::readBoolValue(const std::string& file, const std::string& key) {
    const std::string text = readStringValue(file, key);
    return !text.empty() && text != "0" && text != "false";
}
