#pragma once
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseScene.h"
#include "Classes/main/MainMenu.h"

// The hub between all features. It brings what stays on the screen across their views: the commander and what he owns,
// the menu, the chat button and the way back. Each view says what of it is to be seen.
class KovMainScene : public KovBaseScene {
public:
    static KovMainScene* create();
    bool init();

    void showMainView();  // the city, once the scene stands

    void setHeadVisible(bool visible) override;
    void setWealthVisible(bool visible) override;
    void setMenuVisible(bool visible) override;
    void setReturnVisible(bool visible) override;
    void setChatVisible(bool visible) override;

    void closeMenu() { menu_->close(); }
    bool isMenuOpen() const { return menu_->isOpen(); }
    bool isMenuMoving() const { return menu_->isMoving(); }

    void willShow() override;
    void willHide() override;
    void onExit() override;

private:
    void onCloseChatLayer(engine::Object* panel);
    void onRecvPChatIcon() { chatButton_->update(); }

    HeldSheets sheets_{"Image/MainScene/MainScene.plist", "Image/MainScene/Challenge/MainChallenge.plist",
                       "i18n/Image/MainScene/MainScene.plist", "Image/Public/Public_Screens.plist"};
    engine::Ref<MainMenu> menu_;
    engine::Ref<engine::Node> head_, wealth_, return_, chat_;  // each a corner of the screen
    engine::Ref<KovMovableSprite> returnButton_;
    engine::Ref<KovMainButton> chatButton_;
};
