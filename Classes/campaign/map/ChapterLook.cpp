/*
 * Holds the two sets of pictures and lettering that dress a chapter, and answers small questions
 * about how chapters are shown. lookOf returns a reference to one of two constants, so callers may
 * keep it without owning anything.
 */
#include "Classes/campaign/map/ChapterLook.h"

#include "Classes/campaign/KovDungeonsManager.h"

// The values go by position, and neighbouring fields are plain strings, so two swapped pictures
// would still compile. A field added to ChapterLook needs its value at the same place in both
// sets.
constexpr ChapterLook kNormal{"Image/Dungeons/Dung_PaperNormal.png",
                              "Dung_StampNormal.png",
                              "Dung_EnterNormal_N.png",
                              "Dung_EnterNormal_S.png",
                              "Public_V2_Frame_DaChangTiaoJianBianDiKuang.png",
                              {26, {172, 203, 219}, 2, {59, 78, 91}, -2},
                              "Image/Public/BG/Public_V2_XinXiKuang02.png",
                              "Dung_Progress_Fore_Normal.png",
                              "Dung_StarBgNormal.png",
                              "Dung_Arrow_Normal"};

constexpr ChapterLook kElite{"Image/Dungeons/Dung_PaperElite.png",
                             "Dung_StampElite.png",
                             "Dung_EnterElite_N.png",
                             "Dung_EnterElite_S.png",
                             "Public_V2_Frame_DaChangTiaoJianBianDiKuang_HongSe.png",
                             {26, {215, 187, 169}, 2, {129, 69, 55}, -2},
                             "Image/Public/BG/Public_V2_XinXiKuang02_Hong_S.png",
                             "Dung_Progress_Fore_Elite.png",
                             "Dung_StarBgElite.png",
                             "Dung_Arrow_Elite"};

// Every type but elite gets the normal look.
const ChapterLook& lookOf(KovChapterType type) { return type == KovChapterType::elite ? kElite : kNormal; }

// Number "3" and name "Dawn" give "3·Dawn".
std::string titleOf(const KovChapter& chapter) { return chapter.getsNumber() + "·" + chapter.getsName(); }

bool isEliteOpen() {
    // Only the front chapter is asked, so the answer depends on the list's order. An empty list
    // counts as closed, and it has to be tested first because front() needs an element.
    const auto& chapters = campaign().chaptersOf(KovChapterType::elite);
    return !chapters.empty() && chapters.front()->isOpen();
}
