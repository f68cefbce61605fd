#pragma once
#include "Classes/framework/MapTarget.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovBattleField;

// A field on which a wanted item drops, as a button that leads there on the map. An elite one is red, and counts the
// tries that are left today.
class FieldRow : public KovMovableSprite {
public:
    static FieldRow* create(engine::Size size, WantedItem wanted);  // design pixels
    bool init(engine::Size size, WantedItem wanted);

    void show(const KovBattleField& field);  // of a chapter

private:
    using KovMovableSprite::init;
    void showState();
    void onBFButton();

    engine::Size size_;
    WantedItem wanted_;
    const KovBattleField* field_ = nullptr;
    engine::Node* content_ = nullptr;
    engine::Label* tries_ = nullptr;
};

// Where an item is found: a list of its fields, with rows of this size, or words where it drops on none.
void placeItemSources(engine::Node* parent, WantedItem wanted, engine::Size view, float rowHeight, float rowPitch,
                      const Spot& spot);

void placeGainText(engine::Node* parent, int itemId, engine::Size box, const Spot& spot);  // those words alone
