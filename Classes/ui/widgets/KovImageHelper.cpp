/*
 * Puts a menu item together from two or three pictures, each with the same words laid on it.
 */
#include "Classes/ui/widgets/KovImageHelper.h"

using namespace engine;

constexpr Color kDisabledText{109, 117, 118}, kDisabledOutline{29, 41, 45};

static Node* look(Sprite* picture, const std::string& words, ButtonCaption caption) {
    // An outline of 3 gives a kerning of -5, in place of whatever the caller set; the caption is a
    // copy, so the caller's own is unchanged.
    if (caption.lettering.outline > 0) caption.lettering.kerning = -static_cast<float>(caption.lettering.outline + 2);
    placeLabel(picture, words, caption.lettering, middle(caption.fromMiddle));
    return picture;
}

KovGuideMenuItem* KovImageHelper::CreateMenuItem(const std::string& normalFrame, const std::string& selectedFrame,
                                                 const std::string& words, const ButtonCaption& normal,
                                                 const ButtonCaption& selected, bool withDisabled) {
    Node* disabled = nullptr;
    if (withDisabled) {
        // A copy of the normal caption, so that the words keep their size and place and only their
        // two colours change.
        ButtonCaption grey = normal;
        grey.lettering.color = kDisabledText;
        grey.lettering.outlineColor = kDisabledOutline;
        disabled = look(createPicture(normalFrame, true), words, grey);
    }
    return KovGuideMenuItem::create(look(createPicture(normalFrame), words, normal),
                                    look(createPicture(selectedFrame), words, selected), disabled);
}
