#pragma once
#include <map>

#include "Classes/framework/data/DataManager.h"
#include "Classes/player/items/KovEquip.h"

namespace RuvEntity {
class CMD_CRT_STC_EQUIPMENT;
}

// What comes next for a slot: a step within its quality, which costs dollars, or to the next quality, for materials.
// "Early" is what the player can't do yet.
enum class CMD_Equip_Status { strengthenEarly, strengthen, advanceEarly, advance, full, unknown };
using CMD_Equip_Point_Status = CMD_Equip_Status;  // where what he can't pay is early, too

// The commander's six pieces of equipment, slots 1 to 6. They follow the server: a request changes nothing here.
class KovEquipManager : public Singleton<KovEquipManager> {
public:
    static constexpr int kSlots = 6;

    const KovEquipTemplate* getEquipTemplateById(int id) const;  // null for what the table lacks
    const KovEquipTemplate* templateAfter(int id) const;         // the next step; null after the last
    const KovEquip* GetEquipByIndex(int slot) const;             // null before the server has told of it

    CMD_Equip_Status getCMDEquipStatusByIndex(int slot) const;  // by the commander's level
    CMD_Equip_Point_Status getCMDEquipPointStatusByIndex(int slot) const;
    int getAdvanceLevelByIndex(int slot) const;  // that the next quality asks for; -1 when there is none

    // The screen has told the price before.
    void onEquipUpdate_Req(int slot);     // one step within the quality
    void onEquipUpdateAll_Req(int slot);  // as many as possible
    void onEquipAdvance_Req(int slot);    // to the next quality

private:
    void begin() override { initEquip(); }
    void initEquip();
    void onEquitEvent(const RuvEntity::CMD_CRT_STC_EQUIPMENT& message);
    void updateCMDEquipStatus();
    static void onEquipUpdate_Res();  // one step or many
    static void onEquipAdvance_Res();

    std::map<int, KovEquipTemplate> templates_;
    std::map<int, KovEquip> equips_;
};
