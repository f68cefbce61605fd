#pragma once
#include "engine/nodes/Node.h"

namespace engine {

// Shows its children only inside a shape: its own rectangle, or a stencil node's. A stencil cuts by its outline,
// whatever its opacity, and may move, turn and grow; with an alpha threshold it cuts by its picture.
class ClipNode : public Node {
public:
    static ClipNode* create(Size size);
    static ClipNode* create(Node* stencil);
    bool init(Size size);
    bool init(Node* stencil);

    void setAlphaThreshold(float alpha);  // 0 to 1; negative: by outline

protected:
    ~ClipNode() override = default;

    void drawTree(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    Ref<Node> stencil_;
    float alphaThreshold_ = -1;
};

}  // namespace engine
