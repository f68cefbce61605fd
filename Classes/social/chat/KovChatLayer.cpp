/*
 * Runs the chat panel that slides in from the left, with three channel tabs, a list of lines, a
 * field for writing and a send button. init builds the parts, opens the world channel, starts
 * listening and only then slides in. A change of tab goes through showChannel, which replaces the
 * list and brings the target line, the button and the red dot into step. Typed words go from
 * onSendClick to SendChatText, and whyNotSend decides both whether they may go and whether the
 * button is grey.
 */
#include "Classes/social/chat/KovChatLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/bars/ScreenCorner.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/social/chat/ChatCell.h"
#include "Classes/social/chat/ChatClickNameLayer.h"
#include "Classes/social/chat/ChatSubLayer.h"
#include "Classes/social/chat/KovChatManager.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "Classes/ui/lists/Tabs.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kPanel{650, 588}, kLinesGround{670, 492}, kInputGround{670, 93};
constexpr Spot kLinesGroundAt{{-20, 95}, {0, 0}}, kInputGroundAt{{-20, 5}, {0, 0}};
constexpr Spot kTabs{{6, 523}, {0, 0}, 3}, kLines{{0, 110}, {0, 0}, 1}, kHandle{{648, 180}, {0, 0.5f}, 3};
constexpr Point kTabStep{150, 0};
constexpr Spot kRedDot{{138, 44}, {0.5f, 0.5f}, 1};
constexpr Size kRule{634, 4};
constexpr Spot kRuleAt{{0, 523}, {0, 0.5f}, 5};

constexpr Size kInput{440, 42};
constexpr Point kInputAlone{20, 29}, kInputBelowTarget{20, 14};
constexpr Spot kInputAt{kInputAlone, {0, 0}, 5}, kSend{{548, 49}, {0.5f, 0.5f}, 3}, kTarget{{30, 72}, {0, 0.5f}, 1};
constexpr float kInputLetters = 26, kSendWidth = 124;
constexpr Lettering kSendLetters{26, kDarkBrown}, kCountLetters{22, kDarkBrown};

constexpr float kAway = 700, kFarAway = 900, kInSeconds = 0.4f, kOutSeconds = 0.3f, kKeyboard = 420;

KovChatLayer* KovChatLayer::create() { return make<KovChatLayer>(); }

void KovChatLayer::show(const std::string& receiver) {
    KovChatLayer* const panel = create();
    // The receiver comes first, so that his line is there when the whispers open.
    panel->ResetPrivateLabel(receiver);
    scenes().pushPopupLayer(panel);
    panel->UpdateSubLayer(whispers);
}

bool KovChatLayer::init() {
    KovBasePopupLayer::init(KovLayerIndex::chat);
    pUILayer = drawCorner(kPanel, kBottomLeft);
    const Size inside = scaled(kPanel);
    addUIRect({0, 0, inside.width, inside.height});
    initPanel();
    initInput();
    // Opening a channel touches the red dot, the field and the button, so it has to wait for
    // initPanel and initInput.
    UpdateSubLayer(world);
    listen();

    bIsMoving = true;
    // The panel already stands at its place; it is set back by 700 and moves the same way forward,
    // so it ends where drawCorner put it.
    pUILayer->setPosition(pUILayer->position() - Point{scaled(kAway), 0});
    pUILayer->run(sequence({moveBy(kInSeconds, {scaled(kAway), 0}), call([this] { onMoveEnd(false); })}));
    return true;
}

void KovChatLayer::initPanel() {
    placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi03.png", kLinesGround, kLinesGroundAt);
    placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi03.png", kInputGround, kInputGroundAt);
    placeNineSlice(pUILayer, "Public_V2_Dec_HengXiangGeXian.png", kRule, kRuleAt);
    tabs_ = Tabs::create(kFlapTabs, {text("CHAT_TEXT5"), text("CHAT_TEXT6"), text("CHAT_TEXT7")}, kTabStep,
                         [this](int tab) { showChannel(tab); });
    tabs_->setGate([this](int tab) { return mayOpen(tab); });
    place(pUILayer, tabs_, kTabs);
    pPRedPoint = placePicture(&tabs_->button(whispers), "Public_Func_HongDian.png", kRedDot);
    placeButton(pUILayer, "Public_V2_Chat_TongXunQi_XuanFu_N.png", kHandle, [this] {
        if (!isMoving()) slideOut(kAway);
    });
}

