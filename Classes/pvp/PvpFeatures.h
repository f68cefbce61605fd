#pragma once

// Arena, tower, mines, the monsters in the city, and the rankings.
void addPvpFeatures();
