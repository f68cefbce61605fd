/*
 * Plays the tutorial by touching the screen as a finger would. `SetUp` starts a blank player and
 * brings him into the first battle. From there `learn` advances in half seconds, and `follow`
 * searches the scene for marked buttons and has `press` click one. `go` opens a chain of menus by
 * their ids and then hands over to `learn`.
 */
#include "tests/main/NewcomerTest.h"

#include <algorithm>

#include "Classes/ui/guide/KovForceGuideLayer.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/guide/KovGuideMenuData.h"
#include "engine/input/Input.h"
#include "engine/widgets/Menu.h"

using namespace engine;

void NewcomerTest::SetUp() {
    BattleTest::SetUp();
    // Must come before the launch in `pressStart`, so that the game starts with a blank player and
    // the tutorial on.
    player() = {};
    skipsTutorial = false;
    pressStart();
    awaitScene(KovLayerIndex::commanderScene);
    playScript("tap \"Comm_Btn_Start_N.png\"");
    awaitScene(KovLayerIndex::battleScene);
}

void NewcomerTest::pressStart() {
    launch();
    playScript("until \"Home beach\" \n tap \"Login_GO_N.png\"");
}

// --- what he sees ---

template <class Visit>
static void visitPlaces(Node& node, const Visit& visit) {
    // A hidden node hides all below it. The children are copied before the descent, so a visit may
    // change the tree.
    if (!node.isVisible()) return;
    if (auto* const place = dynamic_cast<KovGuideMenuData*>(&node)) visit(*place);
    const auto children = node.children();
    for (const Ref<Node>& child : children) visitPlaces(*child, visit);
}

static bool isBlocked() {
    const auto& layers = scenes().getpDeviceLayer()->children();
    return scenes().IsBlockState() || scenes().isWaitingForAnswer() ||
           std::any_of(layers.begin(), layers.end(), [](const Ref<Node>& layer) {
               const auto* const modal = dynamic_cast<const KovBaseModalLayer*>(layer.get());
               return modal && modal->getnIndex() == KovLayerIndex::clickBlocker;
           });
}

// --- what he does ---

static bool isWithin(const Node* node, const Node& whole) {
    while (node && node != &whole) node = node->parent();
    return node != nullptr;
}

// Clicks it, unless something else lies over it and takes the touch. A forced step has its overlay there.
bool NewcomerTest::press(Node& button, bool isForced) {
    constexpr int kFinger = 3;
    const Size size = button.contentSize();
    const Point at = button.convertToWorldSpace({size.width / 2, size.height / 2});
    // Keeps the button alive, as the frames run below may take it off the scene.
    const Ref<Node> held(&button);
    input().touchBegan(kFinger, at);
    frame();
    const Node* const taker = input().lastTaker().node.get();
    // A menu takes touches on behalf of its items, so there the taker lies above the button, not
    // within it.
    const bool isMenu = dynamic_cast<const Menu*>(taker) && isWithin(&button, *taker);
    const bool isFree =
        isForced ? dynamic_cast<const KovForceGuideLayer*>(taker) != nullptr : isWithin(taker, button) || isMenu;
    // A touch that something else took is cancelled, or it would click that other thing.
    isFree ? input().touchEnded(kFinger, at) : input().touchCancelled(kFinger);
    frame();
    return isFree;
}

bool NewcomerTest::follow() {
    std::vector<Mark> marks;
    visitPlaces(*director().scene(), [&](const KovGuideMenuData& place) {
        for (const int step : place.getvActiveStepIds()) {
            const KovGuideStepData* const data = KovGuideManager::sharedInstance()->GetStepDataFromId(step);
            marks.push_back({&place.node(), step, data->getbIsForce()});
        }
    });
    // Forced steps come first, since their overlay would take a touch meant for any other button.
    std::stable_partition(marks.begin(), marks.end(), [](const Mark& mark) { return mark.isForced; });
    for (const Mark& mark : marks) {
        if (meet(mark)) return true;
        if (!press(*mark.button, mark.isForced)) continue;
        hasPressed(mark);
        return true;
    }
    return false;
}

static bool goBack() {
    // Closes one thing per call, a popup before the view beneath. False means that he is at the
    // main view already.
    if (scenes().getCurrentPopupLayer()) return scenes().popPopupLayer(), true;
    if (scenes().getCurrentViewIndex() == KovLayerIndex::mainView) return false;
    return scenes().popView(), true;
}

void NewcomerTest::learn() {
    constexpr int kLongest = 400, kRest = 8;  // half seconds; the results of a sweep take their time
    // Idle steps count in the main scene only. At the fifth in a row he goes back if he can, which
    // starts the count anew; at the main view it runs on to 8, four seconds of calm. The limit of
    // 400 tries is 200 seconds.
    for (int tries = 0, idle = 0; idle < kRest && !HasFailure(); ++tries) {
        ASSERT_LT(tries, kLongest);
        run(0.5f);
        if (isBlocked() || tapTalk()) continue;
        closeLevelNews();
        if (follow()) {
            idle = 0;
        } else if (shows("OK")) {
            touch("OK");
        } else if (scenes().getCurrentSceneIndex() == KovLayerIndex::mainScene && ++idle > kRest / 2 && goBack()) {
            idle = 0;
        }
    }
}

void NewcomerTest::go(const std::vector<int>& menus) {
    const auto pressPlace = [this](int menu) {
        Ref<Node> button;
        visitPlaces(*director().scene(), [&](const KovGuideMenuData& place) {
            if (place.getnMenuId() == menu) button = &place.node();
        });
        return button && press(*button);
    };
    // Each button may appear only after the one before has been pressed, so every press is retried
    // until it gets through.
    for (const int menu : menus) until([&] { return pressPlace(menu); });
    learn();
}
