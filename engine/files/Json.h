#pragma once
#include <rapidjson/document.h>

#include <string>
#include <string_view>

namespace engine {

// The one way to read JSON, from a file or from anywhere else. Answers what is wrong, as "line 3, column 7: Invalid
// value.", and leaves the document null; or nothing. Nesting beyond all reason is wrong too, so whoever has a document
// may walk it by recursion.
std::string readJson(std::string_view text, rapidjson::Document& document);

size_t markSize(std::string_view text);  // of the byte order mark, which some editors put in front

// The same for who needs no document: the handler hears each value, and its strings stay in the text, which changes.
template <class Handler>
rapidjson::ParseResult readJsonInPlace(std::string& text, Handler& handler) {
    rapidjson::InsituStringStream stream(text.data() + markSize(text));
    return rapidjson::Reader().Parse<rapidjson::kParseIterativeFlag | rapidjson::kParseInsituFlag>(stream, handler);
}

}  // namespace engine
