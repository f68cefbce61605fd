/*
 * Presents rewards in two stages: soldier cards one after another, then a panel that lists the
 * rest. show splits the rewards into a Batch, whose list is already finished markup, and hands it
 * to OpenBatches. That takes one step at once and another whenever a card reports that it is
 * finished. The batches form a stack, so one that arrives while another is open is shown to its
 * end first.
 */
#include "Classes/bag/KovRewardLayer.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "Classes/framework/Features.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovProp.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/boxes/PanelButton.h"
#include "common.pb.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

// The three places take the title, the rows and the button, in the order in which show passes
// them.
constexpr const char* kPanel = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="610" paddingX="67" paddingY="30">
        <Style name="text" size="24" color="182,244,255" adjustY="0.5" anchor="0,0.5"/>
        <Style name="number" size="24" color="238,227,163" adjustY="0.5" anchor="0,0.5"/>
        <Sprite tpsrc="Public_Frame_LanSeMingZiKuang_ErJiMianBanYong.png" adjustX="0.5" anchor="0.5,0" marginBottom="15">
            <Label size="26" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
        </Sprite>
        <Scale9Sprite id="rewardBg" src="Image/Public/BG/Public_V2_XinXiKuang01.png" width="550" paddingY="15"
                      adjustX="0.5" anchor="0.5,0" marginBottom="15">%s</Scale9Sprite>
        %s
    </Scale9Sprite>)";
constexpr const char* kList = R"(<ScrollView viewSize="550,%d" width="550">%s</ScrollView>)";
// The values are the height, x, the gap below, the icon, the space after it, the name, the x of
// the count and the count. getRewardFormat must pass them in this order and with these types.
constexpr const char* kRow = R"(
    <Layer height="%d" adjustX="0.5" x="%d" marginBottom="%d">
        %s
        <Label style="text" marginLeft="%d">%s</Label>
        <Label style="number" x="%d">%s</Label>
    </Layer>)";
constexpr const char* kNoRow = R"(<Layer width="550" height="%d"/>)";
constexpr const char *kItem = R"(<KovIcon propTemplate="%d" scale="0.61"/>)",
                     *kCurrency = R"(<KovIcon resourceType="%d" scale="0.61"/>)";

constexpr int kRowHeight = 55, kRowGap = 15, kAfterIcon = 10, kBeforeCount = 20;
constexpr size_t kMostRows = 5;                                                   // that fit on the screen
// Five rows of 55 + 15 make 350, and half a row adds 27 in whole numbers, so the list is 377 high.
constexpr int kListHeight = kMostRows * (kRowHeight + kRowGap) + kRowHeight / 2;  // half a row shows that more follow

constexpr ButtonLook kCloseButton{kGoldButton.picture, {0, 0, 0}};
constexpr int kCloseGuideMenu = 1340094;  // how the tutorial knows the button

static std::string countOf(const KovReward& reward) { return formatText("X %d", {reward.getnCount()}); }

// For an item the prop must not be null; show drops such rewards before any name is asked for.
static std::string nameOf(const KovReward& reward) {
    return reward.getnType() == Item ? reward.getpProp()->getsName()
                                     : text("CurrencyType_" + std::to_string(reward.getnType()));
}

// Measures real labels. Their size of 24 must match the styles "text" and "number" in kPanel, or
// the columns would not fit their words.
static int widest(const std::vector<KovReward>& rewards, std::string (*wordsOf)(const KovReward&)) {
    float width = 0;
    for (const KovReward& reward : rewards)
        width = std::max(width, designSize(createLabel(wordsOf(reward), {24})).width);
    return static_cast<int>(std::ceil(width));
}

