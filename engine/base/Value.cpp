/*
 * Boxes one of six kinds of content and converts it when it is read. Each reader tries the kinds
 * it knows and otherwise gives a neutral answer such as 0, an empty text or null, so asking for
 * the wrong kind does no harm.
 */
#include "engine/base/Value.h"

#include <cstdlib>

namespace engine {

Value* Value::box(Content content) {
    Ref<Value> value(new Value);
    value->content_ = std::move(content);
    keepForFrame(value.get());
    // The plain pointer holds no reference, so whoever keeps the value needs a `Ref`.
    return value;
}

std::string Value::text() const {
    if (auto* text = std::get_if<std::string>(&content_)) return *text;
    if (auto* number = std::get_if<int64_t>(&content_)) return std::to_string(*number);
    if (auto* flag = std::get_if<bool>(&content_)) return *flag ? "1" : "0";
    if (auto* real = std::get_if<double>(&content_)) {
        char text[32];
        // Nine significant digits hide rounding noise: 0.1 + 0.2 reads as 0.3, and 2.0 as 2.
        std::snprintf(text, sizeof text, "%.9g", *real);
        return text;
    }
    return {};
}

int64_t Value::integer() const {
    // Not by way of `real`, since a double is exact only up to 2^53. "12.7" gives 12, and "1e3"
    // gives 1 here but 1000 in `real`.
    if (auto* text = std::get_if<std::string>(&content_)) return std::strtoll(text->c_str(), nullptr, 10);
    if (auto* number = std::get_if<int64_t>(&content_)) return *number;
    return static_cast<int64_t>(real());
}

double Value::real() const {
    if (auto* text = std::get_if<std::string>(&content_)) return std::strtod(text->c_str(), nullptr);
    if (auto* number = std::get_if<int64_t>(&content_)) return static_cast<double>(*number);
    if (auto* real = std::get_if<double>(&content_)) return *real;
    if (auto* flag = std::get_if<bool>(&content_)) return *flag ? 1 : 0;
    return 0;
}

bool Value::flag() const {
    // Other texts are true even if their number is 0, such as "0.0".
    if (auto* text = std::get_if<std::string>(&content_)) return !text->empty() && *text != "0" && *text != "false";
    return real() != 0;
}

const Value::List& Value::items() const {
    static const List none;
    auto* items = std::get_if<List>(&content_);
    return items ? *items : none;
}

Object* Value::object() const {
    auto* object = std::get_if<Ref<Object>>(&content_);
    return object ? object->get() : nullptr;
}

}  // namespace engine
