#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/nodes/Layer.h"
#include "engine/nodes/Sprite.h"
#include "engine/text/Label.h"

struct KovResResult;

// Two doors that close over the screen while something loads, with a bar and a tip between them. While they are shut,
// the next load starts at once. All touches end here until they are open again.
class KovLoadingLayer : public engine::ColorLayer {
public:
    struct Load {
        std::vector<std::string> vFileList;
        std::vector<std::function<void()>> vStepList;
        engine::Weak<engine::Object> pTarget;  // who is called back, while it lives
        std::function<void()> callback;
        bool bFinishWhenDone = false, bShowProgress = false;
    };

    static KovLoadingLayer* create();
    bool init();

    void start(Load load);  // in place of one that still runs
    void finish();          // opens the doors; while they close, once their load is done
    void cancel();          // opens them now: nothing more of the load runs, nobody is called

private:
    // A door and the ornament that locks it.
    struct Wing {
        engine::Ref<engine::Sprite> door, ornament;
        engine::Point doorOpen, doorShut, ornamentOpen, ornamentShut;
        float inwards;  // 1 or -1
    };
    enum class Doors { open, closing, shut, opening };

    Wing createWing(bool left);
    void createBar();
    void showBar(bool visible);
    void setProgress(float ratio);

    void stopMoving();
    void showAnimation();
    void showLight();
    void showSpark();
    void onDoorsShut();
    void hideAnimation();
    void hideAnimationEnd();
    float playOnce(const char* name, float frameSeconds, float fadeSeconds);  // answers how long that takes

    void doLoad();
    void onLoadCallback(const KovResResult& result);

    Load load_;
    Doors doors_ = Doors::open;
    std::vector<Wing> wings_;
    engine::Ref<engine::Node> pTextSprite, pProgressBg, pProgressMiddle, pProgressRight;
    engine::Ref<engine::Label> pTipLabel;
};
