/*
 * Builds the settings popup with two switches and a button to the black list. A switch is a track
 * from the markup with a knob that is put on it by code. A click goes through flip, which redraws
 * the knob and stores the choice, and its result is then handed to the sound manager, whose state
 * is also what the knobs show on opening.
 */
#include "Classes/main/profile/KovSettingLayer.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/main/profile/ProfileSubPanel.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/boxes/PanelButton.h"
#include "engine/files/UserDefaults.h"

using namespace engine;

constexpr Size kSize{509, 400};
constexpr const char* kTitle = R"(
    <Sprite tpsrc="Public_V2_Frame_LanSeMingZiKuang.png" adjustX="0.5" y="350" anchor="0.5,0.5">
        <Label size="28" color="255,255,255" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
    </Sprite>)";
// Takes the row's height in the panel, its caption, and the button or switch on its right.
constexpr const char* kRow = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang01.png" x="30" y="%g" width="449" height="84">
        <Label size="26" color="187,243,255" x="24" adjustY="0.5" anchor="0,0.5">%s</Label>
        <Menu>%s</Menu>
    </Scale9Sprite>)";
constexpr const char* kSwitch = R"(<Button id="%s" normaltp="Public_V2_PDL_AnNiuDi.png" x="217" y="14"/>)";

// Rows are 96 apart and 84 high, which leaves a gap of 12.
constexpr float kMusicRow = 222, kEffectsRow = 126, kBlackListRow = 30;
constexpr Point kKnobOn{46, 3}, kKnobOff{128, 3}, kViewButtonAt{223, 13};
// Marks the knob so that showSwitch can find the old one on its track.
constexpr int kKnobTag = 1;
constexpr ButtonLook kViewButton{"Public_V2_Btn_ChaKan_Chang", {6, 8, 11}, 26};

// The ids of the switches are the names that they are kept by.
constexpr const char *kMusic = "BGMusic", *kEffects = "SoundEffect";

static KovSoundManager& sounds() { return *KovSoundManager::sharedInstance(); }

static void showSwitch(Panel& panel, const char* id, bool isOn) {
    Node* const track = panel.content().get<MenuItem>(id);
    // Without this a second knob would lie over the first. On opening there is none yet.
    track->removeChildByTag(kKnobTag);
    placePicture(track, isOn ? "i18n/Image/PublicUI/PuSettingOpen.png" : "i18n/Image/PublicUI/PuSettingClose.png",
                 {isOn ? kKnobOn : kKnobOff, {0, 0}, 1, kKnobTag});
}

// Answers the new state. The click is heard by the old one.
static bool flip(Panel& panel, const char* id, bool wasOn) {
    play(UiSound::ok);
    showSwitch(panel, id, !wasOn);
    // The id doubles as the key in the stored settings, so renaming a switch would lose the
    // player's choice.
    userDefaults().setBool(id, !wasOn);
    // Writes the choice out at once instead of leaving it to a later save.
    userDefaults().flush();
    return !wasOn;
}

static void onMusicClick(Panel& panel) {
    // flip runs before the setter, so it still gets the old state, and the line below reads the
    // new one.
    sounds().setbOpenBGMusic(flip(panel, kMusic, sounds().getbOpenBGMusic()));
    sounds().CtrBGMusicPlay(sounds().getbOpenBGMusic());
}

static void onEffectsClick(Panel& panel) {
    // Music needs a further call to start or stop it; for effects the flag is enough.
    sounds().setbOpenSoundEffect(flip(panel, kEffects, sounds().getbOpenSoundEffect()));
}

static void onBlackListClick(Panel&) {
    play(UiSound::ok);
    features().blackList();
}

void KovSettingLayer::show() {
    const Markup content = markup(kTitle, text("PDL_Text11")) +
                           markup(kRow, kMusicRow, text("PDL_Text12"), markup(kSwitch, kMusic)) +
                           markup(kRow, kEffectsRow, text("PDL_Text13"), markup(kSwitch, kEffects)) +
                           markup(kRow, kBlackListRow, text("PDL_Text9"),
                                  panelButton("blackList", kViewButtonAt, kViewButton, text("TCard_Check")));
    // The keys have to equal the ids in the markup above, as they tie a handler to its button.
    Panel* const panel =
        openProfileSubPanel(KovLayerIndex::setting, kSize, content,
                            {{kMusic, onMusicClick}, {kEffects, onEffectsClick}, {"blackList", onBlackListClick}});
    // The markup holds bare tracks, so the knobs can be placed only when the panel exists.
    showSwitch(*panel, kMusic, sounds().getbOpenBGMusic());
    showSwitch(*panel, kEffects, sounds().getbOpenSoundEffect());
}
