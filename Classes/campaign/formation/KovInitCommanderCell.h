#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class CmadBaseCommander;

// The card of one of the commander's forms: his figure, his traits and the skill that comes with it. It can be
// pressed unless it is the chosen one, or his level hasn't opened it yet.
class KovInitCommanderCell : public KovMovableSprite {
public:
    // Null for a template that the table lacks.
    static KovInitCommanderCell* create(int templateId, bool isSelected, Handler pressed);
    bool init(int templateId, bool isSelected, Handler pressed);

private:
    using KovMovableSprite::init;

    void addCaption(const CmadBaseCommander& form);
    void addFigureAndSkill(const CmadBaseCommander& form);
    void addLock(int level);
    void UpdateSelStatus(bool isSelected);

    engine::Sprite *pSkillBG = nullptr, *pSelIcon = nullptr;
};
