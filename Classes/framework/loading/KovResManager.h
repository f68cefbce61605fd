#pragma once
#include <condition_variable>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/base/Object.h"

struct KovResItem;
struct KovResTask;

// How far a load has come with one more item.
struct KovResResult {
    int nTotal = 0, nLoaded = 0, nFailed = 0;
    std::string sMessage;  // of an item that failed
};

// Loads the resources of a screen without holding up a frame: a worker thread reads and decodes, and each frame takes
// over one finished item, or runs one step, in the order of the request.
class KovResManager : public engine::Object {
public:
    using Callback = std::function<void(const KovResResult&)>;

    static KovResManager* sharedInstance();

    // Calls back after each item while `target` lives; a load without items calls back once, with all counts 0.
    // Pictures, sheets, skeletons and JSON files are known by their endings, others are passed over.
    void loadMultiAsync(const std::vector<std::string>& files, const std::vector<std::function<void()>>& steps,
                        engine::Object* target, Callback callback);
    void loadAsync(const std::string& file, engine::Object* target, Callback callback);
    // No step and no callback of the target's loads runs any more.
    void cancel(engine::Object* target);

    // A file stays until it has been removed as often as it was loaded.
    void removeForFile(const std::string& file);
    void removeImageForTarget(engine::Object* target);
    void removeAll();  // ends the worker too, until the next load

protected:
    ~KovResManager() override;

private:
    struct Loaded {
        std::string sFileName;
        engine::Weak<engine::Object> pTarget;
        int times = 1;
    };

    void work();
    void deliver();
    void noteLoaded(const std::string& file);
    void removeForItem(const std::string& file, int times);
    void stopWorker();

    // In the order of the request. Only the main thread adds and removes; the worker fills in what it has read.
    std::list<KovResItem> vTaskList;
    std::unordered_map<std::string, int> mLoadedFiles;  // with the number of their users
    bool bStop = false;
    std::mutex taskMutex;  // for all above
    std::condition_variable wakeUp;
    std::thread pWorker;

    std::shared_ptr<KovResTask> current_;  // whose item this frame takes over
    std::vector<Loaded> vLoadedItems;
};
