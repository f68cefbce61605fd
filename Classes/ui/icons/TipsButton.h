#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovRichLayer;

// A button that explains itself in a panel beside it. The next tap anywhere takes the panel away and does nothing else;
// it also goes when the button leaves the screen.
class TipsButton : public KovMovableSprite {
public:
    void showTips(bool show);  // whether a click opens the panel; it has no other handler then

    virtual KovRichLayer* getTipsLayer() const = 0;  // a new panel; null when there is nothing to say
    virtual bool onTipsShow();                       // answers whether one has opened
    void onTipsHide();

    void onExit() override;

private:
    engine::Weak<engine::Node> panel_;
};
