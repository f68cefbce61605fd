#pragma once
#include <functional>
#include <memory>

#include "desktop/Surface.h"
#include "engine/app/Director.h"
#include "engine/draw/Renderer.h"

constexpr int kWidth = 1136, kHeight = 640;

// Runs the engine in a window, or in memory where there is no display, as fast as it can.
class Bench {
public:
    Bench();
    ~Bench();

    // The mean length of a frame, in milliseconds; `step` comes before each.
    double measure(const std::function<void()>& step);

private:
    std::unique_ptr<Surface> surface_;
    std::unique_ptr<engine::Renderer> renderer_;
};
