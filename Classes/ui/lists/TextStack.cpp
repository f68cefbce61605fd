/*
 * Fills a scrolling view from top to bottom with headings, texts and skills. They all go through
 * `add`, which puts a node under the last one and then resizes the scrolled area. `height_` is the
 * running total in design pixels, gaps included, and decides where the next node goes.
 */
#include "Classes/ui/lists/TextStack.h"

#include <algorithm>

#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovPropertyIcon.h"

using namespace engine;

constexpr float kBelowHeading = 10, kBelowSkillTitle = 2, kBelowSkill = 12;
constexpr float kSkillTitle = 22, kSkillText = 20, kSkillLine = 38;
constexpr float kTraitScale = 0.55f, kTraitGap = 10, kTraitStep = 42;

TextStack* TextStack::create(Size view, float indent) { return make<TextStack>(view, indent); }

bool TextStack::init(Size view, float indent) {
    ScrollView::init(scaled(view), Direction::vertical);
    indent_ = indent;
    container()->addChild(page_ = Node::create());
    return true;
}

void TextStack::add(Node* node, float x, float gapBelow) {
    // Nodes hang down from the page's origin: at a height of 50 the next one's top left corner is
    // at -50. Earlier nodes keep their places, since only the page moves as the stack grows.
    place(page_, node, {{x, -height_}, {0, 1}});
    height_ += designSize(node).height + gapBelow;

    // At least the view's height, so that a short stack stands at the top: 250 of content in a
    // view of 400 gives 400, and no bounce.
    const float whole = std::max(scaled(height_), viewSize().height);
    page_->setPosition(0, whole);
    setInnerSize({viewSize().width, whole});
    setBounces(whole > viewSize().height);
    setContentOffset(minOffset());
}

void TextStack::addHeading(const std::string& words) { add(createHeading(words), 0, kBelowHeading); }

void TextStack::addText(const std::string& words, Lettering lettering, float gapBelow) {
    // Replaces the caller's box: a width of 400 with an indent of 20 leaves 360 for the text.
    lettering.box = {designSize(this).width - 2 * indent_, 0};
    if (!words.empty()) add(createLabel(words, lettering), indent_, gapBelow);
}

static Node* createSkillLine(const KovSoldierTempSkill& skill, Color color) {
    Node* const line = Node::create();
    line->setContentSize(scaled(Size{0, kSkillLine}));
    const Node* title =
        placeLabel(line, skill.getsSkillTitle(), {kSkillTitle, color}, {{0, kSkillLine / 2}, {0, 0.5f}});
    // The traits follow the title's measured width: after a title 100 wide the first stands at 110
    // and the next at 152.
    placeTraits(line, skill.getvProperties(), {{designSize(title).width + kTraitGap, kSkillLine / 2}, {0, 0.5f}},
                kTraitStep, kTraitScale);
    return line;
}

void TextStack::addSkills(const SolrBaseSoldier& soldier, const SkillColors& colors) {
    for (const int id : soldier.getsSkillId()) {
        const KovSoldierTempSkill* const skill = KovSkillManager::sharedInstance()->GetSoldierTempSkillFromId(id);
        if (!skill) continue;
        add(createSkillLine(*skill, colors.title), indent_, kBelowSkillTitle);
        // An empty description adds neither a label nor its gap, so the next skill then follows
        // the title closely.
        addText(skill->getsSkillDesc(), {kSkillText, colors.description}, kBelowSkill);
    }
}
