#pragma once
#include <set>
#include <string>
#include <vector>

class CmadBaseCommander;
class SkillTemplate;
class UnitTemplate;

// All that one battle can show and sound, gathered from the tables, so that nothing is read in mid-fight and nothing
// is loaded in vain. What every battle needs stands in Res_BattleScene.json.
class BattleFiles {
public:
    void addCommon();
    void addUnit(const UnitTemplate& kind);             // with all that it casts by itself
    void addForms(const CmadBaseCommander& commander);  // all that he can take, with their buttons' skills
    void addSkill(const SkillTemplate* skill);
    void addFile(const std::string& file);

    // The loader takes over one file a frame, so sounds and the skills' effects begin while the doors still close.
    // The other files are for the doors' own load, which ends after these.
    void loadAhead() const;
    const std::vector<std::string>& files() const { return files_; }
    void release();  // once the loader has brought them, and the battle is over

private:
    void addAnimation(const char* prefix, const std::string& name);
    void addBullet(int id);

    std::vector<std::string> files_;
    std::set<std::string> effects_;
    std::set<int> sounds_;
};
