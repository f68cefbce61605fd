// What the player asks of the server for his soldiers, and what it tells of them.
#include "Classes/Network/Request.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "soldier.pb.h"

using namespace engine;
using namespace RuvEntity;

// Answers to recruiting, raising and retiring are handled here and not where they are asked for;
// those requests only wait for them.
void KovProtagonistManager::observeSoldiers() {
    observe<CMD_SOLR_STC_SOLDIERINFO>(this, [this](const auto& message) { onSoldierListEvent(message); });
    observe<CMD_SOLR_STC_UPDATEEXP>(this, [this](const auto& message) { onSoldierEXPUpdate(message); });
    observe<CMD_SOLR_STC_UPDATE_OTHER_STATUS>(this, [this](const auto& message) { onSoldierStatusUpdate(message); });
    observe<CMD_SOLR_STC_ADDSOLDIER>(this, [](const auto&) { onAddSoldier_Res(); });
    observe<CMD_SOLR_STC_UPQUALITY>(this, [](const auto&) { onSoldierQualityUp_Res(); });
    observe<CMD_SOLR_STC_UPSTAR>(this, [](const auto&) { onSoldierStarUp_Res(); });
    observe<CMD_SOLR_STC_DELETESOLDIER>(
        this, [this](const auto& reply) { onDeleteSoldier_Res(reply); },
        [this](int, const auto&) { return clearRetireMarks(), false; });
    // The army's state is worked out again whenever the bag changes, as its counts arrive apart
    // from the soldiers.
    notifications().observe(this, "MSG_PROP_DataUpdated", [this](Object*) { updateArmyState(); });
}

// --- single values ---

void KovProtagonistManager::onSoldierEXPUpdate(const CMD_SOLR_STC_UPDATEEXP& message) {
    // A soldier who isn't in the army is passed over.
    if (KovArms* soldier = GetArmsByInstanceId(message.guid())) soldier->setnExp(message.exp());
}

void KovProtagonistManager::onSoldierStatusUpdate(const CMD_SOLR_STC_UPDATE_OTHER_STATUS& message) {
    constexpr int kMining = 0;
    for (const SoldierStatus& status : message.status()) {
        // Only entries of type 0 are looked up: type 0 with status 1 sets the mining mark, with
        // status 0 clears it, and another type changes nothing.
        KovArms* soldier = status.type() == kMining ? GetArmsByInstanceId(status.guid()) : nullptr;
        if (soldier) soldier->setbIsInMining(status.status() != 0);
    }
}

// --- recruiting and raising; the soldier itself comes in a list ---

void KovProtagonistManager::onAddSoldier_Req(int templateId) {
    logInfo("KovProtagonistManager::onAddSoldier_Req templateId = %d", templateId);
    CMD_SOLR_CTS_ADDSOLDIER message;
    message.set_template_id(templateId);
    // Nothing is added to the army here; the answer only leads to the notification in
    // onAddSoldier_Res.
    request(this, message).awaiting<CMD_SOLR_STC_ADDSOLDIER>().send();
}

void KovProtagonistManager::onAddSoldier_Res() { notifications().post("MSG_SLOR_Add_Success"); }

void KovProtagonistManager::onSoldierQualityUp_Req(const std::string& guid) {
    logInfo("KovProtagonistManager::onSoldierQualityUp_Req guid = %s", guid.c_str());
    CMD_SOLR_CTS_UPQUALITY message;
    message.set_guid(guid);
    request(this, message).awaiting<CMD_SOLR_STC_UPQUALITY>().send();
}

void KovProtagonistManager::onSoldierQualityUp_Res() { notifications().post("MSG_SLOR_QualityUp"); }

void KovProtagonistManager::onSoldierStarUp_Req(const std::string& guid) {
    logInfo("KovProtagonistManager::onSoldierStarUp_Req guid = %s", guid.c_str());
    CMD_SOLR_CTS_UPSTAR message;
    message.set_guid(guid);
    request(this, message).awaiting<CMD_SOLR_STC_UPSTAR>().send();
}

void KovProtagonistManager::onSoldierStarUp_Res() { notifications().post("MSG_SLOR_StarUp"); }

// --- retiring ---

void KovProtagonistManager::onDeleteSoldier_Req(const std::vector<std::string>& guids) {
    CMD_SOLR_CTS_DELETESOLDIER message;
    for (const std::string& guid : guids) message.add_guid(guid);
    // Marks are set only once the request is on its way. Without one, no answer would come to
    // clear them.
    if (!request(this, message).awaiting<CMD_SOLR_STC_DELETESOLDIER>().send()) return;
    // The soldiers stay in the army with their mark until the answer. Success removes those it
    // names, a refusal only unmarks.
    for (const std::string& guid : guids) {
        if (KovArms* soldier = GetArmsByInstanceId(guid)) soldier->setbToBeRetire(true);
    }
}

void KovProtagonistManager::onDeleteSoldier_Res(const CMD_SOLR_STC_DELETESOLDIER& reply) {
    // Clears all marks, not just those of the soldiers named in the reply, so one who was asked
    // for but not removed doesn't stay marked.
    clearRetireMarks();
    for (const std::string& guid : reply.guid()) remove(guid);
    // Posted after the removal, so that listeners find the smaller army.
    notifications().post("MSG_SLOR_Delete");
    notifications().post("MSG_Retired_Refresh");
}

// Goes through the whole army, as nothing keeps the list of those who were asked for.
void KovProtagonistManager::clearRetireMarks() {
    for (KovArms* soldier : GetArms()) soldier->setbToBeRetire(false);
}

// --- equipment ---

// Putting on is the use of an item, and either message may refuse it.
void KovProtagonistManager::onSoldierPutOn_Req(const KovEquip& equip, const KovArms& soldier) {
    KovPropManager& bag = *KovPropManager::sharedInstance();
    const KovProp* const item = bag.getPropByEquipId(equip.getnTemplateId());
    // The bag is searched by the equipment's template, and without a matching item nothing is sent
    // and no notification follows.
    if (!item) return;
    const auto worn = [](const auto&) { onSoldierPutOn_Res(true); };
    const auto refused = [](int, const auto&) { return onSoldierPutOn_Res(false), false; };
    // Soldier and slot go as one text: the guid "a7" and index 2 give "a7,2".
    const std::string place = soldier.getsInstanceID() + "," + std::to_string(equip.getnIndex());
    // Unlike the requests above, this one brings its own handlers, and both outcomes end in
    // onSoldierPutOn_Res.
    bag.equipProp(item->getnId(), place).answer<CMD_SOLR_STC_WEAREQUIPMENT>(worn, refused).send();
}

void KovProtagonistManager::onSoldierPutOn_Res(bool isWorn) {
    // Posted for a refusal too, with false, so listeners must look at the value and not take the
    // notification for success.
    notifications().post("MSG_SLOR_EquipPutOn", Value::create(isWorn));
}
