#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "Classes/framework/screens/KovBaseModalLayer.h"
#include "Classes/framework/screens/KovBaseScene.h"
#include "Classes/framework/screens/KovDeviceLayer.h"
#include "Classes/framework/screens/Transition.h"

class KovLoadingLayer;

// The game's one navigator: a stack of scenes, on each of them a stack of views, on each view (or on a scene without
// one) a stack of popups, and above all the modal layers. It also owns what covers the whole screen: the spinner, the
// block layer and the loading screen, and with them the way into a login and back.
class KovSceneManager : public engine::Object {
public:
    static KovSceneManager* sharedSceneManager();
    static void destroy();  // with the layers that everything stands on

    KOV_PROPERTY(engine::Ref<engine::Node>, pRootLayer)
    KOV_PROPERTY(engine::Ref<KovDeviceLayer>, pDeviceLayer)

    // --- what is open; null or none where there is nothing ---
    KovBaseScene* getCurrentScene() const;
    KovLayerIndex getCurrentSceneIndex() const;
    KovBaseView* getCurrentView() const;
    KovLayerIndex getCurrentViewIndex() const;
    KovBaseView* getPrevView(const KovBaseView* view) const;
    KovBaseView* getViewById(KovLayerIndex index) const;
    KovBasePopupLayer* getCurrentPopupLayer() const;
    KovLayerIndex getCurrentPopupLayerIndex() const;
    bool isLayerExist(KovLayerIndex index) const;  // in the current scene

    // --- scenes ---
    void pushScene(KovBaseScene* scene);
    void popScene();
    void switchScene(KovBaseScene* scene);

    // --- views of the current scene ---
    void pushView(KovBaseView* view, bool animated = false);
    void popView(bool animated = false);
    void switchView(KovBaseView* view);
    void popToView(KovLayerIndex index);
    void popToRootView();  // closes the popups of the current view

    // --- popups and modal layers ---
    // "MSG_Panel_PopupLayerActionEnd" tells when an animated view or popup has arrived.
    void pushPopupLayer(KovBasePopupLayer* popup, KovAnimationType animation = KovAnimationType::none);
    // The top one; a popup's own `close` is safer.
    void popPopupLayer(KovAnimationType animation = KovAnimationType::none);
    void closePopup(KovBasePopupLayer* popup, KovAnimationType animation);
    void pushModalLayer(KovBaseModalLayer* layer);
    void popModalLayer();
    void removeModalLayer(KovLayerIndex index);       // the lowest with this index
    void removeModalLayer(KovBaseModalLayer* layer);  // nothing when it has gone already

    // Brings what still moves to its end. Every step above begins with it.
    void finishTransition();

    // --- over the whole screen ---
    void SetWaitNetLayer(bool show);  // the spinner of a request
    bool isWaitingForAnswer() const;  // it shows
    void ShowBlockLayer(bool show);   // takes all touches while something moves
    bool IsBlockState() const;        // also for as long as the loading screen shows
    void ShowAutoUpdateLayer(bool show);

    // The main scene's bar; other scenes have none.
    void setPlayerVisible(bool visible);
    void setResourceVisible(bool visible);
    void setMenuVisible(bool visible);
    void setReturnVisible(bool visible);
    void setChatMenuVisible(bool visible);

    // --- loading ---
    using Steps = std::vector<std::function<void()>>;

    // Shuts the doors, loads, and calls back while `target` lives. Unless it finishes by itself the doors stay shut,
    // also for another load, until EndLoading.
    void StartLoading(engine::Object* target, std::function<void()> callback, std::vector<std::string> files,
                      bool finishWhenDone, bool showProgress);
    void StartLoadingEx(engine::Object* target, std::function<void()> callback, Steps steps, bool finishWhenDone,
                        bool showProgress);
    void EndLoading();

    // What the features have to load after a login, except what this login has loaded before.
    Steps initPublicRes();

    // --- the way back ---
    void openLoginScene();    // from where nobody is logged in
    void backToLoginScene();  // ends all that the login brought first
    // Takes away whatever could hide a box that must be answered: spinner, running load, modal layers.
    void uncover();
    // A message after which only the login screen is left, whoever closes it.
    void endWithMessage(const std::string& words);

    KOV_PROPERTY(bool, bIsReConnecting)
    KOV_PROPERTY(bool, bSpecialSwitchAccaut)             // the player changed accounts in the channel's own screens
    KOV_PROPERTY(bool, bIsAppstoreAudit)                 // the version that the store's reviewers see
    KOV_PROPERTY(std::vector<std::string>, vNewResList)  // the files of the current scene

private:
    KovSceneManager();
    ~KovSceneManager() override;

    PopupHost* currentPlace() const;  // where popups open: the current view, or the scene without one
    PopupHost* placeOf(const KovBasePopupLayer* popup) const;
    Screen* topScreen() const;
    static void tellNext(Screen& from, Screen& next);
    static void tellPrevious(Screen& from, Screen& previous);

    void addScene(KovBaseScene* scene);
    void removeScene();
    void addView(KovBaseView* view);
    void removeView(KovBaseView* view);
    void reveal(KovBaseView& view);
    void slideViews(KovBaseView& leaving, KovBaseView& arriving, engine::Point by, Transition::Done done);
    static void showMasks(const PopupHost& place, bool visible);
    static void removePopups(PopupHost& place);
    static void removeAllPopups(KovBaseScene& scene);

    KovLoadingLayer& loadingLayer();
    static void onNetworkError();  // the box that ended the session has left
    void onNetworkDisconnected();
    void reconnect();
    void stopReconnecting();

    std::vector<engine::Ref<KovBaseScene>> vSceneList;
    std::vector<engine::Ref<KovBaseModalLayer>> vModalLayerList;
    engine::Ref<Transition> transition_;
    engine::Ref<engine::Node> pWaitNetLayer, pBlockLayer;
    engine::Ref<KovLoadingLayer> pLoadingLayer;
    std::set<std::string> stepsDone_;  // of loading, since the login
    int reconnects_ = 0;               // since the line last held
};

inline KovSceneManager& scenes() { return *KovSceneManager::sharedSceneManager(); }
