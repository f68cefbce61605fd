#pragma once
#include <functional>
#include <string>
#include <vector>

#include "Classes/ui/widgets/KovMovableSprite.h"

// How the buttons of a row of tabs look and sound.
struct TabLook {
    struct Face {
        const char* picture;
        Lettering lettering;
        engine::Point words{};       // from the picture's middle
        const char* mark = nullptr;  // a second picture on the first
    };
    Face shut, open;
    int sound;
};
// Keys at the foot of a view, and flaps on top of a page.
inline constexpr TabLook kKeyTabs{{"Public_V2_Btn_YeQian_N.png", {30, {255, 255, 255}}, {0, 2}},
                                  {"Public_V2_Btn_YeQian_S.png", {30, {24, 0, 0}}},
                                  136200042};
inline constexpr TabLook kFlapTabs{{"Public_V2_Btn_YeQian_LanSe_N.png", {26}, {0, -8}},
                                   {"Public_V2_Btn_YeQian_LanSe_S.png", {26, {255, 255, 255}}, {0, 0}},
                                   136200008};

// Buttons of which one is open, and takes no tap. The first stands with its lower left corner on the node's place.
class Tabs : public engine::Node {
public:
    using Opened = std::function<void(int tab)>;

    // `step` leads from one button to the next, in design pixels. None is open yet.
    static Tabs* create(const TabLook& look, const std::vector<std::string>& titles, engine::Point step, Opened opened);
    bool init(const TabLook& look, const std::vector<std::string>& titles, engine::Point step, Opened opened);

    // Asked before a tap does anything; it may say why not.
    void setGate(std::function<bool(int tab)> mayOpen) { mayOpen_ = std::move(mayOpen); }
    void open(int tab);  // as a tap does, but without a sound; the open one is opened anew
    int current() const { return current_; }
    KovMovableSprite& button(int tab) const { return *buttons_.at(static_cast<size_t>(tab)); }

private:
    std::vector<KovMovableSprite*> buttons_;
    Opened opened_;
    std::function<bool(int)> mayOpen_;
    int current_ = -1;
};
