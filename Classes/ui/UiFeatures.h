#pragma once

// The boxes and the tutorial, for the floors below that can't include them.
void addUiFeatures();
