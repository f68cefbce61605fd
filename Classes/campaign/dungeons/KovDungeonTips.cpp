/*
 * Lays out a fixed-size popup about one dungeon, with its title, description, opening days and a
 * row of reward icons, all read from the dungeon while init runs. The texts go in from top to
 * bottom through one local helper, whose answer lets the days follow their caption on the same
 * line. One sound marks the opening, and shouldClose plays another before the popup shrinks away.
 */
#include "Classes/campaign/dungeons/KovDungeonTips.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"

using namespace engine;

constexpr Size kSize{540, 280};
constexpr Point kTitle{270, 238}, kLeft{0, 0.5f};
constexpr float kMargin = 50, kTipsY = 186, kDateY = 148, kRewardsY = 110, kIconsY = 55, kWordGap = 8;
constexpr float kIconScale = 0.77f, kIconStep = 80;
constexpr Lettering kTextLetters{22, kPaleBlue}, kDateLetters{22, kAmber};
constexpr UiSound kOpenSound{136200016}, kCloseSound{136200017};

KovDungeonTips* KovDungeonTips::create(const KovDungeon& dungeon) { return make<KovDungeonTips>(dungeon); }

bool KovDungeonTips::init(const KovDungeon& dungeon) {
    initPanel(KovLayerIndex::dungeonTips, "Public_ShuoMingKuang.png", kSize);
    // Answers the x at which the label ends, measured after fitting, so that another text can
    // follow it. At x 50 the width left is 540 - 50 - 50 = 440.
    const auto addText = [this](const std::string& words, const Lettering& lettering, Point at) {
        Label* const label = placeLabel(pPanel, words, lettering, {at, kLeft});
        fitWidth(label, kSize.width - kMargin - at.x);
        return at.x + designSize(label).width;
    };
    placeTitle(pPanel, dungeon.getsName(), {kTitle});
    addText(dungeon.getsTips(), kTextLetters, {kMargin, kTipsY});
    const float dateX = addText(text("Dung_Format_1"), kTextLetters, {kMargin, kDateY}) + kWordGap;
    addText(dungeon.getsDate(), kDateLetters, {dateX, kDateY});
    addText(text("Dung_Format_2"), kTextLetters, {kMargin, kRewardsY});

    float x = kMargin;
    for (const KovPropTemplate* prop : dungeon.rewardProps) {
        KovIcon* const icon = createItemIcon(prop);
        icon->showTips(true);
        icon->setScale(kIconScale);
        // The exchange hands out the old x and moves on by 80, so the icons stand at 50, 130, 210.
        place(pPanel, icon, {{std::exchange(x, x + kIconStep), kIconsY}, kLeft});
    }
    play(kOpenSound);
    return true;
}

void KovDungeonTips::shouldClose() {
    play(kCloseSound);
    close(KovAnimationType::shrink);
}
