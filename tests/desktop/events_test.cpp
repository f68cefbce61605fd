// What the window tells arrives in the game, at the right place of a frame that a resized window scales.
#include "desktop/Events.h"

#include <SDL2/SDL.h>

#include <cmath>

#include "engine/input/Input.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

constexpr int kWidth = 1136, kHeight = 640;

// Puts made-up SDL events into the queue of a window that needs no display, and writes what the
// game hears into one line of text. Each entry ends in a space, except for typed text, so a whole
// course of events can be compared with one string.
class WindowEventsTest : public EngineTest, public KeyboardDelegate {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // Has to come before the video system starts. The override priority wins even over a
        // driver that the environment names.
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "dummy", SDL_HINT_OVERRIDE);
        ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
        window = SDL_CreateWindow("", 0, 0, kWidth, kHeight, 0);
        SDL_SetWindowSize(window, 3000, 2 * kHeight);  // the frame is twice as large, with 364 pixels on either side
        // Takes in the events of creating and resizing the window, so that none of them is left
        // for the first case.
        readEvents(kWidth, kHeight, state);

        // Makes one handler for each kind of touch. It writes the finger and the rounded place,
        // such as "down 0:100,100 ".
        const auto note = [this](const char* what) {
            return [=](Touch& touch) {
                log += what + std::to_string(touch.finger()) + ":" + std::to_string(std::lround(touch.location().x)) +
                       "," + std::to_string(std::lround(touch.location().y)) + " ";
            };
        };
        // note's handler returns nothing, so the comma supplies the true that this one has to
        // answer with.
        const auto began = [=](Touch& touch) { return note("down ")(touch), true; };
        scene->listenToTouches({began, note("move "), note("up "), note("cancel ")});
        input().listenToKeys(scene, [this](Key key) { log += key == Key::back ? "back " : ""; });
        input().attachKeyboard(this);
    }
    void TearDown() override {
        // Ends the tie to this object before the window and the base fixture go.
        input().detachKeyboard(this);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        EngineTest::TearDown();
    }

    void insertText(const char* text, size_t) override { log += text; }
    void deleteBackward() override { log += "delete "; }

    // x and y are window pixels from the upper left corner, while the game counts from the lower
    // left: (564, 1080) becomes (564 - 364) / 2 = 100 and 640 - 1080 / 2 = 100. SDL_Event is a
    // union, so motion and clicks must fill different members. For a motion, button is the one
    // held down, and 0 means none.
    SDL_Event mouse(Uint32 type, int x, int y, int button = SDL_BUTTON_LEFT, Uint32 which = 0) const {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.windowID = SDL_GetWindowID(window);
            event.motion.which = which;
            event.motion.state = button ? SDL_BUTTON(button) : 0;
            event.motion.x = x, event.motion.y = y;
        } else {
            event.button.windowID = SDL_GetWindowID(window);
            event.button.which = which;
            event.button.button = static_cast<Uint8>(button);
            event.button.x = x, event.button.y = y;
        }
        return event;
    }
    // SDL gives fingers as fractions of the window, from 0 to 1 with y downwards: 0.5 across is
    // pixel 1500, hence (1500 - 364) / 2 = 568, and a y of 0 is the top, 640. The ids 0 and 1
    // reach the game as 1 and 2, while the mouse is 0.
    SDL_Event finger(Uint32 type, SDL_FingerID id, float x, float y) const {
        SDL_Event event{};
        event.type = type;
        event.tfinger.windowID = SDL_GetWindowID(window);
        event.tfinger.fingerId = id;
        event.tfinger.x = x, event.tfinger.y = y;
        return event;
    }
    static SDL_Event key(Uint32 type, SDL_Keycode code) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = code;
        return event;
    }
    static SDL_Event text(const char* typed) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // Copies at most what the event's fixed array holds and always ends it with a zero.
        SDL_strlcpy(event.text.text, typed, sizeof event.text.text);
        return event;
    }
    static SDL_Event news(SDL_WindowEventID what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = static_cast<Uint8>(what);
        return event;
    }

    SDL_Window* window = nullptr;
    WindowState state;
    std::string log;
};

