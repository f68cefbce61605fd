#pragma once
#include "Classes/bag/KovPackLayer.h"

// The bag with nothing but fragments in it, by what is made of them.
class KovComposeLayer : public KovPackLayer {
public:
    static KovComposeLayer* create();
    bool init();
};
