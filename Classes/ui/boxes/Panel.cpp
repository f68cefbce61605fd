/*
 * Turns markup and a map of handlers into a centred popup. Init builds the content, shrinks it if
 * it is too high, places it and connects each handler to the button with the same id. Clicks and
 * touches outside the panel all end in handle, which looks the id up in the map. A handler gets
 * the panel itself and decides whether to close it, which is what the closing helpers are for.
 */
#include "Classes/ui/boxes/Panel.h"

#include <algorithm>

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/boxes/PanelButton.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/widgets/Menu.h"

using namespace engine;

constexpr const char* kOnlyButton = R"(<Layer width="200">%s</Layer>)";
constexpr const char* kWayOut = "wayOut";
constexpr const char* kHasOpened = "MSG_Panel_PopupLayerActionEnd";

Panel::Handler Panel::closing(UiSound sound, std::function<void()> then, KovAnimationType animation) {
    return [sound, then = std::move(then), animation](Panel& panel) {
        play(sound);
        panel.close(animation);
        if (then) then();
    };
}

Panel::Handler Panel::closing(KovAnimationType animation) {
    return [animation](Panel& panel) { panel.close(animation); };
}

// Never one of several choices: the player can't read what he would agree to.
static Panel::Handler wayOut(const Panel::Handlers& handlers) {
    // The order matters: cancel wins over close, and close over the outside. With only "okButton"
    // its handler is taken, but with "a" and "b" neither is, and the panel just closes.
    for (const char* id : {"cancelButton", "closeButton", Panel::kOutside}) {
        if (const auto found = handlers.find(id); found != handlers.end()) return found->second;
    }
    return handlers.size() == 1 ? handlers.begin()->second : Panel::closing();
}

Panel* Panel::create(KovLayerIndex index, const Markup& markup, Handlers handlers) {
    return make<Panel>(index, markup, std::move(handlers));
}

bool Panel::init(KovLayerIndex index, const Markup& source, Handlers handlers) {
    KovBasePopupLayer::init(index);
    pUILayer = KovRootUILayer::drawPanel();
    handlers_ = std::move(handlers);
    content_ = KovRichLayer::createWithContent(source);
    if (!content_) {
        content_ =
            KovRichLayer::createWithContent(markup(kOnlyButton, centredButton(kWayOut, kGoldButton, text("CONFIRM"))));
        // The chosen handler is copied before the map is replaced. Only this entry remains, so a
        // touch outside does nothing then.
        handlers_ = {{kWayOut, wayOut(handlers_)}};
    }
    const Size area = pUILayer->contentSize(), size = content_->contentSize();
    // Content 800 high in an area of 640 is scaled by 0.8.
    if (size.height > area.height) content_->setScale(area.height / size.height);
    pUILayer->addChild(content_);
    raise(0);
    for (const auto& [id, handler] : handlers_) {
        if (id != kOutside) wire(id);
    }
    return true;
}

void Panel::raise(float designPixels) {
    const Size area = pUILayer->contentSize(), size = content_->contentSize() * content_->scaleY();
    // Half of the free room on each side. With an area 640 high and content of 400 it is 120, so a
    // raise by 200 is cut to 120 and the top edge just meets the area's.
    const Point spare{(area.width - size.width) / 2, (area.height - size.height) / 2};
    const Point at = spare + Point{0, std::min(scaled(designPixels), spare.y)};
    content_->setPosition(at);
    // The touch rectangle has to follow each move, in the scaled size.
    clearUIRect();
    addUIRect({at.x, at.y, size.width, size.height});
}

void Panel::setGuideMenu(const std::string& id, int menuId) {
    Node* const node = content_->getNodeByString(id);
    auto* const button = dynamic_cast<KovGuideMenuData*>(node);
    if (!button) return;
    const auto set = [this, node, button, menuId](Object*) {
        notifications().remove(node, kHasOpened);
        button->SetMenuId(menuId, pUILayer);
    };
    // When it has to wait, the observer takes itself off at its first call, so the id is set once.
    scenes().IsBlockState() ? notifications().observe(node, kHasOpened, set) : set(nullptr);
}

void Panel::wire(const std::string& id) {
    Node* const node = content_->getNodeByString(id);
    if (auto* const button = dynamic_cast<KovMovableSprite*>(node)) {
        button->setClickEvent(this, [this, id] { handle(id); });
    } else if (auto* const item = dynamic_cast<MenuItem*>(node)) {
        item->setCallback([this, id](MenuItem*) { handle(id); });
    } else {
        logMissing("button", id);
    }
}

void Panel::shouldClose() { handle(kOutside); }

void Panel::handle(const std::string& id) {
    // A handler may close the panel, and it lives in the panel's own map. This reference keeps
    // both alive until it returns.
    const Ref<Panel> held(this);
    const auto found = handlers_.find(id);
    if (found != handlers_.end() && found->second) found->second(*this);
}

Panel* openPanel(KovLayerIndex index, const Markup& markup, Panel::Handlers handlers, KovAnimationType animation) {
    Panel* const panel = Panel::create(index, markup, std::move(handlers));
    scenes().pushPopupLayer(panel, animation);
    return panel;
}
