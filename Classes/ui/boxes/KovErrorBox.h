#pragma once
#include <string>

#include "Classes/ui/boxes/GuardedCall.h"

class Panel;

// A message that the player has to confirm. `confirmed` runs once the box has begun to close, so it may open the next.
namespace KovErrorBox {

// Something has failed. Ends whatever could hide the box: the spinner, a running load, the tutorial's overlays.
Panel* show(const std::string& message, GuardedCall confirmed = {});
// News, which can wait behind all of these.
Panel* inform(const std::string& message, GuardedCall confirmed = {});

Panel* create(const std::string& message, GuardedCall confirmed = {});  // yet to be opened

}  // namespace KovErrorBox
