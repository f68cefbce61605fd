/*
 * Draws a field's building or box from the field's status, compared with the one status at which
 * that item has work for the player. Below it the item is grey, above it the picture shows it as
 * done. A field update redraws the item at once unless it has just become the target; then it
 * waits for updateCanClickStatus.
 */
#include "Classes/pvp/tower/KovTowerItem.h"

#include "Classes/framework/text/Text.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using Status = TowerFieldStatus;

constexpr float kFogSeconds = 1;

KovTowerItem* KovTowerItem::create(const KovTowerFieldData& field, bool isBuild) {
    return make<KovTowerItem>(field, isBuild);
}

// Where the player has something to do.
static Status busyStatus(bool isBuild) { return isBuild ? Status::able : Status::hasReward; }

bool KovTowerItem::isTarget() const { return pFieldData->getnStatus() == busyStatus(bIsBuildItem); }

bool KovTowerItem::init(const KovTowerFieldData& field, bool isBuild) {
    KovMovableSprite::init();
    pFieldData = &field;
    bIsBuildItem = isBuild;
    show(field.getnStatus() < busyStatus(isBuild) ? Look::grey : Look::pressable);
    notifications().observe(this, "MSG_Tower_UpdateField", [this](Object* id) {
        if (static_cast<Value*>(id)->integer() == pFieldData->getnTowerFieldId()) updateStatus();
    });
    return true;
}

// A new target keeps its old look here, so that it does not light up before the figure arrives.
void KovTowerItem::updateStatus() {
    if (!isTarget()) show(pFieldData->getnStatus() < busyStatus(bIsBuildItem) ? Look::grey : Look::plain);
}

void KovTowerItem::updateCanClickStatus() {
    if (isTarget()) show(Look::pressable);
}

void KovTowerItem::show(Look look) {
    // Relies on the order of TowerFieldStatus: at hasReward a building is already done, while its
    // box is not until close.
    const bool isDone = pFieldData->getnStatus() > busyStatus(bIsBuildItem);
    std::string picture = isDone ? "Tower_Box2.png" : "Tower_Box1.png";
    if (bIsBuildItem) {
        picture = isDone ? "Tower_FieldCross.png"
                         : formatText("Image/Dungeons/BattleField/BFBuilding_%d.png", {pFieldData->getnBuildIconId()});
    }
    setImage(createPicture(picture, look == Look::grey), nullptr, look == Look::pressable);
}

void KovTowerItem::SetFogFadeOut() {
    if (pFieldData->getnStatus() != Status::hasReward) return;
    // The exchange empties the list before the fades start, so a second call finds no fog to fade
    // or remove again.
    for (Node* const fog : std::exchange(vWarFogList, {}))
        fog->run(sequence({fadeOut(kFogSeconds), engine::call([fog] { fog->removeFromParent(); })}));
}
