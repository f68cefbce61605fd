/*
 * Turns one finger's touch into a click, a repeat, a long press or a drag of the list around the
 * button. onTouchBegan keeps the touch in touch_, and the later events of other touches are
 * ignored. onTouchMoved may pass it on to the list, which dragged_ then remembers. Ending and
 * cancelling both go through letGo, which clears that state. A handler may drop the last reference
 * to the button, so methods that go on after calling one hold a Ref to it.
 */
#include "Classes/ui/widgets/KovMovableSprite.h"

#include <cmath>

#include "Classes/ui/guide/GuideSteps.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/base/Scheduler.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

constexpr float kSlop = 12;  // design pixels that a finger may stray without dragging
constexpr float kShrunk = 0.9f;
constexpr float kRaised = 2, kPressed = -2;  // words, design pixels from the middle
constexpr int kNormalZ = -100, kSelectedZ = -99, kEffectZ = 1000;
constexpr const char* kRepeat = "repeat";

constexpr int kToCardsMenu = 1340005;  // how the tutorial knows the city's card building

KovMovableSprite* KovMovableSprite::create() { return make<KovMovableSprite>(); }

bool KovMovableSprite::init() {
    enableTouch(true);
    return Layer::init();
}

// --- looks ---

void KovMovableSprite::setImage(Node* normal, Node* selected, bool shrinkSelected) {
    setSelected(false);  // a picture that stays gets its own size back
    // Held before the old looks go, since either may be passed in again, even in the other's role.
    // Without a selected picture, or when shrinking, both looks are the same node.
    const Ref<Node> next(normal), pressed(selected && !shrinkSelected ? selected : normal);
    for (Node* old : {normal_.get(), selected_.get()}) removeChild(old);
    normal_ = next;
    selected_ = pressed;
    shrinks_ = shrinkSelected;
    if (normal_) {
        // Measured after the shrinking has been undone; a picture that stays would otherwise be
        // recorded at 0.9 of its size and be pressed down to 0.81.
        normalScale_ = {normal_->scaleX(), normal_->scaleY()};
        const Size size = normal_->contentSize();
        setContentSize({size.width * normalScale_.x, size.height * normalScale_.y});
    }
    for (Node* look : {normal_.get(), selected_.get()}) {
        // Also skips the second round when both looks are one node, which the first round has just
        // added.
        if (!look || look->parent() == this) continue;
        look->setAnchor(0, 0);
        look->setPosition(0, 0);
        addChild(look, look == normal_ ? kNormalZ : kSelectedZ);
    }
    setSelected(false);
}

void KovMovableSprite::setSelected(bool selected) {
    isSelected_ = selected;
    if (effect_) effect_->setVisible(selected);
    // A node that serves as both looks stays visible in either state.
    if (normal_) normal_->setVisible(!selected || selected_ == normal_);
    if (selected_ && selected_ != normal_) selected_->setVisible(selected);
    if (!shrinks_ || !normal_) return;
    // The picture is anchored at its corner, so it moves inwards to stay centred: on a button of
    // 200 by 100 the margin of 0.05 shifts it by 10 and 5.
    const float size = selected ? kShrunk : 1, margin = (1 - size) / 2;
    normal_->setScale(normalScale_.x * size, normalScale_.y * size);
    normal_->setPosition(contentSize().width * margin, contentSize().height * margin);
}

void KovMovableSprite::setSelectEffect(Node* effect, bool inFront) {
    // Keeps the effect alive through removeChild when the same one is given again.
    const Ref<Node> next(effect);
    removeChild(effect_);
    effect_ = next;
    if (!effect_) return;
    effect_->setAnchor(0.5f, 0.5f);
    effect_->setPosition(contentSize().width / 2, contentSize().height / 2);
    effect_->setVisible(isSelected_);
    addChild(effect_, inFront ? kEffectZ : -kEffectZ);
}

// --- handlers ---

void KovMovableSprite::setClickEvent(Object* target, Handler clicked) { clicked_ = {target, std::move(clicked)}; }

void KovMovableSprite::setRepeatEvent(Object* target, Handler repeated, float delay, float interval) {
    repeated_ = {target, std::move(repeated)};
    repeatDelay_ = delay;
    repeatInterval_ = interval;
}

void KovMovableSprite::setLongPressEvent(Object* target, Handler beginCallback, Handler endCallback) {
    pressBegan_ = {target, std::move(beginCallback)};
    pressEnded_ = {target, std::move(endCallback)};
}

void KovMovableSprite::call(Event event) {
    // Holds the target until the handler returns, even if the handler lets go of it. A target that
    // is already gone means no call.
    const Ref<Object> target(event.target.get());
    if (target && event.handler) event.handler();
}

void KovMovableSprite::click() {
    // The guide step may let go of the button, and clicked_ is read after it.
    const Ref<KovMovableSprite> held(this);
    OptGuideStep();
    call(clicked_);
}

// --- the tutorial ---

bool KovMovableSprite::isFoldedAway() const { return KovGuideManager::isFoldedAway(getnMenuId()); }

bool KovMovableSprite::leadsToCards(int stepId) const {
    return getnMenuId() == kToCardsMenu && stepId == GuideStep::firstCard;
}

// --- the finger ---

Layer* KovMovableSprite::list() const {
    // A list that was set by hand comes before the nearest scroll view among the parents.
    if (scrollLayer_) return scrollLayer_.get();
    for (Node* node = parent(); node; node = node->parent()) {
        if (auto* const view = dynamic_cast<ScrollView*>(node)) return view;
    }
    return nullptr;
}

