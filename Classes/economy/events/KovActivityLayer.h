#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "Classes/economy/tasks/KovTask.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

class Grid;
class KeyboardLift;
class KovActivity;
class KovActivityDrawCard;
class KovRichLayer;

// The timed events: on the right their list, as it was when the screen opened; on the left the page of the chosen one,
// built from the server's markup and wired by the event's kind.
class KovActivityLayer : public KovBaseView {
public:
    // On the first event for null, and for one that isn't listed.
    static KovActivityLayer* create(const KovActivity* event);
    static KovActivityLayer* createForFirstRecharge();
    static void show(int eventId, std::optional<int> day);
    bool init(const KovActivity* event);

private:
    void buildList();
    void reloadData();
    void refillRows();
    void showDate();
    void onTaskUpdate();

    void onCellClick(int index);
    void switchToActivity(int index);
    void showPage();
    void wire(const char* button, std::function<void()> clicked);
    void wireWayOut(const char* button, std::function<void()> clicked);
    void wireButtons();
    void switchContinuousLogin(int day);  // from 0; nothing on another event's page

    void wireRedeem();

    HeldSheets sheets_{"Image/Activity/Activity.plist", "Image/Task/Task.plist", kTaskIcons};
    std::vector<const KovActivity*> events_;  // the manager's records stay where they are
    const KovActivity* selected_ = nullptr;
    bool showsPreview_ = false, showsEnd_ = false;

    Grid* table_ = nullptr;
    engine::Node* dateBar_ = nullptr;
    KeyboardLift* lift_ = nullptr;
    float highest_ = 0;  // design pixels that the keyboard lifts the panel by
    KovRichLayer* page_ = nullptr;
    KovActivityDrawCard* loginDays_ = nullptr;  // of that page
};
