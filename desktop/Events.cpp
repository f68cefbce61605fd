/*
 * Turns SDL's events into the engine's touches, keys and typed text, and into flags about the
 * window. readEvents empties the queue once a call and sends each position through inFrame, so the
 * game sees coordinates of its own frame only. The flags in WindowState outlive the call: closed
 * and isStale are only ever set here, and it is the caller who clears isStale. Text arrives only
 * while showTextInput has it switched on.
 */
#include "desktop/Events.h"

#include <SDL.h>

#include "desktop/Surface.h"
#include "engine/input/Input.h"

using namespace engine;

namespace {

constexpr int kMouse = 0;  // real fingers count from 1

// From a place in a window, counted from its upper left corner: pixels for the mouse, parts of its size for a finger.
Point inFrame(Uint32 windowId, Point at, bool isFinger, int width, int height) {
    // If the window is no longer found, it is taken to be as large as the frame.
    int windowWidth = width, windowHeight = height;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    if (isFinger) at = {at.x * windowWidth, at.y * windowHeight};
    const Rect shown = frameInWindow(width, height, windowWidth, windowHeight);
    // SDL counts y downwards and the frame upwards, hence the flip. With a frame of 1136x640 that
    // fills a window of 2272x1280, a mouse at (1136, 320) becomes (1136, 960) and, halved, (568,
    // 480).
    return Point{at.x - shown.x, windowHeight - at.y - shown.y} * (width / shown.width);
}

template <class MouseEvent>
Point mouseInFrame(const MouseEvent& mouse, int width, int height) {
    return inFrame(mouse.windowID, {static_cast<float>(mouse.x), static_cast<float>(mouse.y)}, false, width, height);
}

void pressKey(SDL_Keycode key) {
    // SDL sends no text for Return, so the line break is typed here.
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) input().textTyped("\n");
    if (key == SDLK_BACKSPACE) input().keyReleased(Key::backspace);  // goes on while the key is held
}

void releaseKey(SDL_Keycode key) {
    if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) input().keyReleased(Key::back);
}

void followWindow(Uint8 event, WindowState& window) {
    if (event == SDL_WINDOWEVENT_HIDDEN || event == SDL_WINDOWEVENT_MINIMIZED) {
        window.hidden = true;
        input().touchCancelled(kMouse);  // its end would not reach us
    }
    if (event == SDL_WINDOWEVENT_SHOWN || event == SDL_WINDOWEVENT_RESTORED) window.hidden = false;
    // The picture has to be presented again, even if nothing in the game has changed.
    if (event == SDL_WINDOWEVENT_EXPOSED || event == SDL_WINDOWEVENT_SIZE_CHANGED) window.isStale = true;
}

}  // namespace

void readEvents(int width, int height, WindowState& window) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT:
                window.closed = true;
                break;
            case SDL_WINDOWEVENT:
                followWindow(event.window.event, window);
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP: {
                // SDL also reports a finger as a mouse. Those copies are dropped, or one touch
                // would reach the game twice.
                if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
                const Point at = mouseInFrame(event.button, width, height);
                if (event.type == SDL_MOUSEBUTTONDOWN)
                    input().touchBegan(kMouse, at);
                else
                    input().touchEnded(kMouse, at);
                break;
            }
            case SDL_MOUSEMOTION:
                // Without the left button held there is no touch that could move.
                if (event.motion.which == SDL_TOUCH_MOUSEID || !(event.motion.state & SDL_BUTTON_LMASK)) break;
                input().touchMoved(kMouse, mouseInFrame(event.motion, width, height));
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: {
                // Keeps a finger's number small and clear of the mouse's 0: id 2003 becomes 4. It
                // is the same for down, motion and up, which ties the three together.
                const int finger = 1 + static_cast<int>(event.tfinger.fingerId % 1000);
                const Point at =
                    inFrame(event.tfinger.windowID, {event.tfinger.x, event.tfinger.y}, true, width, height);
                if (event.type == SDL_FINGERDOWN)
                    input().touchBegan(finger, at);
                else if (event.type == SDL_FINGERUP)
                    input().touchEnded(finger, at);
                else
                    input().touchMoved(finger, at);
                break;
            }
            case SDL_KEYDOWN:
                pressKey(event.key.keysym.sym);
                break;
            case SDL_KEYUP:
                releaseKey(event.key.keysym.sym);
                break;
            case SDL_TEXTINPUT:
                input().textTyped(event.text.text);
                break;
            default:
                break;
        }
    }
}

std::string clipboardText() {
    // SDL allocates this text, and it is the caller's to free, so it is copied first. Null reads
    // as an empty text.
    char* text = SDL_GetClipboardText();
    const std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

void showTextInput(bool on) { on ? SDL_StartTextInput() : SDL_StopTextInput(); }
