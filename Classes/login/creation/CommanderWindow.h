#pragma once
#include <string>

#include "Classes/ui/widgets/KovMovableSprite.h"

namespace engine {
class Skeleton;
}

// One of the commanders that a new player chooses from, as a button: a figure that waits in the shade behind a door,
// and cheers once it is chosen.
class CommanderWindow : public KovMovableSprite {
public:
    static CommanderWindow* create(const std::string& figure, bool looksLeft);
    bool init(const std::string& figure, bool looksLeft);

    void showChosen(bool isChosen);
    void brush();  // a gleam that crosses it once

private:
    using KovMovableSprite::init;

    engine::Ref<engine::Node> inside_, shade_, door_;
    engine::Ref<engine::Skeleton> figure_;  // null when its files are missing
};
