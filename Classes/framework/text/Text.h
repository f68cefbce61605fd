#pragma once
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

// An argument of a text: a whole number, a fraction or a text.
using TextArgument = std::variant<long long, double, std::string>;

// Fills printf-style places (%d %i %u %s %f %g with flags, width and precision, %%) with arguments in their order. A
// place without an argument stays as it is written, a surplus argument is left out, and one of another kind is shown as
// what it is: a text from a table can never read memory that nobody passed.
std::string formatText(const std::string& format, const std::vector<TextArgument>& arguments);

// The player's words for an id of the string table; an id that it lacks stands for itself.
std::string text(const std::string& id);

template <class Argument>
TextArgument textArgument(const Argument& argument) {
    if constexpr (std::is_floating_point_v<Argument>) {
        return static_cast<double>(argument);
    } else if constexpr (std::is_integral_v<Argument> || std::is_enum_v<Argument>) {
        return static_cast<long long>(argument);
    } else {
        return std::string(argument);
    }
}

template <class First, class... Rest>
std::string text(const std::string& id, const First& first, const Rest&... rest) {
    return formatText(text(id), {textArgument(first), textArgument(rest)...});
}

// A piece of markup that goes into other markup as it stands.
struct Markup {
    std::string source;

    Markup& operator+=(const Markup& next) { return source += next.source, *this; }
};
inline Markup operator+(Markup first, const Markup& next) { return first += next; }

// The markup that shows this text letter for letter, as an element's words or in an attribute.
std::string escapeMarkup(const std::string& plain);

inline TextArgument markupArgument(const Markup& piece) { return piece.source; }
template <class Argument>
TextArgument markupArgument(const Argument& argument) {
    TextArgument value = textArgument(argument);
    if (auto* plain = std::get_if<std::string>(&value)) *plain = escapeMarkup(*plain);
    return value;
}

// Fills a markup template; plain texts are escaped, `Markup` pieces are not.
template <class... Arguments>
Markup markup(const std::string& source, const Arguments&... arguments) {
    return {formatText(source, {markupArgument(arguments)...})};
}
