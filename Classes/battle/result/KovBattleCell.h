#pragma once
#include "Classes/player/units/Experience.h"
#include "engine/nodes/Layer.h"

namespace engine {
class Label;
}
class ExperienceBar;
class KovIcon;
class KovUnitData;

// A unit of the winners with its bar of experience, as large as its icon. It keeps level, experience and limit as they
// are when it is made, since the server's new values arrive before the bar has run.
class KovBattleCell : public engine::Layer {
public:
    static KovBattleCell* create(KovUnitData& unit);
    bool init(KovUnitData& unit);

    static constexpr float kGainSeconds = 1.3f;  // for the bar, and for the words that rise from it
    void addExp(int gain);

private:
    void showLevel(int level);

    LevelRules rules_;
    Experience start_;
    int shownLevel_ = 0;
    KovIcon* icon_ = nullptr;
    ExperienceBar* bar_ = nullptr;
    engine::Label *gain_ = nullptr, *level_ = nullptr;  // a soldier has his level on his icon
};
