// The scene's start, what opens over it, and the way out in mid-fight.
#include "Classes/battle/scene/KovBattleScene.h"

#include "Classes/Network/Request.h"
#include "Classes/battle/BattleScript.h"
#include "Classes/battle/Landscape.h"
#include "Classes/battle/WayBack.h"
#include "Classes/battle/overlays/KovBattlePauseLayer.h"
#include "Classes/battle/overlays/KovStoryTalkLayer.h"
#include "Classes/battle/overlays/KovTechTalkLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "battle.pb.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr int kCloseUpZ = 5, kPopupZ = 11, kErrorBoxZ = 13;  // on the device layer, below and above the HUD
constexpr int kBattleMusic = 136000006;

static KovSoundManager& sounds() { return *KovSoundManager::sharedInstance(); }

KovBattleScene* KovBattleScene::create() { return make<KovBattleScene>(); }

// The steps lean on each other. The battle type chooses the landscape and the script, addLandscape
// makes the pMoveLayer that the effects and the HUD are given, and the HUD must exist before the
// clock is shown on it.
bool KovBattleScene::init() {
    KovBaseScene::init(KovLayerIndex::battleScene);
    nBattleType = battle().getnBattleType();
    battle().setStage(*this);
    addLandscape();
    effects_ = new BattleEffects(*pMoveLayer);
    loadStorySound();
    LoadBattleUnits(true);
    StartBattle();

    hud_ = BattleHud::create(*pMoveLayer, [this] { onMenuPause(); });
    hud_->showClock(nTimeIndex);
    pCFSSLayer = KovCFSkillShowLayer::create();
    scenes().getpDeviceLayer()->addChild(pCFSSLayer, kCloseUpZ);
    onGuideEnter();
    return true;
}

void KovBattleScene::addLandscape() {
    addChild(pBBGMoveLayer = Node::create(), 0);
    addChild(pMoveLayer = Node::create(), 1);
    for (const LandscapeTile& tile : landscapeOf(nBattleType, battle().getsBattleImage())) {
        Node* const layer = tile.isFar ? pBBGMoveLayer : pMoveLayer;
        // Has to be asked before the tile is placed, for afterwards the layer is no longer empty.
        const bool isFirst = layer->children().empty();
        placePicture(layer, tile.file, {tile.at, {0, 0}});
        // The widest screens see further to the left than a landscape begins.
        const bool seesEdge = scaled(tile.at.x) > (director().getgSceneSize().width - director().frameSize().width) / 2;
        // The mirrored copy is anchored at its right edge, so it ends where the tile begins and
        // the two meet in the same pixels. With a scene 1000 wide in a frame of 1200 the limit is
        // -100: a first tile with a scaled start of -50 gets the copy, one at -150 doesn't.
        if (isFirst && seesEdge) placePicture(layer, tile.file, {tile.at, {1, 0}})->setFlippedX(true);
    }
}

void KovBattleScene::onEnter() {
    KovBaseScene::onEnter();
    player().setbHoldsLevelNews(true);  // until a victory has been shown, or the scene has gone
    // These handlers hold a bare pointer to the scene, so each observer added here depends on
    // removeAll in onExit.
    notifications().observe(this, "MSG_BATTLE_PausePush", [this](Object* choice) {
        // Whoever posts this message has to pass a Value with the choice in it, because the casts
        // don't check the type.
        onRecvPauseOpt(static_cast<int>(static_cast<Value*>(choice)->integer()));
    });
    notifications().observe(this, "MSG_BATTLE_FSShowLayerRemove", [this](Object*) { onFSRemoveLayer(); });
    notifications().observe(this, "MSG_BATTLE_ChangeSpeed", [this](Object*) { UpdateBattleFrameTick(); });
    hud_->restoreAutoBattle();
}

void KovBattleScene::onExit() {
    // Goes first, so that no message reaches the handlers while the HUD and the battle data are
    // being taken down.
    notifications().removeAll(this);
    battle().ResetbattleData();
    hud_->remove();
    // This layer hangs on the device layer and not on the scene, so it wouldn't go with the scene
    // by itself.
    pCFSSLayer->removeFromParent();
    // A weak reference: it is empty if the blocker was never shown or has already gone.
    if (blocker_) scenes().removeModalLayer(blocker_.get());
    unloadStorySound();
    battle().releaseFiles();
    player().setbHoldsLevelNews(false);
    KovBaseScene::onExit();
}

// --- music and voices ---

void KovBattleScene::willShow() {
    KovBaseScene::willShow();
    // A tech battle starts no music here. The others play their field's music, or kBattleMusic
    // when the battle has no field.
    if (nBattleType != BattleType::tech)
        sounds().PlayBGMusic(battle().field() ? battle().field()->music : kBattleMusic);
}

