/*
 * Turns the text of attributes into numbers, flags, pairs and colours. A lookup asks the element
 * first and its style only when the element gives nothing, so a style is a set of defaults. The
 * typed readers get their text from s() or, where one value can serve both directions, from
 * either(), and convert it without reporting damage. Of the numbers, only those of length() and
 * padding() are converted to points.
 */
#include "Classes/ui/markup/KovRichAttr.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>

#include "Classes/framework/text/TextHelpers.h"
#include "Classes/ui/Place.h"

using namespace engine;

// "id", "src" and "multiline" aren't listed, so they count only on the element itself, even if its
// style has them.
static constexpr const char* kStyled[] = {
    "x",        "y",     "adjustX",      "adjustY",     "marginBottom", "marginLeft", "padding",    "paddingX",
    "paddingY", "width", "height",       "scale",       "scaleX",       "scaleY",     "anchor",     "isHidden",
    "color",    "size",  "outlineColor", "outlineSize", "lineHeight",   "kerning",    "HAlignment", "VAlignment",
};

static bool isSame(const char* a, const char* b) { return std::strcmp(a, b) == 0; }

const char* KovRichBase::own(const char* name) const {
    const char* const value = element_.Attribute(name);
    return value ? value : "";
}

const char* KovRichStyle::s(const char* attribute) const {
    const char* const value = own(attribute);
    const auto is = [attribute](const char* name) { return isSame(attribute, name); };
    return *value && std::any_of(std::begin(kStyled), std::end(kStyled), is) ? value : "";
}

bool KovRichAttr::is(const char* elementName) const { return isSame(element().Name(), elementName); }

const char* KovRichAttr::s(const char* name) const {
    const char* const value = own(name);
    return *value || !style_ ? value : style_->s(name);
}

// The element's general value beats the style's special one: padding="4" on the element and
// paddingX="10" in its style give 4.
const char* KovRichAttr::either(const char* special, const char* general) const {
    for (const char* name : {special, general}) {
        if (const char* const value = own(name); *value) return value;
    }
    if (!style_) return "";
    const char* const value = style_->s(special);
    return *value ? value : style_->s(general);
}

// Nothing on a screen measures millions; "nan" and "1e38" would spoil all that is computed from them.
static float toFloat(const char* text) {
    constexpr float kLargest = 1e6f;
    const float value = std::strtof(text, nullptr);
    // Comparisons with nan are false, so this one test sends it to 0 as well.
    return std::abs(value) <= kLargest ? value : 0;
}

static int toInt(const char* text) { return static_cast<int>(std::strtol(text, nullptr, 10)); }

int KovRichAttr::i(const char* name) const { return toInt(s(name)); }

// Text that is no number gives 0, not the fallback, which is for absent values only.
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
    // Too few parts count as damage and don't get the fallback either.
    if (parts.size() < 3) return {};
    const auto part = [&parts](size_t index) { return static_cast<uint8_t>(toInt(parts[index].c_str())); };
    return {part(0), part(1), part(2), parts.size() > 3 ? part(3) : uint8_t{255}};
}

float KovRichAttr::length(const char* name) const { return scaled(f(name)); }

// Absent has to mean 1, since 0 would shrink the node to nothing.
static float toFactor(const char* value) { return *value ? toFloat(value) : 1; }

Point KovRichAttr::padding() const {
    return scaled(Point{toFloat(either("paddingX", "padding")), toFloat(either("paddingY", "padding"))});
}

Point KovRichAttr::scale() const { return {toFactor(either("scaleX", "scale")), toFactor(either("scaleY", "scale"))}; }
