/*
 * Asks for the bribe's payment and, once it has succeeded, turns the same panel into a list of
 * rewards. The player's purse is checked here before the request goes out, but the panel changes
 * only when the manager's success notification arrives. From then on bSucceeded guards the list:
 * the monster's own notifications no longer redraw or close the panel, and closing it also closes
 * the monster's popup below.
 */
#include "Classes/pvp/monster/KovBribeConfirmPopLayer.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/monster/KovRandomMosterManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "common.pb.h"

using namespace engine;

constexpr const char* kBox = "Image/Public/BG/Public_V2_XinXiKuang01.png";

constexpr Size kQuestion{606, 316}, kTextBox{535, 140};
constexpr Point kTextBoxAt{0, 56}, kPrice{0, 20}, kPromise{0, -22}, kCancel{-120, -64}, kPay{120, -64}, kNote{0, -121};
constexpr Lettering kPromiseLetters{22, kPaleBlue}, kNoteLetters{22, kDimBlue};
// The places are filled in order by ask(): a text, the cost as a whole number, the currency, a
// closing text. A change here needs the same change there.
constexpr const char* kPriceLine = R"(
    <Layer height="30">
        <Label size="24" color="169,226,234">%s</Label>
        <Label size="24" color="249,181,82" marginLeft="8">%d %s</Label>
        <Label size="24" color="169,226,234" marginLeft="8">%s</Label>
    </Layer>)";

// Half a row shows that more follow.
constexpr Size kGifts{604, 420}, kList{548, 228}, kRow{548, 65};
constexpr Point kTitle{0, 166}, kListAt{0, 12}, kOk{0, -154};
constexpr Point kIcon{120, 32}, kName{160, 32}, kCount{460, 32};
constexpr float kIconScale = 0.6f, kNameWidth = 210, kListRim = 10;
constexpr Lettering kNameLetters{24, kPaleBlue}, kCountLetters{24, kCream};

KovBribeConfirmPopLayer* KovBribeConfirmPopLayer::create() { return make<KovBribeConfirmPopLayer>(); }

bool KovBribeConfirmPopLayer::init() {
    initPanel(KovLayerIndex::bribeConfirmPop, "Public_ErJiMianBanDi_1.png", kQuestion);
    // A monster that is shown again may have another price, so the question is redrawn. After the
    // bribe this would wipe out the list of rewards.
    follow(this, {"MSG_MainViewMosterShow"}, [this] {
        if (!bSucceeded) ask();
    });
    notifications().observe(this, "MSG_RandomMoster_BirbeSucceed", [this](Object*) { birbeSucceed(); });
    // Without a monster there is nothing left to pay for. After a success its removal must leave
    // the rewards on screen until the player has seen them.
    notifications().observe(this, "MSG_MainViewMosterRemove", [this](Object*) {
        if (!bSucceeded) close();
    });
    return true;
}

// There are two currencies here: whatever isn't dollars is handled as gold, in the texts as well
// as in the check of the purse.
static bool takesDollars() { return monsters().getBribeCostType() == KovRandomMosterManager::kInDollars; }

void KovBribeConfirmPopLayer::ask() {
    // This may run more than once, so what was drawn before goes first.
    pPanel->removeAllChildren();
    Node* const box = placeNineSlice(pPanel, kBox, kTextBox, middle(kTextBoxAt));
    const Markup price =
        markup(kPriceLine, text("Rdmoster_BribeInfo2"), monsters().getBribeCost(),
               takesDollars() ? text("Rdmoster_BribeInfo1") : text("Rdmoster_BribeInfo0"), text("Rdmoster_BribeInfo3"));
    place(box, KovRichLayer::createWithContent(price), middle(kPrice));
    placeLabel(box, takesDollars() ? text("Rdmoster_BribeInfo_1") : text("Rdmoster_BribeInfo_0"), kPromiseLetters,
               middle(kPromise));
    placeButton(pPanel, "Public_Btn_Lan_N.png", middle(kCancel), text("CANCEL"), kOnBlueButton,
                [this] { play(UiSound::ok), shouldClose(); });
    placeButton(pPanel, "Public_Btn_Huang_N.png", middle(kPay), text("Rdmoster_Bribe"), kOnGoldButton,
                [this] { onBribeBtnClick(); });
    placeLabel(pPanel, text("Rdmoster_BribeInfo6"), kNoteLetters, middle(kNote));
}

