#pragma once
#include <functional>
#include <optional>
#include <string>

#include "benchmarks/LaunchedGame.h"
#include "server/machinery/PracticeServer.h"

// How far a script is played: to its last command, or on until nothing has blocked touches for half a second.
enum class Until { itsEnd, rest };

constexpr const char* kLogIn = "until \"Home beach\" \n tap \"Login_GO_N.png\"";  // a script

// How long the frames of a stretch took, in milliseconds. A drawn one counts until its pixels are there.
struct FrameTimes {
    double total = 0;  // with the pauses between them
    double mean = 0, longest = 0;
    int frames = 0, allocating = 0;
};

// The real game from its first frame on, against a practice server in a temporary folder whose player is the veteran.
// The server works between the frames, and isn't timed. One to a process. Whatever goes wrong throws a
// std::runtime_error that says what.
class PracticeGame {
public:
    explicit PracticeGame(Drawing drawing, int width = 1136, int height = 640);

    // At a display's pace. `isOver` comes before each frame, with its length, and isn't timed.
    FrameTimes measure(const std::function<bool(float seconds)>& isOver);
    FrameTimes measure(const std::string& script, Until until);

    // Ahead of real time and until the game rests, for the way to what is measured.
    void hurry(const std::string& script);
    void hurryIntoCity();

    // Frames of 1/60 s without a pause; answers the seconds of play to a second of the processor's time.
    double race(const std::function<bool()>& isOver);

    // The server's side is again as it was at first. The game learns it with the next login, or when the line breaks.
    void startOver();

    int frames() const { return frames_; }  // so far

    void playByHand();  // until the window is closed

    server::Player& player();    // as the server has her
    server::Session& session();  // once she has logged in

private:
    void frame(float seconds);

    DataFolder folder_;
    engine::Ref<server::PracticeServer> server_;
    std::optional<LaunchedGame> game_;
    Drawing drawing_;
    int frames_ = 0;
};

double residentMegabytes();  // of this process

// Runs `work` in a process of its own, where it finds no picture, letter or table that another has paid for. Answers
// nothing when it has failed, and says why. Only before any thread is made.
std::optional<double> runApart(const std::function<double()>& work);
