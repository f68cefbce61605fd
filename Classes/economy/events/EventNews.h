#pragma once

// Lets the city know of the events: their loading step, red dots, and what its corner and balloon announce.
void addEventNews();
