/*
 * Builds the whole result hidden and then presents it as a chain in which the end of each entrance
 * starts the next: the word, each fight's title, icons or tips and experience, then the wanted
 * item and the button. Until the end the popup has no area that counts as its inside, and
 * enableClose adds it. A tap breaks the chain in skipAnimation, which puts every piece into its
 * final state. The delayed start and the delayed enabling of closing share one scheduler key, so
 * that one takes the other's place and shouldClose can cancel whichever waits.
 */
#include "Classes/campaign/map/KovSweepLayer.h"

#include <algorithm>

#include "Classes/campaign/map/KovSweepAnimation.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "chapter.pb.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Scheduler.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kSize{586, 570}, kListBox{500, 446}, kListSize{KovSweepAnimation::kWidth, 438};
constexpr Point kPanelFromMiddle{0, -15}, kListMiddle{293, 308}, kOk{293, 47}, kWordStart{293, 460}, kWordEnd{293, 570};

constexpr Size kDestinationSize{260, 210};
constexpr Point kDestinationAt{868, 20}, kDestinationTitle{130, 208}, kName{130, 167}, kIcon{130, 100}, kCount{130, 32};
constexpr float kNameWidth = 236;
constexpr Lettering kNameLetters{22, kPaleBlue};
constexpr const char* kCountLine = R"(<Layer height="32">
    <Label size="26" color="169,223,234">%s</Label>
    <Label size="26" color="%d,%d,%d" marginLeft="8">%d</Label>
    <Label size="26" color="255,234,172">%s</Label></Layer>)";

constexpr float kStartDelay = 0.4f, kStep = 0.2f, kBounce = 0.1f, kSlide = 0.3f, kCloseDelay = 0.4f;  // seconds
constexpr int kOkGuideMenu = 1340073, kCatcherZ = 1000, kCountTag = 1;
constexpr const char* kNextStep = "next step";

KovSweepLayer* KovSweepLayer::create(const CMD_CHPATER_STC_SWEEP& result, WantedItem wanted) {
    return make<KovSweepLayer>(result, wanted);
}

bool KovSweepLayer::init(const CMD_CHPATER_STC_SWEEP& result, WantedItem wanted) {
    initPanel(KovLayerIndex::sweep, "Public_V2_ErJiMianBanDi01.png", kSize, middle(kPanelFromMiddle));
    clearUIRect();  // nothing is outside until all is shown
    addRewards(result);
    word_ = placePicture(pPanel, "Dung_SweepResult.png", {kWordStart});
    word_->setVisible(false);
    okButton_ = placeButton(pPanel, "Public_Btn_Huang_N.png", {kOk}, text("CONFIRM"), kOnGoldButton, [this] {
        play(UiSound::ok);
        shouldClose();
    });
    okButton_->setVisible(false);
    addDestination(wanted);
    addTapCatcher();
    scheduler().once(this, kNextStep, kStartDelay, [this] { showWord(); });
    return true;
}

void KovSweepLayer::shouldClose() {
    // Keeps the popup alive to the end of this function, should closing drop the last other
    // reference.
    const Ref<KovSweepLayer> held(this);
    scheduler().cancel(this, kNextStep);
    close(KovAnimationType::shrink);
    notifications().post("MSG_SHOP_CheckTemporaryShop");
}

// --- what it shows ---

static std::vector<KovReward> merged(const google::protobuf::RepeatedPtrField<Reward>& list) {
    // Amounts of 3 and 4 of the same item become one entry of 7, at the place of the first. Ids
    // without a template are left out, so the icons can rely on a prop.
    std::vector<KovReward> items;
    for (const Reward& reward : list) {
        const KovPropTemplate* const prop = KovPropManager::sharedInstance()->getPropById(bounded(reward.itemid()));
        if (!prop) continue;
        const auto isSame = [prop](const KovReward& item) { return item.getpProp() == prop; };
        const auto known = std::find_if(items.begin(), items.end(), isSame);
        KovReward& item = known == items.end() ? items.emplace_back() : *known;
        item.setpProp(prop);
        // Added up as long long, since two large amounts could overflow an int before they are
        // bounded.
        item.setnCount(bounded(static_cast<long long>(reward.amount()) + item.getnCount()));
    }
    return items;
}

