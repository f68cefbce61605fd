#pragma once

// The screens of items and rewards that others open.
void addBagFeatures();
