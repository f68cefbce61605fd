#pragma once

// The choice of a portrait: the commander's own, or that of any kind of soldier in the army. Once the server has agreed
// it posts "MSG_Setting_UpdateCCHead" and closes.
namespace KovCCHeadLayer {

void show();

}  // namespace KovCCHeadLayer
