#pragma once
#include <functional>
#include <string>

class Panel;

// A message that the player has to confirm.
namespace KovErrorBox {

// Ends whatever could hide the box: the spinner, a running load, the tutorial's overlays. `confirmed` may open the
// next.
Panel* show(const std::string& message, std::function<void()> confirmed = {});

}  // namespace KovErrorBox
