/*
 * Draws one row with a name and a remove button. The parts are made once in init; show can be
 * called again to give the row another name and another action, and until its first call the
 * button has none.
 */
#include "Classes/social/chat/KovBlackCell.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

using namespace engine;

constexpr Size kSize{418, 70};
constexpr Spot kName{{44, 35}, {0, 0.5f}}, kButton{{370, 35}, {0.5f, 0.5f}, 1};
constexpr float kNameWidth = 270;
constexpr Lettering kLetters{24, {187, 243, 255}};

KovBlackCell* KovBlackCell::create() { return make<KovBlackCell>(); }

bool KovBlackCell::init() {
    setContentSize(scaled(kSize));
    frame_ = placeNineSlice(this, "Public_V2_Frame_Tips_DiKuang.png", kSize, middle());
    button_ = placeButton(this, "Public_V2_Btn_JianHao_Xiao_N.png", kButton, {});
    return Node::init();
}

void KovBlackCell::show(const std::string& name, std::function<void()> removed) {
    // Without this a reused row would show two names on top of each other.
    if (sBlackName) sBlackName->removeFromParent();
    sBlackName = placeWritten(frame_, name, kLetters, kName, kNameWidth);
    button_->setClickEvent(this, [removed = std::move(removed)] {
        play(UiSound::ok);
        removed();
    });
}
