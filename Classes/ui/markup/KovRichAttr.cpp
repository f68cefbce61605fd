#include "Classes/ui/markup/KovRichAttr.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "Classes/framework/text/TextHelpers.h"
#include "Classes/ui/Place.h"

using namespace engine;

static constexpr const char* kStyled[] = {
    "x",        "y",     "adjustX",      "adjustY",     "marginBottom", "marginLeft", "padding",    "paddingX",
    "paddingY", "width", "height",       "scale",       "scaleX",       "scaleY",     "anchor",     "isHidden",
    "color",    "size",  "outlineColor", "outlineSize", "lineHeight",   "kerning",    "HAlignment", "VAlignment",
};

static bool isSame(const char* a, const char* b) { return std::strcmp(a, b) == 0; }

KovRichStyle::KovRichStyle(const tinyxml2::XMLElement& element) {
    for (const auto* given = element.FirstAttribute(); given; given = given->Next()) {
        const auto is = [given](const char* name) { return isSame(given->Name(), name); };
        if (is("name")) name_ = given->Value();
        const bool isStyled = std::any_of(std::begin(kStyled), std::end(kStyled), is);
        if (isStyled) values_.emplace_back(given->Name(), given->Value());
    }
}

const char* KovRichStyle::s(const char* attribute) const {
    for (const auto& [name, value] : values_) {
        if (isSame(name, attribute)) return value;
    }
    return "";
}

static const char* own(const tinyxml2::XMLElement& element, const char* name) {
    const char* const value = element.Attribute(name);
    return value ? value : "";
}

bool KovRichAttr::is(const char* elementName) const { return isSame(element_.Name(), elementName); }

const char* KovRichAttr::s(const char* name) const {
    const char* const value = own(element_, name);
    return *value || !style_ ? value : style_->s(name);
}

const char* KovRichAttr::either(const char* special, const char* general) const {
    for (const char* name : {special, general}) {
        if (const char* const value = own(element_, name); *value) return value;
    }
    if (!style_) return "";
    const char* const value = style_->s(special);
    return *value ? value : style_->s(general);
}

static float toFloat(const char* text) { return std::strtof(text, nullptr); }
static int toInt(const char* text) { return static_cast<int>(std::strtol(text, nullptr, 10)); }

int KovRichAttr::i(const char* name) const { return toInt(s(name)); }

float KovRichAttr::f(const char* name, float missing) const {
    const char* const value = s(name);
    return *value ? toFloat(value) : missing;
}

bool KovRichAttr::b(const char* name, bool missing) const {
    const char* const value = s(name);
    return *value ? isSame(value, "true") : missing;
}

Point KovRichAttr::pair(const char* name) const {
    std::string text = s(name);
    const auto parts = getCmdParts(text, ',');
    return parts.size() < 2 ? Point{} : Point{toFloat(parts[0].c_str()), toFloat(parts[1].c_str())};
}

Color KovRichAttr::color(const char* name, Color missing) const {
    std::string text = s(name);
    if (text.empty()) return missing;
    const auto parts = getCmdParts(text, ',');
    if (parts.size() < 3) return {};
    const auto part = [&parts](size_t index) { return static_cast<uint8_t>(toInt(parts[index].c_str())); };
    return {part(0), part(1), part(2), parts.size() > 3 ? part(3) : uint8_t{255}};
}

float KovRichAttr::length(const char* name) const { return scaled(f(name)); }

static float toFactor(const char* value) { return *value ? toFloat(value) : 1; }

Point KovRichAttr::padding() const {
    return scaled(Point{toFloat(either("paddingX", "padding")), toFloat(either("paddingY", "padding"))});
}

Point KovRichAttr::scale() const { return {toFactor(either("scaleX", "scale")), toFactor(either("scaleY", "scale"))}; }
