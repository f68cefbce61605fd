/*
 * Enters the boxes, the tutorial and two markup elements into the tables that other code calls
 * through. Nothing is opened here; the entries do their work when they are called. A later
 * assignment to the same entry replaces the one made here.
 */
#include "Classes/ui/UiFeatures.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/boxes/ShowErrcode.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/units/KovEmbArmCell.h"
#include "Classes/ui/units/KovSiSkillIcon.h"

void addUiFeatures() {
    features().toast = KovWarningBox::show;
    features().errorBox = KovErrorBox::show;
    features().newsBox = [](const std::string& words) { KovErrorBox::inform(words); };
    // A plain function pointer captures nothing, so no owner can be gone by the time of the
    // answer.
    features().question = [](const std::string& words, void (*agreed)()) { KovSelectBox::create(words, agreed); };
    features().offerRecharge = KovSelectBox::showGoToRecharge;
    features().offerVip = KovSelectBox::showGoToVIP;
    setRequestScreen({[](bool show) { scenes().SetWaitNetLayer(show); },
                      [](int result) { showErrcode(static_cast<RuvEntity::ErrorCode>(result)); }});
    features().markupElements["KovEmbArmCell"] = [] { return KovEmbArmCell::create(); };
    features().markupElements["KovSiSkillIcon"] = KovSiSkillIcon::create;

    // Puts off the tutorial's init() until this loading step runs.
    features().loadingSteps["KovGuideManager"] = [] { KovGuideManager::sharedInstance()->init(); };
    features().needsFirstBattle = [] { return KovGuideManager::sharedInstance()->getbGuideSpecialBattle(); };
}
