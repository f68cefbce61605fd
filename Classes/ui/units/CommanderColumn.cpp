/*
 * Builds the column with a ground plate and a sky plate, each tagged with its space so that
 * hidePlate can find it later. Until the commander's level reaches the lower of two configured
 * levels, a plate carries a lock and a level text; from then on, an arrow and words. The state is
 * read while the column is built, so a column made earlier doesn't follow a change of level.
 */
#include "Classes/ui/units/CommanderColumn.h"

#include <algorithm>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/Place.h"

using namespace engine;

constexpr Point kGroundPlate{4, 10}, kSkyPlate{4, 116};
constexpr Spot kLock{{45, 42}, {0.5f, 0}}, kLevel{{45, 24}};
constexpr float kArrowFromMiddle = 18, kWordsFromMiddle = 10;
constexpr Lettering kPlateLetters{20, {128, 160, 196}};

static int armorLevel() { return KovJsonManager::getGlobalConfig("Cmd_CAttr_OpenLevel").i(); }
static int flightLevel() { return KovJsonManager::getGlobalConfig("Cmd_CArea_OpenLevel").i(); }

bool canChangeForm() {
    // The lower of the two levels is enough: with 10 and 20, a commander of level 10 passes.
    return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >=
           std::min(armorLevel(), flightLevel());
}

int openingLevelOf(const CmadBaseCommander& form) {
    // Space is asked before armour, so a sky form gets the flight level whatever its armour type.
    if (form.getnSpace() == UnitTemplate::kSky) return flightLevel();
    return form.getnArmorType() == 1 ? armorLevel() : 0;
}

Point commanderPlate(int space) { return space == UnitTemplate::kGround ? kGroundPlate : kSkyPlate; }

Sprite* createCommanderColumn() {
    Sprite* const column = createPicture("Image/Public/Public_EmICBG.png");
    for (const int space : {UnitTemplate::kGround, UnitTemplate::kSky}) {
        Sprite* const plate =
            placePicture(column, "Image/Public/Public_EmICPress_N.png", {commanderPlate(space), {0, 0}, 0, space});
        if (!canChangeForm()) {
            placePicture(plate, "Image/Public/Public_EmLock.png", kLock);
            placeLabel(plate, text("EM_Desc23", armorLevel()), kPlateLetters, kLevel);
            continue;
        }
        // The arrow points at the other plate, where he stands while this one can be seen.
        const float up = space == UnitTemplate::kGround ? 1 : -1;
        // Arrow and words take opposite sides of the middle: on the ground plate 18 above,
        // mirrored, and 10 below; on the sky plate the reverse.
        placePicture(plate, "Image/Public/Public_EmICJiantou.png", middle({0, kArrowFromMiddle * up}))
            ->setScale(1, -up);
        placeLabel(plate, text("EM_Desc24"), kPlateLetters, middle({0, -kWordsFromMiddle * up}));
    }
    return column;
}

// The column must come from createCommanderColumn and the space be one of its two, as the child
// found is used unchecked.
void hidePlate(Node& column, int space) { column.childByTag(space)->setVisible(false); }
