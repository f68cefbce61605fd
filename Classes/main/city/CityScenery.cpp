#include "Classes/main/city/CityScenery.h"

#include <cmath>

#include "Classes/ui/Place.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Scheduler.h"

using namespace engine;

namespace {

enum Depth { kSky, kBay, kHeadquarters, kGround };

// From the back to the front, each with the edge of the screen that it keeps to: a higher screen shows more of the bay.
constexpr struct {
    const char* picture;
    Point edge;
    float sunk;  // below that edge
} kLayers[] = {
    {"Image/MainScene/Main_BackLayer_1.png", {0.5f, 1}, 0},
    {"Image/MainScene/Main_BackLayer_2.png", {0.5f, 1}, 0},
    {"Image/MainScene/Main_BackLayer_3.png", {1, 0}, 0},
    {"Image/MainScene/Main_BackLayer_4.png", {0.5f, 0}, 96},  // so that aircraft stay below the commander's bar
};

// Searchlights turn around their lower end.
constexpr struct {
    Depth depth;
    Point at;
    float from, to;  // degrees
} kLights[] = {{kBay, {752, 464}, -62, -24}, {kHeadquarters, {110, 356}, -14, 20}};

constexpr struct {
    Depth depth;
    Point at;
    const char* picture;
} kHalos[] = {{kBay, {752, 464}, "Main_Halo_1.png"}, {kSky, {690, 178}, "Main_Halo_2.png"}};

constexpr struct {
    const char* animation;
    Point at;  // of its foot; on the sky, so that it rises behind the town's chimneys
    float frameSeconds;
} kSmokes[] = {{"Main_Smoke_1", {331, 66}, 0.2f},
               {"Main_Smoke_2", {351, 58}, 0.15f},
               {"Main_Smoke_3", {611, 66}, 0.2f},
               {"Main_Smoke_4", {631, 58}, 0.15f}};

// What crosses the screen, again and again.
constexpr struct {
    Depth depth;
    const char* picture;
    Point at;
    float speed;  // design pixels a second, to the right
} kDrifters[] = {{kSky, "Main_Cloud_1.png", {200, 205}, 5},   {kSky, "Main_Cloud_2.png", {560, 250}, 8},
                 {kSky, "Main_Cloud_3.png", {1010, 200}, 6},  {kBay, "Main_Ship.png", {520, 364}, 9},
                 {kBay, "Main_Sailboat.png", {760, 195}, -6}, {kBay, "Main_Gulls.png", {820, 520}, -22}};

constexpr float kSwing = 1.5f, kFade = 2;  // seconds

// A screen that is wider than the picture sees its mirror image on both sides.
void widen(Node* layer, const char* picture) {
    if (layer->contentSize().width >= director().visibleSize().width) return;
    for (const float side : {0.0f, 1.0f})
        placePicture(layer, picture, {{}, {1 - side, 0}, -1, Node::kNoTag, {side, 0}})->setFlippedX(true);
}

void addLights(const std::vector<Node*>& layers) {
    for (const auto& light : kLights) {
        Node* const beam = placePicture(layers[light.depth], "Main_Light.png", {light.at, {0.5f, 0}});
        beam->setRotation(light.from);
        beam->run(forever(sequence({rotateTo(kSwing, light.to), rotateTo(kSwing, light.from)})));
        beam->run(forever(sequence({fadeOut(kSwing), fadeIn(kSwing)})));
    }
    for (const auto& halo : kHalos) {
        Node* const glow = placePicture(layers[halo.depth], halo.picture, {halo.at});
        glow->run(forever(sequence({fadeOut(kFade), fadeIn(kFade)})));
    }
}

void drift(Node* thing, float speed) {
    const float way = director().visibleSize().width + thing->contentSize().width;
    const float middle = thing->parent()->contentSize().width / 2;
    scheduler().everyFrame(thing, "drift", [=](float seconds) {
        const Point at = thing->position();
        thing->setPosition(middle + std::remainder(at.x - middle + speed * seconds, way), at.y);
    });
}

}  // namespace

std::vector<Node*> buildCity(Node* view) {
    const Size game = director().getgSceneSize(), screen = director().visibleSize();
    std::vector<Node*> layers;
    for (const auto& layer : kLayers) {
        Node* const picture = placePicture(view, layer.picture, {{}, layer.edge});
        picture->setPosition(game.width / 2 + (layer.edge.x - 0.5f) * screen.width,
                             game.height / 2 + (layer.edge.y - 0.5f) * screen.height - scaled(layer.sunk));
        if (layer.edge.x == 0.5f) widen(picture, layer.picture);
        layers.push_back(picture);
    }
    for (const auto& thing : kDrifters)
        drift(placePicture(layers[thing.depth], thing.picture, {thing.at}), scaled(thing.speed));
    for (const auto& smoke : kSmokes)
        place(layers[kSky], createLooping(smoke.animation, smoke.frameSeconds), {smoke.at, {0.5f, 0}});
    addLights(layers);
    return layers;
}
