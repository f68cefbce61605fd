#pragma once
#include <array>
#include <functional>

#include "Classes/ui/widgets/KovMovableSprite.h"

class FittedFigure;
class KovArms;
class KovEquip;
class SolrBaseSoldier;

// A soldier as he stands: his figure in the frame of his quality, his name and stars, the six slots of his gear around
// him, and a line with level, experience and power. Lengths are design pixels.
class SoldierPanel : public engine::Node {
public:
    static constexpr int kSlots = 6;
    static constexpr float kSlotScale = 0.9f;
    using SlotTapped = std::function<void(int slot)>;  // from 1

    static SoldierPanel* create(SlotTapped slotTapped);
    bool init(SlotTapped slotTapped);

    void initEquipLayer(KovArms& soldier, engine::Node* guideTexts);  // the figure plays on unless the kind is another

    static engine::Point middleOfSlot(int slot);
    static engine::Point middleOfFigure();

private:
    void initSkeleton(const SolrBaseSoldier* kind);
    void addStarAndQuality(const KovArms& soldier);
    void showSlots(KovArms& soldier, engine::Node* guideTexts);
    void showProgress(const KovArms& soldier);
    void onSoldierImageClick();

    KovMovableSprite* pFigureButton = nullptr;
    FittedFigure* pSkeleton = nullptr;
    const SolrBaseSoldier* kind_ = nullptr;  // of the figure
    engine::Sprite* pQualityFrame = nullptr;
    engine::Node *pStarLayer = nullptr, *words_ = nullptr;
    std::array<KovMovableSprite*, kSlots> slots_{};
};
