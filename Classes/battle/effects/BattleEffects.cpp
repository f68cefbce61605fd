// What bursts and rises: blasts, the end of a machine, and numbers.
#include "Classes/battle/effects/BattleEffects.h"

#include <algorithm>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/Frames.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"
#include "engine/base/Value.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"

using namespace engine;

constexpr int kBulletsZ = 20, kBombsZ = 30;  // numbers lie over the blasts
constexpr int kScattered = 1;                // the kind of blast that strays around its target
constexpr Point kScatter{40, 33};

constexpr const char* kMachineHit = "BombEffect/bomb_50006";
constexpr float kGiantBlastScale = 2;

constexpr Lettering kKillEnergy{22, {255, 231, 0}, 2, {0, 0, 0}, -3};
constexpr float kRise = 150, kRiseSeconds = 1.5f, kFadeSeconds = 0.5f;
constexpr uint8_t kFaded = 80;
constexpr float kCriticalPeak = 2, kCriticalScale = 1.5f, kSwellSeconds = 0.2f, kPeakSeconds = 0.1f;
constexpr float kWaveEnergyDelay = 0.5f;
// Where a number may begin, in its own widths and in lines; it takes the first place that no other covers and the
// screen's edge doesn't cut. None is lower than its own, since the front row stands just above the buttons.
constexpr Point kNumberPlaces[] = {{0, 0},  {0, 1}, {0, 2},  {0, 3}, {-1, 0}, {1, 0}, {-1, 1}, {1, 1},
                                   {-1, 2}, {1, 2}, {-1, 3}, {1, 3}, {-2, 0}, {2, 0}, {-2, 1}, {2, 1}};
constexpr float kNumberLine = 34, kNumberGap = 18;
constexpr float kInkHeight = 0.75f;  // of a number's box
// Hits on one unit add up in a number that has not risen further than this, or a machine gun would bury its target.
constexpr float kBurstRise = 45;

namespace {

// What follows a machine's first blast.
struct Wreck {
    const char *fire, *debris;
    float above, scale, standsFor;
};
constexpr Wreck kSkyWreck{"BombEffect/bomb_50015", "BombEffect/bomb_50018", 0, 1, 0.4f};
constexpr Wreck kGroundWreck{"BombEffect/bomb_50016", "BombEffect/bomb_50019", 30, 1.2f, 0.6f};

// Gives a whole number of design pixels below the range, to either side, and scales it: a range of
// 40 gives -39 to 39. A range under 1 must leave early, because it would become 0 in the cast and
// the remainder would divide by zero.
float strayBy(float range) {
    if (range < 1) return 0;
    const auto length = static_cast<float>(randomNumber() % static_cast<uint32_t>(range));
    return scaled(randomNumber() % 2 ? length : -length);
}

// The blast hangs beside the unit and not on it, so it outlasts the unit's removal. The unit must
// still have a parent.
void burstOver(const KovBattleUnit& unit, Sprite* blast, float above, float scale) {
    blast->setScale(unit.isGiant() ? scale * kGiantBlastScale : scale);
    blast->setPosition(unit.position() + scaled(Point{0, above}));
    unit.parent()->addChild(blast, unit.z());
}

std::string wordsOf(int value, NumberKind kind) {
    if (kind == NumberKind::killEnergy) return text("Batel_KillAddEnergy", value);
    const bool isGain = kind == NumberKind::heal || kind == NumberKind::energyGain;
    return (isGain ? "+" : "") + std::to_string(value);
}

Node* addNumber(Node* parent, int value, NumberKind kind) {
    const std::string folder = "Image/Public/HurtNumber/", words = wordsOf(value, kind);
    // Anchored at the middle of the lower edge, which freePlaceFor relies on when it compares
    // places.
    const Spot spot{{}, {0.5f, 0}};
    switch (kind) {
        case NumberKind::halfHurt:
            return placeDigits(parent, folder + "shuzi2.fnt", words, spot);
        case NumberKind::heal:
            return placeDigits(parent, folder + "shuzi4.fnt", words, spot);
        case NumberKind::miss:
            return placePicture(parent, folder + "miss.png", spot);
        case NumberKind::energyGain:
            return placeDigits(parent, folder + "shuzi3.fnt", words, spot);
        case NumberKind::killEnergy:
            return placeLabel(parent, words, kKillEnergy, spot);
        default:
            return placeDigits(parent, folder + "shuzi1.fnt", words, spot);
    }
}

void addTo(RisingNumber& number, int value) {
    number.value += value;
    const std::string words = wordsOf(number.value, number.kind);
    // A miss is a picture and matches neither cast, so several misses in one burst go on showing a
    // single sign.
    if (auto* const digits = dynamic_cast<BitmapLabel*>(number.node.get()))
        digits->setText(words);
    else if (auto* const label = dynamic_cast<Label*>(number.node.get()))
        label->setText(words);
}

// Takes the scale that a number will settle at, not the node's present one, because a critical
// number is still swelling when others look for a place. A box 40 high at scale 1.5 counts as 45.
Size inkOf(const Node& number, float scale) {
    return {number.contentSize().width * scale, number.contentSize().height * scale * kInkHeight};
}

// Numbers rise at one pace, so those that begin apart stay apart.
Point freePlaceFor(const Node& number, Point at, float scale, const std::vector<RisingNumber>& all) {
    const Size size = inkOf(number, scale);
    // The screen's edge is tested in world coordinates, so the number must already hang on its
    // parent.
    const auto isCut = [&](Point place) {
        const float middle = number.parent()->convertToWorldSpace(place).x;
        return middle < size.width / 2 || middle > director().frameSize().width - size.width / 2;
    };
    for (const Point offset : kNumberPlaces) {
        // The offset {-1, 1} means one width and a gap of 18 to the left, and one line of 34 up.
        const Point place = at + Point{offset.x * (size.width + scaled(kNumberGap)), offset.y * scaled(kNumberLine)};
        const auto covers = [&](const RisingNumber& other) {
            // Positions are middles across and lower edges upwards. Numbers 60 and 40 wide
            // therefore collide when their middles are less than 50 apart and their heights
            // overlap too.
            const Size ink = inkOf(*other.node, other.scale);
            const Point there = other.node->position();
            return std::abs(there.x - place.x) < (ink.width + size.width) / 2 && place.y < there.y + ink.height &&
                   there.y < place.y + size.height;
        };
        if (!isCut(place) && std::none_of(all.begin(), all.end(), covers)) return place;
    }
    // With all sixteen places cut or covered, the number overlaps others at its own place rather
    // than being dropped.
    return at;
}

}  // namespace

