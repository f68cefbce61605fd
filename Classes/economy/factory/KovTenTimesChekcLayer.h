#pragma once
#include <functional>

#include "Classes/ui/boxes/FramedPopup.h"

// Asks before ten exchanges in the dollar factory: what they cost, and what they bring without luck.
class KovTenTimesChekcLayer : public FramedPopup {
public:
    // `agreed` runs once the popup has closed.
    static KovTenTimesChekcLayer* create(int gold, int dollars, std::function<void()> agreed);
    bool init(int gold, int dollars, std::function<void()> agreed);

    void shouldClose() override;

private:
    void addValue(const std::string& words, const char* icon, int value, float y);
    void onOkClick();

    std::function<void()> agreed_;
};
