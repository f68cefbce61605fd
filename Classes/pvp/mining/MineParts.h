#pragma once
#include <string>

#include "Classes/pvp/mining/KovMiningManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/FramedPopup.h"

// What the screens of the mines share. Lengths are design pixels.

inline constexpr Lettering kMineCaption{22, kPaleBlue}, kMineValue{22, kCream}, kMineTips{30, kDimBlue};
inline constexpr const char *kMineBox = "Image/Public/BG/Public_V2_XinXiKuang02.png",
                            *kRationSign = "Public_V2_Func_JunLiang.png", *kMineScene = "6";

inline constexpr float kMineFightScale = 0.9f;

engine::Node* createCaption(const char* textId);
engine::Node* createNumber(int number);
engine::Node* createClock(const KovMine& mine);  // counts its digging time down
Pieces hourlyOutput(const KovMine& mine);        // "sign 120 +12"

std::string pictureOf(const KovMineTemplate& kind);
// As popups show it; a mere picture without a handler.
KovMovableSprite* placeSmallMine(engine::Node* parent, const KovMineTemplate& kind, const Spot& spot,
                                 KovMovableSprite::Handler clicked = {});
engine::Label* placeMineName(engine::Node* parent, const KovMineTemplate& kind, float size, const Spot& spot);
// The name on a plate, for where the ground isn't dark.
void placeNameBoard(engine::Node* parent, const KovMineTemplate& kind, const Spot& spot);

// Base of the mines' popups: only their button closes them, and at once.
class MinePopup : public FramedPopup {
public:
    void shouldClose() override;

protected:
    // Answers the title's plate.
    engine::Sprite* initTitled(KovLayerIndex index, engine::Size size, const std::string& title);

    // For an offer: a heading above it, and below it the button that renews it, with what that costs next.
    void initOffer(KovLayerIndex index, engine::Size size, const std::string& headingPicture,
                   const MineRefreshes& refreshes, void (*refresh)());

private:
    void initFrame(KovLayerIndex index, const std::string& picture, engine::Size size);
};

// The player's rations, and the time to the next while they aren't full. It keeps itself up to date.
class RationsLine : public engine::Node {
public:
    static RationsLine* create() { return engine::make<RationsLine>(); }
    bool init();
    void onExit() override;

private:
    void onRationUpdate();
    void onRationCD();

    engine::Label* cd_ = nullptr;
    engine::Ref<KovCountDown> pCountDown;
};
