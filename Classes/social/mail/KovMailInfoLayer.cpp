/*
 * Shows one letter on a panel, with its title on top, a box of words below and a button at the
 * foot. init keeps a copy of the letter, reports it as read and builds one of two layouts. Without
 * goods the words take all the room; with goods these are measured first, the words get what is
 * left, and the goods box then grows up to them. The button asks KovMailManager for the goods, and
 * the panel closes on its success message or after a reconnect that finds them gone.
 */
#include "Classes/social/mail/KovMailInfoLayer.h"

#include <algorithm>
#include <sstream>

#include "Classes/Network/Request.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovReward.h"
#include "Classes/social/mail/KovMailManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/icons/KovIcon.h"
#include "engine/base/Notifications.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kPanel{460, 560};
constexpr float kMiddle = kPanel.width / 2, kTitleWidth = 300;
constexpr Spot kPanelAt{{550, 21}, {0, 0}}, kTitle{{kMiddle, 516}}, kButton{{kMiddle, 42}};

// The boxes of words and goods share the room between title and button.
constexpr float kBoxWidth = 404, kMargin = 16, kPageWidth = kBoxWidth - 2 * kMargin;
constexpr float kTop = 480, kFoot = 84, kGap = 14, kMostForGoods = 206, kSenderRoom = 36;
constexpr Spot kClip{{2, -6}, {0.5f, 0.5f}, 0, Node::kNoTag, {0, 1}};
constexpr int kIconsInRow = 4, kAmountsInRow = 2;
constexpr float kIconStep = 94, kLineHeight = 40, kSign = 36;

KovMailInfoLayer* KovMailInfoLayer::create(const MailInfo& mail) { return make<KovMailInfoLayer>(mail); }

// Taken by value, because marking the letter as read makes the manager post a refresh, on which
// the list layer replaces the vector that the letter came from. The copy keeps its old status.
bool KovMailInfoLayer::init(MailInfo mail) {
    initPanel(KovLayerIndex::mailInfo, "Public_V2_ErJiMianBanDi01.png", kPanel, kPanelAt);
    mail_ = std::move(mail);
    if (mail_.status() != KovMailManager::read) mails().onReadMail_Req(mail_.guid());
    placeWritten(placeTitle(pPanel, "", kTitle), "【" + mail_.title() + "】", {26, kIceBlue}, middle(), kTitleWidth);
    mail_.rewards().empty() ? initNoReward() : initHasReward();
    return true;
}

// In it lies a page, which scrolls once it is higher.
static NineSlice* placeBox(Node* panel, float foot, float height, Node* page) {
    const Size view{kPageWidth, height - 2 * kMargin}, size = designSize(page);
    NineSlice* const box = placeNineSlice(panel, "Image/Public/BG/Public_V2_XinXiKuang01.png", {kBoxWidth, height},
                                          {{kMiddle, foot}, {0.5f, 0}});
    ScrollView* const window = ScrollView::create(scaled(view));
    // The inside is at least as high as the window, so a low page hangs from the upper edge. The
    // smallest offset shows the top of a page that is higher.
    window->setInnerSize(scaled(Size{size.width, std::max(size.height, view.height)}));
    window->setContentOffset(window->minOffset());
    window->setBounces(size.height > view.height);
    place(window->container(), page, {{0, 0}, {0, 1}, 0, Node::kNoTag, {0, 1}});
    place(box, window, middle());
    return box;
}

void KovMailInfoLayer::initNoReward() {
    addMessage(kFoot);
    placeButton(pPanel, "Public_V2_Btn_Lan_N.png", kButton, text("Mail_Close"), {30, {16, 24, 56}},
                [this] { shouldClose(); });
}

void KovMailInfoLayer::initHasReward() {
    Node* const goods = createGoods();
    // Five icons take two rows, 2 * 94 + 32 = 220, so the box is held to 206 and its page scrolls.
    // Four icons need only 94 + 32 = 126.
    const float least = std::min(designSize(goods).height + 2 * kMargin, kMostForGoods);
    // The box of words may end higher than asked when it has been cut at a line. The goods box
    // takes up that difference, so the gap between them stays 14.
    const float height = addMessage(kFoot + least + kGap) - kGap - kFoot;
    placePicture(placeBox(pPanel, kFoot, height, goods), "Image/Mail/Mail_HuiXingZhen.png", kClip);
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kButton, text("Mail_Recieve"), {30, {73, 24, 14}},
                [this] { onRecieveBtnClickEvent(); });
    notifications().observe(this, "MSG_Mail_RecieveSuccess", [this](Object*) { shouldClose(); });
    observe(this, CRT_STC_SendInfoFinish, [this] { onReconnected(); });
}

// How much to show of words that are higher than their room: up to the middle of a line, so that one sees that they go
// on. Both are points.
static float cutLine(const Label& words, float room) {
    // With lines of 26 and a room of 144 the sixth line starts at 130 and its middle, 143, still
    // fits, so the cut is 143. In a room of 140 it would fall back to the middle of the fifth,
    // 117.
    const float line = measureText("M", words.style()).height;
    float top = 0, cut = room;
    std::istringstream paragraphs(words.text());
    for (std::string paragraph; top < room && std::getline(paragraphs, paragraph);) {
        // An empty paragraph still counts as one line, which keeps the heights below it right.
        const float end = top + std::max(line, measureText(paragraph, words.style()).height);
        for (; top < end; top += line) {
            // Empty lines are no place for a cut, since half of one would not show that the words
            // go on.
            if (!paragraph.empty() && top + line / 2 <= room) cut = top + line / 2;
        }
    }
    return cut;
}

