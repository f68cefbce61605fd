#pragma once
#include <string_view>

#include "engine/base/Geometry.h"

namespace tinyxml2 {
class XMLElement;
}

// The attributes of an element as they are written. Lives no longer than its document.
class KovRichBase {
public:
    explicit KovRichBase(const tinyxml2::XMLElement& element) : element_(element) {}

    const tinyxml2::XMLElement& element() const { return element_; }

protected:
    const char* own(const char* name) const;  // "" when there is none

private:
    const tinyxml2::XMLElement& element_;
};

// What a `Style` element gives to the elements that name it: places, measures and lettering, but nothing of their
// content.
class KovRichStyle : public KovRichBase {
public:
    using KovRichBase::KovRichBase;

    std::string_view name() const { return own("name"); }
    const char* s(const char* attribute) const;  // "" when it gives none
};

// The attributes of one element, then those of its style. An empty value is as good as none, and damaged ones read as
// 0, false or white.
class KovRichAttr : public KovRichBase {
public:
    KovRichAttr(const tinyxml2::XMLElement& element, const KovRichStyle* style) : KovRichBase(element), style_(style) {}

    bool is(const char* elementName) const;
    bool containsAttr(const char* name) const { return *s(name) != '\0'; }

    const char* s(const char* name) const;
    int i(const char* name) const;
    float f(const char* name, float missing = 0) const;
    bool b(const char* name, bool missing = false) const;                     // only "true" is true
    engine::Point pair(const char* name) const;                               // "x,y"
    engine::Color color(const char* name, engine::Color missing = {}) const;  // "red,green,blue" and perhaps ",alpha"

    float length(const char* name) const;  // design pixels, in points
    engine::Point padding() const;         // in points
    engine::Point scale() const;

private:
    // One value for both directions, where a more special one doesn't overrule it.
    const char* either(const char* special, const char* general) const;

    const KovRichStyle* style_;
};
