#pragma once

// What battles have to load at a login.
void addBattleFeatures();
