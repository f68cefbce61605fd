#pragma once
#include <string>
#include <vector>

namespace server {

class PracticeServer;

// Lets a row of Chat_Marquee_Config run over the screen of everybody who plays, with these words in its gaps.
void announce(PracticeServer& server, int banner, const std::vector<std::string>& words);

}  // namespace server
