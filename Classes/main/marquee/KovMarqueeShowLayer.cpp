/*
 * Shows one announcement at a time on a layer that stays in place between them. The layer itself
 * counts the time and posts the end notice, while the picture with the words is a child that fades
 * in, holds and fades out. The queue's owner waits for that notice before it calls run again.
 */
#include "Classes/main/marquee/KovMarqueeShowLayer.h"

#include <algorithm>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr float kBelowTop = 120, kLetters = 22, kMargin = 200;
constexpr int kZ = 3;  // above the panels of all screens

static float seconds(const char* setting) { return KovJsonManager::getGlobalConfig(setting).f(); }

KovMarqueeShowLayer* KovMarqueeShowLayer::create() {
    auto* const layer = make<KovMarqueeShowLayer>(director().visibleSize());
    scenes().getpDeviceLayer()->addChild(layer, kZ);
    return layer;
}

static void showFinish() { notifications().post("MSG_Marquee_ShowEnd"); }

void KovMarqueeShowLayer::run(const KovMarqueeData& announcement) {
    // Clears the faded banner of the announcement before.
    removeAllChildren();
    const bool isSilent = scenes().getCurrentSceneIndex() == KovLayerIndex::battleScene ||
                          scenes().getCurrentViewIndex() == KovLayerIndex::takeCard;
    if (!isSilent) show(announcement);
    // The same settings drive the fades in show, plus a pause before the next announcement. The
    // timer runs on the layer and not on the banner, so that the end is also posted when nothing
    // is shown; without it the queue would stand still.
    const float duration = seconds("Marquee_FadeinTime") + seconds("Marquee_HoldTime") +
                           seconds("Marquee_FadeoutTime") + seconds("Marquee_SpaceTime");
    run(sequence({delay(duration), call(showFinish)}));
}

void KovMarqueeShowLayer::show(const KovMarqueeData& announcement) {
    Node* const banner =
        placePicture(this, "Image/MainScene/Main_Marquee.png", {{0, -kBelowTop}, {0.5f, 0.5f}, 0, kNoTag, {0.5f, 1}});
    Node* const line = Node::create();
    float width = 0;
    // The labels are anchored at their left edge, and each starts where the one before it ended.
    for (const MarqueeWords& part : announcement) {
        Label* const label = placeLabel(line, part.words, {kLetters, part.color}, {{}, {0, 0.5f}});
        label->setPosition(width, 0);
        width += label->contentSize().width;
    }
    line->setContentSize({width, 0});
    // Long lines shrink to the banner's width less the margin, short ones keep their size: 800 of
    // words in 400 of room get scale 0.5. The lower bound of 1 avoids a division by zero when
    // there are no words.
    line->setScale(std::min(1.0f, (banner->contentSize().width - scaled(kMargin)) / std::max(width, 1.0f)));
    place(banner, line, middle());

    // Lets the words fade together with the picture.
    banner->setPassesOpacity(true);
    banner->setOpacity(0);
    banner->run(sequence({fadeIn(seconds("Marquee_FadeinTime")), delay(seconds("Marquee_HoldTime")),
                          fadeOut(seconds("Marquee_FadeoutTime"))}));
}
