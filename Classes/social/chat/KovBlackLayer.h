#pragma once

// The players whose lines aren't shown, each with a button that forgives him.
namespace KovBlackLayer {

void show();

}  // namespace KovBlackLayer