void KovSweepLayer::addRewards(const CMD_CHPATER_STC_SWEEP& result) {
    for (const ChapterReward& fight : result.reward()) {
        const KovSweepReward reward{bounded(fight.exp()), bounded(fight.coin()), merged(fight.itemrewards())};
        fights_.push_back(KovSweepAnimation::createFight(static_cast<int>(fights_.size()) + 1, reward));
    }
    const KovSweepReward extra{0, 0, merged(result.extrarewards())};
    // A sweep without extra items gets no empty part for them, whereas a fight without items stays
    // and shows its tips.
    if (!extra.items.empty()) fights_.push_back(KovSweepAnimation::createExtra(extra));

    placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kListBox, {kListMiddle});
    list_ = ScrollView::create(scaled(kListSize));
    place(pPanel, list_, {kListMiddle});
    float y = 0;
    for (const Node* fight : fights_) y += fight->contentSize().height;
    // The container counts from its foot, so a short list needs at least the view's height to
    // begin at the top. A lone fight without items is 148 high; in a view of 438 it goes to 290.
    y = std::max(y, list_->viewSize().height);
    list_->setInnerSize({list_->viewSize().width, y});
    // The lowest offset shows the upper end, where the first fight is.
    list_->setContentOffset(list_->minOffset());
    for (Node* fight : fights_) {
        y -= fight->contentSize().height;
        fight->setPosition(0, y);
        list_->container()->addChild(fight);
    }
}

static void showCount(Node* panel, int owned, int needed) {
    // Below 1 there is no goal, and only the number owned is shown. With 3 of 5 it is orange and
    // followed by "/5"; from 5 on it is green.
    const Color color = needed < 1 ? kCream : owned < needed ? kOrange : kGainGreen;
    const std::string goal = needed < 1 ? "" : "/" + std::to_string(needed);
    // Each update puts a new line in place of the old one, which the tag finds.
    panel->removeChildByTag(kCountTag);
    place(panel,
          KovRichLayer::createWithContent(
              markup(kCountLine, text("Dung_Format_25"), color.r, color.g, color.b, owned, goal)),
          {kCount, {0.5f, 0.5f}, 0, kCountTag});
}

void KovSweepLayer::addDestination(WantedItem wanted) {
    const KovProp* const prop = KovPropManager::sharedInstance()->getPropById(wanted.id);
    // Without a known item destination_ stays null, and the presentation ends without this panel.
    if (!prop) return;
    destination_ = placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi04.png", kDestinationSize,
                                  {kDestinationAt, {0, 0}});
    destination_->setVisible(false);
    placePicture(destination_, "Dung_DestProp.png", {kDestinationTitle});
    fitWidth(placeLabel(destination_, prop->getsFullName(), kNameLetters, {kName}), kNameWidth);
    place(destination_, createItemIcon(prop), {kIcon});

    // The new total may arrive behind the result.
    const int needed = prop->getnType() == PropType::fragment ? prop->getnComposeCount() : wanted.count;
    // A fragment is counted against the number needed to compose it, any other item against what
    // the errand wants.
    follow(destination_, {"MSG_PROP_DataUpdated"},
           [panel = destination_, prop, needed] { showCount(panel, prop->getnCount(), needed); });
}

// It takes every touch on the screen, wherever it lies itself.
void KovSweepLayer::addTapCatcher() {
    tapCatcher_ = Node::create();
    // It answers only while shown, so that hiding it in showOkButton frees the button and the list
    // for touches.
    tapCatcher_->listenToTouches(
        {[this](Touch&) { return tapCatcher_->isShown(); }, {}, [this](Touch&) { skipAnimation(); }, {}, true});
    pUILayer->addChild(tapCatcher_, kCatcherZ);
}

// --- the presentation ---

static void bringIn(Node* node, ActionRef how, std::function<void()> then) {
    node->setVisible(true);
    node->setOpacity(0);
    // The next step is part of the node's own actions: stopping them stops the chain too, on which
    // skipAnimation relies.
    node->run(sequence({std::move(how), call(std::move(then))}));
}

