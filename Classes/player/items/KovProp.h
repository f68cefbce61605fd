#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"
#include "Classes/player/items/KovEquip.h"

enum class PropType {
    equipment = 1,
    consumable,
    fragment,
    training,
    material,
    blueprint,
    soldierCard,
    any = 9999,  // in questions only
};

class KovProp;

// What an item is, and how it is made: composed from fragments of one kind, or exchanged for several materials.
class KovPropTemplate {
public:
    explicit KovPropTemplate(const TableRow& row);

    std::string getsFullName() const { return sName + sTypeName; }

    KOV_READONLY(int, nId)
    KOV_READONLY(std::string, sName)
    KOV_READONLY(PropType, nType)
    KOV_READONLY(std::string, sTypeName)
    KOV_READONLY(std::string, sImage)
    KOV_READONLY(int, nPrice)
    KOV_READONLY(int, nMaxCount)
    KOV_READONLY(int, nQuality)
    KOV_PROPERTY(const KovEquipTemplate*, pEquipTemplate)  // of soldiers; null for all but equipment
    KOV_READONLY(std::string, sDesc)
    KOV_READONLY(std::string, sInfo)
    KOV_READONLY(int, nActionId)  // equipment, soldier or consumption, by type
    KOV_READONLY(int, nActionType)
    KOV_READONLY(int, nUseLevel)
    KOV_PROPERTY(int, nUseType)  // 2 gives soldiers experience; 1, 3, 4 and 5 are used up at once; others can't be used
    KOV_PROPERTY(int, nActionValue)
    KOV_PROPERTY(const KovProp*, pComposePrevProp)  // the fragment of this item
    KOV_PROPERTY(const KovProp*, pComposeNextProp)  // what this fragment is one of
    KOV_PROPERTY(int, nComposeCount)                // how many of this fragment make one, at what price
    KOV_PROPERTY(int, nComposePrice)
    KOV_PROPERTY(int, nExchangePrice)  // for making one from materials
    KOV_PROPERTY(std::string, sGainFrom)

    std::vector<const KovProp*> vMaterialProps;
    std::vector<int> vMaterialCounts;              // how many of each of them one takes
    std::vector<const KovProp*> vExchangeTargets;  // what this is a material of
};

// The same with how many the player owns.
class KovProp : public KovPropTemplate {
public:
    using KovPropTemplate::KovPropTemplate;

    int getnExchangeCount() const;  // how many the player could make now, also from materials that are yet to be made

    KOV_PROPERTY(int, nCount)

private:
    mutable bool isCounting_ = false;
};
