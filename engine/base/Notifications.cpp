#include "engine/base/Notifications.h"

#include <algorithm>

namespace engine {

void Notifications::observe(Object* owner, const std::string& name, Handler handler) {
    auto shared = std::make_shared<Handler>(std::move(handler));
    auto& list = observers_[name];
    for (Observer& observer : list) {
        if (observer.handler && observer.owner.get() == owner) {
            observer.handler = std::move(shared);
            return;
        }
    }
    list.push_back({owner, std::move(shared)});
}

void Notifications::remove(Object* owner, const std::string& name) {
    const auto found = observers_.find(name);
    if (found == observers_.end()) return;
    for (Observer& observer : found->second) {
        if (observer.owner.get() == owner) observer.handler = nullptr;
    }
}

void Notifications::removeAll(Object* owner) {
    for (auto& [name, list] : observers_) {
        for (Observer& observer : list) {
            if (observer.owner.get() == owner) observer.handler = nullptr;
        }
    }
}

void Notifications::post(const std::string& name, Object* object) {
    const auto found = observers_.find(name);
    if (found == observers_.end()) return;
    const Ref<Object> held(object);
    auto& list = found->second;

    ++posting_;
    for (size_t i = 0, count = list.size(); i < count && i < list.size(); ++i) {
        const Ref<Object> owner(list[i].owner.get());
        const std::shared_ptr<Handler> handler = list[i].handler;
        if (owner && handler) (*handler)(object);
    }
    if (--posting_ > 0) return;

    const auto gone = [](const Observer& observer) { return !observer.handler || !observer.owner; };
    list.erase(std::remove_if(list.begin(), list.end(), gone), list.end());
}

Notifications& notifications() {
    static Notifications center;
    return center;
}

}  // namespace engine
