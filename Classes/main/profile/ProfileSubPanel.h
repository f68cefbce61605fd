#pragma once
#include "Classes/ui/boxes/Panel.h"

// A popup that opens over the profile: `content` on a frame of this size, in design pixels. It closes by the button on
// its corner and by a tap beside it.
Panel* openProfileSubPanel(KovLayerIndex index, engine::Size size, const Markup& content,
                           Panel::Handlers handlers = {});
