/*
 * Builds the boards and description frames that show a formation, and fills them from a Lineup.
 * Each board has one function that turns a column into a place; empty markers and icons both go
 * through it, so they stay aligned. showUnits and showSkills throw away what the given node holds
 * and build it anew, adding up the fight values on the way. Only a UnitPlaces remembers anything
 * between calls: its commander column and its markers, which it changes later.
 */
#include "Classes/campaign/formation/FormationParts.h"

#include "Classes/battle/FormationStore.h"
#include "Classes/player/skills/CommanderSkills.h"
#include "Classes/player/units/KovArms.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/ui/units/CommanderColumn.h"
#include "Classes/ui/units/KovEmbArmCell.h"
#include "Classes/ui/units/KovSiSkillIcon.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

constexpr Point kColumn{84, 6}, kFirstSkill{116, 28}, kIconMiddle{45, 45};
constexpr float kUnitPitch = 105, kSkillPitch = 125, kCaptionX = 44;
constexpr float kBoxMargin = 20, kAboveTexts = 10, kBesideTexts = 16;
constexpr Spot kPointer{{7, 0}, {0.5f, 0.5f}, 5, Node::kNoTag, {1, 0.5f}};
constexpr const char *kFree = "Public_V2_Icon_WeiAnZhuangBingZhong.png",
                     *kFull = "Public_V2_Icon_WeiAnZhuangBingZhong_YiMan.png";

// Captions share one x, and their y is raised by half an icon to meet the middle of the row: for
// the skills 28 + 45 = 73.
static void placeCaption(Node* board, const char* picture, Point firstPlace) {
    placePicture(board, picture, {{kCaptionX, firstPlace.y + kIconMiddle.y}});
}

// --- units ---

UnitPlaces* UnitPlaces::create() { return make<UnitPlaces>(); }

bool UnitPlaces::init() {
    placeCaption(this, "Public_V2_Func_EM_TianKongDanWei.png", at(UnitTemplate::kSky, 0));
    placeCaption(this, "Public_V2_Func_EM_DiMianDanWei.png", at(UnitTemplate::kGround, 0));
    place(this, column_ = createCommanderColumn(), {kColumn, {0, 0}});
    for (const int space : {UnitTemplate::kGround, UnitTemplate::kSky}) {
        // Markers begin at column 1, because column 0 belongs to the commander's column placed
        // above.
        for (size_t column = 1; column <= Lineup::kMostInRow; ++column)
            free_.push_back(placePicture(this, kFree, {at(space, column), {0, 0}}));
    }
    return true;
}

Point UnitPlaces::at(int space, size_t column) {
    // Column 0 adds nothing to the commander's plate, and column 2 lies 2 * 105 = 210 to the right
    // of it.
    return kColumn + commanderPlate(space) + Point{kUnitPitch * static_cast<float>(column), 0};
}

void UnitPlaces::showFull(bool isFull) {
    for (Sprite* marker : free_) marker->setFrame(frames().get(isFull ? kFull : kFree));
}

void UnitPlaces::cover(int space) { hidePlate(*column_, space); }

int showUnits(Node& cells, const Lineup& lineup, bool showsHealth) {
    cells.removeAllChildren();
    UnitPlaces* const places = UnitPlaces::create();
    cells.addChild(places);
    int fight = 0;
    size_t units = 0;
    for (const int space : {UnitTemplate::kGround, UnitTemplate::kSky}) {
        size_t soldiers = 0;
        for (KovUnitData* unit : unitsInRow(space == UnitTemplate::kGround ? lineup.ground : lineup.sky)) {
            // The commander takes column 0 wherever he comes in the row and uses up no soldier's
            // column. Soldiers beyond kMostInRow get no cell and count neither as units nor in the
            // fight value.
            const size_t column = unit->getbIsArms() ? ++soldiers : 0;
            if (column > Lineup::kMostInRow) continue;
            if (column == 0) places->cover(space);
            KovEmbArmCell* const cell = KovEmbArmCell::create();
            cell->setData(unit, showsHealth, lineup.form);
            place(&cells, cell, {UnitPlaces::at(space, column), {0, 0}});
            fight += unit->getnFight();
            ++units;
        }
    }
    // The commander is among the units, hence "more than": with him on the board, the limit is
    // first passed when kMostSoldiers soldiers stand there too.
    places->showFull(units > Lineup::kMostSoldiers);
    return fight;
}

// --- skills ---

Point skillPlace(size_t column) { return kFirstSkill + Point{kSkillPitch * static_cast<float>(column), 0}; }

void placeSkillPlaces(Node* board) {
    placeCaption(board, "Public_V2_Func_EM_JiNeng.png", skillPlace(0));
    for (size_t column = 0; column < Lineup::kMostSkills; ++column) {
        placePicture(board, "i18n/Image/EmBattle/EmSkillShareBG.png", {skillPlace(column) + kIconMiddle});
        placePicture(board, "Public_V2_Icon_WeiAnZhuangJiNeng.png", {skillPlace(column) + kIconMiddle});
    }
}

KovSiSkillIcon* placeSkill(Node* board, const KovScienceSkill& skill, size_t column) {
    KovSiSkillIcon* const icon = KovSiSkillIcon::create();
    icon->setSkill(&skill, KovSiSkillIcon::kLevel);
    place(board, icon, {skillPlace(column), {0, 0}, 1});
    return icon;
}

int showSkills(Node& icons, const Lineup& lineup) {
    icons.removeAllChildren();
    int fight = 0;
    for (const int index : lineup.skills) {
        const KovScienceSkill* const skill = skillAt(index);
        // The number of icons placed so far is the next column, so a skill that isn't found leaves
        // no gap: if the first of three is missing, the other two take columns 0 and 1. This
        // relies on the node having been emptied above.
        if (!skill || icons.children().size() == Lineup::kMostSkills) continue;
        placeSkill(&icons, *skill, icons.children().size());
        fight += skill->getpTempSkill()->getnFight();
    }
    return fight;
}

// --- the rest ---

void placeDescriptionFrame(Node* panel) {
    panel->setContentSize(scaled(kDescriptionSize));
    placeNineSlice(panel, "Image/Public/BG/Public_ErJiMianBanDi_1.png", kDescriptionSize, middle());
    placePicture(panel, "Public_V2_EM_XiaoJianTou.png", kPointer);
}

Node* placeDescriptionBox(Node* panel, float y, float height) {
    // The margin comes off both sides, which leaves 396 - 2 * 20 = 356 for the box.
    return placeNineSlice(panel, "Image/Public/BG/Public_V2_XinXiKuang01.png",
                          {kDescriptionSize.width - 2 * kBoxMargin, height}, {{kBoxMargin, y}, {0, 0}});
}

TextStack& placeTexts(Node* box) {
    const Size size = designSize(box);
    // The margin of 10 is kept above and below, so a box 100 high gives its texts 80.
    TextStack* const texts = TextStack::create({size.width, size.height - 2 * kAboveTexts}, kBesideTexts);
    place(box, texts, {{0, kAboveTexts}, {0, 0}});
    return *texts;
}
