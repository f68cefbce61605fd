#pragma once

// Where a unit stands: its level, and what it has gathered within that level.
struct Experience {
    int level = 1, exp = 0;
};

// How units rise, for screens that show it before the server has told. The limit is the one of the moment at which the
// rules were taken.
struct LevelRules {
    static LevelRules ofSoldiers();
    static LevelRules ofCommander();

    int needOf(int level) const;        // within that level; 0 at the table's end
    bool isFull(Experience now) const;  // nothing more can be gained

    bool isSoldier = true;
    int limit = 1;
};

// The commander rises when his bar is full, a soldier only with the next point. What goes beyond the limit is lost.
Experience afterGain(Experience now, int gain, const LevelRules& rules);
