#pragma once
#include "Classes/login/accounts/KovAccountPopLayer.h"

// Tells who has forgotten an account's name whom to ask.
class KovFindAccountLayer : public KovAccountPopLayer {
public:
    static KovFindAccountLayer* create();
    bool init();
};
