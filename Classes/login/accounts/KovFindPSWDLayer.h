#pragma once
#include "Classes/login/accounts/KovAccountPopLayer.h"

// A form for who has forgotten the password. It sends nothing.
class KovFindPSWDLayer : public KovAccountPopLayer {
public:
    static KovFindPSWDLayer* create();
    bool init();
};
