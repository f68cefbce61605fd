#include "Classes/player/items/KovEquipManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "character.pb.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;
using Status = CMD_Equip_Status;

static KovProtagonistManager& player() { return *KovProtagonistManager::sharedInstance(); }

void KovEquipManager::initEquip() {
    for (const TableRow& row : Table("Cmad_Equipment")) templates_.try_emplace(row.i("Id"), row, false);
    observe<CMD_CRT_STC_EQUIPMENT>(this, [this](const auto& message) { onEquitEvent(message); });
    for (const char* change : {"MSG_Public_Update_RedPoint", "MSG_PROP_DataUpdated"}) {
        notifications().observe(this, change, [this](Object*) { updateCMDEquipStatus(); });
    }
}

void KovEquipManager::onEquitEvent(const CMD_CRT_STC_EQUIPMENT& message) {
    for (const Equipment& piece : message.equipment_list()) {
        equips_[piece.index()].init(piece.index(), piece.template_id(), EquipState::worn);
    }
    updateCMDEquipStatus();
}

void KovEquipManager::updateCMDEquipStatus() {
    if (!equips_.empty()) KovCommandManager::sharedInstance()->onCheckPointStatus();
}

const KovEquipTemplate* KovEquipManager::getEquipTemplateById(int id) const { return lookUp(templates_, id); }
const KovEquip* KovEquipManager::GetEquipByIndex(int slot) const { return lookUp(equips_, slot); }

// --- what comes next ---

Status KovEquipManager::getCMDEquipStatusByIndex(int slot) const {
    if (slot < 1 || slot > kSlots) return Status::unknown;
    const KovEquip* const equip = GetEquipByIndex(slot);
    if (!equip) return Status::strengthenEarly;
    const KovEquipTemplate *now = equip->getpBaseData(), *next = equip->getpNextTempEquip();
    if (!now || !next) return Status::full;
    const bool isEarly = player().GetCommander()->getnLevel() < now->getnLimitLevel();
    if (next->getnQuality() == now->getnQuality()) return isEarly ? Status::strengthenEarly : Status::strengthen;
    return isEarly ? Status::advanceEarly : Status::advance;
}

static bool hasMaterials(const KovEquipTemplate& now) {
    const KovEquipTemplate::Items& items = now.getvItems();
    return std::all_of(items.begin(), items.end(), [](const auto& item) {
        const KovProp* const owned = KovPropManager::sharedInstance()->getPropById(item.first);
        return owned && owned->getnCount() >= item.second;
    });
}

Status KovEquipManager::getCMDEquipPointStatusByIndex(int slot) const {
    const Status status = getCMDEquipStatusByIndex(slot);
    if (status != Status::strengthen && status != Status::advance) return status;
    const KovEquipTemplate& now = *GetEquipByIndex(slot)->getpBaseData();
    if (status == Status::advance) return hasMaterials(now) ? status : Status::advanceEarly;
    return player().getnCoin() >= now.getnCoin() ? status : Status::strengthenEarly;
}

int KovEquipManager::getAdvanceLevelByIndex(int slot) const {
    const KovEquip* const equip = GetEquipByIndex(slot);
    const KovEquipTemplate* const now = equip ? equip->getpBaseData() : nullptr;
    const KovEquipTemplate* next = now;
    while (next && next->getnQuality() == now->getnQuality()) next = getEquipTemplateById(next->getnId() + 1);
    return next ? next->getnLimitLevel() : -1;
}

// --- requests ---

template <class Reply, class Message>
void KovEquipManager::strengthen(Message message, int slot) {
    message.set_index(slot);
    const auto strengthened = [](const Reply&) { notifications().post("MSG_CMD_StrengthenSuccess"); };
    const auto refused = [](int result, const Reply&) {
        if (result != Character_LackOpenUpEquipmentBattleId) return false;
        const int level = KovJsonManager::getGlobalConfig("OpenUpEquipmentLevelBattleFieldId").i();
        features().toast(text("CMAD_EQU_Open", level));
        return true;
    };
    request(this, message).template answer<Reply>(strengthened, refused).send();
}

void KovEquipManager::onEquipUpdate_Req(int slot) {
    strengthen<CMD_CRT_STC_UpEquipmentLevel>(CMD_CRT_CTS_UpEquipmentLevel(), slot);
}

void KovEquipManager::onEquipUpdateAll_Req(int slot) {
    strengthen<CMD_CRT_STC_OneKeyUpLevel>(CMD_CRT_CTS_OneKeyUpLevel(), slot);
}

void KovEquipManager::onEquipAdvance_Req(int slot) {
    CMD_CRT_CTS_UpEquipmentQuality message;
    message.set_index(slot);
    const auto advanced = [](const auto&) { notifications().post("MSG_CMD_AdvanceSuccess"); };
    const auto refused = [](int, const auto&) { return play(UiSound::refuse), false; };
    request(this, message).answer<CMD_CRT_STC_UpEquipmentQuality>(advanced, refused).send();
}
