/*
 * Shows the card of a ranked player. What it shows comes from two places: the header is filled
 * from the entry that the caller passes, the soldiers from the list that the manager holds at that
 * moment. The formation therefore has to have arrived before the card is created, since nothing
 * here asks for it or waits for it.
 */
#include "Classes/pvp/ranking/KovRankingListTipsLayer.h"

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/pvp/ranking/KovRankingListManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/Portrait.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kPanel{555, 330}, kHeader{515, 120};
constexpr Spot kTitle{{kPanel.width / 2, 286}}, kHeaderAt{{kPanel.width / 2, 188}}, kPortrait{{72, 64}};
constexpr float kLinesX = 144, kRankY = 84, kFightY = 38, kGap = 10;
constexpr float kRowY = 68, kSignX = 58, kFirstCellX = 146, kCellPitch = 86, kCellScale = 0.86f;
constexpr Lettering kLineTitle{24, kPaleBlue}, kNumber{26, kCream};

KovArms* addRankedSoldier(Defender& defender, const RanklistSoldier& soldier) {
    return defender.addSoldier(bounded(soldier.templeteid()), bounded(soldier.level()), bounded(soldier.quality()),
                               bounded(soldier.star()));
}

KovRankingListTipsLayer* KovRankingListTipsLayer::create(RankingListType type, const RankingEntry& entry) {
    return make<KovRankingListTipsLayer>(type, entry);
}

bool KovRankingListTipsLayer::init(RankingListType type, const RankingEntry& entry) {
    initPanel(KovLayerIndex::rankingListTips, "Public_ShuoMingKuang.png", kPanel);
    addHeader(entry);
    // Any type but Fight_Ground gives the sky card.
    addSoldiers(type == Fight_Ground);
    return true;
}

// The value follows its title at a fixed gap, so a longer translation pushes it to the right.
static void addFact(Node* header, const char* title, Node* value, float y) {
    placeLine(header, {createLabel(text(title), kLineTitle), value}, {{kLinesX, y}, {0, 0.5f}}, kGap);
}

void KovRankingListTipsLayer::addHeader(const RankingEntry& entry) {
    placeTitle(pPanel, entry.name, kTitle);
    Node* const header = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kHeader, kHeaderAt);
    place(header, createPortrait(entry.icon, entry.level), kPortrait);
    addFact(header, "RankList_Rank", createLabel(std::to_string(entry.rank), kNumber), kRankY);
    addFact(header, "RankList_Info_JJC_RealTime", createFightValue(entry.value), kFightY);
}

void KovRankingListTipsLayer::addSoldiers(bool isGround) {
    Defender owner;
    std::vector<KovArms*> soldiers;
    for (const RanklistSoldier& listed : rankings().getcCurFightSoldierList().soldiers()) {
        // Type 0 belongs on the sky card and any other number on the ground card. A soldier of
        // type 2, for example, is skipped when isGround is false.
        if ((listed.soldiertype() != 0) != isGround) continue;
        if (KovArms* const soldier = addRankedSoldier(owner, listed)) soldiers.push_back(soldier);
    }
    // Brings the list to exactly five: further soldiers are dropped and free places become null.
    // With three soldiers found, the last two cells get setData(nullptr).
    soldiers.resize(kSoldiersOnCard);

    placePicture(pPanel, isGround ? "Public_V2_Func_EM_DiMianDanWei.png" : "Public_V2_Func_EM_TianKongDanWei.png",
                 {{kSignX, kRowY}});
    // The five cells stand at x 146, 232, 318, 404 and 490.
    float x = kFirstCellX;
    for (KovArms* soldier : soldiers) {
        KovEmbArmCell* const cell = KovEmbArmCell::create();
        cell->setData(soldier);
        cell->setScale(kCellScale);
        place(pPanel, cell, {{x, kRowY}});
        x += kCellPitch;
    }
}
