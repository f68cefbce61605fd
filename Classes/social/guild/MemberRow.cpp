/*
 * Lays two grounds of the same size over each other, with a head on top, and shows one ground at a
 * time. A derived row has to run this `init` before it shows anybody, since the head and the
 * grounds are made there.
 */
#include "Classes/social/guild/MemberRow.h"

#include "Classes/player/KovProtagonistManager.h"

using namespace engine;

constexpr Spot kGround{{0, 0}, {0, 0}}, kHead{{20, 12}, {0, 0}, 1};

bool MemberRow::init() {
    setContentSize(scaled(kSize));
    ground_ = placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang03.png", kSize, kGround);
    ownGround_ = placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang03_S.png", kSize, kGround);
    place(this, head_ = MemberHead::create(), kHead);
    highlight(false);
    return true;
}

void MemberRow::showHead(const RuvEntity::M_LeagueMember& member) {
    head_->show(member);
    // Decided anew for each member, so a row that showed the player before loses his ground again.
    highlight(member.sguid() == KovProtagonistManager::sharedInstance()->GetCommander()->getsInstanceID());
}

void MemberRow::addDivider(float x) {
    placePicture(this, "Public_V2_Dec_HengXiangGeXian.png", {{x, kSize.height / 2}})->setRotation(90);
}

void MemberRow::highlight(bool isOwn) {
    ground_->setVisible(!isOwn);
    ownGround_->setVisible(isOwn);
}
