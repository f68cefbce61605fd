/*
 * Reads the service's JSON into a VersionReply. The small helpers look members up and put an empty
 * value in place of one that is missing or of another kind, so only a text that isn't a JSON
 * object fails as a whole.
 */
#include "Classes/login/update/VersionReply.h"

#include "engine/files/Json.h"

using rapidjson::Value;

// Looks before it reads, since rapidjson's operator[] asserts that the member exists.
static const Value* member(const Value& object, const char* name) {
    if (!object.IsObject()) return nullptr;
    const auto found = object.FindMember(name);
    return found == object.MemberEnd() ? nullptr : &found->value;
}

static std::string textOf(const Value& object, const char* name) {
    const Value* const value = member(object, name);
    return value && value->IsString() ? value->GetString() : "";
}

static double numberOf(const Value& object, const char* name) {
    const Value* const value = member(object, name);
    return value && value->IsNumber() ? value->GetDouble() : 0;
}

bool readVersionReply(const std::string& text, VersionReply& reply) {
    rapidjson::Document document;
    if (!engine::readJson(text, document).empty() || !document.IsObject()) return false;

    // Cleared after the text has proved readable: a bad one leaves the old reply alone, and a good
    // one inherits no resources from it.
    reply = {};
    const Value *const flag = member(document, "returnflag"), *const clean = member(document, "firstVerIsforce");
    // A flag in quotes, or written 1.0, is no int for rapidjson and becomes 0.
    reply.nReplayType = flag && flag->IsInt() ? flag->GetInt() : 0;
    reply.isClean = clean && clean->IsTrue();
    reply.resourceVersion = textOf(document, "resversion");
    reply.totalSize = numberOf(document, "totalSize");
    reply.packageUrl = textOf(document, "returnurl");
    reply.packageMd5 = textOf(document, "apkmd5");

    const Value* const list = member(document, "resourceList");
    if (!list || !list->IsArray()) return true;
    for (const Value& entry : list->GetArray()) {
        // An entry that is no object still takes its place in the list, with empty fields.
        SResourceItem2& file = reply.resources.emplace_back();
        file.resourceUrl = textOf(entry, "resourceUrl");
        file.localUrl = textOf(entry, "localUrl");
        file.md5 = textOf(entry, "md5");
        file.size = numberOf(entry, "size");
    }
    return true;
}
