#pragma once
#include <string>

namespace engine {

// What the game asks of its drawing surface. The application layer may grant less where nothing needs it.
struct SurfaceRequest {
    int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
};

// The game as the application layer sees it.
class Application {
public:
    virtual ~Application() = default;

    virtual SurfaceRequest surface() const { return {}; }
    virtual bool launched() = 0;  // the surface stands, its size is known; false ends the process
    virtual void enteredBackground() = 0;
    virtual void willEnterForeground() = 0;
};

// The one door into the game's library.
Application& application();

}  // namespace engine
