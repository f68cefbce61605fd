#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

class KovArms;
class KovScienceSkill;

// Who goes into a battle. It may name units and skills that the player no longer has.
struct Lineup {
    static constexpr size_t kMostSoldiers = 6, kMostInRow = 4, kMostSkills = 4;  // beside the commander

    std::vector<std::string> soldiers() const;  // as messages list them: the ground first, and no commander

    std::vector<std::string> ground, sky;  // guids; the commander's stands in the row of his form
    std::vector<int> skills;               // places in the commander's list, not templates
    int form = 0;                          // the commander's template
};

// From what a message lists: a RuvEntity::CommanderFormType, guids and templates. What the player lacks is left out.
Lineup lineupOf(int formType, const std::vector<std::string>& soldiers, const std::vector<int>& skills);

const KovScienceSkill* skillAt(int index);                         // null where the commander's list has none
std::vector<int> skillTemplates(const std::vector<int>& indexes);  // as messages list them

// Where one kind of battle keeps its formation, and what else is special about it. Those who arrange it ask this, not
// which kind it is.
class FormationStore {
public:
    // Called at once, or when a server has answered; never when the answer is lost with the line.
    using Saved = std::function<void(bool isAccepted)>;
    // How a picker closes then.
    enum class Closing {
        usual,      // slides away, also after a refusal; what was new in its list has been seen
        keepsNew,   // the same, but that stays new
        ifAccepted  // at once; the store itself tells of a refusal
    };

    virtual ~FormationStore() = default;

    virtual Lineup read() = 0;
    virtual void saveUnits(const Lineup& lineup, Saved saved) = 0;  // rows and form
    virtual void saveSkills(const std::vector<int>& skills, Saved saved) = 0;

    virtual bool isKeptOnDevice() const { return false; }  // else the server announces the units that it has taken
    virtual Closing closing() const { return Closing::usual; }
    virtual bool showsHealth() const { return false; }  // as earlier fights have left it; the fallen may not join
    virtual std::string refusal(const KovArms&) const { return {}; }  // why he may not join at all; empty if he may
};

std::shared_ptr<FormationStore> generalFormation();  // on the server, for all battles without one of their own
std::shared_ptr<FormationStore> towerFormation();    // lasts as long as the login
