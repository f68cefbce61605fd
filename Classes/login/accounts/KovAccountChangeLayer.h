#pragma once
#include <vector>

#include "Classes/login/KovLoginData.h"
#include "engine/nodes/Layer.h"

class KeyboardLift;
class KovSNTextFieldTTFCursor;

// The page to log in with another account: one that is typed, or one that this device remembers.
class KovAccountChangeLayer : public engine::Layer {
public:
    static KovAccountChangeLayer* create(KeyboardLift& lift);
    bool init(KeyboardLift& lift);

private:
    void placeCheckBox();
    void setRemember(bool remember);
    void onArrow();
    void onRow(size_t index);
    void onFinish();

    KovSNTextFieldTTFCursor *account_ = nullptr, *password_ = nullptr;
    engine::Ref<engine::Node> dropDown_, cross_;
    std::vector<KovLoginData> known_;  // as the list shows them
    bool remember_ = true;
};
