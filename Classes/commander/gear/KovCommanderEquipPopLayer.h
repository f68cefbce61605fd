#pragma once
#include "Classes/player/items/KovEquipManager.h"
#include "Classes/ui/boxes/FramedPopup.h"

// Improves one piece of the commander's gear. Its page is that of the piece's next step: strengthening for dollars, an
// advance for materials, or none. A success is told by a banner, and the page stays until that has gone.
class KovCommanderEquipPopLayer : public FramedPopup {
public:
    static KovCommanderEquipPopLayer* create(int slot);
    bool init(int slot);

private:
    enum class Page { strengthen, advance, full };

    // What the strengthen page shows, and the next one rolls on from.
    struct Offer {
        const KovEquipTemplate* step = nullptr;
        int cost = 0, advanceLevel = -1;
    };

    const KovEquipTemplate* step() const;  // null for one that the table lacks
    CMD_Equip_Status status() const;
    Page duePage() const;

    void initBG();
    void initContentLayer();
    void onStrengthenSuccess();
    void onAdvanceSuccess();
    void wordAnimation(const char* first, const char* second, engine::Point at);
    void checkChangeLayer();

    // KovCommanderEquipPopLayerPages.cpp
    void beginPage(Page page, const KovEquipTemplate& now);
    void initStrengthen(const KovEquipTemplate& now);
    void initAdvanced(const KovEquipTemplate& now);
    void initFull(const KovEquipTemplate& now);
    void placeCost();
    void showWhetherPayable();
    void placeStrengthenButtons(bool isAllowed);
    void placeAdvanceButton(bool isAllowed);

    int slot_ = 0;
    engine::Label *name_ = nullptr, *title_ = nullptr;
    engine::Node* content_ = nullptr;
    engine::Weak<engine::Label> cost_;
    engine::Weak<engine::Node> advanceButton_;
    Page page_ = Page::strengthen;
    Offer shown_;
    int banners_ = 0;
    bool isStale_ = false;  // something has changed behind a banner
};
