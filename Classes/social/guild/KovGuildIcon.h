#pragma once
#include <string>
#include <vector>

#include "engine/nodes/Sprite.h"

// A guild's emblem: four pictures over each other, whose numbers its text holds, such as "1|4|12|3".
class KovGuildIcon : public engine::Sprite {
public:
    static KovGuildIcon* create(const std::string& iconInfo);
    bool init(const std::string& iconInfo);

    void setIconInfo(const std::string& iconInfo);  // a number that there is no picture for keeps the old one
    const std::string& getsIconInfo() const { return sIconInfo; }

    static std::vector<int> numbersIn(std::string iconInfo);  // by layer

private:
    std::string sIconInfo;
};
