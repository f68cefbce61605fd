#pragma once
#include <functional>
#include <string>

#include "engine/widgets/Menu.h"

// A button that stays lit while its mode is on, whatever fingers do to it, with a sign that moves meanwhile: double
// speed, and the automatic battle. It lies around its origin.
class HudSwitch : public engine::Menu {
public:
    // `picture` is a file without its "_N.png". The sign has its place and its motion already.
    static HudSwitch* create(const std::string& picture, engine::Node* sign, std::function<void()> pressed);
    bool init(const std::string& picture, engine::Node* sign, std::function<void()> pressed);

    bool isOn() const { return sign_->isVisible(); }
    void setOn(bool isOn);

private:
    std::string picture_;
    engine::Ref<engine::MenuItem> item_;
    engine::Ref<engine::Node> sign_;
};