void KovChatLayer::initInput() {
    input_ = KovSNTextFieldTTFLayer::create("Image/Public/BG/Public_V2_ShuRuKuangDikuang.png", scaled(kInput),
                                            kGameFont, kDimBlue, scaled(kInputLetters));
    KovSNTextFieldTTFCursor& typed = *input_->getpTTFCursor();
    typed.setnLimitFontCount(chat().getnChatMaxWords());
    typed.getpDefultFont()->setTextColor(kDimBlue);
    typed.getpDefultFont()->setText(text("CHAT_TEXT8"));
    place(pUILayer, input_, kInputAt);
    lift_ = KeyboardLift::create(pUILayer);
    lift_->add(typed, kKeyboard);
    // shouldClose reads this flag to tell a tap that closes the keyboard from one that closes the
    // panel.
    lift_->setTurned([this](bool isRising) { bHasAttachIME = isRising; });

    sendButton_ = KovMovableSprite::create();
    sendButton_->setClickEvent(this, [this] { onSendClick(); });
    place(pUILayer, sendButton_, kSend);
}

void KovChatLayer::listen() {
    notifications().observe(this, "MSG_CHAT_PChatIconPush", [this](Object*) { onRecvPChatIcon(); });
    notifications().observe(this, "MSG_CHAT_UpdateWCFreeCount", [this](Object*) { showSendButton(); });
    observeWhileShown(this, "MSG_CHAT_ClickName", [this](Object* name) { onClickName(name); });
    observeWhileShown(this, "MSG_CHAT_ChangeToPrivate",
                      [this](Object* name) { onChangePrivate(static_cast<Value*>(name)->text()); });
    // Level, guild and waiting times can change while the panel is open, so the grey is worked out
    // again at intervals and not only on messages.
    scheduler().every(this, "shut", 1, [this](float) { showWhatIsShut(); });
}

// --- coming and going ---

bool KovChatLayer::isMoving() const { return bIsMoving || lift_->isMoving(); }

void KovChatLayer::slideOut(float way) {
    bIsMoving = true;
    pUILayer->run(sequence({moveBy(kOutSeconds, {-scaled(way), 0}), call([this] { onMoveEnd(true); })}));
}

void KovChatLayer::onMoveEnd(bool isOut) {
    // Cleared before the message goes out, so whoever hears it finds the slide over. The panel
    // isn't removed here; it passes itself along with the message.
    bIsMoving = false;
    if (isOut) notifications().post("MSG_CHAT_ClickOut", this);
}

// A tap that only closes the keyboard leaves the panel, and what has been typed.
void KovChatLayer::shouldClose() {
    if (!isMoving() && !bHasAttachIME) slideOut(kFarAway);
}

// --- the channels ---

void KovChatLayer::UpdateSubLayer(Channel channel) {
    // A tab that is open already is left alone, so its list isn't built again and keeps its place.
    if (tabs_->current() != channel) tabs_->open(channel);
}

bool KovChatLayer::mayOpen(int tab) const {
    if (isMoving()) return false;
    if (tab != guild || guilds().isMember()) return true;
    KovWarningBox::refuse(text("CHAT_TEXT22"));
    return false;
}

void KovChatLayer::showChannel(int tab) {
    if (pRunningNode) {
        // Otherwise an old whispers list could still hear a new line in this frame and mark it as
        // read.
        notifications().removeAll(pRunningNode);  // it lives until the frame ends
        pRunningNode->removeFromParent();
    }
    // The tabs must stand in the order of ChatType from Public on, so that tab 0 is Public;
    // SendChatText counts the same way.
    place(pUILayer, pRunningNode = ChatSubLayer::create(static_cast<ChatType>(tab + Public)), kLines);
    showTarget();
    showSendButton();
    // Must follow the new list: a list of whispers clears the unread flag as it is made, and the
    // dot goes out with it.
    onRecvPChatIcon();
}

// With the number of lines that the world may still hear.
void KovChatLayer::showSendButton() {
    const auto look = [this](const char* picture) {
        Sprite* const face = createPicture(picture);
        Label* const count = tabs_->current() == world
                                 ? createLabel(formatText("(%d)", {chat().getnWChatCurFreeNum()}), kCountLetters)
                                 : nullptr;
        fitWidth(placeLine(face, {createLabel(text("CHAT_TEXT23"), kSendLetters), count}, middle()), kSendWidth);
        return face;
    };
    // Each state needs a face and labels of its own, since a node has only one parent. With 5 free
    // lines left, the world's button has "(5)" behind its words.
    sendButton_->setImage(look("Public_V2_Btn_FaSong_N.png"), look("Public_V2_Btn_FaSong_S.png"));
    showWhatIsShut();
}

void KovChatLayer::onRecvPChatIcon() { pPRedPoint->setVisible(chat().getbHaveNewPrivateMessage()); }

void KovChatLayer::onClickName(Object* nameAndPlace) {
    if (isMoving()) return;
    const Value::List& items = static_cast<Value*>(nameAndPlace)->items();
    // The panel is about to sink back to where it stands without a keyboard.
    const Point at{static_cast<float>(items[1]->integer()), static_cast<float>(items[2]->integer()) - lift_->raised()};
    scenes().pushPopupLayer(ChatClickNameLayer::create(items[0]->text(), at), KovAnimationType::grow);
}

