/*
 * Turns the text of a script into commands that have been checked. readScript goes through it line
 * by line, split cuts a line into tokens, and readCommand tries these against the rows of kForms
 * until fits accepts one. Reading ends at the first bad line, so the list then holds just the
 * commands before it.
 */
#include "desktop/Script.h"

#include <cctype>
#include <charconv>
#include <cmath>
#include <sstream>

namespace {

// The forms a command may have: a letter an argument, t a text in quotes, n a number, w a word or a text.
struct Form {
    const char* name;
    const char* arguments;
    const char* usage;
};

// Rows of one name are tried in order, and a mistake reports the usage of the last, so they share
// one usage text. An argument becomes optional by a row of its own.
const Form kForms[] = {
    {"wait", "n", "wait SECONDS"},
    {"until", "t", "until \"TEXT\" [SECONDS]"},
    {"until", "tn", "until \"TEXT\" [SECONDS]"},
    {"gone", "t", "gone \"TEXT\" [SECONDS]"},
    {"gone", "tn", "gone \"TEXT\" [SECONDS]"},
    {"tap", "t", "tap \"TEXT\" or tap X Y"},
    {"tap", "nn", "tap \"TEXT\" or tap X Y"},
    {"hold", "nnn", "hold X Y SECONDS"},
    {"drag", "nnnnn", "drag X1 Y1 X2 Y2 SECONDS"},
    {"type", "t", "type \"TEXT\""},
    {"key", "w", "key back"},
    {"background", "", "background"},
    {"foreground", "", "foreground"},
    {"shot", "w", "shot FILE"},
    {"dump", "w", "dump FILE"},
    {"quit", "", "quit [CODE]"},
    {"quit", "n", "quit [CODE]"},
};

struct Token {
    std::string text;
    bool quoted = false;
};

// False when a quote is left open.
bool split(const std::string& line, std::vector<Token>& tokens) {
    for (size_t i = 0; i < line.size();) {
        // Only where a token could begin: a#b stays one word, and within quotes the sign is text.
        if (line[i] == '#') break;
        if (std::isspace(static_cast<unsigned char>(line[i]))) {
            ++i;
            continue;
        }
        Token token;
        if (line[i] == '"') {
            token.quoted = true;
            for (++i; i < line.size() && line[i] != '"'; ++i) {
                if (line[i] != '\\' || i + 1 == line.size()) {
                    token.text += line[i];
                } else {
                    ++i;
                    token.text += line[i] == 'n' ? '\n' : line[i];
                }
            }
            // Here i stands on the closing quote, which the increment steps over, or at the end of
            // the line, when there was none.
            if (i++ == line.size()) return false;
        } else {
            for (; i < line.size() && !std::isspace(static_cast<unsigned char>(line[i])); ++i) token.text += line[i];
        }
        tokens.push_back(std::move(token));
    }
    return true;
}

bool readNumber(const std::string& text, float& number) {
    const char* end = text.data() + text.size();
    // The fixed format takes no exponent, and the whole word must be used up: 1.5 is a number, 1e3
    // and 2s are not. The words inf and nan do parse, hence the test for a finite value.
    const auto result = std::from_chars(text.data(), end, number, std::chars_format::fixed);
    return result.ec == std::errc() && result.ptr == end && std::isfinite(number);
}

bool fits(const std::string& arguments, const std::vector<Token>& tokens, ScriptCommand& command) {
    if (tokens.size() != arguments.size() + 1) return false;
    // A row that fails halfway must leave nothing to the next one tried.
    command.text.clear();
    command.numbers.clear();
    for (size_t i = 0; i < arguments.size(); ++i) {
        const Token& token = tokens[i + 1];
        if (arguments[i] == 'n') {
            float number = 0;
            if (token.quoted || !readNumber(token.text, number)) return false;
            command.numbers.push_back(number);
        } else {
            if (token.text.empty() || (arguments[i] == 't' && !token.quoted)) return false;
            command.text = token.text;
        }
    }
    return command.name != "key" || command.text == "back";
}

std::string readCommand(const std::vector<Token>& tokens, ScriptCommand& command) {
    command.name = tokens[0].text;
    const char* usage = nullptr;
    // For tap 10 20 there are three tokens: the row with t wants two and fails, the row with nn
    // fits.
    for (const Form& form : kForms) {
        if (command.name != form.name) continue;
        if (fits(form.arguments, tokens, command)) return {};
        usage = form.usage;
    }
    return usage ? std::string("write ") + usage : "there is no command " + command.name;
}

}  // namespace

std::string readScript(const std::string& script, std::vector<ScriptCommand>& commands) {
    std::istringstream lines(script);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::vector<Token> tokens;
        const bool closed = split(line, tokens);
        // The loop counts an empty line all the same, so messages give the line's place in the
        // script.
        if (closed && tokens.empty()) continue;
        ScriptCommand command;
        command.line = number;
        command.source = line.substr(line.find_first_not_of(" \t"));
        const std::string error = closed ? readCommand(tokens, command) : "a text has no closing quote";
        if (!error.empty()) return "line " + std::to_string(number) + ", " + command.source + ": " + error;
        commands.push_back(std::move(command));
    }
    return {};
}
