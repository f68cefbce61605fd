#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/ui/markup/KovRichAttr.h"
#include "engine/nodes/Node.h"

// Builds the nodes of one document. Every element is made, placed, measured and filled with its children, which are
// lined up in it: upwards from its lower edge, or to the right when it has no width. What has both measures keeps them,
// the rest grows with its children.
class MarkupBuilder {
public:
    using Ids = std::unordered_map<std::string, engine::Weak<engine::Node>>;

    // What an element stands in.
    struct Parent {
        engine::Node* node = nullptr;
        const KovRichAttr* attributes = nullptr;

        engine::Size inner() const;  // without the padding
    };
    using Element = engine::Node* (*)(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent);

    MarkupBuilder(const tinyxml2::XMLElement* styles, Ids& ids);

    KovRichAttr attributesOf(const tinyxml2::XMLElement& element) const { return {element, getStyle(element)}; }
    // Placed for its parent, but not yet added to it. Null for an element that nobody builds.
    engine::Node* build(const KovRichAttr& own, const Parent& parent);

    // --- the steps of an element ---
    // From here on its id leads to it.
    void place(engine::Node* node, const KovRichAttr& own, const Parent& parent);
    // Nothing for a node that has a size by itself.
    static void measure(engine::Node* node, const KovRichAttr& own, const Parent& parent);
    void parseContainer(engine::Node* node, const KovRichAttr& own);

    // All of them, as most elements want it; or without children, where null becomes an empty node.
    engine::Node* parseNode(engine::Node* node, const KovRichAttr& own, const Parent& parent);
    engine::Node* parseLeaf(engine::Node* node, const KovRichAttr& own, const Parent& parent);

private:
    void parseStyle(const tinyxml2::XMLElement& root);
    const KovRichStyle* getStyle(const tinyxml2::XMLElement& element) const;  // the first of its name, or null

    std::vector<KovRichStyle> styles_;
    Ids& ids_;
};

// By name; null for an unknown one. What a feature adds stands in `features().markupElements`.
MarkupBuilder::Element findMarkupElement(const char* name);
