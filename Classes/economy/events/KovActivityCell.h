#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovActivity;

// A row of the list of events: icon, name, when it begins or ends, and a red dot. The whole row is its button.
class KovActivityCell : public KovMovableSprite {
public:
    static KovActivityCell* create();
    bool init() override;

    void setData(const KovActivity& event);

private:
    void showTime(const KovActivity& event);

    engine::Node *icon_ = nullptr, *inside_ = nullptr;
    engine::Label *title_ = nullptr, *time_ = nullptr;
};
