#pragma once
#include "Classes/framework/data/Property.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovRichLayer;
class KovScienceSkill;
class KovScienceTempSkill;

// The icon of a science skill, with what a screen wants to tell besides. It takes no touch until it is given a handler
// or its tips.
class KovSiSkillIcon : public KovMovableSprite {
public:
    // When the icon is filled anew, a name and a "new" badge stay unless they are asked for again; the others go.
    enum Mark : unsigned { kChosen = 1, kName = 2, kLevel = 4, kGrey = 8, kNew = 16, kRing = 32 };

    static KovSiSkillIcon* create();
    bool init() override;

    // Null hides the icon.
    void setSkill(const KovScienceSkill* skill, unsigned marks = 0);
    void setSkillTemplate(const KovScienceTempSkill* skill, unsigned marks = 0);

    // Wears the ring whenever "MSG_BATTLE_UpdateSiSkillQuan" names its skill's index, and only then.
    void setUpdateSiSkillQuanObserver();
    void showTips(bool on);  // for as long as a finger rests on it

    void onExit() override;

    KOV_READONLY(int, nSiSkill)  // the owned skill's index; 0 for a mere template
    KOV_READONLY(const KovScienceTempSkill*, pSiSkillTemplate)

private:
    void showMarks(unsigned marks);
    void showMark(engine::Node*& mark, bool isShown, const char* picture, const Spot& spot);
    void showRing(bool isShown);
    void onTipsShow();
    void onTipsHide();
    KovRichLayer* getTipsLayer() const;

    engine::Sprite* frame_ = nullptr;
    engine::Label *pLvLabel = nullptr, *pNameLabel = nullptr;
    engine::Node *pGouGou = nullptr, *pBlackShare = nullptr, *pNewTitle = nullptr, *pShareQuan = nullptr;
    engine::Weak<engine::Node> tips_;
};
