#include "Classes/framework/loading/KovResManager.h"

#include <algorithm>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/loading/KovSkeletonManager.h"
#include "engine/app/PendingWork.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"

using namespace engine;

namespace {

enum class Kind { picture, json, sheet, skeleton, other };

Kind kindOf(const std::string& file) {
    const auto has = [&](const char* ending) { return file.find(ending) != file.npos; };
    if (has(".png") || has(".jpg")) return Kind::picture;
    if (has(".json")) return Kind::json;
    if (has(".plist")) return Kind::sheet;
    return has(".atlas") ? Kind::skeleton : Kind::other;
}

std::string pictureBeside(const std::string& file) { return file.substr(0, file.rfind('.')) + ".png"; }

}  // namespace

// One call of loadMultiAsync. Main thread only.
struct KovResManager::Load {
    Weak<Object> target;
    Callback callback;
    KovResResult result;
    bool cancelled = false;
};

struct KovResManager::Item {
    std::shared_ptr<Load> load;
    std::function<void()> step{};  // in place of a file

    std::string file{};
    Kind kind = Kind::other;
    enum class State { waiting, working, ready } state = State::ready;
    std::unique_ptr<PendingWork> pending{};  // until it is ready

    // What the worker has read.
    bool failed = false;
    std::string text{}, picturePath{};
    Image picture{};

    void read();
    void handOver();
};

void KovResManager::Item::read() {
    if (kind == Kind::skeleton) {
        text = KovSkeletonManager::readFile(file);
    } else if (kind != Kind::picture) {
        text = files().read(file);
    }
    if (kind != Kind::json) {
        picturePath = files().fullPath(kind == Kind::picture ? file : pictureBeside(file));
        picture = decodeImage(files().read(picturePath));
    }
    const bool needsPicture = kind == Kind::picture || kind == Kind::sheet;
    const bool needsText = kind == Kind::json || kind == Kind::sheet;
    failed = (needsPicture && picture.empty()) || (needsText && text.empty()) || (picture.empty() && text.empty());
    if (failed) logWarning("ResManager: can't load %s", file.c_str());
}

void KovResManager::Item::handOver() {
    if (!picture.empty()) textures().add(picturePath, std::move(picture));
    if (text.empty()) return;  // also of a file that was here before
    if (kind == Kind::json) KovJsonManager::sharedInstance()->add(file, std::move(text));
    if (kind == Kind::sheet) frames().addSheet(file, text, textures().get(picturePath));
    if (kind == Kind::skeleton) KovSkeletonManager::sharedInstance()->add(file, std::move(text));
}

KovResManager* KovResManager::sharedInstance() {
    files();  // made first, so that it outlives the worker
    static const Ref<KovResManager> manager(new KovResManager);
    return manager;
}

KovResManager::~KovResManager() { stopWorker(); }

void KovResManager::loadMultiAsync(const std::vector<std::string>& names,
                                   const std::vector<std::function<void()>>& steps, Object* target, Callback callback) {
    const auto load = std::make_shared<Load>(Load{target, std::move(callback), {}});
    std::list<Item> items;
    for (const std::string& name : names) {
        const Kind kind = kindOf(name);
        if (kind == Kind::other) continue;
        items.push_back({load, {}, name, kind, Item::State::waiting, std::make_unique<PendingWork>()});
    }
    for (const auto& step : steps) {
        if (step) items.push_back({load, step});
    }
    load->result.nTotal = static_cast<int>(items.size());
    if (items.empty()) items.push_back({load});

    {
        std::lock_guard<std::mutex> lock(mutex_);
        items_.splice(items_.end(), items);
    }
    wakeUp_.notify_one();
    if (!worker_.joinable()) worker_ = std::thread([this] { work(); });
    scheduler().everyFrame(this, "deliver", [this](float) { deliver(); });
}

void KovResManager::loadAsync(const std::string& file, Object* target, Callback callback) {
    loadMultiAsync({file}, {}, target, std::move(callback));
}

