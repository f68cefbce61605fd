#pragma once
#include <functional>
#include <type_traits>

#include "engine/base/Object.h"

// What a box calls once it is answered. A lambda that captures something names its owner, and nothing is called when he
// has gone by then; a plain function needs none.
//
//     KovSelectBox::create(text("Tower_Desc10"), {this, [this] { onDownHardLv(); }});
class GuardedCall {
public:
    GuardedCall() = default;
    GuardedCall(engine::Object* owner, std::function<void()> function)
        : call_([owner = engine::Weak<engine::Object>(owner), function = std::move(function)] {
              if (const engine::Ref<engine::Object> held = owner.get()) function();
          }) {}
    template <class Plain, class = std::enable_if_t<std::is_convertible_v<Plain, void (*)()>>>
    GuardedCall(Plain function) : call_(static_cast<void (*)()>(function)) {}

    void operator()() const {
        if (call_) call_();
    }

private:
    std::function<void()> call_;
};
