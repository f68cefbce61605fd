#include "Classes/framework/data/DataManager.h"

#include <vector>

#include "Classes/Network/Request.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"

namespace {

struct Entry {
    engine::Ref<DataManager> manager;
    std::function<void()> forget;
};

std::vector<Entry>& vDataManagerList() {
    static std::vector<Entry> entries;
    return entries;
}

}  // namespace

void DataManager::addDataManager(engine::Ref<DataManager> manager, std::function<void()> forget) {
    vDataManagerList().push_back({std::move(manager), std::move(forget)});
}

void DataManager::shutDown() {
    stopListening(this);
    engine::notifications().removeAll(this);
    engine::scheduler().cancelAll(this);
}

void DataManager::endAll() {
    std::vector<Entry> ending;
    ending.swap(vDataManagerList());
    for (const Entry& entry : ending) {
        entry.forget();  // whoever asks from now on begins a new one
        entry.manager->shutDown();
        engine::keepForFrame(entry.manager.get());
    }
}
