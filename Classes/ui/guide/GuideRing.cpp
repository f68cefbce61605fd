#include "Classes/ui/guide/GuideRing.h"

#include <algorithm>

#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Scheduler.h"
#include "engine/text/Label.h"

using namespace engine;

constexpr float kFrameSeconds = 0.1f;
// Design pixels: the line and as much again for its glow, and what the line leaves free beside a caption.
constexpr float kAround = 16, kCaptionGap = 4;

// What shows these is a disc; all else has corners.
constexpr const char* kRound[] = {"Public_V2_Btn_GuanBi_N.png", "Menu_Show_N.png", "Menu_Close_N.png"};

// Null where the button is more than one picture.
static const Sprite* pictureOf(const Node& button) {
    const auto* const touchButton = dynamic_cast<const KovMovableSprite*>(&button);
    const auto* const picture = touchButton ? dynamic_cast<const Sprite*>(touchButton->getNormalSprite()) : nullptr;
    return picture && picture->frame() ? picture : nullptr;
}

static bool isRound(const Node& button) {
    const Sprite* const picture = pictureOf(button);
    return picture && std::find(std::begin(kRound), std::end(kRound), picture->frame()->name()) != std::end(kRound);
}

static Rect joined(const Rect& a, const Rect& b) {
    const float left = std::min(a.x, b.x), bottom = std::min(a.y, b.y);
    return {left, bottom, std::max(a.x + a.width, b.x + b.width) - left,
            std::max(a.y + a.height, b.y + b.height) - bottom};
}

static Transform movedTo(Point at) { return {1, 0, 0, 1, at.x, at.y}; }

// Such as a row of stars. What is wider shines round the button and isn't part of it.
static bool hangsFrom(const Rect& edge, const Rect& part) {
    return part.y < edge.y && part.y + part.height > edge.y && part.x >= edge.x &&
           part.x + part.width <= edge.x + edge.width;
}

// What is to be seen of the button, in its own space: the picture without its empty rim, and captions around it.
static Rect edgeOf(const Node& button) {
    const Size whole = button.contentSize();
    Rect edge{0, 0, whole.width, whole.height};
    const Sprite* const picture = pictureOf(button);
    if (picture) {
        const SpriteFrame& frame = *picture->frame();
        const float scale = director().contentScale();
        const Size seen = Size{frame.rect().width, frame.rect().height} / scale, full = frame.sourceSize() / scale;
        const Point corner = Point{full.width - seen.width, full.height - seen.height} / 2 + frame.offset() / scale;
        edge = (picture->toParent() * movedTo(corner)).around(seen);
    }
    for (const Ref<Node>& child : button.children()) {
        if (!child->isVisible() || child.get() == picture) continue;
        const Rect part = child->boundingBox();
        const float gap = scaled(kCaptionGap);
        if (dynamic_cast<const Label*>(child.get())) {
            edge = joined(edge, {part.x - gap, part.y, part.width + 2 * gap, part.height});
        } else if (hangsFrom(edge, part)) {
            edge = joined(edge, part);
        }
    }
    return edge;
}

GuideRing* GuideRing::create(Node& button) { return make<GuideRing>(button); }

bool GuideRing::init(Node& button) {
    button_ = &button;
    const char* const name = isRound(button) ? "Guide_EffectRound" : "Guide_Effect";
    pulse_ = KovAnimationManager::sharedInstance()->animationWithName(name, kFrameSeconds);
    if (!pulse_) return NineSlice::init();
    SpriteFrame* const first = pulse_->frames().front();
    const Size size = first->sourceSize();
    return NineSlice::init(first, {size.width / 2 - 1, size.height / 2 - 1, 2, 2});
}

void GuideRing::onEnter() {
    NineSlice::onEnter();
    run(forever(animate(pulse_)));
    follow();
    scheduler().everyFrame(this, "follow", [this](float) { follow(); });
}

void GuideRing::follow() {
    if (!button_) return;
    const Rect own = edgeOf(*button_.get());
    const Transform toParent = parent()->toWorld().inverse() * button_->toWorld();
    const Rect edge = (toParent * movedTo({own.x, own.y})).around({own.width, own.height});
    setContentSize({edge.width + 2 * scaled(kAround), edge.height + 2 * scaled(kAround)});
    setPosition(edge.x + edge.width / 2, edge.y + edge.height / 2);
}
