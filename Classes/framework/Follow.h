#pragma once
#include <functional>
#include <initializer_list>
#include <utility>

#include "Classes/framework/screens/Screen.h"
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

// For what a player notices at once, such as a popup, a message or a sound: `handler` hears nothing while another
// screen covers this one. What is answered then was asked for there, maybe by a second screen of the same kind.
inline void observeWhileShown(Screen* screen, const char* news, engine::Notifications::Handler handler) {
    engine::notifications().observe(screen, news, [screen, handler = std::move(handler)](engine::Object* object) {
        if (screen->getpUILayer()->isShown()) handler(object);
    });
}
