/*
 * Lists an event's tasks in one column. Each change of tasks sorts them anew into tasks_ and
 * reloads the grid, whose callbacks read that list through `this`.
 */
#include "Classes/economy/events/panels/KovActivityRecharge.h"

#include "Classes/economy/events/KovActivity.h"
#include "Classes/economy/events/panels/KovActivityRechargeCell.h"
#include "Classes/framework/Follow.h"

using namespace engine;
using Cell = KovActivityRechargeCell;

constexpr Size kView{600, 320};

KovActivityRecharge* KovActivityRecharge::create(const KovActivity& event) { return make<KovActivityRecharge>(event); }

bool KovActivityRecharge::init(const KovActivity& event) {
    event_ = &event;
    table_ = Grid::create<Cell>(
        {kView, 1, Cell::kPitch},
        {[this] { return static_cast<int>(tasks_.size()); }, Cell::create,
         [this](Cell& cell, int index) { cell.setData(*event_, *tasks_[static_cast<size_t>(index)]); }});
    place(this, table_, {{0, 0}, {0, 0}});
    follow(this, {kTasksChanged}, [this] { onTaskUpdate(); });
    return true;
}

void KovActivityRecharge::onTaskUpdate() {
    // Among tasks of the same state the smaller target comes first, 100 before 500. The list has
    // to be in place before the reload, which draws from it.
    tasks_ = inListOrder(event_->getvTasks(), [](const KovTask& task) { return task.getnTarget(); });
    table_->reload();
}
