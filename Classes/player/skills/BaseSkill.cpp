/*
 * Turns table rows into skills, buffs and the names of buff kinds. Plain columns go straight into
 * the initialisers. Cells that pack several values are split in the constructor bodies, where
 * readPart leaves a field at its default if the cell is too short to reach it.
 */
#include "Classes/player/skills/BaseSkill.h"

#include <cstdlib>

#include "engine/base/Log.h"

// "name|scale|…": a part that the cell leaves out keeps its value.
static void readPart(const std::vector<std::string>& parts, size_t index, float& value) {
    // Only a missing part keeps the default. One that is there but isn't a number becomes 0, as
    // strtof and atoi give.
    if (index < parts.size()) value = std::strtof(parts[index].c_str(), nullptr);
}

static void readPart(const std::vector<std::string>& parts, size_t index, int& value) {
    if (index < parts.size()) value = std::atoi(parts[index].c_str());
}

KovBaseSkill::KovBaseSkill(const TableRow& row)
    : nBaseSkillId(row.i("Id")),
      nBaseSkillType(row.i("SkillType")),
      bGainType(row.b("IsGain")),
      nAreaTarget(row.i("AreaTarget")),
      nTargetAttr(row.i("AttrTarget")),
      nSpecialRule(row.i("SpecialRule")),
      nFreeCount(row.i("FreeCount")),
      nTargerCount(row.i("TargetCount")),
      bBombArea_All(row.s("BombArea") == "all"),
      fSkillActiveTime(row.f("SkillActiveTime")),
      fFreeDisTime(row.f("FreeDisTime")),
      fActiveBuffTime(row.f("BufferActiveTime")),
      vTargetGrids(row.numbers("TargetGrids")),
      nTrajectoryType(row.i("TrajectoryType")),
      nBulletId(row.i("BulletAniName")),
      nBulletISpeed(row.i("BulletISpeed")),
      nBulletASpeed(row.i("BulletASpeed")),
      vBufferIdList(row.numbers("BufferIdList")) {
    // With "all" there are no cells to read and vBombAreas stays empty, so ask bBombArea_All
    // before taking an empty list to mean no reach.
    if (!bBombArea_All) {
        for (auto [column, line] : row.pairs("BombArea", '|', '*')) vBombAreas.push_back({column, line});
    }

    const std::vector<int> trajectory = row.numbers("TrajectoryArg");
    // Anything but exactly two numbers leaves both arguments as they were. The skill is still
    // built, with a warning in the log.
    if (trajectory.size() == 2) {
        nTrajectoryArg1 = trajectory[0];
        nTrajectoryArg2 = trajectory[1];
    } else {
        engine::logWarning("解析弹道调整参数错误");
    }

    const std::vector<std::string> bomb = row.list("BombAniName");
    if (!bomb.empty()) sBombEffectName = bomb[0];
    // A cell "boom|1.5" sets the name and a scale of 1.5, and leaves the anchor at 0.5, 0.5.
    readPart(bomb, 1, fBombEffectScale);
    readPart(bomb, 2, tBEAchPoint.x);
    readPart(bomb, 3, tBEAchPoint.y);
    readPart(bomb, 4, nBombSoundEffectId);

    const std::vector<std::string> bullet = row.list("BulletType");
    readPart(bullet, 0, nButtetType);
    readPart(bullet, 1, nFreeSoundEffectId);
}

KovSkillBaseBuff::KovSkillBaseBuff(const TableRow& row)
    : nBaseBufferID(row.i("Id")),
      nBufferType(row.i("BufferType")),
      fBuffDurTime(row.f("BuffDurTime")),
      fActiveDisTime(row.f("ActiveDisTime")),
      fBuffArg1(row.f("BuffArg1")),
      fBuffArg2(row.f("BuffArg2")),
      nActiveCount(row.i("ActiveCount")),
      bGainType(row.b("IsGain")),
      sIconName(row.s("IconName")) {
    // The table writes "0" for no icon, which becomes the empty string here. The bomb effect of a
    // skill keeps its "0".
    if (sIconName == "0") sIconName.clear();
    const std::vector<std::string> effect = row.list("EffectName");
    // Leaves the constructor, so whatever doesn't depend on the effect has to be read above this
    // line.
    if (effect.empty() || effect[0] == "0") return;
    sEffectName = effect[0];
    readPart(effect, 1, tEAchPoint.x);
    readPart(effect, 2, tEAchPoint.y);
}

KovBufferConfig::KovBufferConfig(const TableRow& row)
    : nBufferType(row.i("BufferType")), sBufferName(row.s("BufferName")) {}
