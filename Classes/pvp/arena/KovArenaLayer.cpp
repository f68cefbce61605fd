/*
 * Shows the arena and passes the player's taps on to the arena manager. init builds the fixed
 * parts and asks for rivals; what changes is drawn by handlers that read the manager again
 * whenever it posts news. News of data and rivals is followed from willShow to willHide, that of
 * records as long as the screen lives. The manager counts the cool-down, and a clock of this
 * screen only makes it redraw. Purchases run in two steps, a question and a confirmation that
 * checks the state anew.
 */
#include "Classes/pvp/arena/KovArenaLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/economy/shop/KovShop.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/arena/KovArenaEnemyLayer.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "Classes/pvp/arena/KovArenaRecordLayer.h"
#include "Classes/pvp/arena/KovArenaRuleLayer.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/actions/Action.h"
#include "msgcode.pb.h"

using namespace engine;

constexpr Size kPanel{1090, 550};
constexpr Spot kPanelAt{{23, 10}, {0, 0}}, kNamePlate{{180, 532}};

// The defence.
constexpr Spot kHeading{{26, 462}, {0, 0.5f}};
constexpr Point kSkillsAt{26, 304}, kSoldiersAt{26, 106};
constexpr float kBoardScale = 0.72f, kBoardsEnd = 475;
constexpr float kTipAboveBoard = 15, kArrowBesideTip = 12, kBob = 2, kBobSeconds = 0.4f;
constexpr Spot kFightPlate{{282, 58}}, kFightSign{{180, 58}}, kFightCaption{{206, 58}, {0, 0.5f}},
    kFightDigits{{408, 58}, {1, 0.5f}};
constexpr Size kFightPlateSize{290, 64};
constexpr Lettering kTipLetters{20, {247, 182, 82}};

// The right half.
constexpr float kRightX = 490, kRightWidth = 580, kCardsY = 196, kCardStep = 195;
constexpr Spot kRankTitle{{kRightX, 512}, {0, 0.5f}}, kRankDigits{{kRightX + 156, 512}, {0, 0.5f}};
constexpr Spot kBestTitle{{kRightX + 470, 510}, {1, 0.5f}}, kBestDigits{{kRightX + 478, 510}, {0, 0.5f}};
constexpr float kRankScale = 1.25f;
constexpr Size kFightsBar{404, 64}, kTouchArea{84, 84}, kButtonBar{kRightWidth, 100};
constexpr Spot kFightsBarAt{{kRightX, 124}, {0, 0}}, kRefresh{{kRightX + kRightWidth, 156}, {1, 0.5f}};
constexpr Spot kButtonBarAt{{kRightX, 16}, {0, 0}};
// On the bar of fights, without and with a cool-down.
constexpr Point kTimes{252, 32}, kTimesAbove{228, 46};
constexpr Spot kCoolDown{{178, 18}}, kBarButton{{370, 32}};
constexpr float kWordGap = 8;
constexpr float kButtonWidth = 90, kButtonHeight = 92, kButtonY = 4;
constexpr Spot kButtonPicture{{45, 56}}, kButtonTitle{{45, 15}};
constexpr Lettering kWords{24, kPaleBlue}, kNumber{24, kCream}, kCoolDownLetters{22, kOrange},
    kTitleLetters{22, kPaleBlue, 2, {2, 23, 31}, -2};

constexpr int kRefreshGuide = 1340084, kFirstCardGuide = 1340085;
constexpr int kArenaRanking = 1;
constexpr const char *kDataChanged = "MSG_Arena_DataUpdated", *kRivalsChanged = "MSG_Arena_EnemyUpdated";
constexpr const char *kGoldDigits = "Image/Public/HurtNumber/shuzi5.fnt",
                     *kBlueDigits = "Image/Public/HurtNumber/shuzi6.fnt";
constexpr float kDigitKerning = -5;

// What messages and texts here call gold is the count behind getnDiamond; both confirmations
// compare their price with it.
static int gold() { return KovProtagonistManager::sharedInstance()->getnDiamond(); }

KovArenaLayer* KovArenaLayer::create() { return make<KovArenaLayer>(); }

bool KovArenaLayer::init() {
    KovBaseView::init(KovLayerIndex::arena);
    bars = kReturnBar | kResourceBar | kMenuBar;
    pUILayer = KovRootUILayer::drawPanel();
    panel_ = placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi01.png", kPanel, kPanelAt);
    placeNamePlate(panel_, "Arena_Title.png", kNamePlate);
    addDefence();
    addRivals();
    addFightsBar();
    addButtonBar();
    // Added last, so that the digits lie over plates and titles. It holds nothing else, which lets
    // onDataUpdate clear it as a whole.
    panel_->addChild(numbers_ = Node::create());
    // The handler hangs its dot on recordButton_, so addButtonBar has to come first.
    follow(this, {"MSG_Arena_RecordUpdated"}, [this] { onNotifyChange(); });
    // The ladder has gone on while the line was down.
    observe(this, RuvEntity::CRT_STC_SendInfoFinish, [this] {
        // Under another screen it doesn't ask; on the way back from a battle
        // features().backFromArena does.
        if (scenes().getCurrentView() == this) arena().refreshEnemy();
    });
    arena().refreshEnemy();
    return true;
}

