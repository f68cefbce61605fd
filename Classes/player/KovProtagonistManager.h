#pragma once
#include <deque>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/player/KovStamina.h"
#include "Classes/player/LevelNews.h"
#include "Classes/player/units/Army.h"
#include "Classes/player/units/CommanderProgress.h"
#include "Classes/player/units/KovCommander.h"
#include "Classes/player/units/SoldierProgress.h"
#include "Classes/player/units/UnitTables.h"

namespace RuvEntity {
class CMD_CRT_STC_ABILITYINFO;
class CMD_CRT_STC_BASEINFO;
class CMD_CRT_STC_UPDATEBASE;
class CMD_RESOURCE_STC_INFO;
class CMD_SOLR_STC_DELETESOLDIER;
class CMD_SOLR_STC_UPDATEEXP;
class CMD_SOLR_STC_UPDATE_OTHER_STATUS;
class CMD_STAMINA_STC_SENDSTAMINAINFO;
}  // namespace RuvEntity

// The player: commander, money and stamina, and by their subjects the army and the tables that everything about units
// is looked up in. All of it follows the server: a request changes nothing here, what has come of it arrives by itself.
class KovProtagonistManager : public Singleton<KovProtagonistManager>,
                              public UnitTables,
                              public SoldierProgress,
                              public CommanderProgress,
                              public Army {
public:
    KovCommander* GetCommander();
    KovUnitData* GetUnitDataByInstanceId(const std::string& guid);  // the commander or a soldier

    KOV_PROPERTY(int, nDiamond)  // gold
    KOV_READONLY(int, nCoin)     // dollars
    // Popups and banners tell of a new level one after the other. A battle holds them back.
    KOV_PROPERTY(bool, bHoldsLevelNews)

    // --- soldiers; whether it can be done is the screens' question ---
    void onAddSoldier_Req(int templateId);
    void onDeleteSoldier_Req(const std::vector<std::string>& guids);
    void onSoldierQualityUp_Req(const std::string& guid);
    void onSoldierStarUp_Req(const std::string& guid);
    void onSoldierPutOn_Req(const KovEquip& equip, const KovArms& soldier);

    // --- stamina, and more of it for gold ---
    const KovStamina* getpStamina() const { return &stamina_; }
    int getGoldBuyStamaina() const;  // the next time
    void onBuyStamina();             // the player wants more
    void onLackOfStamina();          // something takes more than there is
    void onBuyStamina_Req();

private:
    void begin() override;
    void ccCharacterEvent(int status);
    void ccCharacterAttEvent(const RuvEntity::CMD_CRT_STC_BASEINFO& message);
    void ccCommanderAttEvent(const RuvEntity::CMD_CRT_STC_ABILITYINFO& message);
    void onUpdateBase(const RuvEntity::CMD_CRT_STC_UPDATEBASE& message);
    void onResourcesEvent(const RuvEntity::CMD_RESOURCE_STC_INFO& message);
    void ccJumpMainScence();

    void setLevel(int level);
    void doCMDLevelUpData(int nCMDPreLevel);
    std::vector<const KovCMDOpenHint*> hintsAt(int level) const;
    void observeLevelNews();
    void onShowHintEvent();

    void observeSoldiers();
    void onSoldierEXPUpdate(const RuvEntity::CMD_SOLR_STC_UPDATEEXP& message);
    void onSoldierStatusUpdate(const RuvEntity::CMD_SOLR_STC_UPDATE_OTHER_STATUS& message);
    static void onAddSoldier_Res();
    static void onSoldierQualityUp_Res();
    static void onSoldierStarUp_Res();
    static void onSoldierPutOn_Res(bool isWorn);
    void onDeleteSoldier_Res(const RuvEntity::CMD_SOLR_STC_DELETESOLDIER& reply);
    void clearRetireMarks();

    void observeStamina();
    void onStaminaEvent(const RuvEntity::CMD_STAMINA_STC_SENDSTAMINAINFO& message);
    static void onBuyStamina_Res(int refusal);

    bool hasStatus_ = false;  // the server has said whether there is a commander
    engine::Ref<KovCommander> commander_;
    KovStamina stamina_;
    std::deque<LevelNews> levelNews_;                 // that still wait for their popup
    std::deque<const KovCMDOpenHint*> vPopLayerList;  // likewise for a banner of their own, after that
};

inline KovProtagonistManager& player() { return *KovProtagonistManager::sharedInstance(); }
