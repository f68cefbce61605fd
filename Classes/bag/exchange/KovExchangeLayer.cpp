/*
 * Handles the popup in which a piece of equipment is put on or, if it is missing, traced through a
 * chain of items. The main panel is always there; path_ holds the links beside it, each a panel
 * with an icon, and only the last panel is visible. showProp adds a link, cutPath takes links off
 * the end, and closeChain drops the last one. Each ends in updateUI or calls it before animating,
 * so the slides start from a layout that already matches path_.
 */
#include "Classes/bag/exchange/KovExchangeLayer.h"

#include "Classes/bag/exchange/KovExchangeMain.h"
#include "Classes/bag/exchange/KovExchangeSubLayer.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/TouchBlock.h"
#include "Classes/ui/KovRootUILayer.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

// The panels' middles.
constexpr Point kMainAlone = KovExchangeMain::kAlone, kMainAside{242, kMainAlone.y}, kLinkAt{732, kMainAlone.y};
constexpr float kSlideTime = 0.4f, kFoldTime = 0.25f, kFolded = 0.2f;
constexpr int kBehindMain = -1;

constexpr Point kFirstIcon{1010, 450}, kIconStep{0, -130}, kArrowOnIcon{45, 110};
constexpr Point kReturnFromCorner{80, -36};
constexpr int kEquipMenu = 1340047;

KovExchangeLayer* KovExchangeLayer::create(KovEquip& slot, KovArms& soldier) {
    return make<KovExchangeLayer>(slot, soldier);
}

bool KovExchangeLayer::init(KovEquip& slot, KovArms& soldier) {
    // Made before the rest, so that init can give up when there is no panel, with nothing else set
    // up yet.
    main_ = KovExchangeMain::create(slot, soldier, [this] { close(); });
    if (!main_) return false;
    KovBasePopupLayer::init(KovLayerIndex::exchange);
    pUILayer = KovRootUILayer::drawPanel();
    place(pUILayer, main_, {kMainAlone});
    addReturnButton();
    updateUI();
    notifications().observe(this, "MSG_PROP_Exchange_EquipButton", [this](Object* sender) { onEquipButton(sender); });
    return true;
}

// In the screen's corner, where it covers the dimmed one of the view below.
void KovExchangeLayer::addReturnButton() {
    Node* const button = placeButton(pUILayer, "Public_Btn_FanHui_N.png", {}, [this] { close(); });
    // The corner is given in screen coordinates and converted to the layer's own; the offset then
    // leads right and down from it.
    button->setPosition(pUILayer->convertToNodeSpace({0, director().visibleSize().height}) + scaled(kReturnFromCorner));
}

void KovExchangeLayer::updateUI() {
    // The slide in closeChain lasts 0.4 seconds but its block only 0.25, so a move may still be
    // running here. It would carry the panel away from the place set next.
    main_->stopAllActions();
    main_->setPosition(scaled(path_.empty() ? kMainAlone : kMainAside));
    // The rectangles come from the final places, since callers start their slides only after this.
    clearUIRect();
    addUIRect(main_->boundingBox());
    for (const Link& link : path_) {
        link.panel->setVisible(&link == &path_.back());
        addUIRect(link.panel->boundingBox());
        addUIRect(link.icon->boundingBox());
    }
    if (path_.empty()) main_->button().SetMenuId(kEquipMenu, main_);
}

// --- the piece itself ---

void KovExchangeLayer::onEquipButton(Object* sender) {
    // The message reaches every observer, so only that of the popup's own panel counts.
    if (sender != main_) return;
    if (main_->state() == KovExchangeMain::State::missing) {
        play(UiSound::ok);
        // With the chain already open, a further press gives the sound and nothing else.
        if (path_.empty()) openChain();
    } else {
        // Observed before the request goes out, so that no answer can be missed, and only until it
        // comes: onEquipSuccess removes the observer whatever the result.
        notifications().observe(this, "MSG_SLOR_EquipPutOn", [this](Object* result) { onEquipSuccess(result); });
        main_->putOn();
    }
}

