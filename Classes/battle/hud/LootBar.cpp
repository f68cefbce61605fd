/*
 * Counts what fallen rivals leave. Each fall adds an equal share of the battle's money to one
 * counter, while the other counts items. An item is first thrown out as a child of the field and
 * hops there; then it is handed to this bar, flies to the counter's icon and is counted on
 * arrival. Bar and field know each other only through weak references.
 */
#include "Classes/battle/hud/LootBar.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/battle/hud/KovBDropItem.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr Point kMoneyAt{144, 32}, kMoneyIconAt{92, 32}, kMoneyWordsAt{160, 32};
constexpr Point kItemsAt{278, 32}, kItemIconAt{243, 32}, kItemWordsAt{294, 32};
constexpr Lettering kNumbers{24, {255, 255, 255}, 2, kNightBlue, -2};

constexpr int kRoundsUpBy = 20;  // dollars, so that the shares' lost fractions come back with the last rivals

constexpr int kDropZ = 25;
constexpr Point kFirstLanding{-50, -20}, kNextLanding{-80, 0}, kThrowLift{0, 60}, kHop{0, 15};
constexpr float kHopSeconds = 0.5f, kFlightSeconds = 0.8f;

static void show(Label& label, int number) {
    label.setText(std::to_string(number));
    // A count may come while the last pulse still runs, so that one is stopped and the scale reset
    // before the new pulse starts.
    label.stopAllActions();
    label.setScale(1);
    label.run(sequence({scaleTo(0.2f, 1.5f), delay(0.1f), scaleTo(0.2f, 1)}));
}

LootBar* LootBar::create(Node& field) { return make<LootBar>(field); }

bool LootBar::init(Node& field) {
    field_ = &field;
    placePicture(this, "Battle_MoneyBG.png", {kMoneyAt});
    placePicture(this, "Public_V2_Func_MeiYuan.png", {kMoneyIconAt})->setScale(0.4f);
    pMoneyTTF = placeLabel(this, "0", kNumbers, {kMoneyWordsAt});
    placePicture(this, "Battle_ItemBG.png", {kItemsAt});
    placePicture(this, "Public_Func_DaoJu_Xiao.png", {kItemIconAt})->setScale(0.9f);
    pDropNumTTF = placeLabel(this, "0", kNumbers, {kItemWordsAt});
    return true;
}

void LootBar::UpdateMoneyUILabel() {
    const int all = battle().getnAllDropCoin();
    // The lower limit of 1 keeps the division valid when there are no rivals.
    nCurDropMoney += all / std::max(battle().getnAllRivalCount(), 1);
    // With 1000 dollars and 7 rivals a share is 142, so the seventh fall reaches 994; the 6 that
    // are missing lie within the limit and the label shows 1000. A sum that has passed the total
    // is brought back to it as well.
    if (all - nCurDropMoney <= kRoundsUpBy) nCurDropMoney = all;
    show(*pMoneyTTF, nCurDropMoney);
}

// --- drops ---

void LootBar::onDropItemsEvent(const std::vector<int>& items, Point onField) {
    for (size_t i = 0; i < items.size(); ++i) {
        KovBDropItem* const item = KovBDropItem::create(items[i]);
        if (!item) continue;
        item->setPosition(onField);
        item->setScale(0.5f);
        field_->addChild(item, kDropZ);

        // Each further item lands 80 to the left: the first at -50, the third at -210.
        const Point landing = onField + scaled(kFirstLanding + kNextLanding * static_cast<float>(i));
        const Point bend = GetBulletBezierControl2Point(onField, landing, 0.5f, 45) + scaled(kThrowLift);
        // The bar may be gone before the hops end, hence the weak reference; the item runs this
        // action itself.
        const auto collect = [bar = Weak<LootBar>(this), item] {
            if (bar) bar->StartDropItemMove(*item);
        };
        item->run(sequence({together({scaleTo(0.5f, 0.6f), bezierTo(0.6f, onField, bend, landing)}),
                            moveBy(kHopSeconds, scaled(kHop)), moveBy(kHopSeconds, scaled(kHop * -1)),
                            moveBy(kHopSeconds, scaled(kHop)), call(collect)}));
    }
}

// It leaves the field, which may be scrolling to the next wave and would carry it past the counter.
void LootBar::StartDropItemMove(Node& item) {
    // Keeps the item alive between leaving the field and joining the bar, when it has no parent.
    const Ref<Node> held(&item);
    // Goes through world space, so the item stays where it was on the screen when its parent
    // changes.
    item.setPosition(convertToNodeSpace(field_->convertToWorldSpace(item.position())));
    item.removeFromParent();
    addChild(&item);
    item.run(sequence({together({scaleTo(kFlightSeconds, 0.1f), moveTo(kFlightSeconds, scaled(kItemIconAt))}),
                       call([this] { onDropItemEnd(); }), removeSelf()}));
}

void LootBar::onDropItemEnd() { show(*pDropNumTTF, ++nDropNum); }
