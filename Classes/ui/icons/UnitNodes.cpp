#include "Classes/ui/icons/UnitNodes.h"

#include <algorithm>
#include <map>
#include <string>

#include "Classes/framework/GameConstants.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/Place.h"

using namespace engine;

// --- names ---

constexpr float kNameSize = 26;
constexpr int kNameOutline = 2;  // blue names would fade into the panels

Node* getSoldierNameLayer(const KovSolrSoldierQuality* quality, bool withPlate) {
    if (!quality) return Node::create();
    const int grade = std::clamp(quality->getnQuality(), 0, static_cast<int>(std::size(kQualitySteps)) - 1);
    const std::string colorName = kQualityColors[grade];
    const int extra = kQualitySteps[grade] - 1;
    const SolrBaseSoldier* const soldier = KovProtagonistManager::sharedInstance()->GetSoldierById(quality->getnId());
    const std::string name = (soldier ? soldier->getsName() : "") + (extra > 0 ? "+" + std::to_string(extra) : "");

    static const std::map<std::string, Color> kColors = {
        {"Bai", kPaleBlue},      {"Lv", {125, 219, 125}},   {"Lan", {96, 170, 255}},
        {"Zi", {172, 116, 255}}, {"Cheng", {255, 167, 88}}, {"Hong", {255, 103, 83}},
    };
    Label* const label = createLabel(name, {kNameSize, kColors.at(colorName), kNameOutline, {4, 10, 28}, -3});
    if (!withPlate) return label;
    Sprite* const plate = createPicture("Public_V2_SND_" + colorName + ".png");
    place(plate, label, middle());
    return plate;
}

// --- skills ---

constexpr Size kIcon{90, 90};

static Node* skillIcon(const SkillTemplate* skill, const std::string& start, const std::string& frame, float scale,
                       bool bright) {
    Node* const icon = Node::create();
    icon->setContentSize(scaled(kIcon * scale));
    if (!skill) return icon;
    for (const std::string& layer : {start + skill->getsIconId() + ".png", frame}) {
        Sprite* const sprite = createPicture(layer, !bright);
        sprite->setScale(scale);
        place(icon, sprite, middle());
    }
    return icon;
}

Node* createIcon(const KovScienceTempSkill* skill, float scale, bool bright) {
    return skillIcon(skill, "", "Public_Icon_TeShu_1.png", scale, bright);
}

Node* createTalentIcon(const KovTalentTempSkill* talent, float scale, bool bright) {
    return skillIcon(talent, "Cmad_Tratical", "Public_Icon_jiNengKuang_1.png", scale, bright);
}