void KovExchangeLayer::onEquipSuccess(Object* result) {
    notifications().remove(this, "MSG_SLOR_EquipPutOn");
    if (static_cast<Value*>(result)->flag()) close();
}

// --- the chain ---

void KovExchangeLayer::showProp(const KovProp& item, const KovProp* parent) {
    // The index that the new link will have, so it must be read before push_back. The icon's
    // handler keeps it.
    const size_t level = path_.size();
    Node* const panel = KovExchangeSubLayer::create(*this, item, parent);
    place(pUILayer, panel, {kLinkAt, {0.5f, 0.5f}, kBehindMain});

    KovIcon* const icon = createItemIcon(&item);
    icon->setClickEvent(this, [this, level] { onSwitchButton(level); });
    place(pUILayer, icon, {kFirstIcon + kIconStep * static_cast<float>(level), {0, 0}});
    if (level > 0) placePicture(icon, "Public_V2_Func_JianTou_Da_DanGe.png", {kArrowOnIcon})->setRotation(90);

    path_.push_back({panel, icon});
    updateUI();
}

// cutPath could remove the last link too, but the main panel must then slide back to the middle,
// which closeChain sees to.
void KovExchangeLayer::popProp() {
    if (path_.size() > 1) return cutPath(path_.size() - 1);
    if (!path_.empty()) closeChain();
}

// Keeps the pressed link and drops those after it: with four links, a press on level 1 calls
// cutPath(2) and leaves levels 0 and 1.
void KovExchangeLayer::onSwitchButton(size_t level) {
    play(UiSound::ok);
    cutPath(level + 1);
}

void KovExchangeLayer::cutPath(size_t links) {
    for (; path_.size() > links; path_.pop_back()) {
        path_.back().panel->removeFromParent();
        path_.back().icon->removeFromParent();
    }
    updateUI();
}

// From there to where it has been put.
static void slideIn(Node* panel, Point from) {
    // The target is read from the present position, so this must come before the panel is moved to
    // its start. That position is already scaled, whereas "from" is in design units.
    panel->run(easeExponentialOut(moveTo(kSlideTime, panel->position())));
    panel->setPosition(scaled(from));
}

void KovExchangeLayer::blockWhileSliding(float seconds, std::function<void()> then) {
    TouchBlock* const block = TouchBlock::create();
    pUILayer->addChild(block);
    // "then" runs before the block removes itself, so the change is complete when touches are let
    // through again.
    block->run(sequence({delay(seconds), call(std::move(then)), removeSelf()}));
}

void KovExchangeLayer::openChain() {
    showProp(main_->item(), nullptr);
    // The handler that shows the icon runs later, so it holds a reference of its own and does not
    // rely on path_. Until then the icon stays hidden, as its place is reached only by the slide.
    const Ref<Node> icon(path_.front().icon);
    icon->setVisible(false);
    slideIn(main_, kMainAlone);
    slideIn(path_.front().panel, kMainAlone);
    blockWhileSliding(kSlideTime, [icon] { icon->setVisible(true); });
}

void KovExchangeLayer::closeChain() {
    // The panel has to outlive its link: path_ is emptied first so that updateUI puts the main
    // panel back in the middle, while this reference keeps the old one for its folding.
    const Ref<Node> panel(path_.front().panel);
    path_.front().icon->removeFromParent();
    path_.clear();
    updateUI();
    slideIn(main_, kMainAside);
    panel->run(together(
        {easeExponentialOut(moveTo(kFoldTime, scaled(kMainAlone))), easeExponentialOut(scaleTo(kFoldTime, kFolded))}));
    // The panel is taken away only after the 0.25 seconds in which it moves and shrinks.
    blockWhileSliding(kFoldTime, [panel] { panel->removeFromParent(); });
}
