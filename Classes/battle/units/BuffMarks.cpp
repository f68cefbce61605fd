/*
 * Shows buffs as counted marks, with icons and effects in separate lists that share add and
 * remove. The first buff of a name creates the node, later ones only raise its count, and the node
 * goes when the count is back at 0. So each adding needs its own removal by the same name. Icons
 * take their places from the figure's bar, which makes the figure a must for as long as marks are
 * placed.
 */
#include "Classes/battle/units/BuffMarks.h"

#include <algorithm>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/Frames.h"
#include "Classes/battle/rules/Flight.h"
#include "Classes/battle/units/UnitFigure.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kIconStep = 30, kIconsAboveBar = 10, kAlignSeconds = 0.3f;
// Effects lie in front of the icons.
constexpr int kIconZ = 5, kEffectZ = 10;

template <class Marks>
static auto findMark(Marks& marks, const std::string& name) {
    return std::find_if(marks.begin(), marks.end(), [&](const auto& mark) { return mark.sBufferName == name; });
}

BuffMarks* BuffMarks::create(const UnitFigure& figure) { return make<BuffMarks>(figure); }

bool BuffMarks::init(const UnitFigure& figure) {
    figure_ = &figure;
    return true;
}

Node* BuffMarks::add(std::vector<Mark>& marks, const std::string& name, int z) {
    if (name.empty()) return nullptr;
    // Null tells the caller that there is nothing to place, here because the node already stands.
    if (const auto shown = findMark(marks, name); shown != marks.end()) return ++shown->nBufferNum, nullptr;
    // The speed is read once, so marks already showing keep their pace when the battle's speed
    // changes.
    marks.push_back({name, playFramesForever("Buffer/" + name, battle().speed())});
    addChild(marks.back().node, z);
    return marks.back().node;
}

bool BuffMarks::remove(std::vector<Mark>& marks, const std::string& name) {
    const auto shown = findMark(marks, name);
    // With two buffs of one name, the first removal brings the count to 1 and returns false; the
    // second brings it to 0 and takes the node away. An unknown name changes nothing.
    if (shown == marks.end() || --shown->nBufferNum > 0) return false;
    shown->node->removeFromParent();
    marks.erase(shown);
    return true;
}

// Counted from the corner of the bar: index 2 stands 60 to the right and 10 up, before scaling.
Point BuffMarks::placeOfIcon(size_t index) const {
    const Rect bar = figure_->bar();
    return Point{bar.x, bar.y} + scaled(Point{kIconStep * static_cast<float>(index), kIconsAboveBar});
}

void BuffMarks::AddBufferIcon(const std::string& name) {
    Node* const icon = add(icons_, name, kIconZ);
    if (!icon) return;
    icon->setAnchor(0, 0);
    // add has already put the icon in the list, so its own index is the size less one.
    icon->setPosition(placeOfIcon(icons_.size() - 1));
}

void BuffMarks::RemoveBufferIcon(const std::string& name) {
    if (remove(icons_, name)) alignIcons();
}

void BuffMarks::alignIcons() {
    // Each icon slides to the place of its present index, which closes the gap that a removed one
    // left.
    for (size_t i = 0; i < icons_.size(); ++i) icons_[i].node->run(moveTo(kAlignSeconds, placeOfIcon(i)));
}

void BuffMarks::AddBufferEffect(const std::string& name, Point onFigure, bool isFlipped) {
    Node* const effect = add(effects_, name, kEffectZ);
    if (!effect) return;
    const KovBUModelData& model = figure_->model();
    effect->setPosition(offsetOnFigure(onFigure, model.gettAnPoint(), model.getsModelSize(), !isFlipped));
    effect->setScale(isFlipped ? -1 : 1, 1);
}

// The answer is not needed, as effects keep their places when one of them goes.
void BuffMarks::RemoveBufferEffect(const std::string& name) { remove(effects_, name); }
