#pragma once
#include <string>
#include <vector>

class KovStoryData;

// What a battle has to know of a field of the campaign, as it is at one moment.
struct FieldFacts {
    std::string name;
    int chapterIndex = 0;  // from 1; 0 for the field of a dungeon
    int music = 0;
    std::vector<std::vector<const KovStoryData*>> stories;  // by wave

    bool isRepeatable = true;
    bool isFirstClear = false;  // open, and never won
    bool isPassed = false;
    int stars = 0;
    int triesUsed = 0, maxTries = 0;

    int commanderExp = 0, soldierExp = 0, firstSoldierExp = 0;  // that a win brings
};
