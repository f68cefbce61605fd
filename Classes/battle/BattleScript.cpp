#include "Classes/battle/BattleScript.h"

namespace {

// --- a new player's first battle ---

enum SkillSlot { railGun, repairCrew, shockGrenade, airStrike };

// General Grum has taken the beach. Both armies walk in, and Major Mia tells the commander when to help his.
const BattleScript kFirstBattle{
    {Cue::say, 13800001},  // Grum: this beach is mine
    {Cue::say, 13800002},  // the commander: not for long
    {Cue::say, 13800003},  // Mia: our army shoots by itself, so save your energy
    {Cue::fightUntil, 10},

    {Cue::say, 13800004},  // Grum: is that all?
    {Cue::say, 13800005},  // Mia: his ground troops stand close together
    {Cue::say, 13800006},  // Mia: call the air strike
    {Cue::pointAtSkill, airStrike, 1340054},
    {Cue::fightUntil, 19},

    {Cue::say, 13800007},  // Mia: a shock grenade will bring his helicopters down
    {Cue::pointAtSkill, shockGrenade, 1340056},
    {Cue::fightUntil, 29},

    {Cue::say, 13800008},  // Mia: we have taken a beating
    {Cue::pointAtSkill, repairCrew, 1340060},
    {Cue::fightUntil, 39},

    {Cue::say, 13800009},  // Mia: only his giants are left
    {Cue::pointAtSkill, railGun, 1340062},
    {Cue::fightUntil, 43},

    {Cue::say, 13800010},  // Grum: I will be back
    {Cue::say, 13800011},  // the commander: then we need an army
    {Cue::newSoldiers},
};

// --- the lesson on weapons and armour ---

// The places of the units of Course_BattleArms: from the front to the back, and those in the sky last.
enum OwnPlace { ourTank, ourRifleman, ourRocketeer };
enum RivalPlace { theirTank, theirGunner, theirRifleman, theirDrone };

// The commander explains what the few units on the field show, and then more of them join in.
const BattleScript kTechBattle{
    {Cue::ownUnitComes, ourRifleman},
    {Cue::rivalUnitComes, theirTank},
    {Cue::explain, 137000001},  // bullets do half damage to armour
    {Cue::explain, 137000002},  // shells do half damage to soldiers on foot
    {Cue::explain, 137000003},  // let them fight
    {Cue::fightUntil, 15},

    {Cue::explain, 137000004},  // this takes too long without a tank of our own
    {Cue::ownUnitComes, ourTank},
    {Cue::rivalUnitComes, theirGunner},
    {Cue::explain, 137000005},  // shells do full damage to armour, and whoever stands in front takes the hits
    {Cue::fightUntil, 33},

    {Cue::explain, 137000006},  // their tank has called for help
    {Cue::explain, 137000007},  // on the ground and in the sky
    {Cue::ownUnitComes, ourRocketeer},
    {Cue::rivalUnitComes, theirRifleman},
    {Cue::rivalUnitComes, theirDrone},
    {Cue::explain, 137000008},  // rockets count as shells, and bullets do full damage to those on foot
    {Cue::fightUntil, 55},

    {Cue::explain, 137000009},  // we have won: shells and rockets against armour, bullets against the others
    {Cue::explain, 137000010},  // a good army has some of each
    {Cue::leave},
};

}  // namespace

const BattleScript& scriptOf(BattleType type) {
    static const BattleScript none;
    return type == BattleType::first ? kFirstBattle : type == BattleType::tech ? kTechBattle : none;
}
