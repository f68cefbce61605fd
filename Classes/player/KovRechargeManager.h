#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

namespace RuvEntity {
class CMD_RECHARGE_STC_RECHARGERESPONSE;
class CMD_RECHARGE_STC_SENDEXTREMEINFO;
class CMD_RECHARGE_STC_SENDINFO;
class CMD_RECHARGE_STC_SENDMONTHINFO;
class CMD_VIP_STC_BASEINFO;
}  // namespace RuvEntity
namespace tinyxml2 {
class XMLDocument;
class XMLElement;
}  // namespace tinyxml2

// What real money buys: gold, or one of two cards.
class KovRechargeGood {
public:
    explicit KovRechargeGood(const TableRow& row);

    bool isMonthCard() const { return nType == 1; }
    bool isUltimateCard() const { return nType == 2; }

    KOV_READONLY(int, nId)
    KOV_READONLY(std::string, sName)
    KOV_READONLY(int, nType)
    KOV_READONLY(int, nRmb)
    KOV_READONLY(int, nRewardGold)
    KOV_READONLY(int, nRewardFirst)  // on top of it for the first purchase, and for each later one
    KOV_READONLY(int, nRewardExtra)
    KOV_PROPERTY(bool, bHasFirstReward)  // there was no purchase yet
    KOV_READONLY(bool, bIsRecommand)
    KOV_READONLY(bool, bAuditOnly)  // for the store's reviewers
    KOV_PROPERTY(int, nOrder)
};

// The player's VIP level and what it gives, the goods for real money, and the two cards among them. A month card gives
// gold once a day; a day that isn't fetched is lost.
class KovRechargeManager : public Singleton<KovRechargeManager> {
public:
    void init();  // a step of loading

    KovRechargeGood* getGoodById(int id);
    int getTotalExpByLevel(int level) const;  // that the level begins with
    int getMaxEliteBuyCount() const;          // refills of an elite field that this VIP level may buy

    void fetchMonthCardReward();

    KOV_PROPERTY(int, nVipCurrentLevel)
    KOV_READONLY(int, nVipCurrentExp)  // since the level began
    KOV_READONLY(int, nVipMaxExp)      // that the level takes, 0 at the highest
    KOV_PROPERTY(int, nVipMaxLevel)
    KOV_PROPERTY(int, nMonthCardRemain)  // days
    KOV_READONLY(bool, bMonthCardFetched)
    KOV_READONLY(int, nMonthCardReward)
    KOV_READONLY(bool, bIsUltimateCardValid)  // the player has it
    KOV_PROPERTY(std::vector<KovRechargeGood>, vGoods)

    // A page of markup for each VIP level from 1 on, and the element with their styles. As lasting as the manager.
    KOV_PROPERTY(std::vector<const tinyxml2::XMLElement*>, vPrivileges)
    KOV_READONLY(const tinyxml2::XMLElement*, pPrivilegeRoot)

private:
    bool loadPrivileges();
    void loadTables();
    void onVipUpdate(const RuvEntity::CMD_VIP_STC_BASEINFO& message);
    void onFirstUpdate(const RuvEntity::CMD_RECHARGE_STC_SENDINFO& message);
    void onRechargeResult(const RuvEntity::CMD_RECHARGE_STC_RECHARGERESPONSE& message);
    void onUltimateUpdate(const RuvEntity::CMD_RECHARGE_STC_SENDEXTREMEINFO& message);
    void onMonthCardUpdate(const RuvEntity::CMD_RECHARGE_STC_SENDMONTHINFO& message);
    void onMonthCardResult();
    void onDailyUpdate();

    std::shared_ptr<tinyxml2::XMLDocument> pPrivilegeDoc;
    std::vector<int> vVipExp;  // that a level ends with, from level 0 on
    std::map<int, int> mapEliteBuyCount;
};
