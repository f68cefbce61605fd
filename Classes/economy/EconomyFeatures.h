#pragma once

// The screens of shops, draws and events that others open.
void addEconomyFeatures();
