/*
 * Reads JSON text into a document and puts errors into words with their place. The parser walks a
 * private copy of the text and reports each value to a builder, which passes it on to the document
 * and counts the open objects and arrays. When the builder refuses to go deeper, the parser stops,
 * and the count left behind tells this case from a plain syntax error.
 */
#include "engine/files/Json.h"

#include <rapidjson/error/en.h>

#include <algorithm>

namespace engine {

namespace {

constexpr int kDeepest = 64;  // no file of ours takes ten

// Hands all on to the document, until it goes too deep.
struct Builder : rapidjson::BaseReaderHandler<> {
    explicit Builder(rapidjson::Document& target) : document(target) {}

    bool Null() { return document.Null(); }
    bool Bool(bool value) { return document.Bool(value); }
    bool Int(int value) { return document.Int(value); }
    bool Uint(unsigned value) { return document.Uint(value); }
    bool Int64(int64_t value) { return document.Int64(value); }
    bool Uint64(uint64_t value) { return document.Uint64(value); }
    bool Double(double value) { return document.Double(value); }
    // The strings lie in the reader's copy of the text, which ends with the call, so the document
    // must make its own.
    bool String(const char* text, rapidjson::SizeType length, bool) { return document.String(text, length, true); }
    bool Key(const char* text, rapidjson::SizeType length, bool) { return document.Key(text, length, true); }
    // The 64th level still opens; the 65th is refused and leaves depth at 65, which readJson looks
    // for.
    bool StartObject() { return ++depth <= kDeepest && document.StartObject(); }
    bool EndObject(rapidjson::SizeType count) { return --depth, document.EndObject(count); }
    bool StartArray() { return ++depth <= kDeepest && document.StartArray(); }
    bool EndArray(rapidjson::SizeType count) { return --depth, document.EndArray(count); }

    rapidjson::Document& document;
    int depth = 0;
};

std::string placeAfter(std::string_view before) {
    const size_t lineStart = before.rfind('\n') + 1;
    return "line " + std::to_string(std::count(before.begin(), before.end(), '\n') + 1) + ", column " +
           std::to_string(before.size() - lineStart + 1);
}

}  // namespace

size_t markSize(std::string_view text) {
    constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
    return text.substr(0, kByteOrderMark.size()) == kByteOrderMark ? kByteOrderMark.size() : 0;
}

std::string readJson(std::string_view text, rapidjson::Document& document) {
    // Parsing in place writes into its text, and the caller's must stay as it is.
    std::string copy(text);
    Builder builder(document);
    rapidjson::ParseResult result;
    // Populate takes the value over only when this answers true, so after an error the document
    // keeps the null set below.
    const auto build = [&](rapidjson::Document&) { return !(result = readJsonInPlace(copy, builder)).IsError(); };
    document.SetNull();
    document.Populate(build);
    if (!result.IsError()) return {};
    // The offset counts from behind the byte order mark, so the mark is skipped here as well.
    return placeAfter(text.substr(markSize(text), result.Offset())) + ": " +
           (builder.depth > kDeepest ? "Nested too deeply." : rapidjson::GetParseError_En(result.Code()));
}

}  // namespace engine