// Answers where the icons go.
static Node* addBoard(Node* panel, Point at, Size size, void (*placePlaces)(Node*), void (*clicked)()) {
    KovMovableSprite* const board = KovMovableSprite::create();
    setStretchedImage(*board, "Image/Public/BG/Public_V2_XinXiKuang02.png", size);
    board->setClickEvent(panel, clicked);
    // Scales the children too, so places and icons are laid out in the board's full size and
    // needn't know of the 0.72.
    board->setScale(kBoardScale);
    place(panel, board, {at, {0, 0}});
    if (placePlaces) placePlaces(board);

    // The tip's right end, above the edge of the shrunken board: one 200 high at y 106 ends at 106
    // + 144 = 250, which puts the tip at 265.
    const Point tipEnd{kBoardsEnd, at.y + size.height * kBoardScale + kTipAboveBoard};
    const Label* const tip = placeLabel(panel, text("Arena_ClickToAdjust"), kTipLetters, {tipEnd, {1, 0.5f}});
    // Its place comes from the measured width of the tip, so it fits a text of any length. Down
    // and up cancel each other, or the endless bobbing would carry it away.
    placePicture(panel, "Arena_Arrow.png", {tipEnd - Point{designSize(tip).width + kArrowBesideTip, 0}})
        ->run(forever(
            sequence({moveBy(kBobSeconds, scaled(Point{0, -kBob})), moveBy(kBobSeconds, scaled(Point{0, kBob}))})));
    Node* const icons = Node::create();
    // A node of their own keeps the icons apart from the board's fixed places, and order 1 lifts
    // them over whatever has the default order.
    board->addChild(icons, 1);
    return icons;
}

void KovArenaLayer::addDefence() {
    placeHeading(panel_, "Arena_Defence.png", kHeading);
    skills_ = addBoard(panel_, kSkillsAt, kSkillBoard, placeSkillPlaces, onSkillButton);
    soldiers_ = addBoard(panel_, kSoldiersAt, kUnitBoard, nullptr, onArmyButton);
    // Only plate, sign and caption are fixed. The number is the sum that onDataUpdate works out
    // and puts at kFightDigits.
    placeNineSlice(panel_, "Image/Public/BG/Public_V2_XinXiKuang06.png", kFightPlateSize, kFightPlate);
    placePicture(panel_, "Arena_BattleScore.png", kFightSign);
    placeLabel(panel_, text("Arena_Enemy_Fight"), kWords, kFightCaption);
}

void KovArenaLayer::addRivals() {
    placePicture(panel_, "Arena_PrefixCurrentRank.png", kRankTitle);
    placePicture(panel_, "Arena_PrefixHighestRank.png", kBestTitle);
    for (size_t n = 0; n < cards_.size(); ++n) {
        cards_[n] = KovArenaEnemyLayer::create();
        // The cards begin at 490, 685 and 880. The last one, 190 wide, ends at 1070, which is also
        // the right end of the two bars' area, kRightX + kRightWidth.
        place(panel_, cards_[n], {{kRightX + kCardStep * static_cast<float>(n), kCardsY}, {0, 0}});
    }
    cards_[0]->getpDetailButton()->SetMenuId(kFirstCardGuide, pUILayer);
    placeButton(panel_, "Arena_Refresh_N.png", kRefresh, text("Arena_Refresh"), kOnRoundButton, onRefreshButton)
        ->SetMenuId(kRefreshGuide, pUILayer);
}

// Its picture is smaller than a finger.
static Node* placeSmallButton(Node* bar, const std::string& picture, void (*clicked)()) {
    // Sets a state's picture into the middle of an empty node of 84 by 84, so that both states
    // have the same size whatever their pictures measure.
    const auto look = [&picture](const char* state) {
        Node* const area = Node::create();
        area->setContentSize(scaled(kTouchArea));
        placePicture(area, picture + state, middle());
        return area;
    };
    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(look("_N.png"), look("_S.png"));
    button->setClickEvent(bar, clicked);
    place(bar, button, kBarButton);
    return button;
}

