#pragma once
#include <string>

#include "Classes/ui/Place.h"

class KovScienceSkill;

// The side of a panel that tells of the chosen skill, in two boxes. Lengths are design pixels on it.
class SkillSheet : public engine::Node {
public:
    static constexpr float kWidth = 522, kMargin = 24;

    // `split` is where the lower box ends.
    static SkillSheet* placeOn(engine::Node* panel, float split);
    bool init(float split);

    // Takes away what was told before, and begins with the skill's name and icon; answers the icon.
    engine::Node* begin(const KovScienceSkill& skill);
    engine::Node* page() const { return page_; }  // for all else that is told of it

    void addFenGe(float y);  // a line across
    void addFact(const char* caption, const std::string& value, engine::Point at);
    void addParagraph(const char* caption, const std::string& words, float top);

private:
    engine::Node* page_ = nullptr;
};
