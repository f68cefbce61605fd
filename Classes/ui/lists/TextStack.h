#pragma once
#include <string>

#include "Classes/ui/Place.h"
#include "engine/widgets/ScrollView.h"

class SolrBaseSoldier;

// Headings and wrapped texts, each below the last, in a view that scrolls once they outgrow it and then shows their
// top. Lengths are design pixels.
class TextStack : public engine::ScrollView {
public:
    struct SkillColors {
        engine::Color title, description;
    };

    static TextStack* create(engine::Size view, float indent);  // texts keep that far from both sides
    bool init(engine::Size view, float indent);

    void add(engine::Node* node, float x, float gapBelow);
    void addHeading(const std::string& words);
    void addText(const std::string& words, Lettering lettering, float gapBelow);  // an empty one takes no room
    void addSkills(const SolrBaseSoldier& soldier, const SkillColors& colors);    // each with its traits

private:
    engine::Node* page_ = nullptr;  // hangs from the container's upper edge
    float indent_ = 0, height_ = 0;
};
