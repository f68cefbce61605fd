#pragma once
#include <string>

#include "Classes/framework/data/Property.h"
#include "Classes/player/items/KovProp.h"
#include "Classes/player/items/KovReward.h"
#include "Classes/player/units/KovArms.h"
#include "Classes/player/units/KovCommander.h"
#include "Classes/ui/icons/TipsButton.h"

// How an icon says that it is chosen: with a disc, or with a bare tick.
enum class GouType { disc, tick };

// What a unit's icon tells besides its picture.
struct UnitMarks {
    bool hasDetails = false;  // level and stars
    bool isInTower = false;   // the details show its health, too, and a fallen soldier is grey
    // Of soldiers only:
    bool isChecked = false;
    bool isRinged = false;
    bool showsNew = false;  // if he is new
    GouType gou = GouType::disc;
};
inline UnitMarks withDetails(bool isInTower = false) { return {true, isInTower}; }

// The square icon of an item, a piece of equipment, a soldier, a commander or a currency: its picture in a frame of its
// quality, with what a screen wants to tell besides. It shows one thing at a time; the marks on it stay until they are
// changed. It is a button, too, and a tap may explain what it shows.
class KovIcon : public TipsButton {
public:
    static KovIcon* create();
    bool init() override;

    // --- what it shows; null changes nothing, and `normal` = false makes it grey ---
    void setProp(const KovProp* item);                  // with how many the player owns
    void setPropTemplate(const KovPropTemplate* item);  // a soldier card shows its soldier
    void setSolider(const SolrBaseSoldier* soldier, bool showStars = false, bool normal = true);
    void setSoldierEquip(const KovEquipTemplate* equip, bool normal = true);
    void setSoldierEquipDefault(bool normal = true);  // a free place
    void setCMDEquip(const KovEquipTemplate* equip);
    void setResourse(KovRewardType type, int amount = 0);
    void setArms(KovArms* soldier, const UnitMarks& marks = {});
    // `form` is the template whose portrait he has; 0 shows his own.
    void setCommander(KovCommander* commander, const UnitMarks& marks = {}, int form = 0);

    // --- its parts ---
    void setFrame(int grade, bool normal = true);  // 0 is the commander's, 1 to 18 are qualities
    void setPropFrame(const KovPropTemplate* item);
    void setIcon(const std::string& file);
    void setIconWtihFrameName(const std::string& frame);
    void setIconWithFilterSprite(const std::string& frame);  // grey
    void setCount(int count, bool force = false);            // 1 says nothing unless it is forced to, and 0 is red then
    void setCountVisible(bool visible);
    void addModelLevel(int level);
    void setLevel(int level);  // where there is one
    void setStar(int stars);
    void setChecked(bool checked, bool towerMode = false);

    // Marks the icon whenever "MSG_BATTLE_UpdateArmsQuan" names its soldier, and only then.
    void setUpdateArmsQuanObserver();

    KovRichLayer* getTipsLayer() const override;
    bool onTipsShow() override;

    KOV_READONLY(const KovPropTemplate*, pProp)
    KOV_READONLY(const KovEquipTemplate*, pEquip)
    // Its own copy, with no more than it shows: it stays as it is when the unit changes or goes.
    KOV_READONLY(engine::Ref<KovArms>, pArms)
    KOV_PROPERTY(bool, bIsBoss)

private:
    void clearData();
    void onUpdateShareQuan(engine::Object* guid);
    void showItem(const KovPropTemplate* item);
    void showPicture(const std::string& name, bool normal);

    const SolrBaseSoldier* pSoldier = nullptr;
    engine::Ref<KovCommander> pCommander;  // a copy, too
    GouType nGouType = GouType::disc;
    int grade_ = 1;
    std::string tips_;  // of a currency
};

KovIcon* createItemIcon(const KovPropTemplate* item, float scale = 1);  // without a count
