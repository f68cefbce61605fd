/*
 * Keeps the commander's slots in step with the server and works out what can be done next with
 * them. Table rows fill templates_ once, equipment messages fill equips_, and the status questions
 * weigh the two against the commander's level, his coins and the bag. A request carries nothing
 * but a slot number. Its success is passed on as a notification, while equips_ changes only when
 * an equipment message arrives.
 */
#include "Classes/player/items/KovEquipManager.h"

#include <algorithm>
#include <climits>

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

// Answers whether it has told the player why. Any other result shows nothing and gives false.
static bool explainClosedEquipment(int result) {
    if (result != Character_LackOpenUpEquipmentBattleId) return false;
    features().toast(text("CMAD_EQU_Open", KovJsonManager::getGlobalConfig("OpenUpEquipmentLevelBattleFieldId").i()));
    return true;
}

void KovEquipManager::initEquip() {
    // try_emplace keeps the first row of an Id. A std::map doesn't move its entries, so pointers
    // to these templates stay good as more are added.
    for (const TableRow& row : Table("Cmad_Equipment")) templates_.try_emplace(row.i("Id"), row, false);
    observe<CMD_CRT_STC_EQUIPMENT>(this, [this](const auto& message) { onEquitEvent(message); });
    const auto strengthened = [](const auto&) { onEquipUpdate_Res(); };
    const auto refused = [](int result, const auto&) { return explainClosedEquipment(result); };
    observe<CMD_CRT_STC_UpEquipmentLevel>(this, strengthened, refused);
    observe<CMD_CRT_STC_OneKeyUpLevel>(this, strengthened, refused);
    // The comma operator plays the sound and then yields false, which is also what
    // explainClosedEquipment gives for a result it has no words for.
    observe<CMD_CRT_STC_UpEquipmentQuality>(
        this, [](const auto&) { onEquipAdvance_Res(); }, [](int, const auto&) { return play(UiSound::refuse), false; });
    // Coins and materials decide the point status, so it can change while the equipment stays the
    // same. KovPropManager posts the second of these after each change of the bag.
    for (const char* change : {"MSG_Public_Update_RedPoint", "MSG_PROP_DataUpdated"}) {
        notifications().observe(this, change, [this](Object*) { updateCMDEquipStatus(); });
    }
}

void KovEquipManager::onEquitEvent(const CMD_CRT_STC_EQUIPMENT& message) {
    // A slot that the message leaves out keeps its piece. The check follows the loop, so it sees
    // all the new pieces at once.
    for (const Equipment& piece : message.equipment_list()) {
        equips_[piece.index()].init(piece.index(), piece.template_id(), EquipState::worn);
    }
    updateCMDEquipStatus();
}

void KovEquipManager::updateCMDEquipStatus() {
    // Before the first equipment message there is nothing to judge, though the other notifications
    // may already come in.
    if (!equips_.empty()) KovCommandManager::sharedInstance()->onCheckPointStatus();
}

const KovEquipTemplate* KovEquipManager::getEquipTemplateById(int id) const { return lookUp(templates_, id); }
const KovEquip* KovEquipManager::GetEquipByIndex(int slot) const { return lookUp(equips_, slot); }

// --- what comes next ---

const KovEquipTemplate* KovEquipManager::templateAfter(int id) const {
    // Adding 1 to INT_MAX would overflow a signed int, which is undefined behaviour.
    return id < INT_MAX ? getEquipTemplateById(id + 1) : nullptr;
}

Status KovEquipManager::getCMDEquipStatusByIndex(int slot) const {
    if (slot < 1 || slot > kSlots) return Status::unknown;
    const KovEquip* const equip = GetEquipByIndex(slot);
    if (!equip) return Status::strengthenEarly;
    const KovEquipTemplate *now = equip->getpBaseData(), *next = equip->getpNextTempEquip();
    // A missing next step means the end of the line, so this must be settled before the two
    // qualities are compared.
    if (!now || !next) return Status::full;
    // The limit is that of the present step, not of the next. With a limit of 20, a commander of
    // level 19 gets the early status and one of level 20 the other.
    const bool isEarly = player().GetCommander()->getnLevel() < now->getnLimitLevel();
    if (next->getnQuality() == now->getnQuality()) return isEarly ? Status::strengthenEarly : Status::strengthen;
    return isEarly ? Status::advanceEarly : Status::advance;
}

static bool hasMaterials(const KovEquipTemplate& now) {
    const KovEquipTemplate::Items& items = now.getsItemId();
    // An empty list counts as paid for, since all_of is true of nothing. An item that the bag
    // doesn't find counts as lacking.
    return std::all_of(items.begin(), items.end(), [](const auto& item) {
        const KovProp* const owned = KovPropManager::sharedInstance()->getPropById(item.first);
        return owned && owned->getnCount() >= item.second;
    });
}

Status KovEquipManager::getCMDEquipPointStatusByIndex(int slot) const {
    const Status status = getCMDEquipStatusByIndex(slot);
    if (status != Status::strengthen && status != Status::advance) return status;
    // Neither pointer can be null here: strengthen and advance are given only for a slot with a
    // piece and a template.
    const KovEquipTemplate& now = *GetEquipByIndex(slot)->getpBaseData();
    if (status == Status::advance) return hasMaterials(now) ? status : Status::advanceEarly;
    // Having exactly the price is enough: at a price of 500, 500 coins give strengthen and 499
    // give strengthenEarly.
    return player().getnCoin() >= now.getnCoin() ? status : Status::strengthenEarly;
}

int KovEquipManager::getAdvanceLevelByIndex(int slot) const {
    const KovEquip* const equip = GetEquipByIndex(slot);
    const KovEquipTemplate* const now = equip ? equip->getpBaseData() : nullptr;
    // Starts from the present step, so a null piece or template ends the walk at once. If ids 11
    // and 12 have quality 2 and id 13 has quality 3, a piece at 11 gets the limit level of 13.
    const KovEquipTemplate* next = now;
    while (next && next->getnQuality() == now->getnQuality()) next = templateAfter(next->getnId());
    return next ? next->getnLimitLevel() : -1;
}

// --- requests ---

template <class Message>
static Request requestFor(KovEquipManager* owner, int slot) {
    Message message;
    message.set_index(slot);
    return request(owner, message);
}

void KovEquipManager::onEquipUpdate_Req(int slot) {
    // The answer is handled by the lasting observers of initEquip, for success as for refusal.
    requestFor<CMD_CRT_CTS_UpEquipmentLevel>(this, slot).awaiting<CMD_CRT_STC_UpEquipmentLevel>().send();
}

void KovEquipManager::onEquipUpdateAll_Req(int slot) {
    requestFor<CMD_CRT_CTS_OneKeyUpLevel>(this, slot).awaiting<CMD_CRT_STC_OneKeyUpLevel>().send();
}

void KovEquipManager::onEquipAdvance_Req(int slot) {
    requestFor<CMD_CRT_CTS_UpEquipmentQuality>(this, slot).awaiting<CMD_CRT_STC_UpEquipmentQuality>().send();
}

void KovEquipManager::onEquipUpdate_Res() { notifications().post("MSG_CMD_StrengthenSuccess"); }
void KovEquipManager::onEquipAdvance_Res() { notifications().post("MSG_CMD_AdvanceSuccess"); }
