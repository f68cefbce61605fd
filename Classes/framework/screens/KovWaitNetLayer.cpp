/*
 * Builds a touch-taking layer as large as the screen, with an endlessly turning spinner in its
 * middle.
 */
#include "Classes/framework/screens/KovWaitNetLayer.h"

#include "Classes/framework/loading/KovAnimationManager.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"

using namespace engine;

constexpr const char* kSpinner = "Public_JuHua";
constexpr float kSpinnerDelay = 0.08f;

KovWaitNetLayer* KovWaitNetLayer::create() { return make<KovWaitNetLayer>(); }

bool KovWaitNetLayer::init() {
    Layer::init(director().visibleSize());
    enableTouch(true);
    KovAnimationManager& animations = *KovAnimationManager::sharedInstance();
    // Without the sprite the layer still covers the screen and counts as ready, so touches stay
    // blocked though nothing turns.
    if (Sprite* spinner = animations.spriteWithAnimationName(kSpinner)) {
        spinner->setPosition(contentSize().width / 2, contentSize().height / 2);
        spinner->run(forever(animate(animations.animationWithName(kSpinner, kSpinnerDelay))));
        addChild(spinner);
    }
    return true;
}