void KovResManager::work() {
    std::unique_lock<std::mutex> lock(mutex_);
    while (!stopping_) {
        const auto next = std::find_if(items_.begin(), items_.end(),
                                       [](const Item& item) { return item.state == Item::State::waiting; });
        if (next == items_.end()) {
            wakeUp_.wait(lock);
            continue;
        }
        next->state = Item::State::working;
        if (!users_.count(next->file)) {
            lock.unlock();
            next->read();
            lock.lock();
        }
        if (!next->failed) ++users_[next->file];
        next->state = Item::State::ready;
        next->pending.reset();
    }
}

void KovResManager::deliver() {
    std::list<Item> taken;
    {
        std::lock_guard<std::mutex> lock(mutex_);
        if (items_.empty()) return scheduler().cancel(this, "deliver");
        if (items_.front().state != Item::State::ready) return;
        taken.splice(taken.end(), items_, items_.begin());
    }
    Item& item = taken.front();
    current_ = item.load;
    KovResResult& result = current_->result;
    result.sMessage.clear();
    if (item.failed) {
        ++result.nFailed;
        const std::string path = files().fullPath(item.file);
        result.sMessage = "Can't open " + (path.empty() ? item.file : path);
    } else if (item.step) {
        ++result.nLoaded;
        item.step();
    } else if (item.kind != Kind::other) {
        ++result.nLoaded;
        item.handOver();
        loaded_.push_back({item.file, current_->target});
    }
    const Ref<Object> target(current_->target.get());
    if (target && current_->callback && !current_->cancelled) current_->callback(result);
    current_ = nullptr;
}

void KovResManager::cancel(Object* target) {
    if (!target) return;
    std::list<Item> dropped;  // ends after the lock: who knows what their steps hold
    std::lock_guard<std::mutex> lock(mutex_);
    if (current_ && current_->target.get() == target) current_->cancelled = true;
    for (auto next = items_.begin(); next != items_.end();) {
        const auto item = next++;
        if (item->load->target.get() != target) continue;
        item->load->cancelled = true;
        // A file that the worker has begun is taken over all the same.
        if (item->kind == Kind::other || item->state == Item::State::waiting)
            dropped.splice(dropped.end(), items_, item);
    }
}

void KovResManager::removeForFile(const std::string& file) {
    const auto found =
        std::find_if(loaded_.begin(), loaded_.end(), [&](const Loaded& loaded) { return loaded.file == file; });
    if (found == loaded_.end()) return;
    release(*found);
    loaded_.erase(found);
}

void KovResManager::removeImageForTarget(Object* target) {
    if (!target) return;
    const auto kept = std::stable_partition(loaded_.begin(), loaded_.end(), [&](const Loaded& loaded) {
        return loaded.target.get() != target || kindOf(loaded.file) == Kind::json;
    });
    std::for_each(kept, loaded_.end(), [this](const Loaded& loaded) { release(loaded); });
    loaded_.erase(kept, loaded_.end());
}

void KovResManager::release(const Loaded& loaded) {
    const std::string& file = loaded.file;
    {
        std::lock_guard<std::mutex> lock(mutex_);
        if (--users_[file] > 0) return;
        users_.erase(file);
    }
    const Kind kind = kindOf(file);
    if (kind == Kind::picture) textures().remove(file);
    if (kind == Kind::json) KovJsonManager::sharedInstance()->removeForKey(file);
    if (kind == Kind::skeleton) KovSkeletonManager::sharedInstance()->removeForKey(file);
    if (kind == Kind::sheet) {
        frames().removeSheet(file);
        textures().remove(pictureBeside(file));
    }
}

void KovResManager::stopWorker() {
    {
        std::lock_guard<std::mutex> lock(mutex_);
        stopping_ = true;
    }
    wakeUp_.notify_one();
    if (worker_.joinable()) worker_.join();
    stopping_ = false;
}

void KovResManager::removeAll() {
    stopWorker();
    items_.clear();
    for (const Loaded& loaded : loaded_) release(loaded);
    loaded_.clear();
    users_.clear();
    KovSkeletonManager::sharedInstance()->removeAll();
}
