/*
 * Composes the card once, from the look of the chapter's type and its state at that moment. It
 * doesn't follow later changes: a chapter that opens loses its grey when the carousel makes a new
 * card.
 */
#include "Classes/campaign/map/KovMainChapterSprite.h"

#include "Classes/campaign/map/ChapterLook.h"

using namespace engine;

constexpr Spot kScene{{0, 200}, {0.5f, 0}, 0, Node::kNoTag, {0.5f, 0}},
    kStamp{{-8, 140}, {1, 0}, 0, Node::kNoTag, {1, 0}}, kTitle{{32, 152}, {0, 0}}, kDescription{{32, 132}, {0, 1}};
constexpr float kTitleWidth = 280;  // up to the stamp

constexpr Color kInk{0, 0, 0};
constexpr Lettering kOpenTitle{26, {89, 6, 0}}, kClosedTitle{26, kInk}, kWords{22, kInk, 0, {}, 0, {356, 80}};

KovMainChapterSprite* KovMainChapterSprite::create(const KovChapter& chapter) {
    return make<KovMainChapterSprite>(chapter);
}

bool KovMainChapterSprite::init(const KovChapter& chapter) {
    const ChapterLook& look = lookOf(chapter.getnType());
    const bool isClosed = !chapter.isOpen();
    setImage(createPicture(look.paper, isClosed));
    place(this, createPicture(chapter.getsSceneImage(), isClosed), kScene);
    place(this, createPicture(look.stamp, isClosed), kStamp);
    // The pictures are given isClosed to turn grey, while the title changes its ink from brown to
    // black instead. Starting at 32, it may reach as far as 312.
    fitWidth(placeLabel(this, titleOf(chapter), isClosed ? kClosedTitle : kOpenTitle, kTitle), kTitleWidth);
    placeLabel(this, chapter.getsDesc(), kWords, kDescription);
    return KovMovableSprite::init();
}
