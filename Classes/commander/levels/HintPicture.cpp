/*
 * Turns a feature's hint into a node of a wanted size: a skill's icon when the hint's image holds
 * a skill id, otherwise the picture of that name, or an empty node when it names none.
 */
#include "Classes/commander/levels/HintPicture.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/player/KovCommandManager.h"
#include "Classes/player/units/CommanderProgress.h"
#include "Classes/ui/units/KovSiSkillIcon.h"

using namespace engine;

static Node* createSkill(int templateId) {
    KovSiSkillIcon* const icon = KovSiSkillIcon::create();
    icon->setSkill(KovCommandManager::sharedInstance()->GetScienceSkillByTempleteId(templateId));
    return icon;
}

Node* createHintPicture(const KovCMDOpenHint& hint, float side) {
    if (hint.getsImage().empty()) return Node::create();
    Node* const picture = hint.getnImageType() == KovOpenHintImageType::skill
                              ? createSkill(std::atoi(hint.getsImage().c_str()))
                              : createPicture(hint.getsImage());
    const Size size = designSize(picture);
    // The longer side decides, so 200 by 100 in a square of 80 is scaled by 0.4. The 1 keeps a
    // picture without a size from dividing by zero.
    picture->setScale(side / std::max({size.width, size.height, 1.f}));
    return picture;
}
