#pragma once
#include <functional>
#include <string>
#include <vector>

#include "Classes/ui/Panel.h"
#include "Classes/ui/PanelButton.h"
#include "Classes/ui/Sounds.h"

// An answer that a message box offers. `chosen` runs once the box has begun to close, so it may open the next one.
struct BoxAnswer {
    std::string id;
    engine::Point at;
    const ButtonLook& look;
    std::string words;
    UiSound sound;
    std::function<void()> chosen;
};

// What the error box and the select box have in common.
Panel* openBox(KovLayerIndex index, const std::string& message, const std::vector<BoxAnswer>& answers,
               bool shrinks = true);