BattleEffects::BattleEffects(Node& field)
    : field_(field), bullets_(Node::create()), bombs_(Node::create()), numbers_(Node::create()) {
    field.addChild(bullets_, kBulletsZ);
    field.addChild(bombs_, kBombsZ);
    // Numbers share their z with the bombs, so it is being added later that puts them on top.
    field.addChild(numbers_, kBombsZ);
    notifications().observe(this, "MSG_BATTLE_BombNoti",
                            [this](Object* blast) { CreateBombEffect(*static_cast<Value*>(blast)); });
}

// Clears only what hangs on these two nodes. Numbers, the blasts of dying machines and the
// skeleton shows hang elsewhere and run to their own end.
void BattleEffects::removeBulletsAndBombs() {
    bullets_->removeAllChildren();
    bombs_->removeAllChildren();
}

// --- blasts ---

void BattleEffects::CreateBombEffect(const Value& blast) {
    // The order of the items in the notification's list; whoever posts it must fill the list in
    // just this order.
    enum Item { kName, kKind, kArea, kCell, kScale, kAnchorX, kAnchorY, kFlip };
    const Value::List& items = blast.items();
    const auto integer = [&](Item item) { return static_cast<int>(items[item]->integer()); };
    const auto real = [&](Item item) { return static_cast<float>(items[item]->real()); };
    const BattleGrid* const cell = grid().GetGridFromIndex(integer(kArea), integer(kCell));
    if (!cell) return;

    const KovBattleUnit* const struck = cell->getpBattleUnit();
    // A unit on the cell draws the blast to where it is now; an empty cell uses its own point for
    // the current wave.
    Point at = struck ? struck->position() : BattleGridManager::GetPointFromGrid(battle().getnBatchIndex(), *cell);
    Point anchor{real(kAnchorX), real(kAnchorY)};
    const float scale = real(kScale) * BattleGridManager::GetScaleFromGrid(*cell);
    Sprite* const bomb = playFramesOnce(items[kName]->text(), battle().speed());
    if (integer(kKind) == kScattered) {
        // The stray grows with the blast: at scale 1 it stays within 39 design pixels across and
        // 32 upwards or downwards. A scattered blast ignores the flip flag.
        at = at + Point{strayBy(scale * kScatter.x), strayBy(scale * kScatter.y)};
    } else if (items[kFlip]->flag()) {
        bomb->setFlippedX(true);
        // The anchor is mirrored with the picture, so 0.3 becomes 0.7 and the same part of the
        // blast stays on the target.
        anchor.x = 1 - anchor.x;
    }
    bomb->setScale(scale);
    bomb->setPosition(at);
    bomb->setAnchor(anchor);
    bombs_->addChild(bomb);
}

