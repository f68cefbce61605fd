#pragma once
#include "Classes/login/accounts/KovAccountPopLayer.h"

class KovSNTextFieldTTFCursor;

// A form for a new password. It sends nothing.
class KovModifyPSWDLayer : public KovAccountPopLayer {
public:
    static KovModifyPSWDLayer* create();
    bool init();

private:
    void onFinish();

    KovSNTextFieldTTFCursor* old_ = nullptr;
};
