#pragma once
#include "Classes/battle/hud/CoolDownFace.h"
#include "Classes/player/skills/SkillTemplates.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"

class CmadBaseCommander;

// One of the commander's three buttons: the skill of his present form, or a toggle that shows whether he wears armour,
// or whether he flies. The FormBar answers its press; it shows the cool-down that follows.
class KovCommanderCSItem : public KovGuideMenuItem {
public:
    enum class Type { special, armor, space };

    static KovCommanderCSItem* create(const KovScienceTempSkill* skill, Type type, Callback pressed);
    bool init(const KovScienceTempSkill* skill, Type type, Callback pressed);

    Type getnType() const { return nType; }
    const KovScienceTempSkill* getpTempSkill() const { return pTempSkill; }  // null where the tables lack it
    float getfProgressIndex() const { return face_->getfProgressIndex(); }
    bool getbIsInAutoBattle() const { return bIsInAutoBattle; }
    bool getbCMDeadStatus() const { return face_->getbCMDeadStatus(); }

    // --- of a toggle ---
    void showForm(const CmadBaseCommander& form);
    std::string flip();  // answers the animation that leads to its new picture

    void StartCD();
    void setbIsPaused(bool isPaused) { face_->setbIsPaused(isPaused); }
    void onSelfCommanderDead();

private:
    void showPicture();
    void onCChangeSSkill(int skillId);
    void updateFrame(float seconds);
    void EndCD();

    Type nType = Type::special;
    const KovScienceTempSkill* pTempSkill = nullptr;
    engine::Ref<engine::Sprite> pSSkillIcon;
    engine::Ref<CoolDownFace> face_;
    bool bFirstStatus = true;  // without armour, or in the sky
    bool bIsInAutoBattle = false;
};
