/*
 * Builds the catalogue of items from the tables and keeps the player's counts in the same entries.
 * loadProp has to run first, since the other steps look items up to complete them, link them or
 * name them in rewards. The links between items are plain pointers into props_, which works
 * because a map's entries stay where they are. Afterwards only the counts change, through setCount
 * and clear, and the look-ups and lists read them from there.
 */
#include "Classes/player/items/Bag.h"

#include <algorithm>
#include <tuple>

#include "Classes/framework/data/Lookup.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"

void Bag::load() {
    loadProp();
    loadConsumption();
    loadExchange();
    loadReward();
}

void Bag::loadProp() {
    for (const TableRow& row : Table("Prop_ItemPrototype")) props_.emplace(row.i("Id"), row);
    // Several items may share an action id. emplace keeps the first, which is the one with the
    // lowest id, as the map runs in that order.
    for (const auto& [id, prop] : props_) byAction_.emplace(prop.getnActionId(), &prop);
}

void Bag::loadConsumption() {
    const Table uses("Prop_ItemConsumption");
    for (auto& [id, prop] : props_) {
        // Uses are found by the action id, not the item's own, so items with the same action share
        // one use. Items without a row keep their defaults.
        if (const TableRow use = uses.find("Id", prop.getnActionId())) {
            prop.setnUseType(use.i("Type"));
            prop.setnActionValue(use.i("Value"));
        }
    }
}

void Bag::loadExchange() {
    for (const TableRow& row : Table("Bag_ItemSourceExchange")) {
        KovProp* product = lookUp(props_, row.i("Id"));
        if (!product) continue;
        const auto parts = row.pairs("Items");
        const std::string kind = row.s("Type");
        if (kind == "0") {  // composed from one fragment
            // This kind needs exactly one part with a count of at least 1. Fragment and product
            // are then linked both ways, while count and price are kept at the fragment.
            KovProp* fragment = parts.size() == 1 ? lookUp(props_, parts[0].first) : nullptr;
            if (!fragment || parts[0].second < 1) continue;
            fragment->setpComposeNextProp(product);
            fragment->setnComposeCount(parts[0].second);
            fragment->setnComposePrice(row.i("Coin"));
            product->setpComposePrevProp(fragment);
        } else if (kind == "1") {  // exchanged for several materials
            if (parts.size() < 2) continue;
            for (auto [id, count] : parts) {
                KovProp* material = lookUp(props_, id);
                // A bad material is skipped alone, and the product keeps the others.
                if (!material || count < 1) continue;
                // Material and count are added together, so that the same index fits both lists.
                product->vMaterialProps.push_back(material);
                product->vMaterialCounts.push_back(count);
                product->setnExchangePrice(row.i("Coin"));
                auto& targets = material->vExchangeTargets;
                // A material may be named twice for one product, but the product is to appear once
                // among its targets.
                if (std::find(targets.begin(), targets.end(), product) == targets.end()) targets.push_back(product);
            }
        } else {
            product->setsGainFrom(row.s("Desc"));
        }
    }
}

// [{"Type":1,"Count":10,"ItemID":0}]
static std::vector<KovReward> rewardsIn(const std::string& json, const Bag& bag) {
    rapidjson::Document document;
    if (const std::string problem = engine::readJson(json, document); !problem.empty()) {
        engine::logWarning("Parse BattleField Reward error %s", problem.c_str());
        return {};
    }
    std::vector<KovReward> rewards;
    if (!document.IsArray()) return rewards;
    for (const auto& item : document.GetArray()) {
        // A field that is absent or no int gives the default, and so does an entry that is no
        // object: it becomes a reward of type kNoReward with count 0.
        const auto number = [&item](const char* name, int missing) {
            return item.IsObject() && item.HasMember(name) && item[name].IsInt() ? item[name].GetInt() : missing;
        };
        KovReward& reward = rewards.emplace_back();
        reward.setnType(number("Type", kNoReward));
        reward.setnCount(number("Count", 0));
        // An entry with "Type":1, "Count":10 and "ItemID":0 gets type 1 and count 10, and a null
        // template unless the table has an item 0.
        reward.setpProp(bag.getPropTemplateById(number("ItemID", 0)));
    }
    return rewards;
}

void Bag::loadReward() {
    for (const TableRow& row : Table("Glob_RewardConfig")) rewards_[row.i("ID")] = rewardsIn(row.s("Items"), *this);
}

const KovProp* Bag::getPropById(int id) const { return lookUp(props_, id); }
const KovProp* Bag::getPropByEquipId(int equipTemplateId) const { return lookUp(byAction_, equipTemplateId, nullptr); }

std::vector<const KovProp*> Bag::getPropByType(PropType type) const {
    std::vector<const KovProp*> owned;
    for (const auto& [id, prop] : props_) {
        if (prop.getnCount() != 0 && (type == PropType::any || prop.getnType() == type)) owned.push_back(&prop);
    }
    // Equal ones stay in the order of their ids.
    std::stable_sort(owned.begin(), owned.end(), [](const KovProp* a, const KovProp* b) {
        // Quality is negated so that the best comes first: 5 becomes -5 and sorts before -3. The
        // type isn't, so it ascends.
        return std::make_tuple(-a->getnQuality(), a->getnType()) < std::make_tuple(-b->getnQuality(), b->getnType());
    });
    return owned;
}

void Bag::removePropByType(PropType type, std::vector<const KovProp*>& props) {
    const auto isOfType = [type](const KovProp* prop) { return prop->getnType() == type; };
    // This shortens the caller's list and keeps the order of the rest; the items themselves stay
    // in the bag.
    props.erase(std::remove_if(props.begin(), props.end(), isOfType), props.end());
}

std::vector<const KovProp*> Bag::getFragmentByType(PropType type) const {
    std::vector<const KovProp*> fragments;
    for (const auto& [id, prop] : props_) {
        const KovProp* product = prop.getpComposeNextProp();
        if (prop.getnType() != PropType::fragment || prop.getnCount() == 0 || !product) continue;
        // The type asked for is that of the product, as the fragments themselves are all of type
        // fragment.
        if (type == PropType::any || product->getnType() == type) fragments.push_back(&prop);
    }
    return fragments;
}

const std::vector<KovReward>& Bag::getRewardById(int id) const {
    // An unknown id needs something that outlives the call, because a reference is returned.
    static const std::vector<KovReward> none;
    const auto* rewards = lookUp(rewards_, id);
    return rewards ? *rewards : none;
}

void Bag::clear() {
    // Entries are kept and only their counts reset, so pointers handed out earlier stay valid.
    for (auto& [id, prop] : props_) prop.setnCount(0);
}

void Bag::setCount(int id, int count) {
    // Items come from the tables alone: a count for an unknown id is logged and dropped, not
    // added.
    if (KovProp* prop = lookUp(props_, id)) return prop->setnCount(count);
    engine::logWarning("Prop %d not exist!!!", id);
}
