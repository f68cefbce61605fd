#pragma once
#include "Classes/economy/events/panels/TaskParts.h"

// A row of an event's list of tasks: what to do, what it gives, and how it stands.
class KovActivityRechargeCell : public engine::Node {
public:
    static constexpr engine::Size kPitch{600, 136};  // design pixels

    static KovActivityRechargeCell* create();
    bool init();

    void setData(const KovActivity& event, const KovTask& task);

protected:
    static constexpr TaskCorner kCorner{{510, 52}, "%d/%d", 24, "Public_V2_Btn_Lan_N.png", "Activity_Format_17"};

    virtual void showCorner(const KovActivity& event, const KovTask& task);

    engine::Label* description_ = nullptr;
    engine::Node* content_ = nullptr;  // emptied for each task
};
