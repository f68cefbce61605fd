#pragma once
#include "Classes/ui/guide/KovGuideMenuData.h"
#include "engine/widgets/Menu.h"

// A choice of a menu that the tutorial can point at.
class KovGuideMenuItem : public engine::MenuItem, public KovGuideMenuData {
public:
    KovGuideMenuItem() : KovGuideMenuData(static_cast<engine::Node&>(*this)) {}
    static KovGuideMenuItem* create(engine::Node* normal, engine::Node* selected, engine::Node* disabled,
                                    Callback callback = {});
    static KovGuideMenuItem* create(engine::Node* normal, engine::Node* selected, Callback callback);

    void activate() override;

    void showPressed(bool pressed) override;
    void click() override;  // also while it is disabled: a forced step has no other way on
    engine::Point hintPoint(const KovGuideStepData& step) const override;
};