void KovBattleScene::willHide() {
    sounds().StopBGMusic();
    KovBaseScene::willHide();
}

// Loads the voices of the battle type's script and then of the field's stories, wave by wave. Each
// number loaded is also kept in voices_, one entry for each load, so that unloadStorySound can
// give back just as many.
void KovBattleScene::loadStorySound() {
    const auto preload = [this](const KovStoryData* line) {
        // An unknown line is null and a line without a voice gives 0; neither may end up in
        // voices_.
        const int voice = line ? features().storyVoice(*line) : 0;
        if (voice == 0) return;
        sounds().PreloadStorySoundFile(voice);
        voices_.push_back(voice);
    };
    for (const Cue& cue : scriptOf(nBattleType)) {
        if (cue.kind == Cue::say) preload(features().storyLine(cue.number));
    }
    if (!battle().field()) return;
    for (const auto& wave : battle().field()->stories) std::for_each(wave.begin(), wave.end(), preload);
}

void KovBattleScene::unloadStorySound() {
    // The exchange empties voices_ as it hands the list over, so a second call unloads nothing
    // twice.
    for (const int voice : std::exchange(voices_, {})) sounds().UnloadStorySoundFile(voice);
}

// --- talks and the pause ---

static void raiseTo(KovBasePopupLayer& popup, int z) {
    // A popup takes two levels, its own and the next for its UI. One at kPopupZ uses 11 and 12,
    // which is why the error box starts at 13; a gap of one would let the two mix.
    popup.setZ(z);
    if (popup.getpUILayer()) popup.getpUILayer()->setZ(z + 1);
}

static void openOverHud(KovBasePopupLayer* popup) {
    scenes().pushPopupLayer(popup);
    raiseTo(*popup, kPopupZ);
}

// An error or the news of a VIP level can come at any time. Its popup opens below the HUD and the talks, and a fight
// that went on would bring more to cover it. Behind the blocker nobody could answer it.
bool KovBattleScene::giveWayToUrgentPopup() {
    // Only the topmost popup is looked at, so an urgent one counts from the moment it is on top.
    const KovLayerIndex top = scenes().getCurrentPopupLayerIndex();
    if (top != KovLayerIndex::errorBox && top != KovLayerIndex::vipLevelup) return false;
    KovBasePopupLayer& box = *scenes().getCurrentPopupLayer();
    // Asking again while the same box is open changes nothing, since it has its z by then.
    if (box.z() != kErrorBoxZ) raiseTo(box, kErrorBoxZ);
    // The box is raised in any case, but the answer is false while the blocker is on stage: a
    // fight that waited for a tap then would stand still for good.
    return !(blocker_ && blocker_->isOnStage());
}

void KovBattleScene::showStory(const KovStoryData& line, int index) {
    // Remembered so that EndBattle can close a line that is still open. The reference is weak, so
    // it doesn't keep a closed talk alive.
    talk_ = KovStoryTalkLayer::create(line, index);
    openOverHud(talk_.get());
}

void KovBattleScene::showTechStep(const KovTechStepData& step) { openOverHud(KovTechTalkLayer::create(step)); }

// A new player has to see his first battles through, up to this field; none once he has passed it.
static std::optional<FieldFacts> fieldBeforeLeaving() {
    const int id = KovJsonManager::getGlobalConfig("ExitBattleOpenLevel").i();
    const std::optional<FieldFacts> field = features().fieldById(id);
    // An empty answer means that the player may leave, either because he has passed the field or
    // because the configured id belongs to none.
    return field && !field->isPassed ? field : std::nullopt;
}

void KovBattleScene::onMenuPause() {
    // During the celebration and the result the battle has already ended, and pausing or leaving
    // would cut into the report.
    if (battle().getnBattleProgress() == BattleProgressType::ended) return;
    play(UiSound::ok);
    openOverHud(KovBattlePauseLayer::create(!fieldBeforeLeaving()));
}

void KovBattleScene::onRecvPauseOpt(int choice) {
    // Other choices need nothing from the scene.
    if (choice != KovBattlePauseLayer::kLeave) return;
    // The pause layer was told the same when it opened, but the rule is enforced here: while the
    // field is still to be passed, the player gets a warning with its chapter and name, and
    // neither the cancel message nor the exit follows.
    if (const auto needed = fieldBeforeLeaving())
        return KovWarningBox::show(text("ExitBattle_level", needed->chapterIndex, needed->name));
    // The message goes out while the scene and its battle are still in place; ExitBattle clears
    // the battle data next.
    request(this, RuvEntity::CMD_BATTLE_CTS_CANCLEBATTLE()).send();
    ExitBattle();
}

void KovBattleScene::ExitBattle() {
    // onExit resets the data too, so the reset has to bear being called twice on this way out.
    battle().ResetbattleData();
    leaveBattle(nBattleType, false);
}
