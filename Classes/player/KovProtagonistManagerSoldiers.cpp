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

void KovProtagonistManager::observeSoldiers() {
    observe<CMD_SOLR_STC_SOLDIERINFO>(this, [this](const auto& message) { onSoldierListEvent(message); });
    observe<CMD_SOLR_STC_UPDATEEXP>(this, [this](const auto& message) {
        if (KovArms* soldier = GetArmsByInstanceId(message.guid())) soldier->setnExp(message.exp());
    });
    observe<CMD_SOLR_STC_UPDATE_OTHER_STATUS>(this, [this](const auto& message) {
        constexpr int kMining = 0;
        for (const SoldierStatus& status : message.status()) {
            KovArms* soldier = status.type() == kMining ? GetArmsByInstanceId(status.guid()) : nullptr;
            if (soldier) soldier->setbIsInMining(status.status() != 0);
        }
    });
    notifications().observe(this, "MSG_PROP_DataUpdated", [this](Object*) { updateArmyState(); });
}

void KovProtagonistManager::onAddSoldier_Req(int templateId) {
    logInfo("KovProtagonistManager::onAddSoldier_Req templateId = %d", templateId);
    CMD_SOLR_CTS_ADDSOLDIER message;
    message.set_template_id(templateId);
    const auto added = [](const auto&) { notifications().post("MSG_SLOR_Add_Success"); };
    request(this, message).answer<CMD_SOLR_STC_ADDSOLDIER>(added).send();
}

void KovProtagonistManager::onSoldierQualityUp_Req(const std::string& guid) {
    logInfo("KovProtagonistManager::onSoldierQualityUp_Req guid = %s", guid.c_str());
    CMD_SOLR_CTS_UPQUALITY message;
    message.set_guid(guid);
    const auto raised = [](const auto&) { notifications().post("MSG_SLOR_QualityUp"); };
    request(this, message).answer<CMD_SOLR_STC_UPQUALITY>(raised).send();
}

void KovProtagonistManager::onSoldierStarUp_Req(const std::string& guid) {
    logInfo("KovProtagonistManager::onSoldierStarUp_Req guid = %s", guid.c_str());
    CMD_SOLR_CTS_UPSTAR message;
    message.set_guid(guid);
    const auto raised = [](const auto&) { notifications().post("MSG_SLOR_StarUp"); };
    request(this, message).answer<CMD_SOLR_STC_UPSTAR>(raised).send();
}

void KovProtagonistManager::onDeleteSoldier_Req(const std::vector<std::string>& guids) {
    CMD_SOLR_CTS_DELETESOLDIER message;
    for (const std::string& guid : guids) message.add_guid(guid);
    const auto unmark = [this] {
        for (KovArms* soldier : GetArms()) soldier->setbToBeRetire(false);
    };
    const auto retired = [this, unmark](const CMD_SOLR_STC_DELETESOLDIER& reply) {
        unmark();
        for (const std::string& guid : reply.guid()) remove(guid);
        notifications().post("MSG_SLOR_Delete");
        notifications().post("MSG_Retired_Refresh");
    };
    const auto refused = [unmark](int, const auto&) { return unmark(), false; };
    if (!request(this, message).answer<CMD_SOLR_STC_DELETESOLDIER>(retired, refused).send()) return;
    for (const std::string& guid : guids) {
        if (KovArms* soldier = GetArmsByInstanceId(guid)) soldier->setbToBeRetire(true);
    }
}

// Putting on is the use of an item, and either message may refuse it.
void KovProtagonistManager::onSoldierPutOn_Req(const KovEquip& equip, const KovArms& soldier) {
    KovPropManager& bag = *KovPropManager::sharedInstance();
    const KovProp* const item = bag.getPropByEquipId(equip.getnTemplateId());
    if (!item) return;
    const auto tell = [](bool success) { notifications().post("MSG_SLOR_EquipPutOn", Value::create(success)); };
    const auto worn = [tell](const auto&) { tell(true); };
    const auto refused = [tell](int, const auto&) { return tell(false), false; };
    const std::string place = soldier.getsInstanceID() + "," + std::to_string(equip.getnIndex());
    bag.equipProp(item->getnId(), place).answer<CMD_SOLR_STC_WEAREQUIPMENT>(worn, refused).send();
}
