/*
 * Lays out one chat line: head and level, name, time, words and a divider. heightOf works out the
 * height from the words alone, so a list can ask for it before a cell exists, and init uses the
 * same sum for its own size. init copies the record first, and the add methods read that copy.
 * onClickName posts the other player's name and the middle of the cell.
 */
#include "Classes/social/chat/ChatCell.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/icons/Portrait.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

// From the upper edge, but for the divider.
constexpr float kAroundWords = 43, kWordsLine = 24, kLeastHeight = 98, kWordsWidth = 510;
constexpr Point kHead{55, -36}, kLevelPlate{55, -78}, kName{110, -18}, kTime{606, -18}, kWords{110, -35};
constexpr float kHeadScale = 0.7f, kLevelWidth = 66, kNameWidth = 350;
constexpr Size kDivider{600, 4};
constexpr Point kDividerAt{16, 0};

constexpr Lettering kLevelLetters{18, kCyan}, kTimeLetters{20, kDimBlue}, kOwnName{22, kDimBlue},
    kOtherName{22, kAmber};

static Lettering wordsLettering(bool isOwn) {
    return {22, isOwn ? kCyan : kPaleBlue, 0, {}, 0, {kWordsWidth, 0}, HAlign::left, kWordsLine};
}

static const std::string& ownName() { return KovProtagonistManager::sharedInstance()->GetCommander()->getsName(); }

// Both the measuring and the drawing go through here, so an empty line gets the height of the word
// that stands in for it.
static std::string wordsOf(const ChatRecord& record) { return record.content().empty() ? "Default" : record.content(); }

float ChatCell::heightOf(const ChatRecord& record) {
    // Colour has no part in the height, so either owner will do. Dividing by scaled(1) brings the
    // measure back to design pixels. A height of 70 rounds to three lines of 24, which makes 43 +
    // 72 = 115, while two lines make 91 and are raised to 98.
    const float words = measureText(wordsOf(record), textStyle(wordsLettering(false))).height / scaled(1);
    return std::max(kAroundWords + std::round(words / kWordsLine) * kWordsLine, kLeastHeight);
}

// Only the name is held to the width limit; the ending is a label of its own and stays whole
// behind a long name.
static Node* createName(const std::string& name, const std::string& end, const Lettering& lettering) {
    return createLine({createWritten(name, lettering, kNameWidth), createLabel(end, lettering)}, 0);
}

Node* createReceiver(const std::string& to, const std::string& name) {
    return createLine({createLabel(to, kOwnName), createName(name, text("CHAT_TEXT4"), kOtherName)});
}

ChatCell* ChatCell::create(ChatType channel, const ChatRecord& record) { return make<ChatCell>(channel, record); }

bool ChatCell::init(ChatType channel, const ChatRecord& record) {
    isPrivate_ = channel == Private;
    isOwn_ = record.sendername() == ownName();
    pData = record;
    nCellHeight = heightOf(record);
    // The size must be set before the parts are placed, since fromTop counts from the upper edge.
    setContentSize(scaled(Size{kWidth, nCellHeight}));
    addSender();
    addName();
    addTime();
    addContent();
    placeNineSlice(this, "Public_V2_Dec_HengXiangGeXian.png", kDivider, {kDividerAt, {0, 0}});
    return Node::init();
}

static Spot fromTop(Point at, Point anchor = {0.5f, 0.5f}) { return {at, anchor, 0, Node::kNoTag, {0, 1}}; }

void ChatCell::addSender() {
    Sprite* const head = createHead(pData.sendericon());
    head->setScale(kHeadScale);
    place(this, head, fromTop(kHead));
    Node* const plate = placePicture(this, "Public_V2_Frame_ShuZhiKuang_Xiao.png", fromTop(kLevelPlate));
    fitWidth(placeLabel(plate, formatText("Lv.%d", {pData.senderlevel()}), kLevelLetters, middle()), kLevelWidth);
}

void ChatCell::addName() {
    Node* const line = isPrivate_ && isOwn_ ? createReceiver(text("CHAT_TEXT3"), pData.recvname())
                                            : createName(pData.sendername(), ":", isOwn_ ? kOwnName : kOtherName);
    place(this, line, fromTop(kName, {0, 0.5f}));
}

static std::string timeOf(int64_t seconds) {
    // The year comes first, so that 31 December still counts as earlier than 1 January, whose
    // tm_yday is 0. A time ahead of today isn't earlier either and is shown as hours and minutes.
    const auto day = [](const std::tm& time) { return std::tuple(time.tm_year, time.tm_yday); };
    const std::tm sent = wallClock().local(seconds);
    if (day(sent) < day(wallClock().local())) return "[" + text("CHAT_TEXT1") + "]";
    return formatText("[%02d:%02d]", {sent.tm_hour, sent.tm_min});
}

void ChatCell::addTime() { placeLabel(this, timeOf(pData.sendtime()), kTimeLetters, fromTop(kTime, {1, 0.5f})); }

void ChatCell::addContent() { placeLabel(this, wordsOf(pData), wordsLettering(isOwn_), fromTop(kWords, {0, 1})); }

void ChatCell::onClickName() const {
    if (isOwn_ && !isPrivate_) return;
    const Point at = toWorld() * Point{contentSize().width / 2, contentSize().height / 2};
    // In an own whisper the other player is the receiver. KovChatLayer reads the list by position:
    // name, x, y.
    const std::string& name = isOwn_ ? pData.recvname() : pData.sendername();
    notifications().post("MSG_CHAT_ClickName", Value::create({Ref<Value>(Value::create(name)),
                                                              Ref<Value>(Value::create(static_cast<int>(at.x))),
                                                              Ref<Value>(Value::create(static_cast<int>(at.y)))}));
}
