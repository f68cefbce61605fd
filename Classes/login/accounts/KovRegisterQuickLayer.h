#pragma once
#include "Classes/login/accounts/KovAccountPopLayer.h"

class KovSNTextFieldTTFCursor;

// The account that the login server has made up, to be written down before it is used.
class KovRegisterQuickLayer : public KovAccountPopLayer {
public:
    static KovRegisterQuickLayer* create();
    bool init();

private:
    void onFinish();

    KovSNTextFieldTTFCursor* password_ = nullptr;
};
