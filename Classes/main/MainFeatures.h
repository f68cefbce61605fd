#pragma once

// What the main scene has to load at a login, and opens for others.
void addMainFeatures();
