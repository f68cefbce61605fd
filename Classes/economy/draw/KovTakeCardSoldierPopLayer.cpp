/*
 * Plays a timed chain of steps before a closed pair of doors: a light over them, more and more
 * rays, a white flash, the doors sliding apart, then the name and a confirm button. init builds
 * the hall, the soldier and the doors, with the first two hidden, and the steps follow one another
 * through after(). A tap enters quickFinish, which halts the chain and sets the final picture at
 * once. Both ways meet in addOkBtn, which sets bFinished.
 */
#include "Classes/economy/draw/KovTakeCardSoldierPopLayer.h"

#include <algorithm>

#include "Classes/battle/DisplayModels.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/widgets/KovImageHelper.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/nodes/ClipNode.h"
#include "engine/skeleton/Skeleton.h"

using namespace engine;
using Card = KovTakeCardSoldierPopLayer;

constexpr Size kStage{1136, 640}, kWindow{352, 322};
constexpr float kMiddle = kStage.width / 2;
constexpr float kTitleY = 520, kFrameY = 112, kNameY = 141, kNameWidth = 166, kButtonY = 36;
constexpr Point tCenter{kMiddle, kStage.height / 2 - 15}, kDoorLightAt{tCenter.x, tCenter.y - 22};
constexpr float kSoldierSize = 205, kSoldierY = 50;  // in the window
// With the seam at 176 in the window, the left door's edge stands at 178.5 and the right one's at
// 173.5, so no slit shows. The jolt moves them to 153.5 and 198.5, the slide to 73.5 and 278.5: a
// gap of 205, as wide as kSoldierSize.
constexpr float kDoorsOverlap = 2.5f, kDoorJolt = 25, kDoorSlide = 80;
// The number of rays there are after addLight_4. removeLight erases just so many from the front,
// so a ray added or dropped before that needs this changed too.
constexpr size_t kRaysOfOneSpeed = 8;

constexpr const char *kBroadRay = "Image/TakeCard/TCard_Light_2.png", *kThinRay = "Image/TakeCard/TCard_Light_1.png";
constexpr Lettering kTitle{34, {255, 255, 255}}, kName{30, {255, 255, 255}, 2, {0, 0, 0}, -3};
constexpr ButtonCaption kConfirm{{26, {24, 0, 0}}, {0, 2}};
constexpr int kRevealSound = 136200018, kConfirmGuideMenu = 1340050;

static void tellSeen() { notifications().post("MSG_TCard_OnSoldierCardFinish"); }

static void remove(Node*& node) {
    if (node) std::exchange(node, nullptr)->removeFromParent();
}

void Card::show(int soldierTemplateId) {
    const SolrBaseSoldier* const soldier = KovProtagonistManager::sharedInstance()->GetSoldierById(soldierTemplateId);
    if (soldier) return scenes().pushPopupLayer(make<Card>(*soldier));
    logWarning("there is no soldier %d to show", soldierTemplateId);
    tellSeen();
}

// --- what stands there ---

bool Card::init(const SolrBaseSoldier& soldier) {
    KovBasePopupLayer::init(KovLayerIndex::takeCardSoldierPop);
    nSoundId = KovSoundManager::sharedInstance()->PlaySoundEffect(kRevealSound);
    sSoldierName = soldier.getsName();
    pUILayer = KovRootUILayer::drawPanel();
    Node* const plate = placePicture(pUILayer, "Public_V2_Frame_LanSeMingZiKuang.png", {{kMiddle, kTitleY}, {0.5f, 0}});
    placeLabel(plate, text("TCard_Get_Soldier"), kTitle, middle());
    addStage(soldier);

    pDoorStage->setScale(2);
    pDoorStage->setPassesOpacity(true);
    pDoorStage->setOpacity(0);
    pDoorStage->run(sequence({together({scaleTo(0.2f, 1), fadeIn(0.2f)}), after(0.2f, &Card::addMenLight)}));
    return true;
}

void Card::addStage(const SolrBaseSoldier& soldier) {
    place(pUILayer, pDoorStage = Layer::create(scaled(kStage)), middle());
    place(pDoorStage, pWindow = ClipNode::create(scaled(kWindow)), middle());
    place(pWindow, pHall = createPicture("Image/TakeCard/TCard_Hangar.png"), middle());

    Node* const pLight = createTurningLight();
    pLight->setScale(0.8f);
    place(pHall, pLight, middle());

    // The soldier goes in before the doors, which are to cover him, and before showHall, which can
    // hide him once pSoldier is set.
    addSoldier(soldier);
    addDoors();
    showHall(false);
}

