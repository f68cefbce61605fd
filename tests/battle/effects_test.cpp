// What flies, bursts and rises over the field.
#include <cmath>

#include "Classes/battle/BattleStage.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/battle/effects/KovBulletSpr.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/ui/Place.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kRocket = 108021, kLobbedShell = 108091, kDuke = 102101;
constexpr float kFrame = 1.0f / 60;

KovBaseSkill skillOf(int id) { return *KovSkillManager::sharedInstance()->GetBaseSkillFromId(id); }

// Goes depth first, a parent before its descendants, and leaves out the node itself. Derived types
// match too. The pointers own nothing, so they hold just as long as the tree keeps the nodes.
template <class T>
std::vector<T*> allOn(const Node& node) {
    std::vector<T*> found;
    for (const Ref<Node>& child : node.children()) {
        if (auto* const wanted = dynamic_cast<T*>(child.get())) found.push_back(wanted);
        for (T* const deeper : allOn<T>(*child)) found.push_back(deeper);
    }
    return found;
}

// An empty field over the city.
class BattleEffectsTest : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        enterCity();
        scenes().getpDeviceLayer()->addChild(field = Node::create());
        effects = new BattleEffects(*field);
    }
    void TearDown() override {
        // The effects were built on the field, so they are let go before it, and both before the
        // base class tears down the rest.
        effects = nullptr, field = nullptr;
        BattleTest::TearDown();
    }

    Ref<Node> field;
    Ref<BattleEffects> effects;
};

using MachineDeathTest = BattleTest;

}  // namespace

TEST_F(BattleEffectsTest, EveryBulletPointsAlongItsWayAndCurvesBendUpwards) {
    const Point left{200, 200}, right{900, 430};
    for (const int id : {kRocket, kLobbedShell}) {
        for (const bool isRival : {false, true}) {
            SCOPED_TRACE(std::to_string(id) + (isRival ? " of a rival" : ""));
            const Point from = isRival ? right : left, to = isRival ? left : right;
            effects->CreateBulletAni({from, to, 1, 0.9f, id == kRocket, true, isRival}, skillOf(id));
            // The Ref keeps the bullet alive after it has left the field, so that its last
            // position and its missing parent can still be read.
            const Ref<Node> bullet = allOn<KovBulletSpr>(*field).at(0);
            EXPECT_EQ(bullet->position(), from);
            run(0.2f);
            for (int i = 0; i < 40; ++i) {
                const Point before = bullet->position();
                frame();
                // The nose is the bullet's own x axis carried over into its parent's space. The
                // product below, divided by both lengths, is the cosine between nose and way;
                // above 0.99 they are less than about 8 degrees apart.
                const Point at = bullet->position(), way = at - before, nose = bullet->toParent() * Point{1, 0} - at;
                EXPECT_GT((way.x * nose.x + way.y * nose.y) / way.length() / nose.length(), 0.99f);
                // The height above the straight line between both ends, which is the same line in
                // either direction. At x = 550 the line is at 200 + 350 * 230 / 700 = 315, so a
                // bullet at y = 320 is 5 over it. The rocket may not be more than 1 over, and the
                // lobbed shell has to be in all 40 frames.
                const float overLine = at.y - left.y - (at.x - left.x) * (right.y - left.y) / (right.x - left.x);
                EXPECT_EQ(overLine > 1, id == kLobbedShell);
            }
            run(0.2f);
            EXPECT_EQ(bullet->position(), to);
            EXPECT_FALSE(bullet->parent());
        }
    }
}

TEST_F(BattleEffectsTest, ASkillsEasingShapesTheFlightUpToItsLimit) {
    // The part of the way that is covered after half the time, which is 0.5 to the power of 1, 2,
    // 0.5 and 0.2. On a fall from 1000 to 0 the bullet is then at about 500, 750, 293 and 129.
    const std::pair<int, float> halfways[] = {
        {0, 0.5f}, {40, 0.25f}, {-40, std::sqrt(0.5f)}, {-150, std::pow(0.5f, 0.2f)}};
    for (const auto& [easing, part] : halfways) {
        KovBaseSkill skill = skillOf(kRocket);
        skill.setnBulletASpeed(easing);
        effects->CreateSpecialBullet1({0, 1000}, {0, 0}, 1, skill);
        run(0.5f);
        // The tolerance leaves room for a frame more or less: in an even flight of one second, a
        // frame covers nearly 17 of the 1000.
        EXPECT_NEAR(allOn<KovBulletSpr>(*field).at(0)->position().y, 1000 * (1 - part), 20) << easing;
        // Without this the next round would find the old bullet at index 0.
        effects->removeBulletsAndBombs();
    }
}