void BattleEffects::onMachineDeadEffect(KovBattleUnit& unit) {
    // The reference keeps the unit alive until the first blast has ended, even if it is taken off
    // the field meanwhile.
    const auto ended = [machine = Ref<KovBattleUnit>(&unit), this] { onEndMachineEffect(*machine); };
    burstOver(unit, playFramesOnce(kMachineHit, battle().speed(), ended), 0, 1);
}

void BattleEffects::onEndMachineEffect(KovBattleUnit& unit) {
    // A unit that left the field during the first blast has no parent to hang the wreck's blasts
    // on.
    if (!unit.parent()) return;
    const Wreck& wreck = Area::isSky(unit.getnGridsAreaIndex()) ? kSkyWreck : kGroundWreck;
    for (const char* const blast : {wreck.fire, wreck.debris})
        burstOver(unit, playFramesOnce(blast, battle().speed()), wreck.above, wreck.scale);
    // The unit stays visible under its own wreck for a moment: a ground machine for 0.6 seconds,
    // or 0.3 at double speed.
    unit.run(sequence({delay(wreck.standsFor / battle().speed()), removeSelf()}));
}

// --- numbers ---

void BattleEffects::CreateBloodOrText(Point at, int value, NumberKind kind, bool isCritical) {
    // Either adds the value to a recent number of the same burst or starts a new one, which rises,
    // fades and removes itself. A miss keeps its pace at any battle speed and never swells.
    const bool isMiss = kind == NumberKind::miss, swells = isCritical && !isMiss;
    const float speed = isMiss ? 1 : battle().speed(), scale = swells ? kCriticalScale : 1;
    const auto hasGone = [](const RisingNumber& number) { return !number.node->parent(); };
    // The list's references keep nodes alive after they have left the screen. Those are dropped
    // first, or they would still take in hits and block places.
    rising_.erase(std::remove_if(rising_.begin(), rising_.end(), hasGone), rising_.end());
    // A burst is hits of one kind, asked for at exactly the same point and shown at the same
    // scale. A number rises 150 in 1.5 seconds, so at normal speed it takes in hits for its first
    // 0.45 seconds.
    const auto isOfBurst = [&](const RisingNumber& number) {
        return number.kind == kind && number.from == at && number.scale == scale &&
               number.node->position().y < number.begin + scaled(kBurstRise);
    };
    const auto burst = std::find_if(rising_.begin(), rising_.end(), isOfBurst);
    // A critical hit gets a number of its own, and later plain hits don't join it, since it is
    // kept with scale 1.5 and theirs is 1.
    if (!swells && burst != rising_.end()) return addTo(*burst, value);

    Node* const number = addNumber(numbers_, value, kind);
    number->setPosition(freePlaceFor(*number, at, scale, rising_));
    // Listed only after its place is found, or it would cover itself. The point asked for is kept
    // beside the real start, so that the next hit finds a number that was moved aside.
    rising_.push_back({number, kind, value, at, number->position().y, scale});
    number->run(moveBy(kRiseSeconds / speed, scaled(Point{0, kRise})));
    // Runs beside the rise and ends with it: one second of waiting, then half a second of fading
    // to 80, where the number is removed.
    number->run(
        sequence({delay((kRiseSeconds - kFadeSeconds) / speed), fadeTo(kFadeSeconds / speed, kFaded), removeSelf()}));
    if (!swells) return;
    // Grows to 2 in 0.2 seconds, holds for 0.1 and settles at 1.5 after another 0.2, all while it
    // rises.
    number->run(sequence({scaleTo(kSwellSeconds / speed, kCriticalPeak), delay(kPeakSeconds / speed),
                          scaleTo(kSwellSeconds / speed, kCriticalScale)}));
}

void BattleEffects::DelayShowAddCE() {
    numbers_->run(sequence({delay(kWaveEnergyDelay), call([this] { RealShowAddCE(); })}));
}

void BattleEffects::RealShowAddCE() {
    // The commander is looked up only after the delay, as there may be none by then; in that case
    // nothing is shown.
    if (const KovCommanderUnit* const commander = battle().getpCommanderUnit())
        CreateBloodOrText(commander->position(), commander->getnEnergyWaveCount(), NumberKind::energyGain, true);
}
