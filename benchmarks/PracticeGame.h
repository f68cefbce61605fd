#pragma once
#include <functional>
#include <memory>
#include <string>

#include "desktop/DesktopChannel.h"
#include "desktop/DesktopPlatform.h"
#include "engine/draw/Renderer.h"

enum class Drawing { off, intoMemory, inWindow };

// How far a script is played: to its last command, or on until nothing has blocked touches for half a second.
enum class Until { itsEnd, rest };

// How long the frames of a stretch took, in milliseconds. A drawn one counts until its pixels are there.
struct FrameTimes {
    double total = 0;  // with the pauses between them
    double mean = 0, longest = 0;
    int frames = 0, allocating = 0;
};

// The real game from its first frame on, against a practice server in a temporary folder whose player is the veteran.
// One to a process, made before any thread. Whatever goes wrong throws a std::runtime_error that says what.
class PracticeGame {
public:
    explicit PracticeGame(Drawing drawing, int width = 1136, int height = 640);
    ~PracticeGame();

    // At a display's pace. `isOver` comes before each frame, with its length, and isn't timed.
    FrameTimes measure(const std::function<bool(float seconds)>& isOver);
    FrameTimes measure(const std::string& script, Until until);

    // Ahead of real time and until the game rests, for the way to what is measured.
    void hurry(const std::string& script);
    void hurryIntoCity();

private:
    struct Folder {
        Folder();
        ~Folder();
        std::string path;
    };

    void frame(float seconds);

    Folder folder_;
    std::unique_ptr<Surface> surface_;
    std::unique_ptr<DesktopPlatform> platform_;
    DesktopChannel channel_{[] {}};
    std::unique_ptr<engine::Renderer> renderer_;
    Drawing drawing_;
};