TEST_F(BattleEffectsTest, ABulletWithNothingToShowIsLeftOut) {
    KovBaseSkill skill = skillOf(kRocket);
    skill.setnBulletId(999);
    effects->CreateSpecialBullet2({}, skill);
    EXPECT_TRUE(allOn<Sprite>(*field).empty());

    // Changed in a copy, so the manager's own record keeps its picture for others.
    KovBulletTempData bare = *battle().GetBulletDataFromId(1);
    bare.setnBulletId(0);
    expectWarning("the bullet 1");
    EXPECT_FALSE(KovBulletSpr::create(&bare));
}

TEST_F(BattleEffectsTest, OnlyBlastsOfTheFirstKindStrayAndOnlyTheOthersAreMirrored) {
    const BattleGrid& cell = *grid().GetGridFromIndex(Area::ownLand, 0);
    const Point spot = BattleGridManager::GetPointFromGrid(0, cell);
    for (int i = 0; i < 50; ++i) cell.CreateBombEffect("hit", 1, 2, {0.2f, 0.5f}, true);
    Point most, least;
    for (const Sprite* blast : allOn<Sprite>(*field)) {
        const Point off = blast->position() - spot;
        most = {std::max(most.x, off.x), std::max(most.y, off.y)};
        least = {std::min(least.x, off.x), std::min(least.y, off.y)};
        EXPECT_FLOAT_EQ(blast->anchor().x, 0.2f);
    }
    // The farthest of fifty blasts has to lie between half the reach and all of it on each side:
    // 40 to 80 across, 33 to 66 up and down. Too little straying fails as well as too much.
    for (const float reach : {most.x / 80, -least.x / 80, most.y / 66, -least.y / 66}) EXPECT_NEAR(reach, 0.75, 0.25);
    // Gives the fifty time to end, as the next check counts a single sprite.
    run(1);

    cell.CreateBombEffect("ram", 0, 1, {0.2f, 0.5f}, true);
    ASSERT_EQ(allOn<Sprite>(*field).size(), 1u);
    EXPECT_EQ(allOn<Sprite>(*field)[0]->position(), spot);
    // Mirrored, the anchor 0.2 becomes 1 - 0.2 = 0.8. The blasts above kept their 0.2 although
    // they got the same last argument.
    EXPECT_FLOAT_EQ(allOn<Sprite>(*field)[0]->anchor().x, 0.8f);
}

TEST_F(BattleEffectsTest, AWaveChangeTakesBulletsAndBlastsWhileShowsAndNumbersEndByThemselves) {
    effects->CreateSpecialBullet2({}, skillOf(kRocket));
    grid().GetGridFromIndex(Area::rivalSky, 4)->CreateBombEffect("big", 0, 1, {}, false);
    effects->CreateBloodOrText({}, -5, NumberKind::fullHurt, false);
    effects->CreateSpecialBullet_ZBKC({}, {500, 0}, true, 12, 1);
    for (const auto show : {BattleEffects::Show::bombers, BattleEffects::Show::bombers,
                            BattleEffects::Show::helicopters, BattleEffects::Show::missiles}) {
        effects->CreateSpecialBullet_HLYZ({}, false, show);
        run(0.1f);
    }
    // Takes the sprites at once, but five skeletons and one number stay. They must be gone four
    // seconds later without another call.
    effects->removeBulletsAndBombs();
    EXPECT_TRUE(allOn<Sprite>(*field).empty());
    EXPECT_EQ(allOn<Skeleton>(*field).size(), 5u);
    EXPECT_EQ(allOn<BitmapLabel>(*field).size(), 1u);
    run(4);
    EXPECT_TRUE(allOn<Skeleton>(*field).empty());
    EXPECT_TRUE(allOn<BitmapLabel>(*field).empty());
}

