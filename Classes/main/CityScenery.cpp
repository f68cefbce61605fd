/*
 * Stacks four pictures into the backdrop of the city and sets smoke and light moving on them with
 * endless actions. The tables hold the positions and `buildCity` does the work: it places the
 * layers, then hands them to `addSmoke` and `addLights`, which pick their layer by index. So the
 * vector must be complete before either of them runs. No state is kept here; the nodes hang in the
 * tree under `view`, and the caller gets plain pointers to the layers.
 */
#include "Classes/main/CityScenery.h"

#include <string>

#include "Classes/framework/KovAnimationManager.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"

using namespace engine;

// These values index the vector that `buildCity` fills from `kLayers`, so both must keep the same
// order.
enum Layer { kSky, kTown, kBarracks, kGround };

// From the back to the front, each with the edge of the screen that it keeps to.
static const struct {
    const char* picture;
    Point edge;
} kLayers[] = {
    {"Image/MainScene/Main_BackLayer_1.png", {0.5f, 1}},
    {"Image/MainScene/Main_BackLayer_2.png", {0.5f, 1}},
    {"Image/MainScene/Main_BackLayer_3.png", {1, 0}},
    {"Image/MainScene/Main_BackLayer_4.png", {0.5f, 0}},
};

// Searchlights turn around their lower end.
static const struct {
    Layer layer;
    Point at;
    float from, to;  // degrees
} kLights[] = {{kTown, {300, 330}, -28, 12}, {kBarracks, {270, 470}, -35, 5}};

static const struct {
    Layer layer;
    Point at;
    const char* picture;
} kHalos[] = {{kTown, {1010, 330}, "Main_Halo_1.png"}, {kSky, {640, 480}, "Main_Halo_2.png"}};

static const struct {
    const char* animation;
    Point at;  // of its foot, on the sky, so that it rises behind the town
    float delay;
} kSmokes[] = {{"Main_Smoke_1", {330, 470}, 0.2f},
               {"Main_Smoke_2", {610, 430}, 0.15f},
               {"Main_Smoke_3", {905, 480}, 0.2f},
               {"Main_Smoke_4", {1190, 450}, 0.15f}};

constexpr float kSwing = 1.5f, kFade = 2;  // seconds

static void addLights(const std::vector<Node*>& layers) {
    for (const auto& light : kLights) {
        Node* const beam = placePicture(layers[light.layer], "Main_Light.png", {light.at, {0.5f, 0}});
        beam->setRotation(light.from);
        // Two actions run side by side with the same period. A beam on the town turns from -28 to
        // 12 degrees in 1.5 seconds while it fades out, then turns back while it fades in.
        beam->run(forever(sequence({rotateTo(kSwing, light.to), rotateTo(kSwing, light.from)})));
        beam->run(forever(sequence({fadeOut(kSwing), fadeIn(kSwing)})));
    }
    for (const auto& halo : kHalos) {
        Node* const glow = placePicture(layers[halo.layer], halo.picture, {halo.at});
        glow->run(forever(sequence({fadeOut(kFade), fadeIn(kFade)})));
    }
}

static void addSmoke(const std::vector<Node*>& layers) {
    for (const auto& smoke : kSmokes) {
        Animation* const animation =
            KovAnimationManager::sharedInstance()->animationWithName(smoke.animation, smoke.delay);
        // The first frame gives the cloud its picture, such as "Main_Smoke_1_1.png". Without an
        // animation it stays as a still picture.
        Node* const cloud = placePicture(layers[kSky], std::string(smoke.animation) + "_1.png", {smoke.at, {0.5f, 0}});
        if (animation) cloud->run(forever(animate(animation)));
    }
}

std::vector<Node*> buildCity(Node* view) {
    const Size game = director().getgSceneSize(), screen = director().visibleSize();
    std::vector<Node*> layers;
    for (const auto& layer : kLayers) {
        Node* const picture = placePicture(view, layer.picture, {{}, layer.edge});
        // An edge of 0.5 keeps to the middle of the scene, while 0 and 1 lie half a visible screen
        // away from it. With a visible width of 1000, an edge x of 1 lands 500 to the right of the
        // middle, whatever the width of the scene.
        picture->setPosition(game.width / 2 + (layer.edge.x - 0.5f) * screen.width,
                             game.height / 2 + (layer.edge.y - 0.5f) * screen.height);
        layers.push_back(picture);
    }
    addSmoke(layers);
    addLights(layers);
    return layers;
}
