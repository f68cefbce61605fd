#pragma once
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

// Names to observers. A post calls them at once, in the order in which they registered. During a post anybody
// may come, go or die: who was removed is not called any more, who was added is not called yet.
class Notifications {
public:
    using Handler = std::function<void(Object* object)>;

    // One registration an owner and name: observing again replaces the handler and keeps the place.
    void observe(Object* owner, const std::string& name, Handler handler);
    void remove(Object* owner, const std::string& name);
    void removeAll(Object* owner);
    void post(const std::string& name, Object* object = nullptr);

    size_t count();  // of all observers

    void clear() { std::exchange(observers_, {}); }

private:
    struct Observer {
        Weak<Object> owner;
        std::shared_ptr<Handler> handler;  // shared with a call that is under way
        bool removed = false;              // a post that is under way counts on its place
    };

    void tidy(std::vector<Observer>& list) const;

    std::unordered_map<std::string, std::vector<Observer>> observers_;
    int posting_ = 0;
};

Notifications& notifications();

}  // namespace engine
