#pragma once
#include <functional>
#include <initializer_list>

#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"

// How a screen stays up to date: calls `show` now, and after each of these notifications for as long as the owner
// lives.
inline void follow(engine::Object* owner, std::initializer_list<const char*> news, const std::function<void()>& show) {
    for (const char* name : news) engine::notifications().observe(owner, name, [show](engine::Object*) { show(); });
    show();
}

// The same for what time changes: now, and every second that the owner is on the stage.
inline void followClock(engine::Object* owner, const std::function<void()>& show) {
    engine::scheduler().every(owner, "clock", 1, [show](float) { show(); });
    show();
}
