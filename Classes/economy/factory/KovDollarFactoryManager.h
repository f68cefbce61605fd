#pragma once
#include <map>
#include <vector>

#include "Classes/economy/factory/ExchangeRules.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"

class Table;
class TableRow;
namespace RuvEntity {
class CMD_GOLDHAND_STC_REQUESTCOINRESPONSE;
class GoldHandInfo;
}  // namespace RuvEntity

// The dollars of an exchange at one of the commander's levels, before rate and multiplier.
class KovGoldLevelTemplate {
public:
    explicit KovGoldLevelTemplate(const TableRow& row);

    KOV_READONLY(int, nBaseCoin)
};

// One of the day's exchanges: each costs more, and brings more.
class KovGoldCountTemplate {
public:
    explicit KovGoldCountTemplate(const TableRow& row);

    KOV_READONLY(int, nGoldRequire)
    KOV_READONLY(float, fIncreaseRate)
};

// Exchanges gold for dollars, as often a day as the server allows. "MSG_DollarFactory_Success" tells of exchanges that
// were made, "MSG_DollarFactory_CountChange" of every other change of the counts.
class KovDollarFactoryManager : public Singleton<KovDollarFactoryManager> {
public:
    void init();  // a step of loading

    // 0 where the tables end. The day's first exchange has the count 1.
    int getDollarValue(int level) const;
    int getGoldCost(int count) const;
    float getDollarIncreaseRate(int count) const;

    // Of what the player would ask for now; the dollars without any luck.
    int priceOf(DollarFactoryType type) const;
    int dollarsOf(DollarFactoryType type, int level) const;

    void onDollarFactory_Req(DollarFactoryType type);
    // Tell the player what he lacks.
    static void onCountError();
    static void onGoldError();

    KOV_READONLY(int, nCostCount)                  // exchanges made today
    KOV_READONLY(int, nTotalCount)                 // and allowed
    KOV_READONLY(std::vector<int>, vMultiplyList)  // of the last ones that were made, in their order

private:
    void initGoldLevelTemplate(const Table& table);
    void initGoldCountTemplate(const Table& table);
    void takeCounts(const RuvEntity::GoldHandInfo& info);
    void onDollarFactoryInfo_Res(const RuvEntity::GoldHandInfo& info);
    void onDollarFactory_Res(const RuvEntity::CMD_GOLDHAND_STC_REQUESTCOINRESPONSE& reply);
    static void onRefusal(int result);
    void onNewDay();

    std::map<int, KovGoldLevelTemplate> mapLevelTemplates;
    std::map<int, KovGoldCountTemplate> mapCountTemplates;
};
