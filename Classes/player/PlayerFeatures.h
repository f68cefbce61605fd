#pragma once

// What the player's units and items have to load at a login, and open for others.
void addPlayerFeatures();
