#pragma once
#include <string>

#include "Classes/ui/boxes/GuardedCall.h"

class Panel;

// A question that the player answers with yes or no.
namespace KovSelectBox {

// The call of the answer comes once the box has begun to close, so it may open the next one.
Panel* create(const std::string& message, GuardedCall ok, GuardedCall cancel = {});

// What the player lacks, with the way to get it.
void showGoToRecharge(const std::string& message);
void showGoToVIP(const std::string& message);
void showGoToDollarFactory(const std::string& message);
void showGoToStamina();

}  // namespace KovSelectBox
