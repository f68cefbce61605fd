#pragma once

// The login scene, and the way back to a game server that was lost.
void addLoginFeatures();
