/*
 * Builds a popup from markup and leads its taps to handlers that are found by id. Button clicks, a
 * tap around the panel and the tap that stands for the first button all end in handle(), the one
 * place that calls a handler. openPanel() also pushes the new panel onto the scene.
 */
#include "Classes/ui/Panel.h"

#include "Classes/framework/KovSceneManager.h"
#include "Classes/ui/KovMovableSprite.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "engine/widgets/Menu.h"

using namespace engine;

Panel* Panel::create(KovLayerIndex index, const Markup& markup, Handlers handlers) {
    return make<Panel>(index, markup, std::move(handlers));
}

bool Panel::init(KovLayerIndex index, const Markup& markup, Handlers handlers) {
    KovBasePopupLayer::init(index);
    pUILayer = KovRootUILayer::drawPanel();
    handlers_ = std::move(handlers);
    content_ = KovRichLayer::createWithContent(markup);
    const Size area = pUILayer->contentSize();
    if (!content_) {
        // Keeps content() from dereferencing null. This empty layer isn't added to the panel, and
        // the early return skips the wiring of buttons.
        content_ = KovRichLayer::createWithContent({"<Layer/>"});
        placeLabel(pUILayer, text("CONFIRM"), {}, {{568, 320}});
        return true;
    }
    const Size size = content_->contentSize();
    content_->setPosition((area.width - size.width) / 2, (area.height - size.height) / 2);
    pUILayer->addChild(content_);
    addUIRect({content_->position().x, content_->position().y, size.width, size.height});
    for (const auto& [id, handler] : handlers_) {
        const auto chosen = [this, button = id] { handle(button); };
        Node* const node = content_->getNodeByString(id);
        // An id whose node is null or of another type fails both casts and gets no callback here.
        if (auto* button = dynamic_cast<KovMovableSprite*>(node)) button->setClickEvent(this, chosen);
        if (auto* item = dynamic_cast<MenuItem*>(node)) item->setCallback([chosen](MenuItem*) { chosen(); });
    }
    return true;
}

void Panel::shouldClose() { handle(kOutside); }

void Panel::didTouched() {
    if (handlers_.empty())
        close();
    else
        handle(handlers_.begin()->first);
}

// An id without a handler does nothing, so a tap around the panel counts only if the handlers hold
// kOutside.
void Panel::handle(const std::string& id) {
    // The handler may close the panel; this reference keeps it alive until the call is over.
    const Ref<Panel> held(this);
    const auto found = handlers_.find(id);
    if (found == handlers_.end()) return;
    const Handler handler = found->second;
    if (handler) handler(*this);
}

Panel* openPanel(KovLayerIndex index, const Markup& markup, Panel::Handlers handlers, KovAnimationType animation) {
    Panel* const panel = Panel::create(index, markup, std::move(handlers));
    scenes().pushPopupLayer(panel, animation);
    return panel;
}
