#pragma once

// What the main scene has to load at a login, and opens for others.
void addMainFeatures();

// Shows the main scene with the city, once its files are there.
void onLoadMainSceneRes();
