#pragma once
#include <string>
#include <utility>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// One step of a piece of equipment, a row of the soldiers' table or of the commander's. The template with the next id
// is the next step.
class KovEquipTemplate {
public:
    using Items = std::vector<std::pair<int, int>>;  // item id and count

    KovEquipTemplate() = default;
    KovEquipTemplate(const TableRow& row, bool isForSoldiers);

    KOV_READONLY(int, nId)
    KOV_PROPERTY(int, nHP)
    KOV_PROPERTY(int, nATT)
    KOV_READONLY(int, nDF)
    KOV_PROPERTY(int, nEVD)
    KOV_READONLY(int, nHRA)
    KOV_PROPERTY(int, nCRT)
    KOV_READONLY(int, nBDF)
    KOV_PROPERTY(int, nRHP)
    KOV_READONLY(int, nCoin)  // for the step from here to the next
    KOV_READONLY(int, nType)
    KOV_READONLY(int, nQuality)
    KOV_READONLY(int, nLevel)
    KOV_READONLY(int, nLimitLevel)                                       // that the wearer needs
    KOV_READONLY(std::string, sIcon, "Image/Public/EqupCard/E0000.png")  // soldiers' equipment looks like its item
    KOV_READONLY(std::string, sName, "NoFound")
    KOV_READONLY(Items, sItemId)  // for the step from here to the next; soldiers' equipment has none
};

// "Early" is what a soldier could make or already holds, but is of too low a level to wear.
enum class EquipState { missing, worn, makeable, held, makeableEarly, heldEarly };

// One of the six slots of a soldier or of the commander, and what it holds.
class KovEquip {
public:
    void init(int index, int templateId, EquipState state);  // the commander's; soldiers' equipment has other tables

    KOV_PROPERTY(int, nIndex)  // 1 to 6
    KOV_PROPERTY(int, nTemplateId)
    KOV_PROPERTY(EquipState, nState)
    KOV_PROPERTY(const KovEquipTemplate*, pBaseData)
    KOV_READONLY(const KovEquipTemplate*, pNextTempEquip)  // the commander's, unless this is the last step
};
