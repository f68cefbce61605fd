/*
 * Loads files and runs steps in the order they were asked for, without holding up the main thread
 * for the reading. loadMultiAsync appends items to one list; a worker thread reads the waiting
 * files, and deliver, called each frame, takes one ready item from the front, hands its data to
 * the caches and reports to the target. taskMutex guards the list, the items' states and the use
 * counts in mLoadedFiles. vLoadedItems notes which target loaded what, so that the remove methods
 * can give those uses back, and a file is unloaded when its count reaches zero.
 */
#include "Classes/framework/loading/KovResManager.h"

#include <algorithm>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/loading/KovSkeletonManager.h"
#include "engine/app/Director.h"
#include "engine/app/MainThread.h"
#include "engine/app/PendingWork.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"

using namespace engine;

enum class ResKind { picture, json, sheet, skeleton, other };

// The ending may stand anywhere in the name and the first match wins, so "a.png.json" is a
// picture.
static ResKind kindOf(const std::string& file) {
    const auto has = [&](const char* ending) { return file.find(ending) != file.npos; };
    if (has(".png") || has(".jpg")) return ResKind::picture;
    if (has(".json")) return ResKind::json;
    if (has(".plist")) return ResKind::sheet;
    return has(".atlas") ? ResKind::skeleton : ResKind::other;
}

// "Image/a.plist" becomes "Image/a.png".
static std::string pictureBeside(const std::string& file) { return file.substr(0, file.rfind('.')) + ".png"; }

// One call of loadMultiAsync. Main thread only.
struct KovResTask {
    Weak<Object> pTarget;
    KovResManager::Callback callback;
    KovResResult result;
    // Silences the items that cancel can't take off the list any more.
    bool cancelled = false;
};

// A file or a step of a task.
struct KovResItem {
    // Shared by all items of one call, so their counts add up in one result.
    std::shared_ptr<KovResTask> task;
    std::function<void()> step{};  // in place of a file

    std::string sFileName{};
    ResKind nType = ResKind::other;
    // Steps stay ready from the start, since the worker has nothing to do for them; only files
    // begin as waiting.
    enum class State { waiting, working, ready } state = State::ready;
    std::unique_ptr<PendingWork> pending{};         // until it is ready
    const bool isDrawing = director().isDrawing();  // else a picture is decoded once somebody wants to see it

    // What the worker has read.
    bool bFailed = false;
    std::string sText{};
    std::string sImagePath{};  // empty without a sound picture
    Image pImage{};

    void read();
    void handOver();
};

// Runs on the worker without the lock, so it writes to this item alone. The caches are left to
// handOver, on the main thread.
void KovResItem::read() {
    if (nType == ResKind::skeleton) {
        sText = KovSkeletonManager::readFile(sFileName);
    } else if (nType != ResKind::picture) {
        sText = files().read(sFileName);
    }
    if (nType != ResKind::json) {
        sImagePath = files().fullPath(nType == ResKind::picture ? sFileName : pictureBeside(sFileName));
        const std::string picture = files().read(sImagePath);
        if (isDrawing) pImage = decodeImage(picture);
        // When nothing is drawn the bytes are only checked for being whole, and pImage stays
        // empty.
        if (isDrawing ? pImage.empty() : !isWholeImage(picture)) sImagePath.clear();
    }
    const bool hasPicture = !sImagePath.empty();
    const bool needsPicture = nType == ResKind::picture || nType == ResKind::sheet;
    const bool needsText = nType == ResKind::json || nType == ResKind::sheet;
    // A sheet needs both its text and its picture. A skeleton fails only when it has neither, and
    // JSON needs just its text.
    bFailed = (needsPicture && !hasPicture) || (needsText && sText.empty()) || (!hasPicture && sText.empty());
    if (bFailed) logWarning("ResManager: can't load %s", sFileName.c_str());
}

void KovResItem::handOver() {
    const bool hasPicture = !sImagePath.empty();
    // The picture goes first, because the sheet below looks it up by the same path.
    if (hasPicture) textures().add(sImagePath, std::move(pImage));
    if (sText.empty()) return;  // also of a file that was here before
    if (nType == ResKind::json) KovJsonManager::sharedInstance()->add(sFileName, std::move(sText));
    if (nType == ResKind::sheet) frames().addSheet(sFileName, sText, textures().get(sImagePath));
    if (nType == ResKind::skeleton) KovSkeletonManager::sharedInstance()->add(sFileName, std::move(sText));
    if (nType == ResKind::skeleton && hasPicture) KovSkeletonManager::prepare(sFileName);
}

