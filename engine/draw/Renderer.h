#pragma once
#include <memory>

#include "engine/draw/Image.h"

namespace engine {

class Node;

// Walks the tree and hands it to the graphics library in as few calls as its order allows. A frame in which nothing
// changed repeats the last one's calls. Needs a current OpenGL ES 2 context for its whole life.
class Renderer {
public:
    struct Stats {
        int calls = 0, quads = 0;
    };

    Renderer(int width, int height, bool offscreen);  // offscreen: into a picture of its own
    ~Renderer();

    void draw(Node& scene);
    Image read();  // what the last draw left; waits for it
    const Stats& stats() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};

// Whether the processor does the drawing of the current context.
bool drawsInSoftware();

}  // namespace engine
