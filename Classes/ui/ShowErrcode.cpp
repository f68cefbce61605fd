/*
 * Chooses the box for an error code: too little coin or gold leads to an offer, and other codes to
 * a passing warning. The code comes back unchanged, so a caller can go on testing it.
 */
#include "Classes/ui/ShowErrcode.h"

#include "Classes/framework/KovJsonManager.h"
#include "Classes/framework/Text.h"
#include "Classes/ui/KovSelectBox.h"
#include "Classes/ui/KovWarningBox.h"
#include "errorcode.pb.h"

RuvEntity::ErrorCode showErrcode(RuvEntity::ErrorCode code) {
    if (code == RuvEntity::Character_LessCoin) {
        KovSelectBox::showGoToDollarFactory(text("Lack_Of_Coin"));
    } else if (code == RuvEntity::Character_LessGold) {
        KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    } else {
        const std::string reason = KovJsonManager::getGlobalErrcode(code);
        // A code without a text of its own is shown by its number.
        KovWarningBox::show(reason.empty() ? text("ErrorCode", code) : reason);
    }
    return code;
}
