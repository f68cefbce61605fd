/*
 * Builds the pieces that the mine screens have in common: captions, clocks, mine pictures, the
 * frame of their popups and the line of rations. An offer popup draws its refresh button and its
 * counter from the same MineRefreshes, so the price shown and the price acted on come from one
 * calculation. RationsLine redraws itself when the rations change and in between updates only its
 * time label.
 */
#include "Classes/pvp/mining/MineParts.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/framework/time/KovCDLabel.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"

using namespace engine;

constexpr float kSmallMine = 0.73f;
constexpr float kBoardLetters = 26, kBoardWidth = 166;
constexpr float kTitleBelowTop = 42, kHeadingBelowTop = 36, kMargin = 30;
constexpr float kDividerY = 80, kFootY = 44, kRefreshFromRight = 120, kCounterFromRight = 226;
constexpr Lettering kCounter{24, kPaleBlue}, kCounterValue{24, kCream}, kGain{22, kGainGreen};

Node* createCaption(const char* textId) { return createLabel(text(textId), kMineCaption); }
Node* createNumber(int number) { return createLabel(std::to_string(number), kMineValue); }

Node* createClock(const KovMine& mine) {
    KovCDLabel* const clock = KovCDLabel::create("", textStyle(kMineValue));
    // The remaining time is read once here; from then on the label counts by itself.
    if (clock) clock->start(mine.getnRestTime());
    return clock;
}

Pieces hourlyOutput(const KovMine& mine) {
    return {createSign(mine.pTemplate->reward.getIcon()), createNumber(mine.getOutputPerHout()),
            createLabel(formatText("+%d", {mine.getBonusOutput()}), kGain)};
}

// Type and quality choose the file: type 2 with quality 3 gives "Mining_Icon_2_3.png".
std::string pictureOf(const KovMineTemplate& kind) {
    return formatText("Image/Mining/Mining_Icon_%d_%d.png", {kind.nType, kind.nQuality});
}

KovMovableSprite* placeSmallMine(Node* parent, const KovMineTemplate& kind, const Spot& spot,
                                 KovMovableSprite::Handler clicked) {
    Sprite* const picture = createPicture(pictureOf(kind));
    // The scale is set on the picture inside a plain node and not on the button, so that what
    // callers attach to the button, such as a name board, keeps its own size.
    picture->setScale(kSmallMine);
    Node* const face = Node::create();
    face->setContentSize(scaled(designSize(picture)));
    place(face, picture, middle());
    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(face, nullptr, true);
    button->setClickEvent(parent, std::move(clicked));
    place(parent, button, spot);
    return button;
}

Label* placeMineName(Node* parent, const KovMineTemplate& kind, float size, const Spot& spot) {
    return placeLabel(parent, kind.sName, {size, kind.getnColor(), 2, {27, 26, 26}, -2}, spot);
}

void placeNameBoard(Node* parent, const KovMineTemplate& kind, const Spot& spot) {
    Sprite* const plate = placePicture(parent, "Public_V2_Frame_ShuZhiKuang.png", spot);
    // Long names are fitted to 166, so that they stay on the plate.
    fitWidth(placeMineName(plate, kind, kBoardLetters, middle()), kBoardWidth);
}

// --- popups ---

void MinePopup::shouldClose() {
    // Only a close by the player comes through here with a sound. A popup that ends itself, as
    // KovMiningRobLayer does, calls close() directly.
    play(UiSound::close);
    close();
}

void MinePopup::initFrame(KovLayerIndex index, const std::string& picture, Size size) {
    initPanel(index, picture, size);
    clearUIRect();
    addCloseButton();
}

Sprite* MinePopup::initTitled(KovLayerIndex index, Size size, const std::string& title) {
    initFrame(index, "Public_V2_ErJiMianBanDi01.png", size);
    return placeTitle(pPanel, title, {{size.width / 2, size.height - kTitleBelowTop}});
}

