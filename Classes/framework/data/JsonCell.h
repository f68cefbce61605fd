#pragma once
#include <rapidjson/document.h>

#include <string>
#include <vector>

#include "engine/files/Json.h"

// One object in a `JsonCell`, and valid while that is. A member that is missing or of another kind reads as 0 or none.
class JsonObject {
public:
    explicit JsonObject(const rapidjson::Value& value) : value_(&value) {}

    int i(const char* member) const;
    std::vector<JsonObject> objects(const char* member) const;

private:
    const rapidjson::Value* value_;
};

// A table's cell that holds a JSON array of objects, such as [{"ItemID":105002,"Count":1}].
class JsonCell {
public:
    explicit JsonCell(const std::string& text) : error_(engine::readJson(text, document_)) {}

    // What is wrong, and where; null when the text is JSON.
    const char* error() const { return error_.empty() ? nullptr : error_.c_str(); }
    std::vector<JsonObject> objects() const;  // without the elements that are none

private:
    rapidjson::Document document_;
    std::string error_;
};