void KovArenaLayer::addFightsBar() {
    Node* const bar = placeNineSlice(panel_, "Image/Public/BG/Public_V2_XinXiKuang06.png", kFightsBar, kFightsBarAt);
    // Caption and count get their places from showFights. One is anchored at its right end and the
    // other at its left, so they meet at one point and grow away from it.
    prefix_ = placeLabel(bar, text("Arena_ChallengePrefix"), kWords, {{}, {1, 0.5f}});
    times_ = placeLabel(bar, "", kNumber, {{}, {0, 0.5f}});
    cd_ = placeLabel(bar, "", kCoolDownLetters, kCoolDown);
    // Both buttons share one place, and showFights shows at most one of them: reset while a
    // cool-down runs, buy when none runs and no fight is left.
    buyButton_ = placeSmallButton(bar, "Public_V2_Btn_JiaHao_Xiao", onBuyButton);
    resetButton_ = placeSmallButton(bar, "Arena_Reset", onResetButton);
}

void KovArenaLayer::addButtonBar() {
    struct Entry {
        const char *picture, *title;
        void (*clicked)();
    };
    std::vector<Entry> entries{{"Arena_Record.png", "Arena_Format_1", onRecordButton},
                               {"Arena_Reward.png", "Arena_Format_2", onRewardButton},
                               {"Arena_Rule.png", "Arena_Format_4", onRuleButton}};
    // Goes in before the last entry, so the rules stay at the end. Without the ranking the bar has
    // three buttons.
    if (!scenes().getbIsAppstoreAudit())
        entries.insert(entries.end() - 1, {"Arena_Rank.png", "Arena_Format_3", onRankButton});

    Node* const bar = placeNineSlice(panel_, "Image/Public/BG/Public_V2_XinXiKuang01.png", kButtonBar, kButtonBarAt);
    const auto count = static_cast<float>(entries.size());
    // Equal gaps between the buttons and at both ends: four buttons leave (580 - 360) / 5 = 44
    // pixels, three leave (580 - 270) / 4 = 77.5.
    const float gap = (kButtonBar.width - count * kButtonWidth) / (count + 1);
    float x = gap;
    for (const Entry& entry : entries) {
        Node* const look = Node::create();  // its caption can be tapped too
        look->setContentSize(scaled(Size{kButtonWidth, kButtonHeight}));
        placePicture(look, entry.picture, kButtonPicture);
        placeLabel(look, text(entry.title), kTitleLetters, kButtonTitle);
        KovMovableSprite* const button = KovMovableSprite::create();
        button->setImage(look, nullptr, true);
        button->setClickEvent(bar, entry.clicked);
        place(bar, button, {{x, kButtonY}, {0, 0}});
        // Catches the first entry, the one for records, as the carrier of the red dot. An entry
        // put before it would get the dot instead.
        if (!recordButton_) recordButton_ = look;
        x += kButtonWidth + gap;
    }
}

// --- what it shows; while another screen covers it, that can wait ---

void KovArenaLayer::willShow() {
    KovBaseView::willShow();
    follow(this, {kDataChanged}, [this] { onDataUpdate(); });
    follow(this, {kRivalsChanged}, [this] { onEnemyUpdate(); });
}

// Takes back what willShow has registered, and ends the clock, whose ticks would redraw a hidden
// bar. The observers from init stay.
void KovArenaLayer::willHide() {
    for (const char* news : {kDataChanged, kRivalsChanged}) notifications().remove(this, news);
    if (clock_) clock_->destroy();
    KovBaseView::willHide();
}

static Node* placeNumber(Node* parent, const char* font, int number, const Spot& spot) {
    BitmapLabel* const digits = placeDigits(parent, font, std::to_string(number), spot);
    digits->setKerning(kDigitKerning);
    return digits;
}

void KovArenaLayer::onDataUpdate() {
    const Lineup defence = arena().getDefence();
    // Each call draws its half of the defence and answers with that half's strength. C++ leaves
    // open which of the two runs first, so neither may rely on the other.
    const int fight = showSkills(*skills_, defence) + showUnits(*soldiers_, defence);
    numbers_->removeAllChildren();
    placeNumber(numbers_, kGoldDigits, fight, kFightDigits);
    placeNumber(numbers_, kGoldDigits, arena().getnRank(), kRankDigits)->setScale(kRankScale);
    placeNumber(numbers_, kBlueDigits, arena().getnHighestRank(), kBestDigits);

    showFights();
    // News can come while a clock is running; without this the old one would go on calling onCD
    // beside the new one.
    if (clock_) clock_->destroy();
    if (arena().getnCountDown() < 1) return;
    clock_ = KovCountDown::create();  // younger than the manager's, so it ticks after the one that it shows
    // One second more than is left, so that this clock doesn't run out before onCD has seen the
    // manager's zero. With 3 seconds left it is started with 4, and onCD ends it.
    clock_->start(arena().getnCountDown() + 1, 1, this, [this](int) { onCD(); });
}

