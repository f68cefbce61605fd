#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovChapter;

// A chapter as a postcard: its picture, a stamp, its name and a few words. Grey while the chapter is closed.
class KovMainChapterSprite : public KovMovableSprite {
public:
    static KovMainChapterSprite* create(const KovChapter& chapter);
    bool init(const KovChapter& chapter);

private:
    using KovMovableSprite::init;
};
