#pragma once

// The screens of the commander and of his soldiers, and the news of his levels.
void addCommanderFeatures();
