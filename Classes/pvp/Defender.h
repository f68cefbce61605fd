#pragma once
#include <vector>

#include "Classes/player/units/KovArms.h"
#include "Classes/player/units/KovCommander.h"

struct Lineup;

// A commander with his two rows and his skills, as far as screens show them. Each kind of message names these in its
// own way, and fills one piece by piece; what the tables don't know is left out with a line in the log. A copy shares
// the units and keeps them alive.
struct Defender {
    using Row = std::vector<engine::Ref<KovUnitData>>;

    static Defender of(const Lineup& lineup);  // the player's own

    // Both answer the new unit, or null.
    KovCommander* setCommander(int formType, KovGender gender, int level);  // a RuvEntity::CommanderFormType
    KovArms* addSoldier(int id, int level, int quality, int star);
    void addSkill(int id);

    const Row& row(int space) const { return space == UnitTemplate::kGround ? vLandUnits : vSkyUnits; }

    engine::Ref<KovCommander> pCommander;
    const CmadBaseCommander* pForm = nullptr;  // whose space is the commander's row
    Row vLandUnits, vSkyUnits;                 // the soldiers
    std::vector<const KovScienceTempSkill*> vSkillTemplates;
};
