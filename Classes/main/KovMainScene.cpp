/*
 * Holds the frame around the views of the main scene: menu, commander's bar, wealth, chat and
 * return button. `init` builds these blocks once, and the setters show or hide them as the views
 * change. At least the menu hangs on the device layer instead of in the scene, so `onExit` takes
 * the blocks down itself. `showMainView` enters the city and needs the commander and the login
 * data loaded. Closing the chat comes back as a message, which refreshes the chat button.
 */
#include "Classes/main/KovMainScene.h"

#include "Classes/framework/device/KovPlatInterface.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/bars/CommanderBar.h"
#include "Classes/main/bars/ScreenCorner.h"
#include "Classes/main/bars/WealthBar.h"
#include "Classes/main/city/KovMainView.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr int kMusic = 136000001;
constexpr Size kWealth{560, 70}, kReturn{180, 60}, kChat{69, 76};
constexpr Point kCounters{12, 14}, kReturnButton{80, 24};
constexpr float kChatHeight = 0.234375f;  // of the screen's

// Where the tutorial finds the way back: by the view that it leads out of.
static const std::map<KovLayerIndex, int> kReturnGuides = {
    {KovLayerIndex::soldierRecruit, 1340071},  {KovLayerIndex::soldierInfo, 1340070},
    {KovLayerIndex::cmdScienceSkill, 1340079}, {KovLayerIndex::mainChapter, 1340034},
    {KovLayerIndex::battleField, 1340002},     {KovLayerIndex::bfDetail, 1340076},
    {KovLayerIndex::takeCard, 1340059},
};

// Above the view that asks for it.
static void show(Node* block, bool visible) {
    block->setVisible(visible);
    // The value of z stays the same; setting it again is meant to bring the block in front of
    // others with that z.
    if (visible) block->setZ(block->z());
}

static void onReturnButton() {
    play(HubSound::back);
    // One tap closes one thing: the popup if there is one, else the view. With neither, just the
    // sound plays.
    if (scenes().getCurrentPopupLayer()) return scenes().popPopupLayer();
    if (KovBaseView* const view = scenes().getCurrentView()) scenes().popView(view->isReturnAnimate());
}

KovMainScene* KovMainScene::create() { return make<KovMainScene>(); }

bool KovMainScene::init() {
    menu_ = MainMenu::create();
    scenes().getpDeviceLayer()->addChild(menu_);
    head_ = drawCorner(CommanderBar::kSize, kTopLeft);
    head_->addChild(CommanderBar::create());
    wealth_ = drawCorner(kWealth, kTopRight);
    placeNineSlice(wealth_, "Main_WealthBg.png", kWealth, {{}, {0, 0}});
    place(wealth_, WealthBar::create("Main_ResourceBg.png"), {kCounters, {0, 0}});
    chat_ = drawCorner(kChat, kBottomLeft);
    // On a frame 768 high the button stands at 180, and it moves in proportion on others.
    chat_->setPosition(0, kChatHeight * director().frameSize().height);
    chatButton_ = KovMainButton::create(KovMainButtonId::chat, chat_);
    chat_->addChild(chatButton_);
    return_ = drawCorner(kReturn, kTopLeft);
    returnButton_ = placeButton(return_, "Public_Btn_FanHui_N.png", {kReturnButton}, onReturnButton);
    // This uses both `return_` and `returnButton_`, so it must come after they are made.
    setReturnVisible(false);
    setWealthVisible(false);

    notifications().observe(this, "MSG_CHAT_ClickOut", [this](Object* panel) { onCloseChatLayer(panel); });
    notifications().observe(this, "MSG_CHAT_PChatIconPush", [this](Object*) { onRecvPChatIcon(); });
    return KovBaseScene::init(KovLayerIndex::mainScene);
}

void KovMainScene::onExit() {
    // The cast gives the list a common element type, without which the loop wouldn't compile.
    for (Node* block : {static_cast<Node*>(menu_), head_.get(), wealth_.get(), return_.get(), chat_.get()}) {
        block->removeFromParent();
    }
    KovBaseScene::onExit();
}

void KovMainScene::showMainView() {
    KovPlatInterface& platform = *KovPlatInterface::sharedInstance();
    // Both the commander and the login data are used without a check, so the login must be
    // complete before this is called.
    platform.login(KovProtagonistManager::sharedInstance()->GetCommander()->getsInstanceID(),
                   KovLoginManager::sharedInstance()->getpLoginData()->getnServerID());
    scenes().pushView(KovMainView::create());
    notifications().post("MSG_SHOP_CheckTemporaryShop");
    if (scenes().getbIsAppstoreAudit()) platform.showAd();
}

void KovMainScene::willShow() {
    KovBaseScene::willShow();
    KovSoundManager::sharedInstance()->PlayBGMusic(kMusic);
}

void KovMainScene::willHide() {
    KovSoundManager::sharedInstance()->StopBGMusic();
    KovBaseScene::willHide();
}

void KovMainScene::setHeadVisible(bool visible) { show(head_, visible); }
void KovMainScene::setWealthVisible(bool visible) { show(wealth_, visible); }
void KovMainScene::setMenuVisible(bool visible) { show(menu_, visible); }
// Unlike the other blocks, the chat button isn't brought to the front when it is shown.
void KovMainScene::setChatVisible(bool visible) { chat_->setVisible(visible); }

void KovMainScene::setReturnVisible(bool visible) {
    show(return_, visible);
    // The guide id depends on the view that is current at this moment, so the call must come after
    // the change of view. On the soldier list it is 1340071; hiding the button sets 0.
    const auto guide = kReturnGuides.find(scenes().getCurrentViewIndex());
    if (!visible)
        returnButton_->SetMenuId(0);
    else if (guide != kReturnGuides.end())
        returnButton_->SetMenuId(guide->second, return_);
}

void KovMainScene::onCloseChatLayer(Object* panel) {
    // The message may carry something other than a popup, or null; then there is nothing to close,
    // but the button is still refreshed.
    if (auto* const popup = dynamic_cast<KovBasePopupLayer*>(panel)) popup->close();
    chatButton_->update();  // the whispers may have been read anywhere
    // The chat button comes back only in the city; over another view it stays as it was.
    if (scenes().getCurrentViewIndex() == KovLayerIndex::mainView) setChatVisible(true);
}