TEST_F(WindowEventsTest, EachReachesWhomItIsMeantFor) {
    // The cases share one window and one state, so their order matters: a case that hides the
    // window is followed by one that brings it back. The two flags tell what the state must be
    // after the case, and only the exceptions spell them out.
    const struct {
        const char* what;
        std::vector<SDL_Event> events;
        const char* heard;
        bool isHidden = false, isStale = false;
    } cases[] = {
        {"the mouse",
         {mouse(SDL_MOUSEBUTTONDOWN, 564, 1080), mouse(SDL_MOUSEMOTION, 364, 0), mouse(SDL_MOUSEBUTTONUP, 2636, 1280)},
         "down 0:100,100 move 0:0,640 up 0:1136,0 "},
        {"a mouse that only passes by", {mouse(SDL_MOUSEMOTION, 564, 1080, 0)}, ""},
        {"its other button", {mouse(SDL_MOUSEBUTTONDOWN, 564, 1080, SDL_BUTTON_RIGHT)}, ""},
        {"the mouse that a finger moves", {mouse(SDL_MOUSEBUTTONDOWN, 564, 1080, 1, SDL_TOUCH_MOUSEID)}, ""},
        {"two fingers",
         {finger(SDL_FINGERDOWN, 0, 0.5f, 0.5f), finger(SDL_FINGERDOWN, 1, 0.5f, 0),
          finger(SDL_FINGERMOTION, 0, 0.5f, 1), finger(SDL_FINGERUP, 1, 0.5f, 0), finger(SDL_FINGERUP, 0, 0.5f, 1)},
         "down 1:568,320 down 2:568,640 move 1:568,0 up 2:568,640 up 1:568,0 "},
        {"the way back", {key(SDL_KEYDOWN, SDLK_ESCAPE), key(SDL_KEYUP, SDLK_ESCAPE)}, "back "},
        {"typing",
         {text("ö"), key(SDL_KEYDOWN, SDLK_BACKSPACE), key(SDL_KEYUP, SDLK_BACKSPACE), key(SDL_KEYDOWN, SDLK_RETURN)},
         "ödelete \n"},
        {"a window that goes away under the mouse",
         {mouse(SDL_MOUSEBUTTONDOWN, 564, 1080), news(SDL_WINDOWEVENT_HIDDEN)},
         "down 0:100,100 cancel 0:100,100 ",
         true},
        {"and comes back", {news(SDL_WINDOWEVENT_SHOWN)}, ""},
        {"one that lay under another", {news(SDL_WINDOWEVENT_EXPOSED)}, "", false, true},
        {"one that is minimized", {news(SDL_WINDOWEVENT_MINIMIZED)}, "", true},
        {"and restored", {news(SDL_WINDOWEVENT_RESTORED)}, ""},
    };
    EXPECT_TRUE(state.isStale);  // with its new size
    for (const auto& each : cases) {
        log.clear();
        // Nothing in this test but this line clears the flag, so each case shows whether its own
        // events set it.
        state.isStale = false;
        // SDL_PushEvent wants a pointer to a changeable event and copies it into the queue, so a
        // copy that lives for one round is enough.
        for (SDL_Event event : each.events) SDL_PushEvent(&event);
        readEvents(kWidth, kHeight, state);
        frame();
        EXPECT_EQ(log, each.heard) << each.what;
        EXPECT_EQ(state.hidden, each.isHidden) << each.what;
        EXPECT_EQ(state.isStale, each.isStale) << each.what;
        EXPECT_FALSE(state.closed) << each.what;
    }

    // Comes last, as every case above expects the window to be still open.
    SDL_Event quit{SDL_QUIT};
    SDL_PushEvent(&quit);
    readEvents(kWidth, kHeight, state);
    EXPECT_TRUE(state.closed);
}

}  // namespace
