#pragma once
#include <map>
#include <vector>

#include "Classes/player/items/KovProp.h"
#include "Classes/player/items/KovReward.h"

// Every item that the tables know, with how many of it the player owns, and the lists of rewards that tables name. The
// entries live as long as the bag. Look-ups answer null for what no table holds.
class Bag {
public:
    const KovProp* getPropById(int id) const;
    const KovPropTemplate* getPropTemplateById(int id) const { return getPropById(id); }
    const KovProp* getPropByEquipId(int equipTemplateId) const;  // what stands for this equipment

    // Owned items by quality, the best first; equal ones by type, then by id.
    std::vector<const KovProp*> getPropByType(PropType type) const;
    static void removePropByType(PropType type, std::vector<const KovProp*>& props);
    // Owned fragments of which something of this type can be made.
    std::vector<const KovProp*> getFragmentByType(PropType type) const;

    const std::vector<KovReward>& getRewardById(int id) const;

    void clear();  // nothing is owned any more
    void setCount(int id, int count);

protected:
    void load();  // after the equipment of soldiers

private:
    void loadProp();
    void loadConsumption();
    void loadExchange();
    void loadReward();

    std::map<int, KovProp> props_;
    std::map<int, const KovProp*> byAction_;
    std::map<int, std::vector<KovReward>> rewards_;
};
