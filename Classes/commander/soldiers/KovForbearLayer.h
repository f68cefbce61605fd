#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

// Which arms beat which: their cycle, each rule in words, and the way into a battle that teaches them.
class KovForbearLayer : public FramedPopup {
public:
    static KovForbearLayer* create();
    bool init();

    static void reopen();  // after that battle

private:
    void initContent();
    static void onCourseBtnClick();
};
