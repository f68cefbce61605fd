#pragma once
#include <vector>

#include "Classes/ui/PanelParts.h"
#include "Classes/ui/lists/TextStack.h"

class KovScienceSkill;
class KovSiSkillIcon;
struct Lineup;

// What the formation screen, its pickers and their descriptions are put together from. Lengths are design pixels, and
// a place is the lower left corner of the icon that stands on it.

inline constexpr engine::Size kUnitBoard{624, 228}, kSkillBoard{624, 145}, kDescriptionSize{396, 612};
inline constexpr const char* kBoardPicture = "Image/Public/BG/Public_V2_XinXiKuang05.png";

// The two rows of a board, without anybody in them.
class UnitPlaces : public engine::Node {
public:
    static UnitPlaces* create();
    bool init();

    static engine::Point at(int space, size_t column);  // column 0 is the commander's
    void showFull(bool isFull);                         // nobody more may join, whatever is free
    void cover(int space);                              // something stands in the commander's place of that row

private:
    engine::Node* column_ = nullptr;
    std::vector<engine::Sprite*> free_;
};

void placeSkillPlaces(engine::Node* board);
engine::Point skillPlace(size_t column);
KovSiSkillIcon* placeSkill(engine::Node* board, const KovScienceSkill& skill, size_t column);

// Both replace all that a node on the board holds, and answer the fight value of what they show.
int showUnits(engine::Node& cells, const Lineup& lineup, bool showsHealth = false);
int showSkills(engine::Node& icons, const Lineup& lineup);

void placeDescriptionFrame(engine::Node* panel);  // which gets its size from it
engine::Node* placeDescriptionBox(engine::Node* panel, float y, float height);
TextStack& placeTexts(engine::Node* box);  // that fill it, and scroll when they outgrow it
