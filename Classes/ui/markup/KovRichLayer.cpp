/*
 * Builds a panel from markup and afterwards finds its nodes by id. The builder writes straight
 * into nodes_, so the layer has to exist before it. With createWithContent() the elements die with
 * the local document, so the layer may keep nodes but no elements.
 */
#include "Classes/ui/markup/KovRichLayer.h"

#include <tinyxml2.h>

#include "Classes/ui/markup/MarkupBuilder.h"
#include "engine/base/Log.h"

using namespace engine;

KovRichLayer* KovRichLayer::createWithContent(const Markup& markup) {
    tinyxml2::XMLDocument document;
    if (document.Parse(markup.source.c_str(), markup.source.size()) == tinyxml2::XML_SUCCESS) {
        return createWithRoot(document.RootElement());
    }
    logWarning("markup can't be read: %s in %.80s", document.ErrorStr(), markup.source.c_str());
    return nullptr;
}

KovRichLayer* KovRichLayer::createWithRoot(const tinyxml2::XMLElement* root, const tinyxml2::XMLElement* styleRoot) {
    KovRichLayer* const layer = make<KovRichLayer>();
    MarkupBuilder builder(styleRoot ? styleRoot : root, layer->nodes_);
    Node* const panel = root ? builder.build(builder.attributesOf(*root), {layer, nullptr}) : nullptr;
    if (!panel) {
        logWarning("markup begins with no element that can be built: %s", root ? root->Name() : "");
        return nullptr;
    }
    layer->addChild(panel);
    layer->setContentSize(panel->contentSize());
    return layer;
}

Node* KovRichLayer::getNodeByString(const std::string& id) const {
    const auto found = nodes_.find(id);
    return found == nodes_.end() ? nullptr : found->second.get();
}

void KovRichLayer::addStandIn(const std::string& id, Node* node) {
    logMissing("markup id", id);
    node->setVisible(false);
    addChild(node);
    nodes_[id] = node;
}
