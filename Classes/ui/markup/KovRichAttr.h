#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Geometry.h"

namespace tinyxml2 {
class XMLElement;
}

// What a `Style` element gives to the elements that name it: places, measures and lettering, but nothing of their
// content.
class KovRichStyle {
public:
    explicit KovRichStyle(const tinyxml2::XMLElement& element);

    const std::string& name() const { return name_; }
    const char* s(const char* attribute) const;  // "" when it gives none

private:
    std::string name_;
    std::vector<std::pair<const char*, const char*>> values_;  // of the document, which lives as long
};

// The attributes of one element, then those of its style. An empty value is as good as none, and damaged ones read as
// 0, false or white.
class KovRichAttr {
public:
    KovRichAttr(const tinyxml2::XMLElement& element, const KovRichStyle* style) : element_(element), style_(style) {}

    const tinyxml2::XMLElement& element() const { return element_; }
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

    const tinyxml2::XMLElement& element_;
    const KovRichStyle* style_;
};
