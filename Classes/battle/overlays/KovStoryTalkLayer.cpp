/*
 * Shows one line of a story with its speaker and plays the voice that belongs to it. The speaker
 * is settled first, as openStrip() needs him and creates the panel on which the words and the
 * small mark are placed. Leaving the scene stops the voice, and a tap asks for the next line by
 * its index.
 */
#include "Classes/battle/overlays/KovStoryTalkLayer.h"

#include "Classes/battle/KovStoryData.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/ui/Place.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr float kTextY = 76, kBesideText = 436;  // 700 are left on a screen of 1136
constexpr Point kMarkAt{-56, 30};                // from the lower right corner
constexpr int kOutsideStory = -1;

static KovSoundManager& sounds() { return *KovSoundManager::sharedInstance(); }

KovStoryTalkLayer* KovStoryTalkLayer::create(const KovStoryData& line, int index) {
    return make<KovStoryTalkLayer>(line, index);
}

bool KovStoryTalkLayer::init(const KovStoryData& line, int index) {
    nStorynIndex = index;
    // A line of the player's side with the icon "0" is spoken by his own commander, with that
    // one's name and portrait; other lines bring their own.
    const bool isCommander = line.getbIsSelf() && line.getsTalkerIcon() == "0";
    const Speaker speaker =
        isCommander ? commander() : Speaker{line.getsTalkerIcon(), line.getsTalkerName(), line.getbIsSelf()};
    openStrip(KovLayerIndex::storyTalk, speaker);

    Lettering words{kWordsSize, kWordsColor};
    words.box = {designSize(pUILayer).width - kBesideText, 0};
    placeLabel(pUILayer, line.getsTalkText(), words, {{kWordsX, kTextY}, {0, 0.5f}, kWordsZ});
    placePicture(pUILayer, "Public_V2_Story_XiaoSanJiao.png", {kMarkAt, {0.5f, 0.5f}, kWordsZ, kNoTag, {1, 0}});

    const int nSoundId = features().storyVoice(line);
    // An id of 0 means no voice, and nCloseSoundId then keeps its -1.
    if (nSoundId != 0) nCloseSoundId = sounds().PlaySoundEffect(nSoundId);
    return true;
}

void KovStoryTalkLayer::onExit() {
    sounds().StopSoundEffect(nCloseSoundId);
    BattleTalkLayer::onExit();
}

void KovStoryTalkLayer::askForNext() const {
    const int next = nStorynIndex == kOutsideStory ? kOutsideStory : nStorynIndex + 1;
    notifications().post("MSG_BATTLE_PushStory", Value::create(next));
}
