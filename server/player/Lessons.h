#pragma once
#include <vector>

#include "server/Player.h"

namespace server {

// Those that somebody else must know.
enum LessonId {
    kFirstBattle = 1,
    kYellowLesson = 5,
    kGearLesson = 8,
    kBlueLesson = 17,
    kSkillLesson = 18,
    kFirstDefeat = 20,
    kRecruitLesson = 22,
    kReserveLesson = 42,
    kGuildLesson = 43
};

// A part of the tutorial. Its steps are the rows of Guide_StepConfig whose ids begin with 133 and its number.
struct Lesson {
    using Check = bool (*)(Player&);

    int id;
    int level;               // of the commander, from which on it may open
    Check opens;             // he has the means to follow it; without this somebody else opens it
    Check isDone = nullptr;  // he has found by himself what it leads to
};

std::vector<Lesson> lessons();  // by the tables of now, in the order in which they take their turns

}  // namespace server
