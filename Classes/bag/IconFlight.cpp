/*
 * Animates icons flying into a target. The copies are children of a touch block on the stage, so
 * removing that one node clears both the copies and the block. Each copy runs its own hop and
 * dive, while a timer on the block starts the shine at the moment they arrive.
 */
#include "Classes/bag/IconFlight.h"

#include "Classes/framework/screens/TouchBlock.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kHopTime = 0.1f, kDiveTime = kIconFlightTime - kHopTime, kShrinkTime = 0.1f, kShineFrame = 0.1f;
constexpr float kSwollen = 1.2f, kShrunk = 0.4f;
constexpr float kHop = 0.8f;  // of its own height
constexpr int kOverStage = 200, kBehindIcon = -200;

static Point middleOf(const Node& icon, const Node& stage) {
    const Size size = icon.contentSize();
    // Goes through world space because the icons may have different parents; the result is in the
    // stage's coordinates, where the copies move.
    return stage.convertToNodeSpace(icon.convertToWorldSpace({size.width / 2, size.height / 2}));
}

static Node* createFlyer(const KovIcon& source, Point from, Point to) {
    KovIcon* const copy = createItemIcon(source.getpProp(), source.scaleX() * kSwollen);
    copy->setAnchor(0.5f, 0.5f);
    copy->setPosition(from);
    // Timed to end together with the dive: the dive takes 0.35 - 0.1 = 0.25 s, so the shrinking
    // waits 0.15 s and then takes 0.1 s.
    const ActionRef shrink = sequence({delay(kDiveTime - kShrinkTime), scaleTo(kShrinkTime, kShrunk)});
    copy->run(sequence({moveBy(kHopTime, {0, copy->contentSize().height * kHop}),
                        together({easeExponentialIn(moveTo(kDiveTime, to)), shrink}), removeSelf()}));
    return copy;
}

static void addShine(Node* target, std::function<void()> then) {
    place(target, createOnce("Icon_Exchange", kShineFrame, std::move(then)), middle({}, kBehindIcon));
}

void flyIcons(Node* stage, const std::vector<KovIcon*>& sources, KovIcon* target, std::function<void()> then) {
    TouchBlock* const flight = TouchBlock::create();
    stage->addChild(flight, kOverStage);
    for (const KovIcon* source : sources)
        flight->addChild(createFlyer(*source, middleOf(*source, *stage), middleOf(*target, *stage)));

    // Runs when the shine is over. The block goes first, so that `then` finds the stage free for
    // touches.
    const auto land = [flight, then = std::move(then)] {
        flight->removeFromParent();
        if (then) then();
    };
    flight->run(sequence({delay(kIconFlightTime), call([target, land] { addShine(target, land); })}));
}
