#pragma once
#include <functional>
#include <string>

class Panel;

// A message that the player has to confirm.
namespace KovErrorBox {

// Ends whatever could hide the box: the spinner, a running load, the tutorial's overlays. `confirmed` runs once the box
// has begun to close, so it may open the next one.
Panel* show(const std::string& message, std::function<void()> confirmed = {});

}  // namespace KovErrorBox
