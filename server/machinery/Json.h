#pragma once
#include <rapidjson/prettywriter.h>

#include <algorithm>
#include <charconv>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/files/Json.h"

namespace server {

// Structs to JSON and back. A struct lists its fields once, in a function `fields(f, object)` that calls f(name,
// field).
class JsonWriter {
public:
    template <class T>
    static std::string write(T& object) {
        JsonWriter writer;
        writer.put(object);
        return {writer.text_.GetString(), writer.text_.GetSize()};
    }

    template <class T>
    void operator()(const char* name, T& value) {
        out_.Key(name);
        put(value);
    }

private:
    void put(bool value) { out_.Bool(value); }
    void put(int value) { out_.Int(value); }
    void put(int64_t value) { out_.Int64(value); }
    void put(const std::string& value) { out_.String(value.data(), static_cast<rapidjson::SizeType>(value.size())); }
    void put(std::string& value) { put(std::as_const(value)); }
    template <class T>
    void put(std::vector<T>& list) {
        putList(list);
    }
    template <class T>
    void put(std::set<T>& list) {
        putList(list);
    }
    template <class Key, class T>
    void put(std::map<Key, T>& map) {
        out_.StartObject();
        for (auto& [key, value] : map) {
            if constexpr (std::is_same_v<Key, int>)
                out_.Key(std::to_string(key).c_str());
            else
                out_.Key(key.data(), static_cast<rapidjson::SizeType>(key.size()));
            put(value);
        }
        out_.EndObject();
    }
    template <class T>
    void put(T& object) {
        out_.StartObject();
        fields(*this, object);
        out_.EndObject();
    }
    template <class List>
    void putList(List& list) {
        out_.StartArray();
        for (auto& value : list) put(value);
        out_.EndArray();
    }

    rapidjson::StringBuffer text_;
    rapidjson::PrettyWriter<rapidjson::StringBuffer> out_{text_};
};

// A field that the text lacks keeps its value. One of another kind, one that the struct doesn't have and one that
// stands twice are faults, since writing the struct back would lose them.
class JsonReader {
public:
    // Answers the first fault with its place, or nothing.
    template <class T>
    static std::string read(const std::string& text, T& object) {
        rapidjson::Document document;
        JsonReader reader;
        reader.fault_ = engine::readJson(text, document);
        if (reader.fault_.empty()) reader.get(document, object);
        return reader.fault_;
    }

    template <class T>
    void operator()(const char* name, T& value) {
        const auto isIt = [name](const Value::Member* member) { return member->name == name; };
        const auto found = std::find_if(unread_.begin(), unread_.end(), isIt);
        if (found == unread_.end()) return;
        const Value& from = (*found)->value;
        unread_.erase(found);
        getAt(name, from, value);
    }

private:
    using Value = rapidjson::Value;

    bool expect(bool right, const std::string& otherwise) {
        if (!right && fault_.empty()) fault_ = "at " + (place_.empty() ? "/" : place_) + ": " + otherwise;
        return right;
    }
    static std::string nameOf(const Value::Member& member) {
        return {member.name.GetString(), member.name.GetStringLength()};
    }

    template <class T>
    void getAt(const std::string& step, const Value& from, T& value) {
        const std::string outer = std::exchange(place_, place_ + '/' + step);
        get(from, value);
        place_ = outer;
    }
    void get(const Value& from, bool& value) {
        if (expect(from.IsBool(), "true or false belongs here.")) value = from.GetBool();
    }
    void get(const Value& from, int& value) {
        if (expect(from.IsInt(), "A whole number of 32 bits belongs here.")) value = from.GetInt();
    }
    void get(const Value& from, int64_t& value) {
        if (expect(from.IsInt64(), "A whole number belongs here.")) value = from.GetInt64();
    }
    void get(const Value& from, std::string& value) {
        if (expect(from.IsString(), "A text in quotes belongs here."))
            value.assign(from.GetString(), from.GetStringLength());
    }
    template <class T>
    void get(const Value& from, std::vector<T>& list) {
        getList(from, list);
    }
    template <class T>
    void get(const Value& from, std::set<T>& list) {
        getList(from, list);
    }
    template <class Key, class T>
    void get(const Value& from, std::map<Key, T>& map) {
        if (!expect(from.IsObject(), "An object in { } belongs here.")) return;
        map.clear();
        for (const auto& member : from.GetObject()) {
            const std::string name = nameOf(member);
            Key key{};
            if constexpr (std::is_same_v<Key, int>) {
                const char* const end = name.data() + name.size();
                const auto [stop, error] = std::from_chars(name.data(), end, key);
                expect(stop == end && error == std::errc(), '"' + name + "\" is no number.");
            } else {
                key = name;
            }
            expect(!map.count(key), '"' + name + "\" stands twice.");
            getAt(name, member.value, map[key]);
        }
    }
    template <class T>
    void get(const Value& from, T& object) {
        if (!expect(from.IsObject(), "An object in { } belongs here.")) return;
        auto outer = std::exchange(unread_, {});
        for (const auto& member : from.GetObject()) unread_.push_back(&member);
        fields(*this, object);
        if (!unread_.empty()) expect(false, '"' + nameOf(*unread_.front()) + "\" is unknown, or stands twice.");
        unread_ = std::move(outer);
    }
    template <class List>
    void getList(const Value& from, List& list) {
        if (!expect(from.IsArray(), "A list in [ ] belongs here.")) return;
        list.clear();
        for (rapidjson::SizeType n = 0; n < from.Size(); ++n) {
            typename List::value_type value{};
            getAt(std::to_string(n), from[n], value);
            list.insert(list.end(), std::move(value));
        }
    }

    std::vector<const Value::Member*> unread_;  // of the object at hand
    std::string place_, fault_;
};

}  // namespace server
