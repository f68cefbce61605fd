#pragma once
#include "engine/nodes/Layer.h"

class KeyboardLift;
class KovSNTextFieldTTFCursor;

// The page for an account with a name and a password of the player's own.
class KovRegisterManualLayer : public engine::Layer {
public:
    static KovRegisterManualLayer* create(KeyboardLift& lift);
    bool init(KeyboardLift& lift);

private:
    void onFinish();

    KovSNTextFieldTTFCursor *account_ = nullptr, *password_ = nullptr, *repeat_ = nullptr;
};
