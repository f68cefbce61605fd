/*
 * Plays what happens over the soldier's figure when he improves: floating texts for changed
 * values, a shine on a slot, a sound, and the longer scene for a new quality. That scene blocks
 * touches, lets the old gear fly together, then plays a burst along with texts and sound, and at
 * its end lifts the block and calls back. Positions come from SoldierPanel, so this node must
 * share the panel's origin.
 */
#include "Classes/commander/soldiers/SoldierEffects.h"

#include "Classes/commander/soldiers/SoldierPanel.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/TouchBlock.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/units/ValueTable.h"
#include "Classes/ui/widgets/FloatingTexts.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr FloatingTexts::Look kTexts{{24, {140, 255, 130}, 3, {4, 30, 16}, -2}, 150, 1.5f, 0.25f};
constexpr Point kTextsFromFigure{0, -70};
// Above the pieces and the shine, which are placed without a z of their own.
constexpr int kTextsZ = 100;

constexpr int kLeftSlots = 2;
constexpr Point kSwingLeft{-80, 80}, kSwingRight{80, 80}, kFirstGathering{-12, 12}, kGatheringStep{5, -5};
constexpr float kSwing = 0.2f, kPause = 0.1f, kFlight = 0.4f, kFrameTime = 0.1f;
constexpr int kCheerSound = 136200053;

SoldierEffects* SoldierEffects::create() { return make<SoldierEffects>(); }

bool SoldierEffects::init() {
    texts_ = FloatingTexts::create(kTexts);
    place(this, texts_, {SoldierPanel::middleOfFigure() + kTextsFromFigure, {0, 0}, kTextsZ});
    return true;
}

void SoldierEffects::onPropertyEffect(const KovArms& before, const KovArms& now) {
    std::vector<std::string> changes;
    for (const UnitValue value : kUnitValues) {
        const ValueRow& row = rowOf(value);
        // Values that stay the same are left out. The sign in the format shows losses as well: a
        // unit value going from 120 to 135 reads +15, the other way -15. Growth lines come before
        // unit lines.
        if (const int gain = row.ofGrowth(now) - row.ofGrowth(before))
            changes.push_back(text(row.growthName) + formatText("%+.1f", {growthFactor(gain)}));
    }
    for (const UnitValue value : kUnitValues) {
        const ValueRow& row = rowOf(value);
        if (const int gain = row.ofUnit(now) - row.ofUnit(before))
            changes.push_back(text(row.name) + formatText("%+d", {textArgument(gain)}));
    }
    texts_->add(changes);
}

void SoldierEffects::dropWaitingTexts() { texts_->dropWaiting(); }

void SoldierEffects::shineOnSlot(int slot) {
    Sprite* const shine = createOnce("S_Equip_Effect", kFrameTime);
    shine->setScale(SoldierPanel::kSlotScale);
    place(this, shine, {SoldierPanel::middleOfSlot(slot)});
}

void SoldierEffects::cheer() { KovSoundManager::sharedInstance()->PlaySoundEffect(kCheerSound); }

// --- a new quality ---

void SoldierEffects::runQualityUpEffect(KovArms& before, KovArms& now, std::function<void()> done) {
    setBtnUnValid();
    // The pieces are those of the quality he has left, hence the number from `before`.
    gatherPieces(now.getnTemplateId(), before.getnQuality());

    const auto finish = [this, done = std::move(done)] {
        // Touches are free again before the callback runs, so whatever it opens can be used at
        // once.
        setBtnValid();
        done();
    };
    // Runs after the caller has returned, so both soldiers are held by Ref until then.
    const auto lightUp = [this, finish, before = Ref<KovArms>(&before), now = Ref<KovArms>(&now)] {
        place(this, createOnce("S_LevelUp_Effect", kFrameTime, finish), {SoldierPanel::middleOfFigure()});
        onPropertyEffect(*before, *now);
        cheer();
    };
    // The wait equals the time a piece takes, 0.2 + 0.1 + 0.4 = 0.7 seconds, so the burst starts
    // as the last one arrives. Changing one of these times keeps the two in step.
    run(sequence({delay(kSwing + kPause + kFlight), call(lightUp)}));
}

void SoldierEffects::gatherPieces(int templateId, int quality) {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    const KovSolrSoldierQuality* const row = player.getSolrSoldierQuality(templateId, quality);
    // Without a row no pieces fly, but the wait, the burst and the callback still follow.
    if (!row) return;
    Point gathering = SoldierPanel::middleOfFigure() + kFirstGathering;
    int slot = 0;
    for (const int equipId : row->getvEquipList()) {
        KovIcon* const piece = KovIcon::create();
        piece->setSoldierEquip(player.getEquipTemplateById(equipId));
        piece->setScale(SoldierPanel::kSlotScale);
        // Raising the slot first makes the first piece slot 1, so the equipment list has to be in
        // slot order.
        place(this, piece, {SoldierPanel::middleOfSlot(++slot)});
        // Slots 1 and 2 swing to the left, later ones to the right. At the end a piece removes
        // itself, so nothing has to keep track of them.
        piece->run(sequence({easeExponentialOut(moveBy(kSwing, scaled(slot <= kLeftSlots ? kSwingLeft : kSwingRight))),
                             delay(kPause), easeExponentialIn(moveTo(kFlight, scaled(gathering))), removeSelf()}));
        // The targets fan out a little: {-12, 12} from the middle, then {-7, 7}, then {-2, 2}.
        gathering = gathering + kGatheringStep;
    }
}

void SoldierEffects::setBtnUnValid() {
    // Takes off an earlier block first; otherwise block_ would lose track of it and it would stay
    // on the screen.
    setBtnValid();
    addChild(block_ = TouchBlock::create());
}

void SoldierEffects::setBtnValid() { removeChild(std::exchange(block_, nullptr)); }
