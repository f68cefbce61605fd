#pragma once
#include <map>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/player/units/KovUnitData.h"
#include "Classes/ui/guide/KovGuideStepData.h"

namespace RuvEntity {
class CMD_CRT_STC_CURRENTGUIDES;
class CMD_CRT_STC_FINISHEDGUIDE;
class CMD_CRT_STC_SPECIALSOLDIER;
}  // namespace RuvEntity

// How far the player is in the tutorial. The server opens and closes its steps; here stands which are open, which wait
// for the main view, and which button shows which. Buttons hear of changes with "MSG_NewerGuide_UpdateMenuSt" and
// "MSG_NewerGuide_RemoveStep", which carry the step's id.
class KovGuideManager : public Singleton<KovGuideManager> {
public:
    void init();  // a step of loading

    const KovGuideStepData* GetStepDataFromId(int id) const;  // null when the table lacks it
    std::vector<int> GetMenuStepsFromId(int menuId) const;
    bool CheckStepIdActive(int id) const;
    bool CheckMenuCanActive(int menuId) const;  // whether a step of this menu is open
    // Whether this menu's button can't be reached before the main scene's menu folds out, or in again.
    static bool isFoldedAway(int menuId);

    void AddActiveStepId(int id);
    void RemoveProcessedStepId(int id);  // the player has done it: tells the server, and opens the next
    void RemoveGuideStep(int id);        // the server closes it, and as a rule its whole group
    void giveUp(int id);                 // no way leads on from this step: the rest of its group counts as done
    void RealActiveDelayStep();          // the main view is back

    static constexpr float kLongestWait = 10;  // seconds for the button of a forced step, before that is given up

    // The units of the battle that the game begins with.
    struct Units {
        std::vector<engine::Ref<KovUnitData>> selfLand, selfSky, rivals;
    };
    static Units initGuideBattleData();
    void reportFirstBattle();  // and waits, also over a reconnect, for the soldiers that it brings

    KOV_READONLY(bool, bGuideSpecialBattle)  // that battle is still to be fought

private:
    void RecvGuideStep(const RuvEntity::CMD_CRT_STC_CURRENTGUIDES& message);
    void RecvRemoveGuideStep(const RuvEntity::CMD_CRT_STC_FINISHEDGUIDE& message);
    void RecvGuideSoldier(const RuvEntity::CMD_CRT_STC_SPECIALSOLDIER& message);
    void ShowSoldier();
    void open(int id, bool isInMainView);
    void compare(const RuvEntity::CMD_CRT_STC_CURRENTGUIDES& message, bool isInMainView);  // with what is open here
    void awaitFirstBattle();
    void report(int id);
    int forcedStepWithoutButton() const;
    void watchForcedSteps(float seconds);

    std::map<int, KovGuideStepData> steps_;
    std::map<int, std::vector<int>> menus_;
    std::vector<int> active_, delayed_;
    std::map<int, int> reported_;  // the last step of each group that the player has done since the login
    bool isLoggedIn_ = false;
    int lostStep_ = 0;  // a forced one without a button
    float lostFor_ = 0;
    std::vector<int> soldiers_;  // whose cards are shown one after the other
    size_t soldier_ = 0;
    bool awaitsCards_ = false;
};
