#pragma once

// The profile that a tap on the commander's portrait opens: who he is and how far he has come. From here the player
// chooses another portrait, and reaches the settings.
namespace KovProtagonistLayer {

void show();

}  // namespace KovProtagonistLayer
