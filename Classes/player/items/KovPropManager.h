#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/player/items/Bag.h"

class KovPackUseData;
class KovSoldierExpUseData;
class Request;
namespace RuvEntity {
class CMD_ITEM_CTS_DELETEITEM;
class CMD_ITEM_STC_BAGINFO;
class CMD_ITEM_STC_DELETEITEM;
class CMD_ITEM_STC_UPDATEITEM;
class CMD_ITEM_STC_USEOTHERITEM;
}  // namespace RuvEntity

// The player's items, and what he does with them. A request changes no count; the server tells the new ones by itself,
// and "MSG_PROP_DataUpdated" then tells everybody here.
class KovPropManager : public Singleton<KovPropManager>, public Bag {
public:
    void init();  // a step of loading

    void addProp(int id, int count);     // for nothing, where a server allows that
    void removeProp(int id, int count);  // sells them
    void removeProp(const std::vector<const KovProp*>& stacks);
    void useNormalProp(int id, int count);  // and shows what they held
    void exchangeProp(int id, int count);   // makes them, from a fragment or from materials

    // Experience, without making the player wait.
    void useProp(const std::vector<KovPackUseData>& soldiers, int id);
    void soldierUseProp(const std::vector<KovSoldierExpUseData>& items, const std::string& soldier);
    // For who would feed again at once: until the answer has come, the bag still holds what was eaten. Shows the wait,
    // and answers whether there is one.
    static bool awaitFeeding();

    // Puts equipment on, for "guid,slot". The caller adds what the soldier's answer means, and sends it.
    Request equipProp(int id, const std::string& param);

private:
    void onPropReload(const RuvEntity::CMD_ITEM_STC_BAGINFO& message);
    void onPropUpdate(const RuvEntity::CMD_ITEM_STC_UPDATEITEM& totals);
    void onPropRemove(const RuvEntity::CMD_ITEM_STC_DELETEITEM& losses);
    void sell(const RuvEntity::CMD_ITEM_CTS_DELETEITEM& message);
    static void onPropSold();
    static void onPropUseNormal(const RuvEntity::CMD_ITEM_STC_USEOTHERITEM& reply);
    static void onPropExchange();
};
