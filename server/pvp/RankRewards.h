#pragma once

// What the ranks of arena and fight lists bring each day, by mail.
namespace server {

class Players;

// For so many nights, as the last day's end has left the ranks; see Rankings.h.
void payRanks(Players& players, int nights);

}  // namespace server
