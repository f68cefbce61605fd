#pragma once
#include <string>
#include <vector>

// One line of a script. Which texts and numbers it has is checked when the script is read.
struct ScriptCommand {
    int line = 0;
    std::string source;  // as written
    std::string name, text;
    std::vector<float> numbers;
};

// One command a line, # begins a comment. Answers what is wrong with the first bad line, or nothing.
std::string readScript(const std::string& script, std::vector<ScriptCommand>& commands);
