#include "server/player/Guides.h"

#include <algorithm>
#include <utility>

#include "Classes/ui/guide/GuideSteps.h"
#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Lessons.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

constexpr int kFirstCards[] = {113004, 113005};  // medic and gunner, who have fought in it

// --- steps ---

static TableRow stepOf(int id) { return table("Guide_StepConfig").find("ID", id); }
static int lessonOf(int step) { return step / 1000 % 1000; }
static int firstStepOf(int lesson) { return (133000 + lesson) * 1000 + 1; }
static bool isForced(int step) { return stepOf(step).b("IsForce"); }

static int lastForcedStepOf(int lesson) {
    int last = 0;
    for (int step = firstStepOf(lesson); stepOf(step); ++step) {
        if (isForced(step)) last = step;
    }
    return last;
}

// What is left of it are hints, which nobody has to follow. The first battle has to be won.
static bool isLearned(int step) {
    const int last = lastForcedStepOf(lessonOf(step));
    return last != 0 && step > last && lessonOf(step) != kFirstBattle;
}

// Whether a hint of the other lesson would stand on a button that this one forces.
static bool isInTheWay(int other, int lesson) {
    for (const TableRow& menu : table("Guide_MenuConfig")) {
        const std::vector<int> steps = menu.numbers("GuideIdList");
        const auto isOfOther = [other](int step) { return lessonOf(step) == other; };
        const auto isWanted = [lesson](int step) { return lessonOf(step) == lesson && isForced(step); };
        if (std::any_of(steps.begin(), steps.end(), isOfOther) && std::any_of(steps.begin(), steps.end(), isWanted))
            return true;
    }
    return false;
}

// --- lessons ---

// 0 when it isn't open.
static int openStepOf(const Player& player, int lesson) {
    const auto found = std::find_if(player.guides.begin(), player.guides.end(),
                                    [lesson](int step) { return lessonOf(step) == lesson; });
    return found == player.guides.end() ? 0 : *found;
}

bool isFollowing(const Player& player, int lesson) {
    const int step = openStepOf(player, lesson);
    return step > firstStepOf(lesson) && !isLearned(step);
}

static bool isOver(const Player& player, int lesson) { return player.lessons.count(lesson) > 0; }
static bool isDone(Player& player, const Lesson& lesson) { return lesson.isDone && lesson.isDone(player); }

void skipTutorial(Player& player) {
    player.wonFirstBattle = true;
    for (const Lesson& lesson : lessons()) player.lessons.insert(lesson.id);
}

void beginGuides(Player& player) {
    if (!player.wonFirstBattle) player.guides.insert(GuideStep::firstBattle);
}

static bool isForcedNow(const Player& player) {
    return std::any_of(player.guides.begin(), player.guides.end(), isForced);
}

static void close(Session& session, Player& player, int step) {
    player.guides.erase(step);
    CMD_CRT_STC_FINISHEDGUIDE news;
    news.set_guidedid(step);
    session.push(news);
}

static void open(Session& session, Player& player, int lesson) {
    const std::set<int> before = player.guides;
    for (const int step : before) {
        if (!isInTheWay(lessonOf(step), lesson)) continue;
        if (isLearned(step)) player.lessons.insert(lessonOf(step));
        close(session, player, step);
    }
    player.guides.insert(firstStepOf(lesson));
    CMD_CRT_STC_CURRENTGUIDES news;
    news.set_isupdate(true);
    news.add_guideids(firstStepOf(lesson));
    session.push(news);
}

void openLesson(Session& session, Player& player, int lesson) {
    if (!isOver(player, lesson) && openStepOf(player, lesson) == 0) open(session, player, lesson);
}

