/*
 * Builds the panel's background, its lit side, the divider and the frame; setSplit then moves the
 * edge between the two sides, and has to wait for init, which creates both nodes.
 */
#include "Classes/commander/SplitPanel.h"

#include "Classes/ui/PanelParts.h"

using namespace engine;

constexpr Size kSize{1098, 548}, kFrame{1115, 570};
constexpr Spot kOnRoot{{18, 16}, {0, 0}}, kFrameAt{{-9, -10}, {0, 0}}, kNameAt{{160, 506}, {0, 0}};

SplitPanel* SplitPanel::placeOn(Node* root, const std::string& titlePicture) {
    SplitPanel* const panel = make<SplitPanel>(titlePicture);
    place(root, panel, kOnRoot);
    return panel;
}

bool SplitPanel::init(const std::string& titlePicture) {
    setContentSize(scaled(kSize));
    placeNineSlice(this, "Image/Public/BG/Public_BG_TouMingDi.png", kSize, middle());
    lit_ = placeNineSlice(this, "Image/Public/BG/Public_BG_JianBianDi.png", kSize, {{0, 0}, {0, 0}});
    divider_ = placePicture(this, "Public_V2_Dec_FenGeXian.png", middle());
    Node* const frame = placeBigFrame(this, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrame, kFrameAt);
    placeNamePlate(frame, titlePicture, kNameAt);
    return true;
}

void SplitPanel::setSplit(float x) {
    // The lit side hangs from its lower left corner, so a new width moves its right edge alone:
    // 660 leaves 1098 - 660 = 438 design pixels dark.
    lit_->setContentSize(scaled(Size{x, kSize.height}));
    divider_->setPosition(scaled(x), divider_->position().y);
}
