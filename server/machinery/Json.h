#pragma once
#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>

#include <algorithm>
#include <charconv>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace server {

// What the numbers of a field may be. The usual ones are never negative, and leave room to reckon with them.
struct Range {
    int64_t least = 0, most = 1'000'000'000;

    bool holds(int64_t number) const { return number >= least && number <= most; }
};
constexpr Range kTimes{0, 100'000'000'000};  // of every int64_t

// Structs to JSON and back. A struct lists its fields once, in a function `fields(f, object)` that calls f(name,
// field), or f(name, field, {least, most}) where other numbers than the usual ones belong, and a map's keys may have a
// range behind that. The nearest number that fits is written: what the server has once taken from a game mustn't keep
// it from starting again.
class JsonWriter {
public:
    template <class T>
    static std::string write(T& object) {
        JsonWriter writer;
        writer.put(object);
        return {writer.text_.GetString(), writer.text_.GetSize()};
    }

    template <class T>
    void operator()(const char* name, T& value, Range range = {}, Range = {}) {
        range_ = range;
        out_.Key(name);
        put(value);
    }

private:
    void put(bool value) { out_.Bool(value); }
    void put(int value) { out_.Int64(std::clamp<int64_t>(value, range_.least, range_.most)); }
    void put(int64_t value) { out_.Int64(std::clamp(value, kTimes.least, kTimes.most)); }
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

    Range range_;  // of the field at hand
    rapidjson::StringBuffer text_;
    rapidjson::PrettyWriter<rapidjson::StringBuffer> out_{text_};
};

// A field that the text lacks keeps its value. One of another kind, one that the struct doesn't have and one that
// stands twice are faults, since writing the struct back would lose them.
class JsonReader {
public:
    // Answers the first fault with its place, or nothing.
    template <class T>
    static std::string read(const rapidjson::Value& from, T& object) {
        JsonReader reader;
        reader.get(from, object);
        return reader.fault_;
    }

    template <class T>
    void operator()(const char* name, T& value, Range range = {}, Range keys = {}) {
        range_ = range;
        keys_ = keys;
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
    void get(const Value& from, int& value) { getNumber(from, value, range_); }
    void get(const Value& from, int64_t& value) { getNumber(from, value, kTimes); }
    template <class Number>
    void getNumber(const Value& from, Number& value, const Range& range) {
        if (from.IsInt64() && range.holds(from.GetInt64()))
            value = static_cast<Number>(from.GetInt64());
        else
            expect(false, "A whole number from " + std::to_string(range.least) + " to " + std::to_string(range.most) +
                              " belongs here.");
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
        const Range keys = keys_;  // those of an inner map are others
        for (const auto& member : from.GetObject()) {
            const std::string name = nameOf(member);
            Key key{};
            if constexpr (std::is_same_v<Key, int>) {
                const char* const end = name.data() + name.size();
                const auto [stop, error] = std::from_chars(name.data(), end, key);
                const bool isUsual = stop == end && error == std::errc() && keys.holds(key);
                expect(isUsual, '"' + name + "\" is no number that belongs here.");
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

    Range range_, keys_;                        // of the field at hand
    std::vector<const Value::Member*> unread_;  // of the object at hand
    std::string place_, fault_;
};

}  // namespace server
