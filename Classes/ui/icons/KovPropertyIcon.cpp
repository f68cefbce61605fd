/*
 * Turns a trait into a tappable picture, and a list of traits into a row of such icons with their
 * tips switched on.
 */
#include "Classes/ui/icons/KovPropertyIcon.h"

#include "Classes/ui/icons/IconTips.h"

using namespace engine;

KovPropertyIcon* KovPropertyIcon::create(const KovProperty* property, bool showRing, bool normal) {
    KovPropertyIcon* const icon = make<KovPropertyIcon>();
    // The pointer is read here and again when the tips are built, so the property must not be null
    // and has to outlive the icon.
    icon->pProperty = property;
    Sprite* const picture = createPicture("Property_" + std::to_string(property->getnId()) + ".png", !normal);
    if (showRing) placePicture(picture, "Public_V2_Frame_ZhuangTaiQiuDiKuang.png", middle({}, -1));
    icon->setImage(picture);
    return icon;
}

KovRichLayer* KovPropertyIcon::getTipsLayer() const { return createPropertyTips(*pProperty); }

void placeTraits(engine::Node* parent, const std::vector<const KovProperty*>& traits, Spot spot, float step,
                 float scale, bool showRing, bool normal) {
    for (const KovProperty* trait : traits) {
        KovPropertyIcon* const icon = KovPropertyIcon::create(trait, showRing, normal);
        icon->showTips(true);
        icon->setScale(scale);
        place(parent, icon, spot);
        // The step isn't multiplied by `scale`: from x 100 with a step of 42 the icons stand at
        // 100, 142 and 184.
        spot.at.x += step;
    }
}
