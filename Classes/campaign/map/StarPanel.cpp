/*
 * Draws a chapter's stars against its maximum and hangs a chest along the bar for each entry of
 * its reward list. init reads the numbers once, and addChest picks a chest's look and handler from
 * them; the panel doesn't follow later changes, so it has to be built anew to show them. A tap on
 * a chest that is due asks the campaign for the reward, and a long press on one that isn't opens a
 * tip. That tip lives on the device layer, outside this node, so onExit has to take it down.
 */
#include "Classes/campaign/map/StarPanel.h"

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/map/ChapterLook.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/ScreenHelpers.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovProgressBar.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;

constexpr Size kSize{870, 80};
constexpr Spot kStar{{18, 40}, {0, 0.5f}}, kCount{{66, 40}, {0, 0.5f}}, kBar{{140, 38}, {0, 0.5f}};
constexpr float kStarScale = 0.75f, kBarWidth = 630;
// A chest stands behind the part of the bar that leads to it, or it would hide how much is missing.
constexpr float kChestStep = kBarWidth / 3, kHalfChest = 44, kChestY = -4;
constexpr float kLightScale = 0.6f;
constexpr Lettering kCountLetters{26, kCream};

constexpr Size kTips{400, 200};
constexpr Point kTipsHead{200, 168}, kTipsIcon{155, 55}, kTipsName{200, 32};
constexpr float kTipsNameWidth = 360;
constexpr Lettering kTipsLetters{22, kPaleBlue};
constexpr const char* kTipsHeadLine = R"(
<Layer height="30">
  <Label size="24" color="169,223,234" anchor="0,0.5" y="15">%s</Label>
  <Sprite tpsrc="Public_V2_Func_XingXing_1.png" scale="0.5" marginLeft="8" anchor="0,0.5" y="15"/>
  <Label size="24" color="255,234,172" marginLeft="2" anchor="0,0.5" y="15">%d</Label>
  <Label size="24" color="169,223,234" marginLeft="8" anchor="0,0.5" y="15">%s</Label>
</Layer>)";

static void onRewardButton(int chapterId, int index) {
    play(UiSound::ok);
    campaign().fetchReward(chapterId, index);
}

StarPanel* StarPanel::create(const KovChapter& chapter) { return make<StarPanel>(chapter); }

bool StarPanel::init(const KovChapter& chapter) {
    const ChapterLook& look = lookOf(chapter.getnType());
    const int stars = chapter.getCurStars(), most = chapter.getMaxStars();
    setContentSize(scaled(kSize));
    placeNineSlice(this, look.starPanel, kSize, middle());
    placePicture(this, "Public_V2_Func_XingXing_1.png", kStar)->setScale(kStarScale);
    placeLabel(this, formatText("%d/%d", {textArgument(stars), textArgument(most)}), kCountLetters, kCount);
    if (KovProgressBar* bar = KovProgressBar::create(look.progress, "Dung_Progress_Back.png", scaled(kBarWidth))) {
        // A chapter without stars to win would make this 0 / 0, so its bar stays empty; 12 of 30
        // stars fill it to 0.4.
        bar->setValue(most > 0 ? static_cast<float>(stars) / static_cast<float>(most) : 0);
        place(this, bar, kBar);
    }
    for (size_t i = 0; i < chapter.chests.size(); ++i) addChest(chapter, static_cast<int>(i));
    return true;
}

void StarPanel::addChest(const KovChapter& chapter, int index) {
    const KovChapterReward& chest = chapter.chests[static_cast<size_t>(index)];
    const bool isDue = chapter.getCurStars() >= chest.getnRequiredStars();
    // Fetched is asked before due, because a fetched chest can have its stars too and would look
    // due. The pictures are numbered from 1, the chests from 0.
    const char* const picture = chest.getbFetched() ? "Public_V2_Func_BaoXiang_D_%d.png"
                                : isDue             ? "Public_V2_Func_BaoXiang_S_%d.png"
                                                    : "Public_V2_Func_BaoXiang_N_%d.png";
    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(createPicture(formatText(picture, {textArgument(index + 1)})), nullptr, true);
    // The place comes from the index, not from the stars that the chest needs: 140 + 210 + 44 =
    // 394 for the first, then 604 and 814. A fourth would stand at 1024, past the panel's width of
    // 870.
    const float x = kBar.at.x + kChestStep * static_cast<float>(index + 1) + kHalfChest;
    place(this, button, {{x, kChestY}, {0.5f, 0}, 1});
    if (chest.getbFetched()) return;
    // This handler keeps a reference into the chapter's list, so the chapter must outlive the
    // panel and its chests must stay where they are in memory. The tap below copies its numbers
    // instead.
    if (!isDue) {
        return button->setLongPressEvent(
            this, [this, &chest, button] { onRewardTipsShow(chest, *button); }, [this] { onRewardTipsHide(); });
    }
    button->setClickEvent(this, [id = chapter.getnId(), index] { onRewardButton(id, index); });
    Sprite* const light = createTurningLight();
    place(this, light, {});
    // The chest stands on its bottom edge, so half its height leads from its position to its
    // middle.
    light->setPosition(button->position() + Point{0, button->contentSize().height / 2});
    light->setScale(kLightScale);
}

// --- tips ---

// Of the first reward only.
static Node* getTipsLayer(const KovChapterReward& chest) {
    Node* const tips = Node::create();
    tips->setContentSize(scaled(kTips));
    placeNineSlice(tips, "Image/Public/BG/Public_ShuoMingKuang.png", kTips, middle());
    const Markup head =
        markup(kTipsHeadLine, text("Dung_Format_21"), chest.getnRequiredStars(), text("Dung_Format_22"));
    place(tips, KovRichLayer::createWithContent(head), {kTipsHead});
    if (chest.rewards.empty()) return tips;

    const KovReward& reward = chest.rewards.front();
    // A reward without an item is a resource: its type picks the icon and the text key of the
    // name, such as CurrencyType_3 for type 3.
    const KovPropTemplate* const item = reward.getpProp();
    KovIcon* const icon = KovIcon::create();
    item ? icon->setPropTemplate(item) : icon->setResourse(reward.getnType());
    icon->setCount(reward.getnCount());
    icon->setCountVisible(true);
    place(tips, icon, {kTipsIcon, {0, 0}});
    const std::string name = item ? item->getsFullName() : text("CurrencyType_" + std::to_string(reward.getnType()));
    fitWidth(placeLabel(tips, name, kTipsLetters, {kTipsName}), kTipsNameWidth);
    return tips;
}

void StarPanel::onRewardTipsShow(const KovChapterReward& chest, const Node& button) {
    onRewardTipsHide();
    play(UiSound::tips);
    tips_ = getTipsLayer(chest);
    scenes().getpDeviceLayer()->addChild(tips_);
    AdjustTipsPosition(tips_, &button);
}

void StarPanel::onRewardTipsHide() {
    // tips_ is emptied before the node is removed, and the local Ref keeps the node alive until
    // that is done. Without a tip this does nothing, so it may be called at any time.
    if (const Ref<Node> tips = std::exchange(tips_, nullptr)) tips->removeFromParent();
}

void StarPanel::onExit() {
    onRewardTipsHide();
    Node::onExit();
}
