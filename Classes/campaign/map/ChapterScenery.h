#pragma once
#include <functional>

#include "Classes/campaign/KovChapter.h"
#include "engine/nodes/Node.h"

class KovMovableSprite;

// A chapter's landscape with its fields as they stand now: closed, open or passed, and an arrow over the one that is
// next. The map makes a new one whenever something has changed.
class ChapterScenery : public engine::Node {
public:
    using FieldHandler = std::function<void(KovBattleField&)>;

    // Rings turn around the field `targetId`. The tutorial speaks on `overlay`.
    static ChapterScenery* create(const KovChapter& chapter, int targetId, Node* overlay, FieldHandler tapped);
    bool init(const KovChapter& chapter, int targetId, Node* overlay, FieldHandler tapped);

    void retire() { tapped_ = nullptr; }  // on its way out, its fields answer no more

private:
    KovMovableSprite* addField(KovBattleField& field);

    FieldHandler tapped_;
};
