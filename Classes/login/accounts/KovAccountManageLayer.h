#pragma once
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/Screen.h"

class KeyboardLift;
class KovScanLineLayer;
class Tabs;

// The accounts of the login server's own: who is logged in, two ways to a new account, and another one to change to.
// For builds without a channel, so nothing in this game opens it. It ends with "MSG_LG_Refresh".
class KovAccountManageLayer : public Screen {
public:
    static void show();  // over the current scene

    static KovAccountManageLayer* create();
    bool init();

    void onExit() override;

private:
    enum class Page { accountInfo, quickRegistration, manualRegistration, change };

    void initBG();
    void observeScreens();
    void setTabs(Page first);
    void openPage(Page page);
    void showPage(Page page);
    engine::Node* createPage(Page page) const;
    void onClose();

    HeldSheets sheets_{"Image/Login/Login_MG.plist"};
    engine::Node *base_ = nullptr, *panel_ = nullptr;  // all that the keyboard lifts, and the open page's ground
    engine::Ref<engine::Node> page_;
    engine::Ref<Tabs> tabs_;
    engine::Ref<KovScanLineLayer> scanLine_;
    KeyboardLift* lift_ = nullptr;
    Page first_ = Page::accountInfo;  // of the first tab, which has two
    bool isRaised_ = false;
};
