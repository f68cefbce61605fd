#pragma once
#include "Classes/commander/retiring/RetireReward.h"
#include "Classes/ui/boxes/FramedPopup.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovIcon;

// Base of the three popups that show a reward for retiring. Their parts stand one below the other in the panel's
// middle; `y` is in design pixels from its foot.
class RetirePopup : public FramedPopup {
protected:
    void initPanel(KovLayerIndex index, engine::Size size, const std::string& title);
    void beginAnew(engine::Size size, const std::string& title);  // on an empty panel

    void addNote(const std::string& words, float y, engine::Color color = kNoteColor);
    engine::Node* addFrame(engine::Size size, float y);
    void addRewardRow(const RetireReward& reward, float y);  // of one soldier

    // Each plays the sound of a button before its handler runs.
    void addQuestion(KovMovableSprite::Handler cancel, KovMovableSprite::Handler retire, float y);
    void addOk(const std::string& words, KovMovableSprite::Handler clicked);

    static KovIcon* createItem(int itemId);  // that explains itself

    static constexpr engine::Color kNoteColor{140, 190, 204};
};
