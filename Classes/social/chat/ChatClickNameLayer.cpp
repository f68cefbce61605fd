/*
 * Puts a menu of two choices next to a tapped chat line, for the player named there. init places
 * the menu and gives each choice its handler. A whisper is passed on as a message that
 * KovChatLayer takes up, while the black list is asked of the server from here. Either choice
 * closes the menu.
 */
#include "Classes/social/chat/ChatClickNameLayer.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/chat/KovChatManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kSize{280, 130}, kChoice{270, 56};
constexpr float kPrivateY = 94, kBlackListY = 36, kWordsX = 25, kBeside = 20;
constexpr Lettering kLetters{32, kIceBlue};

ChatClickNameLayer* ChatClickNameLayer::create(const std::string& name, Point position) {
    return make<ChatClickNameLayer>(name, position);
}

// Above a line at the foot of the screen, else below it. The middle of a long line may lie beyond the screen.
static Point placeBeside(Point position, Size menu) {
    const Size screen = director().visibleSize();
    const float gap = scaled(kBeside);
    // The result is the menu's lower left corner. With a scale of 1 and a screen 640 high, a tap
    // at y = 100 puts the menu at 120, and one at 400 puts it at 400 - 20 - 130 = 250.
    const float y = position.y < screen.height / 3 ? position.y + gap : position.y - gap - menu.height;
    // std::clamp needs a lower bound no greater than the upper one, so the menu must fit on the
    // screen.
    return {std::clamp(position.x, 0.0f, screen.width - menu.width), std::clamp(y, 0.0f, screen.height - menu.height)};
}

bool ChatClickNameLayer::init(const std::string& name, Point position) {
    KovBasePopupLayer::init(KovLayerIndex::chatClickName, true, true);
    play(UiSound::box);
    sName = name;
    const Size size = scaled(kSize);
    pUILayer = KovRootUILayer::create(size.width, size.height, false);
    pUILayer->setPosition(placeBeside(position, size));
    scenes().getpDeviceLayer()->addChild(pUILayer);
    placeNineSlice(pUILayer, "Image/Public/BG/Public_ShuoMingKuang.png", kSize, middle());
    addChoice("CHAT_TEXT10", kPrivateY, &ChatClickNameLayer::onPrivateChat);
    addChoice("CHAT_TEXT11", kBlackListY, &ChatClickNameLayer::onBlackList);
    addUIRect({0, 0, size.width, size.height});
    return true;
}

void ChatClickNameLayer::addChoice(const char* words, float y, void (ChatClickNameLayer::*chosen)()) {
    // A node of the choice's full size is the button's face, so the room around the words belongs
    // to it as well.
    Node* const look = Node::create();
    look->setContentSize(scaled(kChoice));
    Label* const label = placeLabel(look, text(words), kLetters, {{kWordsX, kChoice.height / 2}, {0, 0.5f}});
    fitWidth(label, kChoice.width - 2 * kWordsX);
    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(look, nullptr, true);
    button->setClickEvent(this, [this, chosen] { (this->*chosen)(); });
    place(pUILayer, button, {{kSize.width / 2, y}});
}

void ChatClickNameLayer::onPrivateChat() {
    play(UiSound::ok);
    notifications().post("MSG_CHAT_ChangeToPrivate", Value::create(sName));
    close(KovAnimationType::shrink);
}

void ChatClickNameLayer::onBlackList() {
    // A name already listed is reported as such even if the list is full too, and in neither case
    // does a request go out.
    const bool isListed = chat().FindNameInBlacklist(sName);
    const bool isFull = static_cast<int>(chat().getvBlackList().size()) >= chat().getnBlackMaxCount();
    if (isListed || isFull) {
        close();
        return KovWarningBox::refuse(text(isListed ? "CHAT_TEXT16" : "CHAT_TEXT20"));
    }
    play(UiSound::ok);
    CMD_CHAT_CTS_REQUESTADDTOBLACKLIST message;
    message.set_targetname(sName);
    // The request belongs to the chat manager, since this menu closes at once and the answer comes
    // later; the answer's function uses nothing of the menu.
    request(&chat(), message)
        .answer<CMD_CHAT_STC_TOBLACKLISTRESPONSE>([](const auto&) { KovWarningBox::show(text("CHAT_TEXT21")); })
        .send();
    close(KovAnimationType::shrink);
}

void ChatClickNameLayer::shouldClose() {
    play(UiSound::cancel);
    close(KovAnimationType::shrink);
}
