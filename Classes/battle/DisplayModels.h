#pragma once
#include <map>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// How a unit's figure stands in its place: points are parts of its size, sizes are points of the screen.
class KovBUModelData {
public:
    explicit KovBUModelData(const TableRow& row);

    KOV_PROPERTY(int, nModelId)
    KOV_PROPERTY(engine::Point, tAnPoint)
    KOV_PROPERTY(engine::Point, tAnBPoint)  // of the bar over it
    KOV_PROPERTY(engine::Point, tHurtPoint)
    KOV_PROPERTY(engine::Point, tShotNLPoint)  // where shots leave it: normal ones at the ground and at the sky,
    KOV_PROPERTY(engine::Point, tShotNSPoint)
    KOV_PROPERTY(engine::Point, tShotSLPoint)  // and those of skills
    KOV_PROPERTY(engine::Point, tShotSSPoint)
    KOV_PROPERTY(engine::Size, sModelSize)
    KOV_PROPERTY(engine::Size, sShowModelSize)  // on screens other than the battle
    KOV_PROPERTY(engine::Point, tShowModelOffset)
    KOV_PROPERTY(bool, bDefaultFlipX)
};

// The table of them, which the city and every screen with a figure share with the battle.
class DisplayModels {
public:
    const KovBUModelData* GetModelDataFromId(int id) const;  // null for what the table lacks

protected:
    void loadModels();

private:
    std::map<int, KovBUModelData> models_;
};