// The doors are half clear while the stage fades in, and must not give the soldier away.
void Card::showHall(bool isShown) {
    pHall->setVisible(isShown);
    if (pSoldier) pSoldier->setVisible(isShown);
}

void Card::addSoldier(const SolrBaseSoldier& soldier) {
    const std::string file = "Image/Skeleton/" + soldier.getsSkeletonId();
    Skeleton* const pSkeleton = Skeleton::create(file + ".json", file + ".atlas", scaled(1));
    if (!pSkeleton) return;
    const KovBUModelData* const known = displayModels().GetModelDataFromId(soldier.getnSkeletonArgId());
    const KovBUModelData model = known ? *known : KovBUModelData();
    const Size size = known ? model.getsShowModelSize() : model.getsModelSize();
    // The longer side is made to fill kSoldierSize: a model of 410 by 300 gets scaled(205) / 410.
    // The 1 keeps an empty size from dividing by zero.
    const float scale = scaled(kSoldierSize) / std::max({size.width, size.height, 1.0f});
    pSkeleton->setScale(scale);
    pSkeleton->setPosition(scaled(Point{kWindow.width / 2, kSoldierY}) + model.gettShowModelOffset() * scale);
    pSkeleton->setAnimation(0, "celebrate", true);
    pWindow->addChild(pSoldier = pSkeleton);
}

// The pictures are of the left half.
static std::pair<Node*, Node*> placeHalves(Node* parent, const char* picture, Point seam, float overlap) {
    Sprite* const left = placePicture(parent, picture, {seam + Point{overlap, 0}, {1, 0}});
    Sprite* const right = placePicture(parent, picture, {seam - Point{overlap, 0}, {0, 0}});
    right->setFlippedX(true);
    return {left, right};
}

void Card::addDoors() {
    std::tie(pLeftDoor, pRightDoor) =
        placeHalves(pWindow, "Public_TCard_MenMian.png", {kWindow.width / 2, 0}, kDoorsOverlap);
    // Reckoned from the closed place, before whiteSceen shifts the doors, so that openDoor and
    // quickFinish end at the same spot.
    fLeftDoorOpenX = pLeftDoor->position().x - scaled(kDoorJolt + kDoorSlide);
    fRightDoorOpenX = pRightDoor->position().x + scaled(kDoorJolt + kDoorSlide);
    placeHalves(pDoorStage, "Public_TCard_MenKuang.png", {kMiddle, kFrameY}, 0);
}

// --- the ceremony; the sound is made to its times ---

ActionRef Card::after(float seconds, Step step) {
    // The waiting step belongs to the node that runs this action, so quickFinish has to stop or
    // remove that node to cancel it.
    return sequence({delay(seconds), call([this, step] { (this->*step)(); })});
}

void Card::addMenLight() {
    constexpr const char* kLight = "TC_Door_Open";
    KovAnimationManager& animations = *KovAnimationManager::sharedInstance();
    if (Animation* const light = animations.animationWithName(kLight, 0.06f)) {
        place(pUILayer, pDoorLight = animations.spriteWithAnimationName(kLight), {kDoorLightAt});
        pDoorLight->run(sequence({animate(light), after(0, &Card::removeMenLight)}));
    }
    // Outside the branch, so that the ceremony goes on without the light's animation too.
    run(after(0.3f, &Card::shineLightBeforeDoorOpen));
}

void Card::removeMenLight() { remove(pDoorLight); }

void Card::shineLightBeforeDoorOpen() {
    // The delays add up: counted from the start of the stage's fade, the rays come at about 1.0,
    // 1.3, 1.5, 1.75 and 1.85 seconds.
    run(sequence({after(0.3f, &Card::addLight_1), after(0.3f, &Card::addLight_2), after(0.2f, &Card::addLight_3),
                  after(0.25f, &Card::addLight_4), after(0.1f, &Card::addLight_5)}));
}

void Card::addRay(const char* picture, float degrees) {
    Sprite* const ray = placePicture(pUILayer, picture, {tCenter, {0.5f, 0}});
    ray->setRotation(degrees);
    vRays.push_back({ray, picture});
}

void Card::doubleRays(float degreesFurther) {
    // Over a copy, since addRay appends to vRays and could move its elements under the loop.
    for (const Ray& ray : std::vector(vRays)) addRay(ray.picture, ray.sprite->rotation() + degreesFurther);
}

