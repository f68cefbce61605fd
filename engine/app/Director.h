#pragma once
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;
class Renderer;

// Runs the one scene, frame by frame. A frame is `step`: input, callbacks before actions, actions, callbacks after
// them, interval timers, drawing, release of the frame's objects. Whoever has no real time to follow (tests, fast
// scripts) calls it with any length.
class Director {
public:
    // The surface: its size in pixels is fixed for the run, and a point is a pixel.
    bool hasView() const { return hasView_; }
    void openView(const std::string& title);  // asks the application layer to show the game under this name
    Size frameSize() const { return frameSize_; }
    Size visibleSize() const { return frameSize_; }
    void setFrameSize(Size size) { frameSize_ = size; }  // the application layer, before the game is launched

    // Points = picture pixels / content scale.
    float contentScale() const { return contentScale_; }
    void setContentScale(float scale) { contentScale_ = scale; }
    Size getgSceneSize() const { return sceneSize_; }  // the 1136x640 game area in points
    void setgSceneSize(Size size) { sceneSize_ = size; }

    void run(Node* scene);  // in place of the one before
    Node* scene() const { return scene_; }

    void setAnimationInterval(double seconds) { interval_ = seconds; }
    double animationInterval() const { return interval_; }

    bool step(float seconds);  // answers whether it has drawn a new picture

    // While something covers the scene, or the game is stopped, nobody sees how many frames there are: it may get
    // further ones, undrawn and without time passing. The next scene begins uncovered.
    void setCovered(bool covered) { covered_ = covered; }
    bool isCovered() const { return covered_ || stopped_; }
    void stepCovered();

    // Paused: timers and actions stand still (those before the actions too), drawing and touches go on.
    void pause();
    void resume();
    bool isPaused() const;
    // Stopped: no time passes and nothing is drawn, but what others send or have ready is still taken.
    void stopAnimation();
    void startAnimation();
    bool isStopped() const { return stopped_; }

    // Draws in each step that has changed something, where set; without one the game runs all the same, and every size
    // is right.
    void setRenderer(Renderer* renderer);
    bool isDrawing() const { return renderer_ != nullptr; }
    void redraw();  // in the next step, changed or not: what was drawn is lost

    // Ends the scene and everything that waits for time, touches or names. For the end of the process and for tests.
    void shutDown();

private:
    void runFrame(float seconds);
    bool draw();

    Ref<Node> scene_;
    Renderer* renderer_ = nullptr;
    Size frameSize_{1136, 640}, sceneSize_{1136, 640};
    float contentScale_ = 1;
    double interval_ = 1.0 / 60;
    bool hasView_ = false, stopped_ = false, covered_ = false;
};

Director& director();

}  // namespace engine
