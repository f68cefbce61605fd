#pragma once

class Panel;

// The arena's rules, with the player's ranks and the daily rewards. To be pushed without an animation.
struct KovArenaRuleLayer {
    static Panel* create();
};
