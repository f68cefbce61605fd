/*
 * Shows what the player has received: first each soldier card by itself, then the rest as a list
 * in one panel. show splits the rewards, and showSoldier works through the cards, going on to the
 * next when a notification says that the last was closed. With no cards left it calls the function
 * it was given, which opens the list. The list is built as markup, with rows sorted by
 * getRewardFormat and set into the panel's text.
 */
#include "Classes/player/KovRewardLayer.h"

#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/player/KovPropManager.h"
#include "Classes/ui/KovMovableSprite.h"
#include "Classes/ui/Panel.h"
#include "Classes/ui/Sounds.h"
#include "common.pb.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

// The placeholders take the title, the finished rows and the button's label, in the order in which
// showList passes them.
constexpr const char* kPanel = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="610" paddingX="30" paddingY="67">
        <Style name="text" size="24" color="182,244,255"/>
        <Style name="number" size="24" color="238,227,163"/>
        <Sprite tpsrc="Public_Frame_LanSeMingZiKuang_ErJiMianBanYong.png" adjustX="0.5" anchor="0.5,0" marginBottom="15">
            <Label size="26" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
        </Sprite>
        <Scale9Sprite id="rewardBg" src="Image/Public/BG/Public_V2_XinXiKuang01.png" width="550" paddingY="15"
                      marginBottom="15">%s</Scale9Sprite>
        <KovMovableSprite id="closeButton" normaltp="Public_Btn_Huang_N.png" selecttp="Public_Btn_Huang_S.png"
                          adjustX="0.5" anchor="0.5,0">
            <Label size="30" color="0,0,0" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
        </KovMovableSprite>
    </Scale9Sprite>)";
// The placeholders take the gap below the row, the markup of the icon and the count.
constexpr const char* kRow = R"(
    <Layer height="55" adjustX="0.5" anchor="0.5,0" marginBottom="%d">
        %s
        <Label style="number" marginLeft="20">X %d</Label>
    </Layer>)";
constexpr const char* kItem = R"(
    <KovIcon propTemplate="%d" scale="0.61"/>
    <Label style="text" marginLeft="10">%s</Label>)";
constexpr const char* kCurrency = R"(<KovIcon resourceType="%d" scale="0.61"/>)";

constexpr int kCloseGuideMenu = 1340094;  // how the tutorial knows the button
constexpr const char* kCardClosed = "MSG_TCard_OnSoldierCardFinish";

// Experience and rare currencies come first.
static int rankOf(const KovReward& reward) {
    // The position is the rank: Gold 0, Coin 1, Stamina 2, Item 3. A type that isn't listed gets
    // -1 and so comes before them.
    constexpr KovRewardType kLast[] = {Gold, Coin, Stamina, Item};
    const auto* const found = std::find(std::begin(kLast), std::end(kLast), reward.getnType());
    return found == std::end(kLast) ? -1 : static_cast<int>(found - kLast);
}

static Markup getRewardFormat(std::vector<KovReward> rewards) {
    // The sort works on the function's own copy. It is stable, so rewards of equal rank keep the
    // order they were given in.
    std::stable_sort(rewards.begin(), rewards.end(),
                     [](const KovReward& a, const KovReward& b) { return rankOf(a) < rankOf(b); });
    Markup rows;
    for (const KovReward& reward : rewards) {
        const KovPropTemplate* const item = reward.getpProp();
        const Markup what = reward.getnType() != Item ? markup(kCurrency, reward.getnType())
                            : item                    ? markup(kItem, item->getnId(), item->getsName())
                                                      : Markup();
        // The last row gets no gap below it. It is recognised by its address, so the loop has to
        // run over references; a copy would never match.
        rows += markup(kRow, &reward == &rewards.back() ? 0 : 15, what, reward.getnCount());
    }
    return rows;
}

static void showList(const std::vector<KovReward>& rewards, const std::string& title) {
    // Both ways of closing share this, but only the button plays a sound.
    const auto close = [](Panel& panel) { panel.close(KovAnimationType::shrink); };
    const auto confirm = [close](Panel& panel) {
        play(UiSound::ok);
        close(panel);
    };
    openPanel(KovLayerIndex::reward, markup(kPanel, title, getRewardFormat(rewards), text("CONFIRM")),
              {{"closeButton", confirm}, {Panel::kOutside, close}});
}

// A card is closed by the player; then comes the next.
static void showSoldier(std::vector<int> soldiers, const std::function<void()>& done) {
    KovPropManager* const owner = KovPropManager::sharedInstance();
    // The end of the chain: the observer goes first, so that a card closed later for another
    // reason doesn't start this again.
    if (soldiers.empty()) {
        notifications().remove(owner, kCardClosed);
        return done();
    }
    const int soldier = soldiers.front();
    // The card is taken off before the observer copies the list. With {7, 9}, card 7 opens while
    // the observer holds {9}; closing it opens 9 with an empty list, and closing that calls done.
    soldiers.erase(soldiers.begin());
    // It is set before the card opens, so the closing can't be missed.
    notifications().observe(owner, kCardClosed, [soldiers, done](Object*) { showSoldier(soldiers, done); });
    features().soldierCard(soldier);
}

void KovRewardLayer::show(const std::vector<KovReward>& rewards, const std::string& title) {
    std::vector<int> soldiers;
    std::vector<KovReward> others;
    for (const KovReward& reward : rewards) {
        const KovPropTemplate* const item = reward.getpProp();
        // Items go on only if their template is known. A soldier card is passed on as its action
        // id, which soldierCard takes; an item without a template is left out.
        if (reward.getnType() != Item)
            others.push_back(reward);
        else if (item && item->getnType() == PropType::soldierCard)
            soldiers.push_back(item->getnActionId());
        else if (item)
            others.push_back(reward);
    }
    // The list and title are captured by value, because the cards may be closed long after show
    // has returned and the caller's objects are gone.
    showSoldier(std::move(soldiers), [others, title] { showList(others, title); });
}
