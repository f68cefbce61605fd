/*
 * Keeps a list of observers for each name and calls them in order on a post. Removal only marks an
 * entry; tidy sweeps out marked and ownerless ones, but not while any post runs, since posts walk
 * their lists by index.
 */
#include "engine/base/Notifications.h"

#include "engine/base/Sweep.h"

namespace engine {

void Notifications::observe(Object* owner, const std::string& name, Handler handler) {
    auto shared = std::make_shared<Handler>(std::move(handler));
    auto& list = observers_[name];
    tidy(list);  // screens come and go, also under names that are seldom posted
    for (Observer& observer : list) {
        if (!observer.removed && observer.owner.get() == owner) {
            // Only the pointer changes, so a handler that replaces itself while running isn't
            // destroyed under its own call.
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
        if (observer.owner.get() == owner) observer.removed = true;
    }
    tidy(found->second);
}

void Notifications::removeAll(Object* owner) {
    std::vector<std::vector<Observer>*> changed;
    for (auto& [name, list] : observers_) {
        for (Observer& observer : list) {
            if (observer.owner.get() != owner) continue;
            observer.removed = true;
            changed.push_back(&list);
        }
    }
    for (auto* list : changed) tidy(*list);
}

void Notifications::post(const std::string& name, Object* object) {
    const auto found = observers_.find(name);
    if (found == observers_.end()) return;
    const Ref<Object> held(object);
    auto& list = found->second;

    ++posting_;
    // The count is taken beforehand, so observers added by a handler wait for the next post. The
    // index stays good when such an addition moves the list's storage.
    for (size_t i = 0, count = list.size(); i < count; ++i) {
        // Owner and handler are held for the call, which may drop the last other hold on either.
        const Ref<Object> owner(list[i].owner.get());
        const std::shared_ptr<Handler> handler = list[i].handler;
        if (owner && !list[i].removed) (*handler)(object);
    }
    --posting_;
    // In a nested post this does nothing yet; entries left in other lists go at their next tidy.
    tidy(list);
}

size_t Notifications::count() {
    size_t count = 0;
    for (auto& [name, list] : observers_) {
        tidy(list);
        count += list.size();
    }
    return count;
}

void Notifications::tidy(std::vector<Observer>& list) const {
    if (posting_ == 0) sweep(list, [](const Observer& observer) { return observer.removed || !observer.owner; });
}

Notifications& notifications() {
    static Notifications center;
    return center;
}

}  // namespace engine