// Says what the next refresh takes. With 2 of 3 free ones left it shows "2/3", after that the
// currency's sign and the price. When there is neither a free one nor a price the line stays
// empty.
static Pieces counterOf(const MineRefreshes& refreshes) {
    const RefreshPrice next = refreshes.next();
    if (next.freeLeft > 0) {
        return {createLabel(text("Mining_Format_8"), kCounter),
                createLabel(formatText("%d/%d", {next.freeLeft, refreshes.prices.free}), kCounterValue)};
    }
    if (next.dollars == 0 && next.gold == 0) return {};
    // At most one of the two amounts isn't zero, so their sum is the price in whichever currency
    // applies.
    return {createLabel(text("Mining_Format_9"), kCounter),
            createSign(next.gold > 0 ? "Public_V2_Func_HuangJin.png" : "Public_V2_Func_MeiYuan.png"),
            createLabel(std::to_string(next.dollars + next.gold), kCounterValue)};
}

// Only gold needs a confirmation. A free refresh, one for dollars and one without a price are
// requested at once.
static void onRefreshButton(const RefreshPrice& price, void (*refresh)()) {
    play(UiSound::ok);
    if (price.gold == 0) return refresh();
    KovSelectBox::create(text("Mining_Format_49", price.gold), refresh);
}

// `refreshes` is kept by reference in the button and the counter, so it must outlive the popup:
// pass the manager's own object, never a temporary.
void MinePopup::initOffer(KovLayerIndex index, Size size, const std::string& headingPicture,
                          const MineRefreshes& refreshes, void (*refresh)()) {
    initFrame(index, "Public_V2_ErJiMianBanDi04.png", size);
    placeHeading(pPanel, headingPicture, {{kMargin, size.height - kHeadingBelowTop}, {0, 0.5f}, 1});
    Sprite* const divider = placePicture(pPanel, "Public_V2_Dec_HengXiangGeXian.png", {{size.width / 2, kDividerY}});
    // Stretches the line to the panel's width less both margins: for a panel of 1050 that is 990,
    // so a picture 330 wide is scaled by 3. The lower bound of 1 avoids a division by zero for a
    // picture without width.
    divider->setScale((size.width - 2 * kMargin) / std::max(designSize(divider).width, 1.f), 1);
    // The price is worked out at the tap and not when the popup is built, because each refresh may
    // change it.
    placeButton(pPanel, "Public_V2_Btn_YuanTou_LanHui_N.png", {{size.width - kRefreshFromRight, kFootY}},
                text("Mining_Format_6"), kOnRoundButton,
                [&refreshes, refresh] { onRefreshButton(refreshes.next(), refresh); });

    Node* const counter = Node::create();
    place(pPanel, counter, {{size.width - kCounterFromRight, kFootY}});
    follow(counter, {"MSG_Mine_CountUpdated"}, [counter, &refreshes] {
        counter->removeAllChildren();
        // The line is anchored at its right end, so a longer price grows to the left, away from
        // the button.
        placeLine(counter, counterOf(refreshes), {{}, {1, 0.5f}});
    });
}

// --- rations ---

bool RationsLine::init() {
    // Must exist before the handler below is registered, since onRationUpdate starts it.
    pCountDown = KovCountDown::create();
    follow(this, {"MSG_Mine_RationUpdated"}, [this] { onRationUpdate(); });
    return true;
}

void RationsLine::onExit() {
    // The countdown's handler holds this node, so it is ended before the node leaves the screen.
    pCountDown->destroy();
    Node::onExit();
}

void RationsLine::onRationUpdate() {
    const Regeneration& rations = mining().rations();
    removeAllChildren();
    // The old label went with the other children, so the pointer is renewed at once. It is null
    // when the rations are full, and the line then has no time.
    cd_ = rations.untilFull() > 0 ? createLabel("", kGain) : nullptr;
    // Sets the text before the line is laid out, so that its width is counted.
    onRationCD();
    const std::string count = formatText("%d/%d", {rations.points(), rations.limit()});
    const Pieces pieces{createCaption("Mining_Format_33"), createSign(kRationSign), createLabel(count, kMineValue),
                        cd_};
    setContentSize(placeLine(this, pieces, {{}, {0, 0}})->contentSize());
    // Runs until the rations are full and not just until the next one, so one countdown spans
    // several rations. The handler ignores the argument and asks the manager for the time to the
    // next.
    pCountDown->start(rations.untilFull(), 1, this, [this](int) { onRationCD(); });
}

void RationsLine::onRationCD() {
    const int seconds = mining().untilNextRation();
    // 125 seconds are passed on as 2 minutes and 5 seconds.
    if (cd_) cd_->setText(text("Mining_Format_34", seconds / 60, seconds % 60));
}
