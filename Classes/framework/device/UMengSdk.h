#pragma once
#include "Classes/framework/device/U8SDKInterface.h"

// The analytics service that comes with the channel.
namespace UMengSdk {

inline void customEvent(const char* name) { U8SDKInterface::getInstance()->customEvent(name); }
inline void guideEvent(int a, int b, const char* text) { U8SDKInterface::getInstance()->guideEvent(a, b, text); }

}  // namespace UMengSdk
