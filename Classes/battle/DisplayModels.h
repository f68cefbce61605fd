#pragma once
#include <map>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// How a unit's figure stands in its place: points are parts of its size, sizes are points of the screen.
class KovBUModelData {
public:
    KovBUModelData();  // for a unit that the table lacks
    explicit KovBUModelData(const TableRow& row);

    KOV_READONLY(int, nModelId)
    KOV_READONLY(engine::Point, tAnPoint, 0.5f, 0.5f)
    KOV_READONLY(engine::Point, tAnBPoint, 0.5f, 0.5f)  // of the bar over it
    KOV_READONLY(engine::Point, tHurtPoint, 0.5f, 0.5f)
    // Where shots leave it: normal ones at the ground and at the sky, and those of skills.
    KOV_READONLY(engine::Point, tShotNLPoint, 0.5f, 0.5f)
    KOV_READONLY(engine::Point, tShotNSPoint, 0.5f, 0.5f)
    KOV_READONLY(engine::Point, tShotSLPoint, 0.5f, 0.5f)
    KOV_READONLY(engine::Point, tShotSSPoint, 0.5f, 0.5f)
    KOV_READONLY(engine::Size, sDesignSize, 160, 85)  // in design pixels, for the rules of a battle
    KOV_READONLY(engine::Size, sModelSize)
    KOV_READONLY(engine::Size, sShowModelSize)  // on screens other than the battle
    KOV_READONLY(engine::Point, tShowModelOffset)
    KOV_READONLY(bool, bDefaultFlipX)
};

// The table of them, which the city and every screen with a figure share with the battle.
class DisplayModels : public Singleton<DisplayModels> {
public:
    const KovBUModelData* GetModelDataFromId(int id) const;  // null for what the table lacks

private:
    void begin() override;

    std::map<int, KovBUModelData> models_;
};

inline const DisplayModels& displayModels() { return *DisplayModels::sharedInstance(); }