float KovMailInfoLayer::addMessage(float lowest) {
    Label* const words = createLabel(mail_.message(), {22, kIceBlue, 0, {}, 0, {kPageWidth, 0}});
    // Without goods `lowest` is 84, which leaves 480 - 84 - 32 = 364. The sender's 36 are part of
    // the whole, so that the name at the page's lower edge keeps clear of the last line.
    const float room = kTop - lowest - 2 * kMargin, whole = designSize(words).height + kSenderRoom;
    Node* const page = Node::create();
    page->setContentSize(scaled(Size{kPageWidth, std::max(whole, room)}));
    place(page, words, {{0, 0}, {0, 1}, 0, Node::kNoTag, {0, 1}});
    placeWritten(page, mail_.sender(), {22, kAmber}, {{kPageWidth, 0}, {1, 0}}, kPageWidth);
    // cutLine works in points and everything here in design units, hence the scaling there and
    // back. Words that fit keep the full room, however short they are.
    const float shown = whole > room ? cutLine(*words, scaled(room)) / scaled(1.f) : room;
    const float height = shown + 2 * kMargin;
    placeBox(pPanel, kTop - height, height, page);
    return kTop - height;
}

// --- what came with it ---

static Node* createAmount(const KovReward& reward) {
    Node* const sign = createSign(reward.getIcon(), 1);
    const Size size = sign ? designSize(sign) : Size{};
    // The longer side becomes 36 and the shape is kept: a sign of 72 by 48 is scaled by 0.5. There
    // may be no sign, and then nothing is divided.
    if (sign) sign->setScale(kSign / std::max(size.width, size.height));
    return createLine({sign, createLabel(formatText("X%d", {reward.getnCount()}), {22, kCream})});
}

static KovIcon* createIcon(const KovReward& reward) {
    KovIcon* const icon = KovIcon::create();
    // The template decides the look of the icon; a reward without one falls back to the general
    // picture for its type.
    if (reward.getpProp())
        icon->setPropTemplate(reward.getpProp());
    else
        icon->setResourse(Item);
    icon->setCount(reward.getnCount(), true);
    icon->setCountVisible(true);
    icon->showTips(true);
    return icon;
}

static float heightOf(const Pieces& pieces, int inRow, float rowHeight) {
    // Rounds up to whole rows: five pieces at four in a row give (5 + 3) / 4 = 2, and no pieces
    // give 0.
    return rowHeight * static_cast<float>((static_cast<int>(pieces.size()) + inRow - 1) / inRow);
}

// In rows, from `top` below the page's upper edge.
static void arrange(Node* page, const Pieces& pieces, int inRow, float rowHeight, float top) {
    int count = 0;
    for (Node* const piece : pieces) {
        // Pieces are centred in the height of their row. The sixth icon, count 5, stands in column
        // 1 of row 1: x = 372 / 4 = 93 and y = -top - 94 * 1.5.
        const Point at{kPageWidth / static_cast<float>(inRow) * static_cast<float>(count % inRow),
                       -top - rowHeight * (static_cast<float>(count / inRow) + 0.5f)};
        place(page, piece, {at, {0, 0.5f}, 0, Node::kNoTag, {0, 1}});
        ++count;
    }
}

Node* KovMailInfoLayer::createGoods() const {
    Pieces amounts, icons;
    for (const KovReward& reward : readRewards(mail_.rewards())) {
        if (reward.getnType() == Item)
            icons.push_back(createIcon(reward));
        else
            amounts.push_back(createAmount(reward));
    }
    // The icons start where the amounts end; without amounts this is 0 and they begin at the
    // page's upper edge.
    const float linesHeight = heightOf(amounts, kAmountsInRow, kLineHeight);
    Node* const page = Node::create();
    page->setContentSize(scaled(Size{kPageWidth, linesHeight + heightOf(icons, kIconsInRow, kIconStep)}));
    arrange(page, amounts, kAmountsInRow, kLineHeight, 0);
    arrange(page, icons, kIconsInRow, kIconStep, linesHeight);
    return page;
}

// The panel stays open after the tap. It closes when the success message comes, so a refused
// request leaves the letter in view.
void KovMailInfoLayer::onRecieveBtnClickEvent() {
    play(UiSound::ok);
    mails().onReceiveReward_Req(mail_.guid());
}

// The line may have broken just after the goods had been handed out.
void KovMailInfoLayer::onReconnected() {
    const auto& box = mails().getvMailList();
    // A letter that has left the box counts like one that has been emptied. If it still has goods
    // the panel stays, and the player can ask again.
    const auto isFull = [this](const MailInfo& mail) { return mail.guid() == mail_.guid() && !mail.rewards().empty(); };
    if (std::none_of(box.begin(), box.end(), isFull)) shouldClose();
}
