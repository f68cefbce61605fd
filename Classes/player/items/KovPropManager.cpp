/*
 * Turns what the server tells of the bag into counts, and what the player does into requests. A
 * full list replaces the bag, an update sets totals and a deletion subtracts; each then posts one
 * MSG_PROP_DataUpdated, when all its counts are in place. Requests leave the counts alone, and the
 * answers handled here post a notification or show rewards.
 */
#include "Classes/player/items/KovPropManager.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/ItemUses.h"
#include "Item.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

// --- what the server tells ---

void KovPropManager::init() {
    load();
    observe<CMD_ITEM_STC_BAGINFO>(this, [this](const auto& message) { onPropReload(message); });
    observe<CMD_ITEM_STC_UPDATEITEM>(this, [this](const auto& message) { onPropUpdate(message); });
    observe<CMD_ITEM_STC_DELETEITEM>(this, [this](const auto& message) { onPropRemove(message); });
    observe<CMD_ITEM_STC_USEITEM>(this, Ignore());  // shows each refusal, however many uses are on their way
}

static void tellChange() { notifications().post("MSG_PROP_DataUpdated"); }

void KovPropManager::onPropReload(const CMD_ITEM_STC_BAGINFO& message) {
    // The message lists the whole bag, so an item that it no longer names must not keep its old
    // count.
    clear();
    for (const ItemInfo& item : message.item_list()) setCount(item.template_id(), item.count());
    tellChange();
}

void KovPropManager::onPropUpdate(const CMD_ITEM_STC_UPDATEITEM& totals) {
    for (const ItemInfo& item : totals.item_list()) {
        const KovProp* const prop = getPropById(item.template_id());
        if (prop) logInfo("Update Prop %s: %d", prop->getsName().c_str(), item.count());
        // The count is the new total, not a difference. The lookup above serves the log alone, so
        // an item without an entry is still passed on.
        setCount(item.template_id(), item.count());
    }
    tellChange();
}

void KovPropManager::onPropRemove(const CMD_ITEM_STC_DELETEITEM& losses) {
    for (const ItemInfo& item : losses.item_list()) {
        const KovProp* const prop = getPropById(item.template_id());
        if (prop) logInfo("Remove Prop %s: %d", prop->getsName().c_str(), item.count());
        // Here the count is what was lost: 10 owned and 3 lost leave 7. The subtraction runs in 64
        // bits so that it can't overflow before bounded sees it.
        setCount(item.template_id(), prop ? bounded(int64_t{prop->getnCount()} - item.count()) : 0);
    }
    tellChange();
}

// --- what the player does ---

template <class Message>
static void addItem(Message& message, int id, int count) {
    // The new entry belongs to the message, so the reference is good as long as the message is.
    // Works for whatever has an item_list of ItemInfo, be it a message or a part of one.
    ItemInfo& item = *message.add_item_list();
    item.set_template_id(id);
    item.set_count(count);
}

void KovPropManager::addProp(int id, int count) {
    CMD_ITEM_CTS_ADDITEM message;
    addItem(message, id, count);
    request(this, message).send();
}

void KovPropManager::removeProp(int id, int count) {
    CMD_ITEM_CTS_DELETEITEM message;
    addItem(message, id, count);
    sell(message);
}

void KovPropManager::removeProp(const std::vector<const KovProp*>& stacks) {
    CMD_ITEM_CTS_DELETEITEM message;
    // Sells whole stacks, by the counts they have at the time of the call.
    for (const KovProp* stack : stacks) addItem(message, stack->getnId(), stack->getnCount());
    sell(message);
}

void KovPropManager::sell(const CMD_ITEM_CTS_DELETEITEM& message) {
    // The answer to a sale says only that it went through. The lost items come in
    // CMD_ITEM_STC_DELETEITEM, which onPropRemove takes off the bag.
    request(this, message).answer<CMD_ITEM_STC_SELLITEM>([](const auto&) { onPropSold(); }).send();
}

void KovPropManager::onPropSold() { notifications().post("MSG_PROP_Sold"); }

void KovPropManager::useNormalProp(int id, int count) {
    CMD_ITEM_CTS_USEOTHERITEM message;
    addItem(message, id, count);
    request(this, message).answer<CMD_ITEM_STC_USEOTHERITEM>(onPropUseNormal).send();
}

void KovPropManager::onPropUseNormal(const CMD_ITEM_STC_USEOTHERITEM& reply) {
    // Shows what was gained without adding it to the bag, whose counts come from the server's item
    // messages.
    features().rewards(readRewards(reply.reward_list()), text("Prop_Format_5"));
}

void KovPropManager::exchangeProp(int id, int count) {
    CMD_ITEM_CTS_EXCHANGEITEM message;
    message.set_template_id(id);
    message.set_count(count);
    request(this, message).answer<CMD_ITEM_STC_EXCHANGEITEM>([](const auto&) { onPropExchange(); }).send();
}

void KovPropManager::onPropExchange() { notifications().post("MSG_PROP_Exchange"); }

// --- items for soldiers ---

static void addUse(CMD_ITEM_CTS_USEITEM& message, const std::string& param, int id, int count) {
    constexpr int kSoldier = 1;
    // A soldier or an item with no share leaves no entry, so callers may pass their lists
    // unfiltered.
    if (count <= 0) return;
    auto& use = *message.add_item_list();
    use.set_objtype(kSoldier);
    use.set_param(param);
    addItem(use, id, count);
}

static void feed(KovPropManager* bag, const CMD_ITEM_CTS_USEITEM& message) {
    // When addUse has skipped all shares, nothing is sent and no answer is awaited.
    if (message.item_list_size() > 0) request(bag, message).awaiting<CMD_ITEM_STC_USEITEM>().withoutSpinner().send();
}

bool KovPropManager::awaitFeeding() { return showWait(ITEM_CTS_USEITEM); }

void KovPropManager::useProp(const std::vector<KovPackUseData>& soldiers, int id) {
    CMD_ITEM_CTS_USEITEM message;
    // One item for many soldiers, with an entry for each who gets some. soldierUseProp is the
    // reverse: one soldier, many items.
    for (const KovPackUseData& share : soldiers) {
        addUse(message, share.getpArms()->getsInstanceID(), id, share.getnUseCount());
    }
    feed(this, message);
}

void KovPropManager::soldierUseProp(const std::vector<KovSoldierExpUseData>& items, const std::string& soldier) {
    CMD_ITEM_CTS_USEITEM message;
    // What was eaten is the count at the start less what is left: 20 and 14 make a use of 6, and
    // an untouched item makes 0, which addUse skips.
    for (const KovSoldierExpUseData& left : items) {
        // Not by what the bag holds now: that may have changed since the player began.
        addUse(message, soldier, left.getpProp()->getnId(), left.getnSrcCount() - left.getnCount());
    }
    feed(this, message);
}

Request KovPropManager::equipProp(int id, const std::string& param) {
    CMD_ITEM_CTS_USEITEM message;
    addUse(message, param, id, 1);
    // Returned unsent, so nothing reaches the server until the caller has added his handlers and
    // called send.
    Request use = request(this, message);
    use.refusal<CMD_ITEM_STC_USEITEM>(Silently());  // ends the wait; the lasting observer has told the player
    return use;
}
