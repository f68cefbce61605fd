#pragma once
#include <string>

#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/boxes/PanelButton.h"

// What the error box and the select box have in common: a message over a row of `panelButton`s. Yet to be opened.
Panel* createBox(KovLayerIndex index, const std::string& message, const Markup& buttons, Panel::Handlers handlers);
