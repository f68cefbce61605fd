#pragma once
#include <vector>

#include "Classes/economy/tasks/KovTask.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/ui/boxes/FramedPopup.h"

class Grid;
class KovMovableSprite;
class KovTaskCell;

// The main or the daily tasks that wait for the player, the finished ones first. It stays open below the screens that
// its buttons lead to.
class KovTaskLayer : public FramedPopup {
public:
    static KovTaskLayer* create(KovTaskType list);  // main or daily
    bool init(KovTaskType list);

    void willShow() override;
    void shouldClose() override;

private:
    using FramedPopup::init;

    void onTaskUpdate();
    void resetData();
    const KovTask* rewardOnTheWayOut() const;
    void fill(KovTaskCell& cell, const KovTask& task);

    HeldSheets sheets_{"Image/Task/Task.plist", kTaskIcons, "i18n/Image/Task/Task.plist"};
    bool isMain_ = true, isStale_ = false;
    std::vector<const KovTask*> shown_;
    Grid* table_ = nullptr;
    KovMovableSprite* closeButton_ = nullptr;
    engine::Node* allDone_ = nullptr;
};
