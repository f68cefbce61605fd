#pragma once
#include <string>

#include "Classes/framework/screens/KovBasePopupLayer.h"

class ChatSubLayer;
class KeyboardLift;
class KovMovableSprite;
class KovSNTextFieldTTFLayer;
class Tabs;

// The chat slides in from the left edge, over whatever is open: three channels, and the place to write to them. Slid
// out again it posts "MSG_CHAT_ClickOut" with itself, and the main scene closes it.
class KovChatLayer : public KovBasePopupLayer {
public:
    enum Channel { world, guild, whispers };

    static KovChatLayer* create();
    static void show(const std::string& receiver);  // ready to whisper to him
    bool init();

    void UpdateSubLayer(Channel channel);
    void ResetPrivateLabel(const std::string& name);

    void shouldClose() override;

private:
    using KovBasePopupLayer::init;

    void initPanel();
    void initInput();
    void listen();

    bool isMoving() const;
    void slideOut(float way);
    void onMoveEnd(bool isOut);

    bool mayOpen(int tab) const;
    void showChannel(int tab);
    void showTarget();
    void showSendButton();
    void onRecvPChatIcon();
    void onClickName(engine::Object* nameAndPlace);
    void onChangePrivate(const std::string& name);

    void onSendClick();
    void SendChatText(const std::string& words);
    std::string whyNotSend() const;  // empty when the open channel would take a line
    void showWhatIsShut();
    void onBuyChatCount();

    Tabs* tabs_ = nullptr;
    engine::Node* pPRedPoint = nullptr;  // on the tab of the whispers
    ChatSubLayer* pRunningNode = nullptr;
    KovMovableSprite* sendButton_ = nullptr;
    KovSNTextFieldTTFLayer* input_ = nullptr;
    KeyboardLift* lift_ = nullptr;
    engine::Node* targetLine_ = nullptr;
    std::string sPrivateRecName;  // whom the whispers go to; nobody at first
    bool bIsMoving = false;       // sideways
    bool bHasAttachIME = false;   // raised above the keyboard
};
