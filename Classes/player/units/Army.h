#pragma once
#include <map>
#include <string>
#include <vector>

#include "Classes/player/units/KovArms.h"
#include "engine/base/Object.h"

namespace RuvEntity {
class CMD_SOLR_STC_SOLDIERINFO;
}

// The soldiers that the player owns, in the order of their guids. A soldier stays the same object for as long as the
// player has it, however often the server sends it anew; lists hand out plain pointers, to be used at once.
class Army {
public:
    // What the server says of soldiers: that some are new, that some have changed, or that these are all.
    void onSoldierListEvent(const RuvEntity::CMD_SOLR_STC_SOLDIERINFO& message);
    // What the bag, which has changed, has for each soldier.
    void updateArmyState();
    void remove(const std::string& guid);

    KovArms* GetArmsByInstanceId(const std::string& guid) const;
    KovArms* GetArmsById(int templateId) const;
    int getSoldierCountById(int templateId) const;
    std::vector<KovArms*> GetArms() const;
    std::vector<std::string> GetAllSoliderIcons() const;              // one of each
    std::vector<const SolrBaseSoldier*> GetToRecruitSoldier() const;  // of which the player has none yet

    bool IsHaveNewArms() const;
    void ResetAllArmsNonew();

    // The soldier that changed last, as it was before; null until one has.
    KovArms* getpPreArms() const { return pPreArms; }

    KOV_READONLY(bool, bArmyUpdate)  // some soldier has something to do

private:
    KovArms* InsertArms(const RuvEntity::SoldierInfo& info);
    void UpdateSoldier(const RuvEntity::SoldierInfo& info);
    void ResetArms(const RuvEntity::CMD_SOLR_STC_SOLDIERINFO& message);

    std::map<std::string, engine::Ref<KovArms>> soldiers_;
    engine::Ref<KovArms> pPreArms;
};