static Markup getRewardFormat(const std::vector<KovReward>& rewards) {
    // Happens when all the rewards were soldiers, for instance. A blank row keeps the frame from
    // collapsing.
    if (rewards.empty()) return markup(kNoRow, kRowHeight);
    // The names and the counts stand in columns, as wide as their longest.
    const int countX = kRowHeight + kAfterIcon + widest(rewards, nameOf) + kBeforeCount;
    // Centres the row by half its width. With names up to 100 wide and counts up to 40, countX is
    // 55 + 10 + 100 + 20 = 185, and left is -(185 + 40) / 2 = -112.
    const int left = -(countX + widest(rewards, countOf)) / 2;  // of the middle
    Markup rows;
    for (const KovReward& reward : rewards) {
        const Markup icon = reward.getnType() == Item ? markup(kItem, reward.getpProp()->getnId())
                                                      : markup(kCurrency, reward.getnType());
        // The last row is recognised by its address, so the loop has to run over references and
        // not copies. It gets no gap below.
        const int gap = &reward == &rewards.back() ? 0 : kRowGap;
        rows += markup(kRow, kRowHeight, left, gap, icon, kAfterIcon, nameOf(reward), countX, countOf(reward));
    }
    return rewards.size() > kMostRows ? markup(kList, kListHeight, rows) : rows;
}

static void showList(const Markup& list) {
    openPanel(KovLayerIndex::reward, list,
              {{"closeButton", Panel::closing(UiSound::ok)}, {Panel::kOutside, Panel::closing()}})
        ->setGuideMenu("closeButton", kCloseGuideMenu);
}

namespace {

struct Batch {
    std::deque<int> soldiers;  // whose cards are still to be shown
    Markup list;
};

// The batches whose cards the player is looking at. They lie on each other as their popups do, and go with the login.
class OpenBatches : public Singleton<OpenBatches> {
public:
    // The new batch starts at once, even over a card of an older one, whose remaining cards wait
    // beneath it in the stack.
    void add(Batch batch) {
        batches_.push_back(std::move(batch));
        showSoldier();
    }

private:
    void begin() override {
        notifications().observe(this, "MSG_TCard_OnSoldierCardFinish", [this](Object*) { showSoldier(); });
    }

    void showSoldier() {
        if (batches_.empty()) return;  // somebody else's card
        Batch& batch = batches_.back();
        if (batch.soldiers.empty()) {
            // The words are moved out before pop_back destroys the batch that "batch" refers to.
            // The batch is gone before its panel opens, so the next finished card leads to the
            // batch below.
            const Markup list = std::move(batch.list);
            batches_.pop_back();
            return showList(list);
        }
        const int soldier = batch.soldiers.front();
        // Taken off before the card opens, so that its finish message leads to the next soldier or
        // to the list.
        batch.soldiers.pop_front();
        features().soldierCard(soldier);
    }

    std::vector<Batch> batches_;
};

}  // namespace

void KovRewardLayer::show(const std::vector<KovReward>& rewards, const std::string& title) {
    Batch batch;
    std::vector<KovReward> listed;
    for (const KovReward& reward : rewards) {
        const bool isItem = reward.getnType() == Item;
        // Must come first, as the lines below and nameOf use the prop without a test.
        if (isItem && !reward.getpProp()) continue;
        if (isItem && reward.getpProp()->getnType() == PropType::soldierCard)
            batch.soldiers.push_back(reward.getpProp()->getnActionId());
        else
            listed.push_back(reward);
    }
    // What came to nothing is only worth a line where nothing else came.
    const auto isNothing = [](const KovReward& reward) { return reward.getnCount() == 0; };
    // Counts of 0 and 3 leave only the 3, while 0 and 0 both stay. Soldier cards play no part in
    // this, and an empty list passes through unchanged.
    if (!std::all_of(listed.begin(), listed.end(), isNothing))
        listed.erase(std::remove_if(listed.begin(), listed.end(), isNothing), listed.end());
    // Built now and kept as text, so the batch needs nothing of the caller's rewards when the
    // cards are done.
    batch.list = markup(kPanel, title, getRewardFormat(inDisplayOrder(std::move(listed))),
                        centredButton("closeButton", kCloseButton, text("CONFIRM")));
    OpenBatches::sharedInstance()->add(std::move(batch));
}