KovResManager* KovResManager::sharedInstance() {
    files();  // made first, so that it outlives the worker
    static const Ref<KovResManager> manager(new KovResManager);
    return manager;
}

// A thread that is still joinable when it is destroyed ends the program, so it is joined here.
KovResManager::~KovResManager() { stopWorker(); }

void KovResManager::loadMultiAsync(const std::vector<std::string>& names,
                                   const std::vector<std::function<void()>>& steps, Object* target, Callback callback) {
    const auto task = std::make_shared<KovResTask>(KovResTask{target, std::move(callback), {}});
    std::list<KovResItem> items;
    for (const std::string& name : names) {
        const ResKind kind = kindOf(name);
        // Such a file isn't counted: two pictures, one unknown name and one step make a total of
        // 3.
        if (kind == ResKind::other) continue;
        items.push_back({task, {}, name, kind, KovResItem::State::waiting, std::make_unique<PendingWork>()});
    }
    for (const auto& step : steps) {
        if (step) items.push_back({task, step});
    }
    task->result.nTotal = static_cast<int>(items.size());
    // An item with neither file nor step lets an empty request report once, with a total of 0.
    if (items.empty()) items.push_back({task});

    {
        std::lock_guard<std::mutex> lock(taskMutex);
        // Splicing moves the list's nodes without copying, so the worker's iterator to another
        // item stays valid.
        vTaskList.splice(vTaskList.end(), items);
    }
    wakeUp.notify_one();
    callForFrame();  // for a first step, which no worker readies
    // Starts the worker at the first request, and again after removeAll has ended it.
    if (!pWorker.joinable()) pWorker = std::thread([this] { work(); });
    scheduler().everyFrame(this, "deliver", [this](float) { deliver(); });
}

void KovResManager::loadAsync(const std::string& file, Object* target, Callback callback) {
    loadMultiAsync({file}, {}, target, std::move(callback));
}

void KovResManager::work() {
    std::unique_lock<std::mutex> lock(taskMutex);
    while (!bStop) {
        const auto next = std::find_if(vTaskList.begin(), vTaskList.end(),
                                       [](const KovResItem& item) { return item.state == KovResItem::State::waiting; });
        if (next == vTaskList.end()) {
            // Waiting releases the lock. The loop then searches anew, so waking up without cause
            // does no harm.
            wakeUp.wait(lock);
            continue;
        }
        // This mark keeps cancel from dropping the item while it is read without the lock.
        next->state = KovResItem::State::working;
        // A file that is in use already isn't read again; its item stays empty and only adds to
        // the count.
        if (!mLoadedFiles.count(next->sFileName)) {
            lock.unlock();
            next->read();
            lock.lock();
        }
        // A failed file gets no count, so the next request tries it again.
        if (!next->bFailed) ++mLoadedFiles[next->sFileName];
        next->state = KovResItem::State::ready;
        next->pending.reset();
        if (next == vTaskList.begin()) callForFrame();
    }
}

void KovResManager::deliver() {
    // The item leaves the list under the lock and is worked on without it. Its step or callback
    // may call loadMultiAsync or cancel, which would otherwise wait for the same mutex for good.
    std::list<KovResItem> taken;
    {
        std::lock_guard<std::mutex> lock(taskMutex);
        if (vTaskList.empty()) return scheduler().cancel(this, "deliver");
        // Later items wait behind the first even when they are ready, so a step runs after the
        // files listed before it.
        if (vTaskList.front().state != KovResItem::State::ready) return;
        taken.splice(taken.end(), vTaskList, vTaskList.begin());
        if (!vTaskList.empty() && vTaskList.front().state == KovResItem::State::ready) callForFrame();
    }
    KovResItem& item = taken.front();
    // Lets cancel reach this item, which is no longer on the list.
    current_ = item.task;
    KovResResult& result = current_->result;
    result.sMessage.clear();
    if (item.bFailed) {
        ++result.nFailed;
        const std::string path = files().fullPath(item.sFileName);
        result.sMessage = "Can't open " + (path.empty() ? item.sFileName : path);
    } else if (item.step) {
        ++result.nLoaded;
        item.step();
    } else if (item.nType != ResKind::other) {
        ++result.nLoaded;
        item.handOver();
        noteLoaded(item.sFileName);
    }
    // Held through the callback, which may let go of the target. Without a target nobody is
    // called.
    const Ref<Object> target(current_->pTarget.get());
    if (target && current_->callback && !current_->cancelled) current_->callback(result);
    current_ = nullptr;
}