// A button that is scrolled out of its list can't be seen there.
bool KovMovableSprite::isHit(const Touch& touch) const {
    if (!isShown() || !containsWorldPoint(touch.location())) return false;
    const Layer* const around = list();
    if (!around) return true;
    // An unset size stands for the list's own; a window without width or height hides nothing.
    const Size window = scrollViewSize_ == Size{} ? around->contentSize() : scrollViewSize_;
    return window.width == 0 || window.height == 0 ||
           Rect{0, 0, window.width, window.height}.contains(around->convertToNodeSpace(touch.location()));
}

bool KovMovableSprite::onTouchBegan(Touch& touch) {
    // A button that only knows its scroll layer takes touches too, so that a drag on it can move
    // that list.
    const bool hasHandler = clicked_ || repeated_ || pressBegan_ || pressEnded_ || scrollLayer_;
    if (touch_ || isSelected_ || !hasHandler || !isHit(touch)) return false;
    touch_ = &touch;
    hasRepeated_ = false;
    isLongPressed_ = pressBegan_ || pressEnded_;
    // With a repeat handler this stays true until the first repeat, so a short tap still clicks.
    mayClick_ = !isLongPressed_;
    setSelected(true);
    if (isLongPressed_) {
        call(pressBegan_);
    } else if (repeated_) {
        scheduler().every(this, kRepeat, repeatInterval_, repeatDelay_, [this](float) {
            hasRepeated_ = true;
            mayClick_ = false;
            call(repeated_);
        });
    }
    return true;
}

void KovMovableSprite::onTouchMoved(Touch& touch) {
    // Once a repeat has fired, straying no longer starts a drag, and the repeating goes on until
    // the finger lifts.
    if (touch_ != &touch || hasRepeated_) return;
    if (dragged_) return dragged_->onTouchMoved(touch);
    const Point way = touch.location() - touch.start();
    const float slop = scaled(kSlop);
    if (std::abs(way.x) < slop && std::abs(way.y) < slop) return;

    const Ref<KovMovableSprite> held(this);
    scheduler().cancel(this, kRepeat);
    endLongPress();
    const Ref<Layer> around(list());
    // The long press handler may have ended this touch, so it is checked again. Without a list the
    // touch stays with the button, which can still click if the finger lifts on it.
    if (touch_ != &touch || !around) return;
    mayClick_ = false;
    setSelected(false);
    // If the list refuses, dragged_ stays empty and the next move beyond the slop offers it the
    // touch again.
    if (around->onTouchBegan(touch)) dragged_ = around;
}

void KovMovableSprite::onTouchEnded(Touch& touch) {
    if (touch_ != &touch) return;
    const Ref<KovMovableSprite> held(this);
    // Decided before the touch is let go, acted on after it: when the click handler runs, the
    // button is released and can take a new touch.
    const bool clicks = mayClick_ && clicked_ && isHit(touch);
    if (const Ref<Layer> list = dragged_.get()) list->onTouchEnded(touch);
    letGo();
    if (clicks) click();
}

// The finger was taken away, or the button left the screen beneath it: whatever runs ends, but nothing clicks.
void KovMovableSprite::onTouchCancelled(Touch& touch) {
    if (touch_ != &touch) return;
    const Ref<KovMovableSprite> held(this);
    if (const Ref<Layer> list = dragged_.get()) list->onTouchCancelled(touch);
    letGo();
}

void KovMovableSprite::letGo() {
    touch_ = nullptr;
    dragged_ = nullptr;
    scheduler().cancel(this, kRepeat);
    setSelected(false);
    // Comes last, so that the handler finds the touch cleared and a look that it sets is not
    // undone here.
    endLongPress();
}

void KovMovableSprite::endLongPress() {
    // The flag falls before the call, so a drag that has ended the press doesn't report it again
    // when the finger lifts.
    if (std::exchange(isLongPressed_, false)) call(pressEnded_);
}

// --- the usual one ---

static Sprite* look(const std::string& name, const std::string& words, const Lettering& lettering, float above) {
    Sprite* const picture = createPicture(name);
    if (!words.empty()) placeLabel(picture, words, lettering, middle({0, above}));
    return picture;
}

KovMovableSprite* placeButton(Node* parent, const std::string& picture, const Spot& spot, const std::string& words,
                              const Lettering& lettering, KovMovableSprite::Handler clicked, bool isGrey) {
    // "Public_Btn_Huang_N.png" leads to "Public_Btn_Huang_S.png"; with no such ending there is no
    // pressed picture, and the button shrinks instead.
    const size_t end = picture.rfind("_N.png");
    Sprite* const pressed =
        end == std::string::npos ? nullptr : look(picture.substr(0, end) + "_S.png", words, lettering, kPressed);
    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(look(picture, words, lettering, kRaised), pressed, !pressed);
    // Has to follow setImage, as it reaches only the pictures that the button already has.
    setGrey(*button, isGrey);
    button->setClickEvent(parent, std::move(clicked));
    place(parent, button, spot);
    return button;
}

KovMovableSprite* placeButton(Node* parent, const std::string& picture, const Spot& spot,
                              KovMovableSprite::Handler clicked) {
    return placeButton(parent, picture, spot, "", {}, std::move(clicked));
}
