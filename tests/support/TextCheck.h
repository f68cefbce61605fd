#pragma once
#include <string>
#include <vector>

// What a player would find wrong with a text on the screen.
struct TextFault {
    std::string text, other;  // as they read; the other one of an overlap
    std::string what;         // a sentence that names them
};

// Of all texts that can be seen now, judged by their letters and not by their boxes:
// - a bare text id, or a placeholder that nobody filled;
// - letters beyond the screen's edge;
// - letters over those of another text, unless both are dimmed by a popup, or a panel of its own lies between them.
// What a list clips isn't there. A text that runs an action, or rides on something that does, may be anywhere.
std::vector<TextFault> findTextFaults();
