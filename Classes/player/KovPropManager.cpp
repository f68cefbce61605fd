/*
 * Turns the server's item messages into counts in the bag, and the player's wishes into requests.
 * Of the three messages observed in init, one replaces the whole bag, one brings new totals and
 * one tells how many have gone. Selling, using and exchanging leave the counts alone; their
 * answers only report success or show rewards. init has to run before these messages come, as
 * nobody listens for them until then.
 */
#include "Classes/player/KovPropManager.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Text.h"
#include "Classes/player/ItemUses.h"
#include "Item.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

// --- what the server tells ---

// Some come with their new total, others with how many have gone.
static void change(Bag& bag, const ItemInfo& item, bool isTotal) {
    const KovProp* const prop = bag.getPropById(item.template_id());
    if (prop) logInfo(isTotal ? "Update Prop %s: %d" : "Remove Prop %s: %d", prop->getsName().c_str(), item.count());
    // Of 10 held, a message that 3 have gone leaves 10 - 3 = 7, while an update to 3 leaves 3.
    bag.setCount(item.template_id(), isTotal || !prop ? item.count() : prop->getnCount() - item.count());
}

void KovPropManager::init() {
    load();
    const auto changed = [] { notifications().post("MSG_PROP_DataUpdated"); };
    observe<CMD_ITEM_STC_BAGINFO>(this, [this, changed](const auto& message) {
        // The list stands for the whole bag, so the old counts go first; an item it no longer
        // names would otherwise stay.
        clear();
        for (const ItemInfo& item : message.item_list()) setCount(item.template_id(), item.count());
        // Told once, after the loop, so that no listener looks at a half filled bag.
        changed();
    });
    observe<CMD_ITEM_STC_UPDATEITEM>(this, [this, changed](const auto& message) {
        for (const ItemInfo& item : message.item_list()) change(*this, item, true);
        changed();
    });
    observe<CMD_ITEM_STC_DELETEITEM>(this, [this, changed](const auto& message) {
        for (const ItemInfo& item : message.item_list()) change(*this, item, false);
        changed();
    });
}

// --- what the player does ---

template <class Message>
static void addItem(Message& message, int id, int count) {
    ItemInfo& item = *message.add_item_list();
    item.set_template_id(id);
    item.set_count(count);
}

void KovPropManager::removeProp(int id, int count) {
    CMD_ITEM_CTS_DELETEITEM message;
    addItem(message, id, count);
    sell(message);
}

void KovPropManager::removeProp(const std::vector<const KovProp*>& stacks) {
    CMD_ITEM_CTS_DELETEITEM message;
    // Each stack is sold whole, with the count it has at this moment.
    for (const KovProp* stack : stacks) addItem(message, stack->getnId(), stack->getnCount());
    sell(message);
}

// Both ways of selling end here. The request is a deletion, but its answer comes as
// CMD_ITEM_STC_SELLITEM.
void KovPropManager::sell(const CMD_ITEM_CTS_DELETEITEM& message) {
    const auto sold = [](const auto&) { notifications().post("MSG_PROP_Sold"); };
    request(this, message).answer<CMD_ITEM_STC_SELLITEM>(sold).send();
}

void KovPropManager::useNormalProp(int id, int count) {
    CMD_ITEM_CTS_USEOTHERITEM message;
    addItem(message, id, count);
    const auto used = [](const CMD_ITEM_STC_USEOTHERITEM& reply) {
        features().rewards(readRewards(reply.reward_list()), text("Prop_Format_5"));
    };
    request(this, message).answer<CMD_ITEM_STC_USEOTHERITEM>(used).send();
}

void KovPropManager::exchangeProp(int id, int count) {
    CMD_ITEM_CTS_EXCHANGEITEM message;
    message.set_template_id(id);
    message.set_count(count);
    const auto made = [](const auto&) { notifications().post("MSG_PROP_Exchange"); };
    request(this, message).answer<CMD_ITEM_STC_EXCHANGEITEM>(made).send();
}

// --- experience for soldiers ---

static void addMeal(CMD_ITEM_CTS_USEITEM& message, const std::string& soldier, int id, int count) {
    // A soldier who gets nothing adds no entry, so feed can tell by an empty list that there is
    // nothing to send.
    if (count <= 0) return;
    constexpr int kSoldier = 1;
    auto& meal = *message.add_item_list();
    meal.set_objtype(kSoldier);
    meal.set_param(soldier);
    addItem(meal, id, count);
}

static void feed(KovPropManager* owner, const CMD_ITEM_CTS_USEITEM& message) {
    if (message.item_list_size() == 0) return;
    request(owner, message).answer<CMD_ITEM_STC_USEITEM>().withoutSpinner().send();
}

void KovPropManager::useProp(const std::vector<KovPackUseData>& soldiers, int id) {
    CMD_ITEM_CTS_USEITEM message;
    for (const KovPackUseData& share : soldiers) {
        addMeal(message, share.getpArms()->getsInstanceID(), id, share.getnUseCount());
    }
    feed(this, message);
}

void KovPropManager::soldierUseProp(const std::vector<KovSoldierExpUseData>& items, const std::string& soldier) {
    CMD_ITEM_CTS_USEITEM message;
    for (const KovSoldierExpUseData& item : items) {
        // What there was less what is left: 12 and 9 send 3. An untouched item gives 0, which
        // addMeal drops.
        addMeal(message, soldier, item.getpProp()->getnId(), item.getnSrcCount() - item.getnCount());
    }
    feed(this, message);
}
