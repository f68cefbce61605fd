#pragma once
#include "Classes/login/accounts/KovAccountPopLayer.h"

// A form that ties the account to a phone. It sends nothing.
class KovAccountBindLayer : public KovAccountPopLayer {
public:
    static KovAccountBindLayer* create();
    bool init();
};
