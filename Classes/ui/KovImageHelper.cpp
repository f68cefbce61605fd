/*
 * Makes a menu item out of frame names and a caption. Each state is a picture with its own label
 * as a child, put together by look, and the greyed state is made only on request.
 */
#include "Classes/ui/KovImageHelper.h"

#include "Classes/ui/KovFilterSprite.h"

using namespace engine;

constexpr Color kDisabledText{109, 117, 118}, kDisabledOutline{29, 41, 45};

static Node* look(Sprite* picture, const std::string& words, ButtonCaption caption) {
    // A missing picture is replaced by an empty sprite, so the caption always has a parent to
    // stand on.
    if (!picture) picture = Sprite::create();
    // Letters move closer as the outline grows: an outline of 2 gives a kerning of -4. The caption
    // is a copy, so the caller's stays as it was.
    if (caption.lettering.outline > 0) caption.lettering.kerning = -static_cast<float>(caption.lettering.outline + 2);
    const Size size = picture->contentSize();
    placeLabel(picture, words, caption.lettering, {})
        ->setPosition(Point{size.width / 2, size.height / 2} + scaled(caption.fromMiddle));
    return picture;
}

KovGuideMenuItem* KovImageHelper::CreateMenuItem(const std::string& normalFrame, const std::string& selectedFrame,
                                                 const std::string& words, const ButtonCaption& normal,
                                                 const ButtonCaption& selected, bool withDisabled) {
    Node* disabled = nullptr;
    if (withDisabled) {
        // The disabled state shares size and place with the normal one and differs only in its
        // colours.
        ButtonCaption grey = normal;
        grey.lettering.color = kDisabledText;
        grey.lettering.outlineColor = kDisabledOutline;
        disabled = look(KovFilterSprite::createWithSpriteFrameName(normalFrame), words, grey);
    }
    return KovGuideMenuItem::create(look(Sprite::createWithFrameName(normalFrame), words, normal),
                                    look(Sprite::createWithFrameName(selectedFrame), words, selected), disabled);
}
