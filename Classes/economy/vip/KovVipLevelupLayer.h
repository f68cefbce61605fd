#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

// The news of a VIP level, with what it gives. It opens over whatever shows; a trader who has come with the level
// is announced once it has closed.
class KovVipLevelupLayer : public FramedPopup {
public:
    static void show(int level);
    bool init(int level);

    void shouldClose() override;

private:
    void onReturnButton();
};
