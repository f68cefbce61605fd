#pragma once
#include <string>

#include "Classes/framework/FormationSetup.h"
#include "Classes/framework/data/Property.h"
#include "Classes/player/items/KovProp.h"
#include "Classes/player/items/KovReward.h"
#include "Classes/player/units/KovArms.h"
#include "Classes/player/units/KovCommander.h"
#include "Classes/ui/icons/TipsButton.h"

// How an icon says that it is chosen: with a disc, or with a bare tick.
enum class GouType { disc, tick };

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
    // Details are level and stars; in the tower also the health that it has left.
    void setArms(KovArms* soldier, bool showDetails = false, bool checked = false, bool towerMode = false,
                 bool shareBadge = false, GouType gou = GouType::disc, bool newBadge = false);
    // His own picture, or that of the form that he has in a formation, unless another form is given.
    void setCommander(KovCommander* commander, bool showLevel = false, bool showBar = false, bool byFormation = false,
                      BattleType_Formation mode = BattleType_Formation::none, int templateId = 0);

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

    enum Type { kOther, kCommander, kSoldier };
    KOV_PROPERTY(Type, nType)
    KOV_PROPERTY(const KovPropTemplate*, pProp)
    KOV_PROPERTY(const KovEquipTemplate*, pEquip)
    KOV_PROPERTY(const SolrBaseSoldier*, pSoldier)
    // Its own copies, with no more than it shows: they stay as they are when the unit changes or goes.
    KOV_PROPERTY(engine::Ref<KovArms>, pArms)
    KOV_PROPERTY(engine::Ref<KovCommander>, pCommander)
    KOV_PROPERTY(bool, bIsBoss)
    KOV_PROPERTY(GouType, nGouType)

private:
    void clearData();
    void onUpdateShareQuan(engine::Object* guid);
    void showItem(const KovPropTemplate* item);
    void showPicture(const std::string& name, bool normal);

    int grade_ = 1;
    std::string tips_;  // of a currency
};

KovIcon* createItemIcon(const KovPropTemplate* item, float scale = 1);  // without a count
