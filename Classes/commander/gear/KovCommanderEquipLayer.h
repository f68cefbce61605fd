#pragma once
#include <array>

#include "Classes/player/items/KovEquipManager.h"
#include "Classes/ui/Place.h"

class FillBar;
class KovIcon;

// The commander among his six pieces of gear, with his power, experience, traits and values. A tap on a piece opens
// the popup that improves it.
class KovCommanderEquipLayer : public engine::Node {
public:
    static KovCommanderEquipLayer* create();
    bool init();

    static bool hasRedDot();  // on any of its slots
    void onUpdateCMDInfo();   // it doesn't do that by itself while it is covered

private:
    void initCmdImage();
    void initFeatures();
    void initProperty();
    engine::Node* placeSection(const char* title, engine::Rect box);

    void onUpdateEquipStatus();
    void onUpdateFight();
    void onUpdateEXP();
    void onUpdateProperty();
    static void onEquipClick(int slot);

    struct Slot {
        KovIcon* icon;
        engine::Label* level;
    };
    std::array<Slot, KovEquipManager::kSlots> slots_{};
    engine::BitmapLabel* fight_ = nullptr;
    FillBar* experience_ = nullptr;
    engine::Label* level_ = nullptr;
    engine::Node* values_ = nullptr;
};
