/*
 * Demonstrates the engine's actions in three panels: one movement under five easings, four endless
 * actions on single pictures, and four animations made of frames. Each picture is given one action
 * wrapped in forever, so once a page is built nothing here has to update it. The tables kEasings
 * and kAnimations drive two of the panels, and the frames they name must already be in the frame
 * cache.
 */
#include <string>

#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/actions/Action.h"
#include "engine/actions/Animation.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

namespace sampler {

constexpr Rect kRaces{0, 218, 1056, 250}, kActions{0, 0, 522, 206}, kFrames{534, 0, 522, 206};

// Five lanes go down from y 180 to 180 - 4 * 37 = 32; a sixth would leave the panel. A jet flies
// from x 246 to 1006, and its strip reaches 30 further at both ends.
constexpr float kLaneTop = 180, kLaneStep = 37, kLaneStart = 246, kLaneLength = 760;
constexpr float kRun = 1.8f, kRest = 0.5f;

// Four places at x 78, 200, 322 and 444 leave the same margin of 78 on both sides of a panel 522
// wide.
constexpr float kActorY = 78, kFirstActor = 78, kActorStep = 122;

const struct {
    const char* name;
    TimedActionRef (*ease)(TimedActionRef action);
} kEasings[] = {
    {"steady", [](TimedActionRef action) { return action; }},
    {"ease in", [](TimedActionRef action) { return easeIn(action, 3); }},
    {"ease out", [](TimedActionRef action) { return easeOut(action, 3); }},
    {"exponential in", [](TimedActionRef action) { return easeExponentialIn(action); }},
    {"exponential out", [](TimedActionRef action) { return easeExponentialOut(action); }},
};

const struct {
    const char* sheet;
    int count;
    float scale;
} kAnimations[] = {
    {"Public_JuHua_", 12, 1}, {"Guide_Effect_", 10, 0.8f}, {"Loading_Sprite_", 4, 0.3f}, {"Main_Smoke_1_", 8, 0.8f}};

static void races(Node* page) {
    Node* part = panel(page, kRaces, "FIVE WAYS TO ARRIVE");
    float y = kLaneTop;
    for (const auto& easing : kEasings) {
        placeLabel(part, easing.name, {20, kPale}, {{20, y}, {0, 0.5f}});
        placeNineSlice(part, "Image/Public/BG/Public_V2_XinXiKuang06.png", {kLaneLength + 60, 30},
                       {{kLaneStart - 30, y}, {0, 0.5f}});
        Sprite* jet = placePicture(part, "Head_jet.png", {{kLaneStart, y}});
        jet->setScale(0.5f);
        const Point there = scaled(Point{kLaneStart + kLaneLength, y}), back = scaled(Point{kLaneStart, y});
        // A round takes 2 * (1.8 + 0.5) = 4.6 seconds whatever the easing, so the five jets leave
        // and arrive together and differ only on the way. The turn comes after the rest, just
        // before the flight back.
        jet->run(forever(
            sequence({easing.ease(moveTo(kRun, there)), delay(kRest), call([jet] { jet->setFlippedX(true); }),
                      easing.ease(moveTo(kRun, back)), delay(kRest), call([jet] { jet->setFlippedX(false); })})));
        y -= kLaneStep;
    }
}

static void actions(Node* page) {
    Node* part = panel(page, kActions, "ACTIONS");
    float x = kFirstActor;
    // Each call also moves x on to the next place, so the order of the calls is the order on the
    // panel.
    const auto actor = [&](const char* picture) {
        Sprite* sprite = placePicture(part, picture, {{x, kActorY}});
        x += kActorStep;
        return sprite;
    };
    actor("Public_V2_Resourse_6.png")->run(forever(rotateBy(3, 360)));
    actor("Cmad_TraticalHealth.png")->run(forever(sequence({scaleTo(0.2f, 1.15f), scaleTo(0.6f, 0.9f)})));
    actor("Public_V2_Resourse_2.png")->run(forever(sequence({fadeOut(1), fadeIn(1)})));
    Sprite* jumping = actor("Skill_HeadShot.png");
    jumping->setScale(0.7f);
    const Point aside = scaled(Point{44, 0}), up = scaled(Point{0, 90});
    // Starts half a jump to the left, so that the jump spans x 422 to 466 around its place at 444.
    jumping->setPosition(jumping->position() - aside * 0.5f - scaled(Point{0, 20}));
    // The second curve ends at minus aside and undoes the first; otherwise the picture would drift
    // further with each round. Control points 90 up lift the curve by three quarters of that,
    // 67.5.
    jumping->run(
        forever(sequence({bezierBy(0.7f, up, aside + up, aside), bezierBy(0.7f, up, aside * -1 + up, aside * -1)})));
}

static void framesOfFilm(Node* page) {
    Node* part = panel(page, kFrames, "FRAME BY FRAME");
    float x = kFirstActor;
    for (const auto& animation : kAnimations) {
        std::vector<Ref<SpriteFrame>> film;
        // The pictures are numbered from 1, so "Loading_Sprite_" with a count of 4 asks for
        // Loading_Sprite_1.png to Loading_Sprite_4.png. At 0.08 seconds each that film lasts 0.32.
        for (int i = 1; i <= animation.count; ++i)
            film.emplace_back(frames().get(animation.sheet + std::to_string(i) + ".png"));
        // Made without a picture; the animation supplies one.
        Sprite* screen = Sprite::create();
        screen->setScale(animation.scale);
        place(part, screen, {{x, kActorY}});
        screen->run(forever(animate(Animation::create(film, 0.08f))));
        x += kActorStep;
    }
}

void movementPage(Node* page) {
    races(page);
    actions(page);
    framesOfFilm(page);
}

}  // namespace sampler
