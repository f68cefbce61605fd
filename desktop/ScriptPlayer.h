#pragma once
#include <functional>
#include <string>
#include <vector>

#include "desktop/Script.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/draw/Image.h"
#include "engine/nodes/Node.h"

// Plays a script on the running game the way a player would: through touches, keys and what stands on the screen. Its
// time is the frames that it is told of, also while the game is paused.
class ScriptPlayer {
public:
    // Files that the script names without a folder go to `folder`; `picture` shows the stage as it is now.
    ScriptPlayer(std::vector<ScriptCommand> commands, std::string folder, std::function<engine::Image()> picture);

    void step(float seconds);  // before each frame, with its length
    bool isOver() const { return next_ == commands_.size(); }
    const ScriptCommand& command() const { return commands_.at(next_); }  // that is under way
    int exitCode() const { return exitCode_; }
    const std::string& failure() const { return failure_; }  // which command, why, and what was on the screen

private:
    using Command = const ScriptCommand&;

    // Each does its part of a frame and answers whether the command is done.
    bool perform(Command command);
    bool awaitText(Command command, bool present);
    bool tapText(Command command);
    bool touch(engine::Point from, engine::Point to, float seconds);
    bool type(Command command);
    bool back();
    bool shot(Command command);
    bool dump(Command command);
    bool quit(Command command);

    bool keepTrying(Command command, float patience, const std::string& reason);
    bool fail(Command command, const std::string& reason);
    std::string pathOf(const std::string& file) const;

    // `sent`: all that the command does waits for the game's next frame.
    enum class Phase { start, down, sent };

    std::vector<ScriptCommand> commands_;
    std::string folder_;
    std::function<engine::Image()> picture_;
    size_t next_ = 0;
    int exitCode_ = 0;
    std::string failure_;

    // Of the command under way.
    float elapsed_ = 0;
    Phase phase_ = Phase::start;
    engine::Ref<engine::Node> target_;
    engine::Point targetAt_;  // design pixels
};
