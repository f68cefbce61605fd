#pragma once

// What everything that is bought and sold has to load at a login, and opens for others.
void addEconomyFeatures();