void KovArenaLayer::showFights() {
    // More fights than allowed still show as none left: 6 used of 5 give 0/5, not -1/5.
    const int most = arena().getnMaxChallengeTimes(), left = std::max(0, most - arena().getnChallengeTimes());
    const int rest = arena().getnCountDown();
    // During a cool-down the count moves up and to the left, to make room for the remaining time
    // below it.
    const Point at = rest > 0 ? kTimesAbove : kTimes;
    prefix_->setPosition(scaled(at));
    times_->setPosition(scaled(at + Point{kWordGap, 0}));
    times_->setText(formatText("%d/%d", {left, most}));
    // Hours, minutes and seconds: 3725 gives 1, 2 and 5.
    if (rest > 0) cd_->setText(text("Arena_Format_5", rest / 3600, rest / 60 % 60, rest % 60));
    cd_->setVisible(rest > 0);
    resetButton_->setVisible(rest > 0);
    buyButton_->setVisible(rest < 1 && left == 0);
    // Grey for the same two reasons for which onBattleButton shows its warnings, so the two
    // conditions have to change together.
    for (KovArenaEnemyLayer* card : cards_) setGrey(*card->getpFightButton(), rest > 0 || left == 0);
}

// Runs on each tick of clock_, which therefore exists here. The tick that finds the manager at
// zero first draws the bar without the cool-down, then ends the clock.
void KovArenaLayer::onCD() {
    showFights();
    if (arena().getnCountDown() < 1) clock_->destroy();
}

void KovArenaLayer::onEnemyUpdate() {
    const std::vector<KovArenaEnemy>& enemies = arena().getvEnemies();
    // Cards beyond the end of the list get a null pointer and go blank; rivals beyond the third
    // aren't shown. setData copies, so the pointers needn't outlast the call.
    for (size_t n = 0; n < cards_.size(); ++n) cards_[n]->setData(n < enemies.size() ? &enemies[n] : nullptr);
}

void KovArenaLayer::onNotifyChange() { placeRedDot(recordButton_, arena().getbRedPointVisible()); }

// --- what the player does ---

void KovArenaLayer::onRefreshButton() {
    play(UiSound::ok);
    arena().refreshEnemy();
}

void KovArenaLayer::onBuyButton() {
    const int bought = arena().getnBuyTimes();
    // With no purchase left for the day the question is skipped, and the box leads to VIP instead.
    if (bought >= arena().getnMaxBuyTimes()) return KovSelectBox::showGoToVIP(text("Arena_Info_5", bought));
    // Only asks. Whether the gold suffices is looked at in onBuyConfirm, so the price is shown
    // even to a player who can't pay it.
    KovSelectBox::create(text("Arena_Info_3", arena().getnBuyCost(), arena().getnMaxChallengeTimes(), bought),
                         onBuyConfirm);
}

// Midnight may have brought the fights back while the question was open.
void KovArenaLayer::onBuyConfirm() {
    if (arena().getnChallengeTimes() < arena().getnMaxChallengeTimes()) return;
    // The price is read again here, since news from the server can have changed it after the
    // question was opened.
    if (gold() < arena().getnBuyCost()) return KovSelectBox::showGoToRecharge(text("Arena_Info_2"));
    play(UiSound::ok);
    arena().buyChallenge();
}

void KovArenaLayer::onResetButton() {
    KovSelectBox::create(text("Arena_Info_1", arena().getnResetCost()), onResetConfirm);
}

void KovArenaLayer::onResetConfirm() {
    if (arena().getnCountDown() < 1) return;  // over while the question was open
    // Like a purchase of fights, checked only after the player has agreed; the request goes out
    // only if the gold covers the price.
    if (gold() < arena().getnResetCost()) return KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    arena().resetCD();
}

// The picker reads and saves through the store. An accepted change comes back by way of the
// manager's setDefence and its news, so nothing is redrawn here.
void KovArenaLayer::onSkillButton() {
    play(UiSound::ok);
    features().skillPicker(BattleType_Formation::arenaDefence, KovArenaManager::defenceStore());
}

void KovArenaLayer::onArmyButton() {
    play(UiSound::ok);
    features().soldierPicker(BattleType_Formation::arenaDefence, KovArenaManager::defenceStore());
}

void KovArenaLayer::onRecordButton() {
    play(UiSound::ok);
    // Takes the dot away at once, before the list opens, and doesn't wait for an answer from the
    // server.
    arena().clearNotify();
    scenes().pushPopupLayer(KovArenaRecordLayer::create(), KovAnimationType::grow);
}

void KovArenaLayer::onRewardButton() {
    play(UiSound::ok);
    // The rewards of the arena are what its shop offers, so this opens the shop and no list.
    features().shop(kArenaShop);
}

void KovArenaLayer::onRankButton() {
    play(UiSound::ok);
    features().ranking(kArenaRanking);
}

void KovArenaLayer::onRuleButton() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovArenaRuleLayer::create());
}
