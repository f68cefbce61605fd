/*
 * Shows the log as a popup whose grid holds no entries of its own: its callbacks ask mining() for
 * the count and for the entry at an index. When MSG_Mine_LogUpdated comes, the grid is reloaded,
 * the hint for an empty log is shown or hidden and the fetch-all button is greyed or not. The
 * buttons only send requests through the manager, so a fetched reward shows here once the manager
 * has received a new log and posted that message.
 */
#include "Classes/pvp/mining/KovMiningLogLayer.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/base/Clock.h"

using namespace engine;

constexpr Size kPanel{785, 550}, kCell{725, 112};
constexpr Grid::Layout kList{{740, 370}, 1, {740, 122}, {8, 5}};
constexpr Spot kListAt{{22, 98}, {0, 0}}, kTips{{kPanel.width / 2, 290}}, kFetchAll{{kPanel.width / 2, 54}};
// On a cell.
constexpr Spot kOutcome{{62, 56}}, kNameTab{{124, 82}, {0, 0.5f}}, kAge{{590, 82}, {1, 0.5f}},
    kStory{{134, 34}, {0, 0.5f}}, kChest{{662, 56}};
constexpr Size kNameTabSize{300, 34};
constexpr Spot kName{{10, 17}, {0, 0.5f}};
// The story starts at x 134 and may take 456, so it ends by 590, which is also the right edge of
// the age. The name may take 280 of its 300 wide tab, with 10 left on either side.
constexpr float kNameWidth = 280, kStoryWidth = 456;
constexpr Lettering kWon{22, kCyan};

KovMiningLogLayer* KovMiningLogLayer::create() { return make<KovMiningLogLayer>(); }

bool KovMiningLogLayer::init() {
    initTitled(KovLayerIndex::miningLog, kPanel, text("Mining_Format_36"));
    Grid* const list = Grid::create<KovMiningLogCell>(
        kList,
        {[] { return static_cast<int>(mining().getvLogs().size()); }, KovMiningLogCell::create,
         [](KovMiningLogCell& cell, int index) { cell.setData(mining().getvLogs()[static_cast<size_t>(index)]); }});
    place(pPanel, list, kListAt);
    Label* const tips = placeLabel(pPanel, text("Mining_LogEmpty"), kMineTips, kTips);
    Node* const fetchAll = placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kFetchAll, text("Mining_Format_37"),
                                       kOnGoldButton, onFetchAllButton);
    // Keeping the offset lets the player go on from the same place after taking a reward far down
    // the list.
    follow(this, {"MSG_Mine_LogUpdated"}, [list, tips, fetchAll] {
        list->reloadKeepingOffset();
        tips->setVisible(mining().getvLogs().empty());
        setGrey(*fetchAll, !mining().hasLogNotify());
    });
    return true;
}

void KovMiningLogLayer::onFetchAllButton() {
    // The grey button still takes clicks, so the condition is checked again here and answered with
    // a reason.
    if (!mining().hasLogNotify()) return KovWarningBox::refuse(text("Mining_Format_44"));
    play(UiSound::ok);
    mining().fetchRewardAll();
}

KovMiningLogCell* KovMiningLogCell::create() { return make<KovMiningLogCell>(); }

bool KovMiningLogCell::init() {
    setContentSize(scaled(kCell));
    return true;
}

// Takes the largest unit that has come to at least one, rounded down: 5400 seconds are 90 minutes
// and give 1 hour, 90000 seconds are 25 hours and give 1 day. Anything under a minute, even a
// negative age, counts as 1 minute.
static std::string ageOf(int seconds) {
    const int minutes = std::max(seconds / 60, 1), hours = minutes / 60, days = hours / 24;
    const auto [count, unit] = days > 0    ? std::pair(days, "Mining_Format_43")
                               : hours > 0 ? std::pair(hours, "Mining_Format_42")
                                           : std::pair(minutes, "Mining_Format_41");
    return std::to_string(count) + text(unit) + text("Mining_Format_40");
}

static Pieces storyOf(const KovMineLog& log) {
    if (log.bWin) return {createLabel(text("Mining_Format_38"), kWon)};
    if (log.vRewards.empty()) return {createCaption("Mining_LostNothing")};
    Pieces story{createCaption("Mining_Format_39")};
    for (const KovReward& lost : log.vRewards)
        story.insert(story.end(), {createSign(lost.getIcon()), createNumber(lost.getnCount())});
    return story;
}

void KovMiningLogCell::setData(const KovMineLog& log) {
    // The same cell is filled for one entry after another, so what the last one left must go
    // first.
    removeAllChildren();
    placeNineSlice(this, kMineBox, kCell, middle());
    placePicture(this, log.bWin ? "Mining_Win.png" : "Mining_Lose.png", kOutcome);
    Node* const tab = placeNineSlice(this, "Public_V2_Frame_Tips_DiKuang.png", kNameTabSize, kNameTab);
    fitWidth(placeLabel(tab, log.sPlayerName, {}, kName), kNameWidth);
    placeLabel(this, ageOf(bounded(wallClock().seconds() - log.nTime)), kMineCaption, kAge);
    fitWidth(placeLine(this, storyOf(log), kStory), kStoryWidth);
    if (log.bFetched) {
        placePicture(this, "Mining_Reward_Fetched.png", kChest);
        return;
    }
    // The id is copied because the log belongs to a list that the manager rebuilds on each update;
    // a reference to it could be dead by the time of the click.
    placeButton(this, "Mining_Reward_Unfetched.png", kChest, [id = log.nId] {
        play(UiSound::ok);
        mining().fetchReward(id);
    });
}
