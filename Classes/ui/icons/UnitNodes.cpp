/*
 * Builds the nodes and markup that show a soldier's name in the colour of its quality and a
 * skill's picture in its frame. A quality is first clamped to an index, which picks both the "+2"
 * suffix and a colour name; that name then leads to a text colour or to a plate's file name. Skill
 * and talent icons differ only in their file names and share one builder.
 */
#include "Classes/ui/icons/UnitNodes.h"

#include <algorithm>
#include <map>
#include <string>

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/Place.h"

using namespace engine;

// --- names ---

constexpr float kNameSize = 26;
constexpr int kNameOutline = 2;  // blue names would fade into the panels

// Both quality tables are read with this index: a quality below 0 counts as the first and one past
// the end as the last. `kQualityColors` must be at least as long as `kQualitySteps`.
static int gradeOf(int quality) { return std::clamp(quality, 0, static_cast<int>(std::size(kQualitySteps)) - 1); }

static std::string suffixOf(int quality) {
    // A step of 1 gives no suffix, and a step of 3 gives "+2".
    const int extra = kQualitySteps[gradeOf(quality)] - 1;
    return extra > 0 ? "+" + std::to_string(extra) : "";
}

Node* createQualityName(const std::string& name, int quality, float size) {
    static const std::map<std::string, Color> kColors = {
        {"Bai", kPaleBlue},      {"Lv", {125, 219, 125}},   {"Lan", {96, 170, 255}},
        {"Zi", {172, 116, 255}}, {"Cheng", {255, 167, 88}}, {"Hong", {255, 103, 83}},
    };
    return createLabel(name + suffixOf(quality),
                       {size, kColors.at(kQualityColors[gradeOf(quality)]), kNameOutline, {4, 10, 28}, -3});
}

Markup getSoldierQualityXML(int quality, int fontSize) {
    const std::string suffix = suffixOf(quality);
    if (suffix.empty()) return {};
    // Without a rim the dark colours are lost on the game's dark panels.
    const Markup none, rim{R"( outlineSize="2" outlineColor="205,222,255" kerning="-2")"};
    // "Bai" has no entry and `at` throws for a missing key, so a quality of that colour must have
    // returned above with an empty suffix.
    const std::map<std::string, std::pair<const char*, Markup>> inks = {{"Lv", {"0,255,0", none}},
                                                                        {"Lan", {"0,0,255", rim}},
                                                                        {"Zi", {"92,25,142", rim}},
                                                                        {"Cheng", {"255,167,88", none}},
                                                                        {"Hong", {"255,103,83", none}}};
    const auto& [color, outline] = inks.at(kQualityColors[gradeOf(quality)]);
    return markup(R"(<Label size="%d" color="%s" marginLeft="5"%s>%s</Label>)", fontSize, color, outline, suffix);
}

Node* getSoldierNameLayer(const KovSolrSoldierQuality* quality, bool withPlate) {
    if (!quality) return Node::create();
    const SolrBaseSoldier* const soldier = KovProtagonistManager::sharedInstance()->GetSoldierById(quality->getnId());
    // If the soldier's id isn't found the name is empty, but the suffix and the plate still show.
    Node* const label = createQualityName(soldier ? soldier->getsName() : "", quality->getnQuality(), kNameSize);
    if (!withPlate) return label;
    const std::string colorName = kQualityColors[gradeOf(quality->getnQuality())];
    Sprite* const plate = createPicture("Public_V2_SND_" + colorName + ".png");
    place(plate, label, middle());
    return plate;
}

// --- skills ---

constexpr Size kIcon{90, 90};

static Node* skillIcon(const SkillTemplate* skill, const std::string& start, const std::string& frame, float scale,
                       bool bright) {
    Node* const icon = Node::create();
    // Sized before the null check, so that an empty icon takes the same room: at a scale of 0.5,
    // 45 design pixels a side.
    icon->setContentSize(scaled(kIcon * scale));
    if (!skill) return icon;
    for (const std::string& layer : {start + skill->getsIconId() + ".png", frame}) {
        Sprite* const sprite = createPicture(layer, !bright);
        // The scale goes to the pictures and not to the node, whose size includes it already.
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
