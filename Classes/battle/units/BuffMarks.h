#pragma once
#include <string>
#include <vector>

#include "engine/nodes/Node.h"

class UnitFigure;

// What shows the buffs of one unit: a row of icons over its bar, and effects on its body. Buffs that look alike share
// one, which goes with the last of them.
class BuffMarks : public engine::Node {
public:
    static BuffMarks* create(const UnitFigure& figure);
    bool init(const UnitFigure& figure);

    // An empty name is none.
    void AddBufferIcon(const std::string& name);
    void RemoveBufferIcon(const std::string& name);
    void AddBufferEffect(const std::string& name, engine::Point onFigure, bool isFlipped);
    void RemoveBufferEffect(const std::string& name);

    void alignIcons();  // the bar has moved, or an icon has gone

private:
    struct Mark {
        std::string sBufferName;
        engine::Ref<engine::Node> node;
        int nBufferNum = 1;
    };
    using KovBufferIcon = Mark;
    using KovBufferEffect = Mark;

    engine::Node* add(std::vector<Mark>& marks, const std::string& name, int z);  // null unless it is new
    static bool remove(std::vector<Mark>& marks, const std::string& name);        // whether it was the last
    engine::Point placeOfIcon(size_t index) const;

    const UnitFigure* figure_ = nullptr;  // its sibling
    std::vector<KovBufferIcon> icons_;
    std::vector<KovBufferEffect> effects_;
};
