#pragma once
#include <functional>
#include <string>

#include "Classes/battle/DisplayModels.h"
#include "engine/nodes/Sprite.h"
#include "engine/skeleton/Skeleton.h"

class UnitTemplate;

// A unit's body with the health bar over it, on the field and in a close-up. Its origin is the model's anchor.
class UnitFigure : public engine::Node {
public:
    static UnitFigure* create(const UnitTemplate& kind, bool isOwn);
    bool init(const UnitTemplate& kind, bool isOwn);

    void wear(const UnitTemplate& kind);  // another body; the old one stays for a moment

    void play(const std::string& animation, bool loops);
    void flinch();  // over whatever plays
    void turnAround();
    void setSpeed(float speed);
    std::function<void()> onEnd;  // of what `play` didn't loop, unless another has taken its place

    // After a blow the red bar stays where the health was, and fades.
    void UpdateBloodRect(float health, bool isBlow);

    const KovBUModelData& model() const { return model_; }
    engine::Point feet() const { return {0, -model_.getsModelSize().height / 2}; }
    void liftBar(float height) { pBloodBG->setPosition(pBloodBG->position() + engine::Point{0, height}); }
    engine::Rect bar() const;  // without what is round it

private:
    void removeOldSkeleton();
    void onReduceBloodEnd();

    KovBUModelData model_;
    engine::Ref<engine::Skeleton> pSkeleton;  // null when its files are missing
    engine::Ref<engine::Sprite> pBloodBG, pRBloodBar, pGBloodBar;
    bool isOwn_ = true, isTurned_ = false, bReducingBlood = false;
    float speed_ = 1, health_ = 1;
};
