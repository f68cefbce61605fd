#include "Classes/economy/tasks/GoTo.h"

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/KovMainButton.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"

using Where = KovTaskPlayType;

static bool demandLevel(int level) {
    const bool isReached = KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >= level;
    if (!isReached) KovWarningBox::show(text("MainScene_LevelLimit", level));
    return isReached;
}

static void enter(KovMainButtonId entrance, const char* levelSetting = nullptr) {
    if (!levelSetting || demandLevel(KovJsonManager::getGlobalConfig(levelSetting).i())) openHubFeature(entrance);
}

static void openMap(const KovChapter* chapter, const KovBattleField* field, const KovTask* task) {
    if (chapter && !demandLevel(chapter->getnRequiredLevel())) return;
    if (!chapter || !chapter->isOpen()) return KovWarningBox::show(text("Task_Format_1"));
    MapTarget target{chapter->getnId(), field ? field->getnId() : 0};
    if (task) {
        target.task = [task] {
            return MapTarget::TaskState{task->getsDesc(), task->getnProgress(), task->getnTarget()};
        };
    }
    features().battleFieldMap(target);
}

void goTo(Where where, const KovTask* task) {
    switch (where) {
        case Where::draw:
            return enter(KovMainButtonId::takeCard, "LotteryOpenLevel");
        case Where::dollarFactory:
            return features().dollarFactory();
        case Where::arena:
            return enter(KovMainButtonId::arena, "ArenaOpenLevel");
        case Where::trainingDungeon:
            return enter(KovMainButtonId::trainingDungeon, "DuplicateOpenLevel");
        case Where::supplyDungeon:
            return enter(KovMainButtonId::supplyDungeon, "ResourceOpenLevel");
        case Where::normalChapter:
            return openMap(campaign().getLatestChapter(KovChapterType::normal), nullptr, task);
        case Where::eliteChapter: {
            const KovChapter* const latest = campaign().getLatestChapter(KovChapterType::elite);
            return latest ? openMap(latest, nullptr, task) : KovWarningBox::show(text("Activity_Format_30"));
        }
        case Where::normalField:
        case Where::eliteField: {
            const KovBattleField* const field = task ? task->getpBF() : nullptr;
            if (!field || !field->getpChapter())
                return KovWarningBox::show(text(where == Where::eliteField ? "Activity_Format_30" : "Task_Format_1"));
            return openMap(field->getpChapter(), field, task);
        }
        case Where::tower:
            return enter(KovMainButtonId::pvpTower, "TowerOpenLevel");
        case Where::scienceSkills:
            return enter(KovMainButtonId::scienceSkills);
        case Where::equipment:
        case Where::commander:
            return enter(KovMainButtonId::commander);
        default:
            return;
    }
}
