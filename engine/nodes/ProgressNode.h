#pragma once
#include "engine/nodes/Sprite.h"

namespace engine {

// A picture of which a percentage is shown: from the left, or as a clock's hand sweeps it.
class ProgressNode : public Node {
public:
    enum class Kind { fromLeft, radial, radialReversed };

    static ProgressNode* create(Sprite* picture, Kind kind);
    bool init(Sprite* picture, Kind kind);

    float percentage() const { return percentage_; }
    void setPercentage(float percentage);  // clamped to 0 to 100

protected:
    ~ProgressNode() override = default;

    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    Ref<Sprite> picture_;
    Kind kind_ = Kind::fromLeft;
    float percentage_ = 0;
};

}  // namespace engine
