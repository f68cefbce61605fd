#pragma once
#include <functional>

#include "engine/base/Object.h"

// Base of the managers that keep what one login brought. They begin at their first use and end together, in that order,
// when the game returns to the login screen.
class DataManager : public engine::Object {
public:
    // Takes the manager out of service: no message or timer reaches it any more, while a call of its own
    // that still runs ends safely. Overrides call the base.
    virtual void shutDown();

    static void endAll();

protected:
    // Right after the first use has made the manager, which its own code can then reach as usual.
    virtual void begin() {}

    static void addDataManager(engine::Ref<DataManager> manager, std::function<void()> forget);
};

template <class T>
class Singleton : public DataManager {
public:
    static T* sharedInstance() {
        if (!instance_) {
            instance_ = new T;
            addDataManager(instance_, [] { instance_ = nullptr; });
            static_cast<Singleton*>(instance_)->begin();
        }
        return instance_;
    }
    static bool exists() { return instance_ != nullptr; }

private:
    static inline T* instance_ = nullptr;
};
