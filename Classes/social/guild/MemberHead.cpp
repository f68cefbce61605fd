/*
 * Draws a person from either of two messages, a member or an applicant. Both `show` methods go
 * through the template `showOne`, which works for the two because their fields have the same
 * names; a member's rank is added afterwards. Showing somebody else replaces all that was drawn.
 */
#include "Classes/social/guild/MemberHead.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/icons/Portrait.h"

using namespace engine;
using namespace RuvEntity;

constexpr Spot kHead{{45, 50}}, kName{{110, 74}, {0, 0.5f}}, kPlate{{80, 28}, {0, 0.5f}}, kLevel{{35, 17}},
    kVip{{70, 17}, {0, 0.5f}}, kRank{{265, 28}, {0, 0.5f}};
constexpr Size kPlateSize{175, 34};
constexpr float kNameWidth = 280, kRankWidth = 130, kLevelWidth = 38, kVipWidth = 95;
constexpr Color kLeaderColor{255, 130, 75}, kViceColor{229, 186, 88}, kWhite{255, 255, 255};

MemberHead* MemberHead::create() {
    auto* const head = make<MemberHead>();
    head->setContentSize(scaled(kSize));
    return head;
}

void MemberHead::show(const M_LeagueMember& member) {
    showOne(member);
    if (member.type() != NormalMember) addRank(member.type());
}

void MemberHead::show(const M_LeagueApply& applicant) { showOne(applicant); }

template <class One>
void MemberHead::showOne(const One& one) {
    // Clears the rank of the last person too, which is why `addRank` has to come after this and
    // not before.
    removeAllChildren();
    Node* const plate =
        placeNineSlice(this, "Public_V2_Frame_MingChengTiaoDiKuang_LiangLan_Xiao.png", kPlateSize, kPlate);
    Node* const level = placePicture(plate, "Public_V2_Frame_LevelBg.png", kLevel);
    fitWidth(placeLabel(level, std::to_string(one.nlevel()), {26, kCyan}, middle()), kLevelWidth);
    fitWidth(placeLabel(plate, text("VIP") + "." + std::to_string(one.nviplevel()), {26, kWhite}, kVip), kVipWidth);
    place(this, createHead(one.sicon()), kHead);
    placeWritten(this, one.sname(), {26}, kName, kNameWidth);
}

void MemberHead::addRank(LeagueMemberType rank) {
    // Whoever isn't the leader is written as a vice, so ordinary members have to be kept away by
    // the caller, as `show` does.
    const bool leads = rank == Leader;
    fitWidth(placeLabel(this, text(leads ? "Guild_Leader" : "Guild_Leader_Vice"),
                        {26, leads ? kLeaderColor : kViceColor}, kRank),
             kRankWidth);
}