// Most files are loaded anew with each login or battle, so one entry counts for all of a target's loads.
void KovResManager::noteLoaded(const std::string& file) {
    const Weak<Object>& target = current_->pTarget;
    for (Loaded& loaded : vLoadedItems) {
        // Targets that are gone all compare as null, so their loads of one file share an entry.
        if (loaded.sFileName != file || loaded.pTarget.get() != target.get()) continue;
        ++loaded.times;
        return;
    }
    vLoadedItems.push_back({file, target});
}

void KovResManager::cancel(Object* target) {
    // Null would match every task whose target is gone.
    if (!target) return;
    std::list<KovResItem> dropped;  // ends after the lock: who knows what their steps hold
    std::lock_guard<std::mutex> lock(taskMutex);
    if (current_ && current_->pTarget.get() == target) current_->cancelled = true;
    for (auto next = vTaskList.begin(); next != vTaskList.end();) {
        // The loop moves on first, because splicing takes the item into the other list.
        const auto item = next++;
        if (item->task->pTarget.get() != target) continue;
        // A file that is being read or is ready stays on the list, as its use is counted there and
        // must reach vLoadedItems to be given back. Only its callback is withheld.
        item->task->cancelled = true;
        // A file that the worker has begun is taken over all the same.
        if (item->nType == ResKind::other || item->state == KovResItem::State::waiting)
            dropped.splice(dropped.end(), vTaskList, item);
    }
}

void KovResManager::removeForFile(const std::string& file) {
    const auto found = std::find_if(vLoadedItems.begin(), vLoadedItems.end(),
                                    [&](const Loaded& loaded) { return loaded.sFileName == file; });
    if (found == vLoadedItems.end()) return;
    // Gives back one use, from the first entry of that name, whichever target it belongs to.
    removeForItem(file, 1);
    if (--found->times == 0) vLoadedItems.erase(found);
}

void KovResManager::removeImageForTarget(Object* target) {
    if (!target) return;
    // Moves what is to go behind what stays. JSON stays even when its target goes, until
    // removeForFile or removeAll.
    const auto kept = std::stable_partition(vLoadedItems.begin(), vLoadedItems.end(), [&](const Loaded& loaded) {
        return loaded.pTarget.get() != target || kindOf(loaded.sFileName) == ResKind::json;
    });
    std::for_each(kept, vLoadedItems.end(),
                  [this](const Loaded& loaded) { removeForItem(loaded.sFileName, loaded.times); });
    vLoadedItems.erase(kept, vLoadedItems.end());
}

void KovResManager::removeForItem(const std::string& file, int times) {
    {
        std::lock_guard<std::mutex> lock(taskMutex);
        // If one target loaded a file twice and another once, the count is 3; giving back 2 leaves
        // 1, and the file stays.
        if ((mLoadedFiles[file] -= times) > 0) return;
        mLoadedFiles.erase(file);
    }
    const ResKind kind = kindOf(file);
    if (kind == ResKind::picture) textures().remove(file);
    if (kind == ResKind::json) KovJsonManager::sharedInstance()->removeForKey(file);
    if (kind == ResKind::skeleton) KovSkeletonManager::sharedInstance()->removeForKey(file);
    if (kind == ResKind::sheet) {
        frames().removeSheet(file);
        // handOver added this picture along with the sheet.
        textures().remove(pictureBeside(file));
    }
}

void KovResManager::stopWorker() {
    {
        std::lock_guard<std::mutex> lock(taskMutex);
        // Set under the lock, so the worker can't miss it between its test and its wait.
        bStop = true;
    }
    wakeUp.notify_one();
    if (pWorker.joinable()) pWorker.join();
    // Else the next worker would end at once.
    bStop = false;
}

void KovResManager::removeAll() {
    stopWorker();
    // Needs no lock, since the worker has ended. The dropped requests get no callback.
    vTaskList.clear();
    for (const Loaded& loaded : vLoadedItems) removeForItem(loaded.sFileName, loaded.times);
    vLoadedItems.clear();
    // Files that were read but not yet delivered have a count without an entry, which the loop
    // above doesn't reach.
    mLoadedFiles.clear();
    KovSkeletonManager::sharedInstance()->removeAll();
}