TEST_F(BattleEffectsTest, NumbersOfOneMomentStandApartAndAllButAMissFollowTheSpeed) {
    battle().setbIsAddSpeed(true);
    const Point at{500, 300};
    effects->CreateBloodOrText(at, -1234, NumberKind::fullHurt, true);
    effects->CreateBloodOrText(at, -56, NumberKind::halfHurt, false);
    effects->CreateBloodOrText(at, 78, NumberKind::heal, false);
    effects->CreateBloodOrText(at, 0, NumberKind::miss, true);
    const std::vector<BitmapLabel*> numbers = allOn<BitmapLabel>(*field);
    EXPECT_EQ(numbers[0]->position(), at);
    EXPECT_GE((numbers[1]->position() - at).length(), 30);
    EXPECT_GE((numbers[2]->position() - numbers[1]->position()).length(), 30);

    // A number lasts 1.5 seconds divided by the speed, so 0.75 at a speed of 2. It is checked two
    // frames before that end and two frames after it.
    const float seconds = 1.5f / battle().speed();
    run(seconds - 2 * kFrame);
    EXPECT_TRUE(shows("-1234") && shows("-56") && shows("+78"));
    EXPECT_EQ(numbers[0]->scaleX(), 1.5f);
    run(4 * kFrame);
    EXPECT_TRUE(allOn<BitmapLabel>(*field).empty());
    // The miss is a sprite, not a label, and stays for the full 1.5 seconds whatever the speed.
    // The run below ends two frames after that.
    EXPECT_EQ(allOn<Sprite>(*field).size(), 1u);
    run(1.5f - seconds);
    EXPECT_TRUE(allOn<Sprite>(*field).empty());
}

TEST_F(BattleEffectsTest, AQuickBurstOnOneUnitIsOneNumber) {
    const Point one{500, 300}, other{800, 300};
    const auto hit = [&](Point at, int value, NumberKind kind) { effects->CreateBloodOrText(at, value, kind, false); };
    hit(one, -14, NumberKind::halfHurt);
    hit(one, -30, NumberKind::fullHurt);
    hit(other, -14, NumberKind::halfHurt);
    for (int kill = 0; kill < 3; ++kill) hit(one, 8, NumberKind::killEnergy);
    run(0.2f);
    hit(one, -14, NumberKind::halfHurt);
    // Hits add up when spot and kind are the same, even 0.2 seconds apart: -14 and -14 make -28,
    // and three times 8 makes 24. The -30 is of another kind and the lone -14 is on another spot,
    // so both stand for themselves.
    EXPECT_TRUE(shows("-28") && shows("-30") && shows("-14") && shows("Energy +24"));
    run(0.5f);
    // Half a second later the burst is over: a new -15 appears, and the -28 doesn't grow to -43.
    hit(one, -15, NumberKind::halfHurt);
    EXPECT_TRUE(shows("-28") && shows("-15"));
}

TEST_F(MachineDeathTest, ItCracklesBurstsAndLeavesTheField) {
    startBattle(pveStart(BST_Random, {{{kTank, kTough}, {kDrone, kTough}, {kDuke, kTough}, {kRifleman, kTough}}}));
    awaitFight();
    battle().setnBattleProgress(BattleProgressType::story);
    // Goes over a copy, because units die within the loop and the roster may change meanwhile. The
    // Ref also keeps the dead unit readable for the checks after its end.
    for (const Ref<KovBattleUnit>& unit : BattleRoster::Units(battle().getvAllRivalUnits())) {
        if (unit->kind().getnArmorType() == kUnarmoured) continue;
        const Node& field = *unit->parent();
        const size_t before = field.children().size();
        // The hurt is 1,000,000,000, a hundred times the unit's health and still within an int.
        unit->AddSkillBuffer(kRocket, {0, 1000, 0, 100 * kTough, 1, 0});
        until([&] { return field.children().size() == before + 2; });

        const bool flies = Area::isSky(unit->getnGridsAreaIndex());
        for (const Ref<Node>& blast : field.children()) {
            // Blasts are told from other children by being sprites at the unit's own z. Those of a
            // ground unit sit 30 higher and are 1.2 times as large, and a giant doubles the scale,
            // so a giant on the ground has 2.4.
            if (!dynamic_cast<Sprite*>(blast.get()) || blast->z() != unit->z()) continue;
            EXPECT_EQ(blast->position(), (unit->position() + Point{0, flies ? 0.0f : 30.0f}));
            EXPECT_FLOAT_EQ(blast->scaleX(), (flies ? 1 : 1.2f) * (unit->isGiant() ? 2 : 1));
        }
        playScript("wait 0.25 \n shot " + unit->kind().getsSkeletonId() + ".png \n wait 2");
        EXPECT_FALSE(unit->parent());
        // One less than before: the unit has gone, and so have the two blasts that were added.
        EXPECT_EQ(field.children().size(), before - 1);
    }
}
