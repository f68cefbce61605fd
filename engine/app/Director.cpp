/*
 * Drives the frame and changes scenes, leaving the work to the scheduler, action runner, input,
 * audio and renderer. step and stepCovered share runFrame, whose order decides what sees what:
 * posted calls and input come first, so what they change is known to the callbacks, actions and
 * timers of the same frame. Objects kept for the frame are released last, after drawing. The pause
 * flag lives in the scheduler, the stopped flag here.
 */
#include "engine/app/Director.h"

#include "engine/actions/ActionRunner.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/Renderer.h"
#include "engine/files/UserDefaults.h"
#include "engine/input/Input.h"
#include "engine/nodes/Node.h"

namespace engine {

void Director::openView(const std::string& title) {
    hasView_ = true;
    platform().setTitle(title);
}

void Director::run(Node* scene) {
    // Held from the start, since ending the old scene could drop the last other reference to the
    // new one.
    const Ref<Node> next(scene);
    if (scene_) {
        // The change may be asked for by a callback of the old scene itself, which must then
        // survive until the frame is over.
        keepForFrame(scene_.get());
        if (scene_->isOnStage()) scene_->exit();
        scene_->endWork();
    }
    // Set before enter, so that code run on entering already finds the new scene through scene().
    scene_ = next;
    covered_ = false;
    redraw();
    if (scene_) scene_->enter();
}

bool Director::step(float seconds) {
    wallClock().advance(seconds);  // the world's time, which no pause holds up
    if (stopped_) return false;
    runFrame(seconds);
    const bool isNew = draw();
    releaseFrameObjects();
    return isNew;
}

void Director::stepCovered() {
    // With a length of 0, calls, input and callbacks are served while timed actions stay where
    // they are.
    runFrame(0);
    releaseFrameObjects();
}

void Director::runFrame(float seconds) {
    scheduler().beginFrame();
    actions().beginFrame();

    runPostedCalls();
    input().dispatch();
    scheduler().runFrameCallbacks(Scheduler::Phase::beforeActions, seconds);
    actions().step(seconds);
    scheduler().runFrameCallbacks(Scheduler::Phase::afterActions, seconds);
    scheduler().runIntervals(seconds);
    audio().update(seconds);
}

bool Director::draw() {
    // An unchanged scene is not drawn again, and step then answers false.
    if (!renderer_ || !scene_ || !Node::changed_) return false;
    renderer_->draw(*scene_);
    return true;
}

void Director::redraw() { Node::changed_ = true; }

void Director::setRenderer(Renderer* renderer) {
    renderer_ = renderer;
    redraw();
}

void Director::pause() { scheduler().setPaused(true); }
void Director::resume() { scheduler().setPaused(false); }
bool Director::isPaused() const { return scheduler().isPaused(); }

void Director::stopAnimation() {
    stopped_ = true;
    userDefaults().flush();  // the system may end the game before it comes back
}

void Director::startAnimation() {
    stopped_ = false;
    redraw();
}

void Director::shutDown() {
    // Goes first, so the scene can still use the services on its way out. It is only kept for the
    // frame then, and releaseFrameObjects below lets it go.
    run(nullptr);
    userDefaults().flush();
    notifications().clear();
    scheduler().clear();
    actions().clear();
    input().clear();
    dropPostedCalls();
    audio().shutDown();
    releaseFrameObjects();
    // Clears a pause left in the scheduler, so that a later run does not begin frozen.
    resume();
    stopped_ = false;
}

Director& director() {
    static auto& director = *new Director;  // never destroyed, for its scene needs others that would go first
    return director;
}

}  // namespace engine
