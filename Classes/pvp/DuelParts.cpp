/*
 * Builds the nodes that show a Defender: a row of skills, a row of units for each space, and a
 * board that stacks all three. Every row starts with a sign and has a fixed number of places, so
 * its layout stays the same however few skills or soldiers there are. The caller's RowLook decides
 * the order of the soldiers and whether health is shown. The Defender itself is only read.
 */
#include "Classes/pvp/DuelParts.h"

#include <algorithm>

#include "Classes/battle/FormationStore.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/units/KovSiSkillIcon.h"

using namespace engine;

constexpr float kIconScale = 0.8f, kScaleBesideBar = 0.74f, kSignX = 30, kFirstPlaceX = 110, kPlacePitch = 81,
                kSkillPitch = 108;

static void placeInRow(Node* row, Node* icon, float x, float scale = kIconScale) {
    icon->setScale(scale);
    place(row, icon, {{x, kDefenderRow.height / 2}});
}

static Node* createRow(const char* sign) {
    Node* const row = Node::create();
    row->setContentSize(scaled(kDefenderRow));
    placeInRow(row, createPicture(sign), kSignX);
    return row;
}

Node* createSkillRow(const Defender& defender) {
    Node* const row = createRow("Public_V2_Func_EM_JiNeng.png");
    // Runs over the places, not the skills: free places get a placeholder, and skills beyond
    // kMostSkills are not shown. The places lie at x = 110, 218, 326 and so on.
    for (size_t n = 0; n < Lineup::kMostSkills; ++n) {
        const float x = kFirstPlaceX + kSkillPitch * static_cast<float>(n);
        if (n < defender.vSkillTemplates.size()) {
            KovSiSkillIcon* const icon = KovSiSkillIcon::create();
            icon->setSkillTemplate(defender.vSkillTemplates[n], KovSiSkillIcon::kLevel);
            placeInRow(row, icon, x);
        } else {
            placeInRow(row, createPicture("Public_V2_Icon_WeiAnZhuangJiNeng.png"), x);
        }
    }
    return row;
}

Node* createUnitRow(const Defender& defender, int space, const RowLook& look) {
    const bool isGround = space == UnitTemplate::kGround;
    Node* const row =
        createRow(isGround ? "Public_V2_Func_EM_DiMianDanWei.png" : "Public_V2_Func_EM_TianKongDanWei.png");
    KovEmbArmCell* const head = KovEmbArmCell::create();
    // The commander appears only in the row of his form's space. Without a form, both rows get the
    // empty head.
    if (defender.pForm && (defender.pForm->getnSpace() == UnitTemplate::kGround) == isGround)
        head->setData(defender.pCommander, look.showsHealth, defender.pForm->getnCmadId());
    else
        head->setSpecialNull();
    const float scale = look.showsHealth ? kScaleBesideBar : kIconScale;
    placeInRow(row, head, kFirstPlaceX, scale);

    // A copy, since sorting must not change the order in the Defender. The sort is stable, so
    // soldiers that look.order ranks equal keep their order from there.
    Defender::Row soldiers = defender.row(space);
    std::stable_sort(soldiers.begin(), soldiers.end(), [&](auto& a, auto& b) { return look.order(*a, *b); });
    // The cut to kMostInRow comes after the sort, so it drops those that look.order puts last.
    // Places without a soldier still get a cell, but no data.
    for (size_t n = 0; n < Lineup::kMostInRow; ++n) {
        KovEmbArmCell* const cell = KovEmbArmCell::create();
        if (n < soldiers.size()) cell->setData(soldiers[n], look.showsHealth);
        // The head has the place at 110, hence n + 1: the first soldier stands at 191, the second
        // at 272.
        placeInRow(row, cell, kFirstPlaceX + kPlacePitch * static_cast<float>(n + 1), scale);
    }
    return row;
}

Node* createDefenderBoard(const Defender& defender, const RowLook& look) {
    Node* const board = Node::create();
    board->setContentSize(scaled(kDefenderBoard));
    // Three rows have two steps between them. With a board 300 high and rows of 80, the pitch is
    // 110 and the rows lie at 0, 110 and 220, where the last ends at 300.
    const float pitch = (kDefenderBoard.height - kDefenderRow.height) / 2;
    place(board, createSkillRow(defender), {{0, 2 * pitch}, {0, 0}});
    place(board, createUnitRow(defender, UnitTemplate::kSky, look), {{0, pitch}, {0, 0}});
    place(board, createUnitRow(defender, UnitTemplate::kGround, look), {{0, 0}, {0, 0}});
    return board;
}

Sprite* createRankArrow(bool rises) {
    Sprite* const arrow =
        createPicture(rises ? "Public_V2_Func_JianTouIncrease.png" : "Public_V2_Func_JianTouDecrease.png");
    // Only the picture for a rise is flipped, so a new one for it will appear upside down.
    arrow->setFlippedY(rises);
    return arrow;
}