// Having exactly the cost is enough. If the player has less, a box leads to where the missing
// currency can be had, and no request is sent.
void KovBribeConfirmPopLayer::onBribeBtnClick() {
    play(UiSound::ok);
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    const int cost = monsters().getBribeCost();
    if (takesDollars() && player.getnCoin() < cost) return KovSelectBox::showGoToDollarFactory(text("Lack_Of_Coin"));
    if (!takesDollars() && player.getnDiamond() < cost) return KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    // The panel stays as it is until the success is reported; nothing is deducted here.
    monsters().onBribe_Req();
}

// The grid may hand in a row that has been used before, so it is emptied first. An item gets an
// icon with tips, its name and the count aligned right at 460. Other rewards have no name, so
// their count moves to the name's place at 160; without an icon only the count is shown.
static void fillRow(Node& row, const KovReward& reward) {
    row.removeAllChildren();
    if (reward.getnType() == RuvEntity::Item) {
        KovIcon* const icon = createItemIcon(reward.getpProp(), kIconScale);
        icon->showTips(true);
        place(&row, icon, {kIcon});
        fitWidth(placeLabel(&row, reward.getpProp()->getsName(), kNameLetters, {kName, {0, 0.5f}}), kNameWidth);
    } else if (!reward.getIcon().empty()) {
        placePicture(&row, reward.getIcon(), {kIcon})->setScale(kIconScale);
    }
    const Spot count = reward.getnType() == RuvEntity::Item ? Spot{kCount, {1, 0.5f}} : Spot{kName, {0, 0.5f}};
    placeLabel(&row, "X " + std::to_string(reward.getnCount()), kCountLetters, count);
}

void KovBribeConfirmPopLayer::birbeSucceed() {
    // Set before anything else, so that the handlers in init already leave the panel alone.
    bSucceeded = true;
    // Kept in the popup itself, because the grid's handlers read it whenever they count or fill
    // rows.
    vRewards = monsters().getRewardList();
    pPanel->removeAllChildren();
    // The panel grows from 316 to 420 in height. The registered area was that of the question, so
    // it is replaced, and only after the new size is set.
    pPanel->setContentSize(scaled(kGifts));
    clearUIRect();
    addUIRect(pPanel->boundingBox());

    placeTitle(pPanel, text("Rdmoster_BribeSucceed"), middle(kTitle));
    // The box is 10 higher than the list, which then starts at 5 and so leaves an equal rim above
    // and below.
    Node* const box = placeNineSlice(pPanel, kBox, {kList.width, kList.height + kListRim}, middle(kListAt));
    Grid* const list = Grid::create<Node>(
        {kList, 1, kRow}, {[this] { return static_cast<int>(vRewards.size()); }, [] { return Node::create(); },
                           [this](Node& row, int index) { fillRow(row, vRewards[static_cast<size_t>(index)]); }});
    place(box, list, {{0, kListRim / 2}, {0, 0}});
    list->reload();
    placeButton(pPanel, "Public_Btn_Huang_N.png", middle(kOk), text("OK_Btn"), kOnGoldButton,
                [this] { play(UiSound::ok), shouldClose(); });
}

void KovBribeConfirmPopLayer::shouldClose() {
    // Read before close(), as the popup and its members may be gone afterwards.
    const bool closesBoth = bSucceeded;
    close();
    // Looked up after this popup has closed, so that the current one is the popup beneath. It is
    // removed only if it is the monster's; any other stays.
    if (closesBoth && scenes().getCurrentPopupLayerIndex() == KovLayerIndex::randomMoster) scenes().popPopupLayer();
}