// A lesson that nobody has begun ends when its deed is done, and goes for another time when the player has lost the
// means to follow it. A forced one that has begun is played to its end, though its deed comes before that.
static void closeOutdated(Session& session, Player& player) {
    for (const Lesson& lesson : lessons()) {
        const int step = openStepOf(player, lesson.id);
        const bool isNew = step == firstStepOf(lesson.id), forcesNothing = lastForcedStepOf(lesson.id) == 0;
        if (step == 0 || !(isNew || forcesNothing)) continue;
        if (isDone(player, lesson))
            player.lessons.insert(lesson.id);
        else if (!isNew || !lesson.opens || lesson.opens(player))
            continue;
        close(session, player, step);
    }
}

void updateGuides(Session& session, Player& player) {
    if (!isOver(player, kFirstBattle)) return;
    closeOutdated(session, player);
    for (const Lesson& lesson : lessons()) {
        if (isOver(player, lesson.id) || openStepOf(player, lesson.id) != 0) continue;
        const bool isReached = lesson.opens && player.level >= lesson.level;
        if (isDone(player, lesson))
            player.lessons.insert(lesson.id);
        else if (isReached && !isForcedNow(player) && lesson.opens(player))
            open(session, player, lesson.id);
    }
}

// --- after an interruption ---

// A player from before the lessons has found his way to all that he could reach.
static void skipThePast(Player& player) {
    if (!player.wonFirstBattle || isOver(player, kFirstBattle)) return;
    for (const Lesson& lesson : lessons()) {
        if (lesson.level <= player.level) player.lessons.insert(lesson.id);
    }
}

void resumeGuides(Player& player) {
    skipThePast(player);
    const std::vector<Lesson> all = lessons();
    for (int step : std::exchange(player.guides, {})) {
        const int id = lessonOf(step);
        const auto lesson = std::find_if(all.begin(), all.end(), [id](const Lesson& l) { return l.id == id; });
        if (lesson == all.end()) continue;
        if (isLearned(step) || isDone(player, *lesson)) {
            player.lessons.insert(id);
            continue;
        }
        while (!stepOf(step).b("IsKeyPoint") && stepOf(step - 1)) --step;
        if (!lesson->opens || lesson->opens(player)) player.guides.insert(step);
    }
}

// --- what the game reports ---

// The cards go out each time, since the game waits for them; the soldiers come once. The last of them stays in reserve,
// until a lesson shows how to call him up.
static void endFirstBattle(Session& session, Player& player) {
    for (int step = GuideStep::firstBattle; step <= GuideStep::firstBattleWon; ++step) player.guides.erase(step);
    player.lessons.insert(kFirstBattle);
    const bool isRepeat = std::exchange(player.wonFirstBattle, true);

    CMD_CRT_STC_SPECIALSOLDIER cards;
    std::vector<Soldier> recruits;
    for (const int card : kFirstCards) {
        cards.add_soldiers(card);
        const int id = table("Prop_ItemPrototype").find("Id", card).i("ActionId");
        if (isRepeat || ownsKind(player, id)) continue;
        recruits.push_back(recruit(id, session.server.players.newGuid()));
        player.soldiers.push_back(recruits.back());
        if (card == kFirstCards[0]) player.formation.soldiers.push_back(recruits.back().guid);
    }
    if (!recruits.empty()) {
        sendSoldiers(session, recruits, SoldierUpdate::added);
        session.push(formation(player));
        countDeed(session, player, Deed::soldierKinds);
    }
    session.push(cards);
}

// A report may have been lost with the line: a later one tells that the steps before it are done too.
static void pass(Player& player, int step) {
    const int open = openStepOf(player, lessonOf(step));
    if (open == 0 || open > step || !stepOf(step)) return;
    player.guides.erase(open);
    if (stepOf(step + 1))
        player.guides.insert(step + 1);
    else
        player.lessons.insert(lessonOf(step));
}

static void finishGuide(Session& session, Player& player, const CMD_CRT_CTS_FINISHGUIDE& request) {
    if (request.guideid() == GuideStep::firstBattleWon) return endFirstBattle(session, player);
    pass(player, request.guideid());
    session.push(CMD_CRT_STC_FINISHGUIDERESP());
}

void addGuides(Handlers& handlers) { handlers.add(finishGuide); }

}  // namespace server
