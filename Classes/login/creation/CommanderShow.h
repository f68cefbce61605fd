#pragma once
#include "engine/nodes/Node.h"

class CmadBaseCommander;

// A lit pedestal on which a commander goes through all forms without end: into armour, into the sky, and back. Its
// position is where the figure stands.
class CommanderShow : public engine::Node {
public:
    static CommanderShow* create();
    bool init();

    void begin(int templateId);

private:
    void onEndSkeletonAnimation();
    void showForm();

    const CmadBaseCommander* form_ = nullptr;
    bool changesArmour_ = true;  // next; else between ground and sky
    engine::Ref<engine::Node> figure_;
};
