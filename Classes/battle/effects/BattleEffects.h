#pragma once
#include <string>
#include <vector>

#include "Classes/battle/rules/Damage.h"
#include "engine/nodes/Node.h"

namespace engine {
class Skeleton;
class Value;
}  // namespace engine
class KovBaseSkill;
class KovBattleUnit;
class KovBulletSpr;

struct RisingNumber {
    engine::Ref<engine::Node> node;
    NumberKind kind;
    int value;
    engine::Point from;  // where it was asked for; it begins beside others that are there
    float begin, scale;
};

// What flies, bursts and rises over the field. It only shows: every effect removes itself, and no rule waits for one.
// Points are those of the field's layer, and seconds have been divided by the battle's speed.
class BattleEffects : public engine::Object {
public:
    explicit BattleEffects(engine::Node& field);  // hears "MSG_BATTLE_BombNoti" from now on

    struct Shot {
        engine::Point from, to;
        float seconds, scale;
        bool isStraight, rotates, isFlipped;
    };
    void CreateBulletAni(const Shot& shot, const KovBaseSkill& skill);
    void CreateSpecialBullet1(engine::Point from, engine::Point to, float seconds, const KovBaseSkill& skill);  // falls
    void CreateSpecialBullet2(engine::Point at, const KovBaseSkill& skill);  // hovers
    void CreateSpecialBullet3(engine::Point from, engine::Point to, float seconds,
                              const KovBaseSkill& skill);  // sweeps

    enum class Show { bombers = 1, helicopters, missiles };
    void CreateSpecialBullet_HLYZ(engine::Point at, bool looksRight, Show show);
    void CreateSpecialBullet_ZBKC(engine::Point from, engine::Point to, bool looksRight, int z, float seconds);

    void CreateBloodOrText(engine::Point at, int value, NumberKind kind, bool isCritical);
    void DelayShowAddCE();                          // the energy that a wave has brought the player's commander
    void onMachineDeadEffect(KovBattleUnit& unit);  // and takes it off the field

    void removeBulletsAndBombs();

    // The skeletons of all shows, to be loaded behind the doors.
    static std::vector<std::string> files();

private:
    KovBulletSpr* addBullet(engine::Point at, const KovBaseSkill& skill);  // null when the skill has none to show
    engine::Skeleton* addShow(const std::string& name, engine::Point at, bool looksRight, int z);
    void CreateBombEffect(const engine::Value& blast);
    void RealShowAddCE();
    void onEndMachineEffect(KovBattleUnit& unit);

    engine::Node& field_;
    engine::Ref<engine::Node> bullets_, bombs_, numbers_;  // on the field, each with all of its kind
    std::vector<RisingNumber> rising_;
};

// A point beside the line from `from` to `to`, which bends a flight upwards whichever way it goes.
engine::Point GetBulletBezierControl2Point(engine::Point from, engine::Point to, float ratio, float degrees);
