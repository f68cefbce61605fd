#pragma once
#include <string>
#include <vector>

#include "Classes/framework/DataManager.h"
#include "Classes/player/Bag.h"

class KovPackUseData;
class KovSoldierExpUseData;
namespace RuvEntity {
class CMD_ITEM_CTS_DELETEITEM;
}

// The player's items, and what he does with them. A request changes no count; the server tells the new ones by itself,
// and "MSG_PROP_DataUpdated" then tells everybody here.
class KovPropManager : public Singleton<KovPropManager>, public Bag {
public:
    void init();  // a step of loading

    void removeProp(int id, int count);  // sells them
    void removeProp(const std::vector<const KovProp*>& stacks);
    void useNormalProp(int id, int count);  // and shows what they held
    void exchangeProp(int id, int count);   // makes them, from a fragment or from materials

    // Experience, without making the player wait.
    void useProp(const std::vector<KovPackUseData>& soldiers, int id);
    void soldierUseProp(const std::vector<KovSoldierExpUseData>& items, const std::string& soldier);

private:
    void sell(const RuvEntity::CMD_ITEM_CTS_DELETEITEM& message);
};