void KovChatLayer::onChangePrivate(const std::string& name) {
    // Does nothing if the whispers are open already; ResetPrivateLabel then shows the new receiver
    // by itself, as it calls showTarget too.
    UpdateSubLayer(whispers);
    ResetPrivateLabel(name);
    input_->getpTTFCursor()->attachWithIME();
}

void KovChatLayer::ResetPrivateLabel(const std::string& name) {
    sPrivateRecName = name;
    if (targetLine_) targetLine_->removeFromParent();
    place(pUILayer, targetLine_ = createReceiver(text("CHAT_TEXT9"), name), kTarget);
    showTarget();
    showWhatIsShut();
}

void KovChatLayer::showTarget() {
    // The receiver is kept while another channel is open. Only his line is hidden, and the field
    // goes back up from 14 to 29.
    const bool isNamed = targetLine_ && tabs_->current() == whispers;
    if (targetLine_) targetLine_->setVisible(isNamed);
    input_->setPosition(scaled(isNamed ? kInputBelowTarget : kInputAlone));
}

// --- writing ---

void KovChatLayer::onSendClick() {
    if (isMoving()) return;
    const std::string words = input_->getpTTFCursor()->getString();
    input_->getpTTFCursor()->detachWithIME();
    SendChatText(words);
}

// A refusal keeps what was typed. The line shows once it comes back with the channel's news.
void KovChatLayer::SendChatText(const std::string& words) {
    const int channel = tabs_->current();
    if (words.empty()) return KovWarningBox::refuse(text("CHAT_TEXT19", chat().getnPrivateChatLevel()));
    if (const std::string refusal = whyNotSend(); !refusal.empty()) return KovWarningBox::refuse(refusal);
    // Only a line that could otherwise go reaches this offer. A purchase doesn't send it: the
    // words stay in the field for another tap.
    if (channel == world && chat().getnWChatCurFreeNum() <= 0) {
        KovSelectBox::create(text("CHAT_TEXT14", chat().getnBuyFCNeedGold(), chat().getnBuyFCAddCount()),
                             {this, [this] { onBuyChatCount(); }});
        return;
    }
    // The wait begins with the sending and not with an answer, so a second tap is refused by
    // whyNotSend while it runs. Whispers have no wait.
    if (channel == world) chat().setnWChatSchTime(chat().getnWChatDisTime());
    if (channel == guild) chat().setnLChatSchTime(chat().getnLChatDisTime());
    play(UiSound::ok);
    CMD_CHAT_CTS_SENDCHATINFO message;
    message.set_type(static_cast<ChatType>(channel + Public));
    if (channel == whispers) message.set_targetname(sPrivateRecName);
    message.set_content(words);
    request(this, message).withoutSpinner().send();
    input_->getpTTFCursor()->setString("");
    showWhatIsShut();
}

// An empty string means that the line may go. The first reason wins: with a needed level of 10, a
// commander at level 5 hears of the level even while a wait is running. The guild channel asks for
// membership and a wait, but for no level.
std::string KovChatLayer::whyNotSend() const {
    const int channel = tabs_->current();
    if (channel == guild && !guilds().isMember()) return text("CHAT_TEXT22");
    const int level = channel == world      ? chat().getnWorldChatLevel()
                      : channel == whispers ? chat().getnPrivateChatLevel()
                                            : 0;
    if (player().GetCommander()->getnLevel() < level) return text("CHAT_TEXT12", level);
    const int rest = channel == world ? chat().getnWChatSchTime() : channel == guild ? chat().getnLChatSchTime() : 0;
    if (rest > 0) return text("CHAT_TEXT13", rest);
    if (channel != whispers) return "";
    if (sPrivateRecName.empty()) return text("CHAT_TEXT17", chat().getnPrivateChatLevel());
    return chat().FindNameInBlacklist(sPrivateRecName) ? text("CHAT_TEXT18", chat().getnPrivateChatLevel()) : "";
}

void KovChatLayer::showWhatIsShut() {
    // Neither an empty field nor a used-up world count greys the button; SendChatText answers
    // those itself.
    setGrey(*sendButton_, !whyNotSend().empty());
    setGrey(tabs_->button(guild), !guilds().isMember());
}

void KovChatLayer::onBuyChatCount() {
    // The price is compared here first, so a player short of it is led to recharging and no
    // request goes out.
    if (player().getnDiamond() < chat().getnBuyFCNeedGold())
        return KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    // The count isn't raised here; the number on the button is drawn again when
    // MSG_CHAT_UpdateWCFreeCount comes.
    request(this, CMD_CHAT_CTS_BUYCOUNT())
        .answer<CMD_CHAT_STC_BUYCOUNTRESPONSE>([](const auto&) { KovWarningBox::show(text("Stamina_Buy_Success")); })
        .send();
}