void KovSweepLayer::showWord() {
    // Falls from double size to 0.8 and springs back to 1.
    word_->setScale(2);
    bringIn(word_, sequence({together({scaleTo(kStep, 0.8f), fadeIn(kStep)}), scaleTo(kBounce, 1), delay(kBounce)}),
            [this] {
                // The word slides up while the first fight already comes in; nothing waits for it.
                word_->run(easeExponentialOut(moveTo(kStep, scaled(kWordEnd))));
                showAnimation(0);
            });
}

void KovSweepLayer::showAnimation(size_t fight) {
    // Ends the chain after the last fight, and at once if there are none.
    if (fight == fights_.size()) return showDestination();
    // At this offset the fight's foot lies on the lower edge of the view. Two fights of 276 in a
    // view of 438 begin at -114: the first, at 276, would need only -276 and nothing moves; the
    // second, at 0, scrolls the list to 0.
    const float footInSight = -fights_[fight]->position().y;
    if (list_->contentOffset().y < footInSight) list_->setContentOffset({0, footInSight}, kStep);
    bringIn(fights_[fight]->title, fadeIn(kStep), [this, fight] { showIcon(fight, 0); });
}

void KovSweepLayer::showIcon(size_t fight, size_t icon) {
    const KovSweepAnimation& parts = *fights_[fight];
    // Tips stand in for icons, so there is no icon to go on with.
    if (parts.tips) return bringIn(parts.tips, fadeIn(kStep), [this, fight] { showExp(fight); });
    if (icon == parts.icons.size()) return showExp(fight);
    bringIn(parts.icons[icon], together({scaleTo(kStep, KovSweepAnimation::kIconScale), fadeIn(kStep)}),
            [this, fight, icon] { showIcon(fight, icon + 1); });
}

void KovSweepLayer::showExp(size_t fight) {
    // The extra rewards have no such row.
    if (!fights_[fight]->exp) return showAnimation(fight + 1);
    bringIn(fights_[fight]->exp, fadeIn(kStep), [this, fight] { showAnimation(fight + 1); });
}

void KovSweepLayer::showDestination() {
    const auto finish = [this] { showOkButton(), enableClose(); };
    if (!destination_) return finish();
    const Point at = destination_->position();
    destination_->setVisible(true);
    // Starts with its left edge on the right edge of the screen, converted because the layer has
    // coordinates of its own, and slides back to where addDestination has put it.
    destination_->setPosition(pUILayer->convertToNodeSpace({director().visibleSize().width, 0}).x, at.y);
    destination_->run(sequence({easeExponentialOut(moveTo(kSlide, at)), call(finish)}));
}

void KovSweepLayer::showOkButton() {
    okButton_->setVisible(true);
    okButton_->SetMenuId(kOkGuideMenu, pUILayer);
    // From here on taps have to reach the button beneath the catcher.
    tapCatcher_->setVisible(false);
}

void KovSweepLayer::skipAnimation() {
    // A touch that began before the button appeared may end after it, when there is nothing left
    // to skip.
    if (okButton_->isVisible()) return;
    const auto settle = [](Node* node, Point at) {
        // For the wanted item this also drops the call to finish, so closing is enabled by the
        // timer below alone.
        node->stopAllActions();
        node->setVisible(true);
        node->setOpacity(255);
        node->setScale(1);
        node->setPosition(scaled(at));
    };
    for (KovSweepAnimation* fight : fights_) fight->showAll();
    settle(word_, kWordEnd);
    if (destination_) settle(destination_, kDestinationAt);
    // Shows the foot of the list, where the presentation would have ended.
    list_->setContentOffset({0, 0});
    showOkButton();
    // In place of the start, should that still wait. An impatient second tap shall not close what he hasn't seen.
    scheduler().once(this, kNextStep, kCloseDelay, [this] { enableClose(); });
}

void KovSweepLayer::enableClose() {
    // The first area gives the popup an outside again. The wanted item lies beside the panel and
    // needs its own, measured only now that it has stopped sliding.
    addUIRect(pPanel->boundingBox());
    if (destination_) addUIRect(destination_->boundingBox());
}
