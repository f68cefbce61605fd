#pragma once
#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>

#include <charconv>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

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
    void put(int value) { out_.Int(value); }
    void put(int64_t value) { out_.Int64(value); }
    void put(std::string& value) { out_.String(value.data(), static_cast<rapidjson::SizeType>(value.size())); }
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

// A field that the text lacks keeps its value; one of another kind spoils the whole, so check before the object is
// used.
class JsonReader {
public:
    template <class T>
    static bool read(const std::string& text, T& object) {
        rapidjson::Document document;
        if (document.Parse(text.data(), text.size()).HasParseError()) return false;
        JsonReader reader;
        reader.get(document, object);
        return reader.good_;
    }

    template <class T>
    void operator()(const char* name, T& value) {
        const auto found = at_->FindMember(name);
        if (found != at_->MemberEnd()) get(found->value, value);
    }

private:
    using Value = rapidjson::Value;

    bool expect(bool right) { return good_ = good_ && right; }

    void get(const Value& from, int& value) {
        if (expect(from.IsInt())) value = from.GetInt();
    }
    void get(const Value& from, int64_t& value) {
        if (expect(from.IsInt64())) value = from.GetInt64();
    }
    void get(const Value& from, std::string& value) {
        if (expect(from.IsString())) value.assign(from.GetString(), from.GetStringLength());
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
        if (!expect(from.IsObject())) return;
        map.clear();
        for (const auto& member : from.GetObject()) {
            Key key{};
            const char *begin = member.name.GetString(), *end = begin + member.name.GetStringLength();
            if constexpr (std::is_same_v<Key, int>) {
                const auto [stop, error] = std::from_chars(begin, end, key);
                expect(stop == end && error == std::errc());
            } else {
                key.assign(begin, end);
            }
            get(member.value, map[key]);
        }
    }
    template <class T>
    void get(const Value& from, T& object) {
        if (!expect(from.IsObject())) return;
        const Value* const outer = std::exchange(at_, &from);
        fields(*this, object);
        at_ = outer;
    }
    template <class List>
    void getList(const Value& from, List& list) {
        if (!expect(from.IsArray())) return;
        list.clear();
        for (const Value& element : from.GetArray()) {
            typename List::value_type value{};
            get(element, value);
            list.insert(list.end(), std::move(value));
        }
    }

    const Value* at_ = nullptr;
    bool good_ = true;
};

}  // namespace server
