#pragma once
#include <string>

#include "Classes/campaign/KovChapter.h"
#include "Classes/ui/Place.h"

// What tells an elite chapter from a normal one, on its card and on its map.
struct ChapterLook {
    const char *paper, *stamp, *enterButton, *enterPressed;
    const char* titlePlate;
    Lettering title;
    const char *starPanel, *progress, *starGround;
    const char* arrow;  // an animation
};

const ChapterLook& lookOf(KovChapterType type);
std::string titleOf(const KovChapter& chapter);
bool isEliteOpen();  // until then there is no switch between the two lists
