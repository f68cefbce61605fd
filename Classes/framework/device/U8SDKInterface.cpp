/*
 * Keeps the current channel; setting null brings back the silent default, so getInstance never
 * answers null.
 */
#include "Classes/framework/device/U8SDKInterface.h"

static U8SDKInterface silence;
static U8SDKInterface* channel = &silence;

U8SDKInterface* U8SDKInterface::getInstance() { return channel; }
void U8SDKInterface::setInstance(U8SDKInterface* newChannel) { channel = newChannel ? newChannel : &silence; }
