#include "Classes/framework/data/JsonCell.h"

static std::vector<JsonObject> objectsIn(const rapidjson::Value& array) {
    std::vector<JsonObject> objects;
    if (!array.IsArray()) return objects;
    for (const rapidjson::Value& element : array.GetArray()) {
        if (element.IsObject()) objects.emplace_back(element);
    }
    return objects;
}

int JsonObject::i(const char* member) const {
    const auto found = value_->FindMember(member);
    return found != value_->MemberEnd() && found->value.IsInt() ? found->value.GetInt() : 0;
}

std::vector<JsonObject> JsonObject::objects(const char* member) const {
    const auto found = value_->FindMember(member);
    return found != value_->MemberEnd() ? objectsIn(found->value) : std::vector<JsonObject>();
}

std::vector<JsonObject> JsonCell::objects() const { return objectsIn(document_); }