void Card::addLight_1() { addRay(kBroadRay, 135); }
void Card::addLight_2() { addRay(kBroadRay, -45); }
void Card::addLight_3() { addRay(kThinRay, 90), addRay(kThinRay, -90); }
// The rays at 135, -45, 90 and -90 gain others at 225, 45, 180 and 0: one every 45 degrees, broad
// and thin in turn.
void Card::addLight_4() { doubleRays(90); }

// The second eight start right upon the first. They turn 30 degrees in 0.2 seconds, the first 15
// in 0.1, and then both turn and fade for 0.1 more. So the first are done at 0.2 and the second at
// 0.3, and the last ray of either batch calls removeLight for the whole batch.
void Card::addLight_5() {
    doubleRays(0);
    for (size_t i = 0; i < vRays.size(); ++i) {
        const float turns = i < kRaysOfOneSpeed ? 1 : 2;
        std::vector<ActionRef> spin{rotateBy(0.1f * turns, -15 * turns),
                                    together({rotateBy(0.1f, -15), fadeOut(0.1f)})};
        if ((i + 1) % kRaysOfOneSpeed == 0) spin.push_back(after(0, &Card::removeLight));
        vRays[i].sprite->run(sequence(std::move(spin)));
    }
}

// Both batches are taken from the front: once the first eight are erased, the slower ones have
// moved up to index 0. The second call empties vRays and leads on to the flash.
void Card::removeLight() {
    for (size_t i = 0; i < kRaysOfOneSpeed; ++i) vRays[i].sprite->removeFromParent();
    vRays.erase(vRays.begin(), vRays.begin() + kRaysOfOneSpeed);
    if (vRays.empty()) run(after(0.2f, &Card::whiteSceen));
}

// The hall appears and the doors jolt apart beneath a full white layer, so the change itself isn't
// seen.
void Card::whiteSceen() {
    showHall(true);
    pLeftDoor->setPosition(pLeftDoor->position() - scaled(Point{kDoorJolt, 0}));
    pRightDoor->setPosition(pRightDoor->position() + scaled(Point{kDoorJolt, 0}));
    place(pUILayer, pWhite = ColorLayer::create({255, 255, 255}, director().frameSize()), middle());
    pWhite->run(sequence({delay(0.1f), fadeOut(0.2f), after(0, &Card::openDoor)}));
}

void Card::openDoor() {
    remove(pWhite);
    pLeftDoor->run(moveTo(0.1f, {fLeftDoorOpenX, 0}));
    pRightDoor->run(sequence({moveTo(0.1f, {fRightDoorOpenX, 0}), after(0, &Card::addOkBtn)}));
}

// --- the end ---

void Card::quickFinish() {
    // Without this, a tap after the end would add a second name and button.
    if (bFinished) return;
    KovSoundManager::sharedInstance()->StopSoundEffect(nSoundId);
    // Waiting steps must go first, or they would run on after the end and call addOkBtn again. The
    // light, the flash and the rays carry their own actions and are removed further down.
    for (Node* const moving : {static_cast<Node*>(this), pDoorStage, pLeftDoor, pRightDoor}) moving->stopAllActions();
    pDoorStage->setScale(1);
    pDoorStage->setOpacity(255);
    showHall(true);
    remove(pDoorLight);
    remove(pWhite);
    for (const Ray& ray : std::exchange(vRays, {})) ray.sprite->removeFromParent();
    pLeftDoor->setPosition(fLeftDoorOpenX, 0);
    pRightDoor->setPosition(fRightDoorOpenX, 0);
    addOkBtn();
}

void Card::addOkBtn() {
    bFinished = true;
    if (pSoldier) pSoldier->setZ(1);  // he steps out: long guns and rotors are wider than the open gate
    fitWidth(placeLabel(pUILayer, sSoldierName, kName, {{kMiddle, kNameY}}), kNameWidth);
    KovGuideMenuItem* const button =
        KovImageHelper::CreateMenuItem("Public_Btn_Huang_N.png", "Public_Btn_Huang_S.png", text("CONFIRM"), kConfirm);
    button->setCallback([this](MenuItem*) { onClose(); });
    button->setAnchor(0.5f, 0);
    button->setPosition(scaled(Point{kMiddle, kButtonY}));
    place(pUILayer, Menu::create({button}), {{0, 0}, {0, 0}});
    button->SetMenuId(kConfirmGuideMenu, pUILayer);
}

void Card::onClose() {
    play(UiSound::ok);
    close();
    tellSeen();
}
