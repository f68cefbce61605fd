#pragma once

// The switches for music and sound effects, which act at once and are kept on the device, and the way to the chat's
// black list.
namespace KovSettingLayer {

void show();

}  // namespace KovSettingLayer
