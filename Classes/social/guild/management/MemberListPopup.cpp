/*
 * Draws the panel, the ground for the rows and the member count. The calls have an order: initList
 * makes the ground that addRows fills, and reload needs the grid that addRows makes.
 */
#include "Classes/social/guild/management/MemberListPopup.h"

using namespace engine;

constexpr Size kPanel{960, 590}, kGround{920, 460};
constexpr Point kPanelAt{88, 12};
constexpr Spot kGroundAt{{20, 15}, {0, 0}};

void MemberListPopup::initList(KovLayerIndex index, const std::string& title, Point count) {
    initPopup(index, kPanel, kPanelAt, title);
    pListGround = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kGround, kGroundAt);
    countAt_ = count;
    showCount();
}

void MemberListPopup::showCount() {
    // Null on the call from initList.
    if (count_) count_->removeFromParent();
    place(pPanel, count_ = createMemberCount(), {countAt_, {0, 0.5f}});
}

void MemberListPopup::reload(bool keepsPlace) {
    showCount();
    keepsPlace ? pTableView->reloadKeepingOffset() : pTableView->reload();
}
