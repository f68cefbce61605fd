/*
 * Plays a short banner: two glows fade in and out while two words slide in from opposite sides,
 * pause and rise. The glows, the words and the banner's own sequence run side by side and are
 * timed apart, yet all end at 1.2 seconds.
 */
#include "Classes/commander/gear/WordBanner.h"

#include "Classes/ui/Place.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"

using namespace engine;

// The way of the second word; the first takes it from the other side, and rises as high.
constexpr Point kStart{60, 0}, kBump{-3, -3}, kRest{2, -3};
constexpr float kRisen = 50, kSeconds = 1.2f, kShineAfter = 0.4f;

static void placeGlow(Node* banner, const char* picture, float wait, float fade) {
    Node* const glow = placePicture(banner, picture, {});
    glow->setOpacity(0);
    glow->run(sequence({delay(wait), fadeIn(fade), delay(0.7f), fadeOut(0.3f)}));
}

// `side` mirrors the way, and the anchors lie on the facing edges: the second word goes from 60
// past the middle to -3 and rests at 2, the first goes from -60 to 3 and rests at -2. The steps
// last 0.2 + 0.3 + 0.4 + 0.3 = 1.2 seconds; beyond kSeconds the banner would leave in
// mid-movement.
static void placeWord(Node* banner, const char* picture, float side) {
    Node* const word = placePicture(banner, picture, {kStart * side, {side < 0 ? 1.f : 0.f, 0.5f}, 1});
    word->setOpacity(0);
    const ActionRef arrive = sequence({moveTo(0.2f, scaled(kBump * side)), moveTo(0.1f, scaled(kRest * side))});
    word->run(sequence({delay(0.2f), together({fadeIn(0.2f), arrive}), delay(0.4f),
                        together({fadeOut(0.3f), moveTo(0.3f, scaled(Point{kRest.x * side, kRisen}))})}));
}

Node* createWordBanner(const char* first, const char* second, std::function<void()> done) {
    Node* const banner = Node::create();
    placeGlow(banner, "Public_V2_Ani_BeiGuang_01.png", 0, 0.2f);
    placeGlow(banner, "Public_V2_Ani_BeiGuang_02.png", 0.1f, 0.1f);
    placeWord(banner, first, -1);
    placeWord(banner, second, 1);
    const auto addShine = [banner] { place(banner, createOnce("UpEffect", 0.1f), {}); };
    banner->run(sequence(
        {delay(kShineAfter), call(addShine), delay(kSeconds - kShineAfter), call(std::move(done)), removeSelf()}));
    return banner;
}
