#pragma once
#include <memory>
#include <string>

#include "Classes/battle/FormationStore.h"
#include "Classes/framework/FormationSetup.h"
#include "Classes/framework/screens/KovBasePopupLayer.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

// What the two pickers of a formation share: a list of all there is, below it a board that the chosen fly onto, and
// beside both the description of what was touched last. The choice lives only in the picker until it is confirmed.
class FormationPicker : public KovBasePopupLayer {
protected:
    using Handler = KovMovableSprite::Handler;
    struct Look {
        KovLayerIndex index;
        const char* title;  // a picture
        engine::Size board;
        int confirmGuide;
        const char* seenNews;  // posted once the player has seen what is new in the list
    };
    static constexpr int kChooseSound = 136200031, kRemoveSound = 136200032;
    static constexpr float kListWidth = 624;  // design pixels

    void initPicker(const Look& look, BattleType_Formation mode, std::shared_ptr<FormationStore> store);
    float listHeight() const;  // what the board leaves
    void addList(Grid* list);

    Handler unlessMoving(Handler handler);  // every tap goes through this
    void addMinusBadge(KovMovableSprite& icon, Handler clicked);
    static void showMinusBadge(KovMovableSprite& icon, bool isShown);
    // For each icon of the list that is filled: the tutorial's menu at its place, or 0. The latest is pointed at, once
    // the picker has slid in.
    void setGuideMenu(KovMovableSprite& icon, int menuId);

    // Icons of the board. A place is in design pixels.
    void startAt(engine::Node& icon, const engine::Node& listIcon) const;
    void glide(engine::Node& icon, engine::Point place);
    virtual void onIconMoveEnd() { bCanNotClick = false; }

    void showFight(int fight);
    void showDescription(engine::Node* panel);

    virtual std::string question() const = 0;  // before a board with room is saved; empty for none
    virtual void onContinueEmb() = 0;          // saves
    // Closes as the store wants it. `announces` tells the screens below of the new formation.
    FormationStore::Saved whenSaved(bool announces);

    BattleType_Formation nBattleType = BattleType_Formation::chapter;  // which only the tutorial asks
    std::shared_ptr<FormationStore> store_;
    engine::Node *pPanel = nullptr, *pBoard = nullptr;
    Grid* pTableView = nullptr;

private:
    void onActionEnd();
    void showGuideMenu();
    void onCloseClick();
    void onConfirmClick();
    void UpdateFromationResult(bool isAccepted, bool announces);

    Look look_{};
    engine::Node *pFightLabel = nullptr, *pDescLayer = nullptr;
    engine::Weak<KovMovableSprite> pGuideButton;
    int nGuideMenuId = 0;
    bool bCanNotClick = false, hasSlidIn_ = false;
};
