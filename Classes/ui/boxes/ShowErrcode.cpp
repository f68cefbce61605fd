/*
 * Picks the message for an error code: a question for missing coins or gold, a passing warning for
 * anything else.
 */
#include "Classes/ui/boxes/ShowErrcode.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "errorcode.pb.h"

RuvEntity::ErrorCode showErrcode(RuvEntity::ErrorCode code) {
    if (code == RuvEntity::Character_LessCoin) {
        KovSelectBox::showGoToDollarFactory(text("Lack_Of_Coin"));
    } else if (code == RuvEntity::Character_LessGold) {
        KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    } else {
        const std::string reason = KovJsonManager::getGlobalErrcode(code);
        // A code without a text of its own still shows something: the general message, given the
        // code.
        KovWarningBox::show(reason.empty() ? text("ErrorCode", code) : reason);
    }
    return code;
}
