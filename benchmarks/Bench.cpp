/*
 * Opens a surface, connects a renderer to the director and times frames on them. The constructor
 * tries a window first and memory second, and ends the program if both fail. The destructor takes
 * the director down before the members go.
 */
#include "benchmarks/Bench.h"

#include <GLES2/gl2.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string>

#include "desktop/Events.h"

using namespace engine;

Bench::Bench() {
    std::string error;
    surface_ = openWindow("benchmark", kWidth, kHeight, {}, error);
    if (!surface_) {
        std::fprintf(stderr, "%s\nDrawing into memory instead.\n", error.c_str());
        surface_ = openOffscreen(kWidth, kHeight, {}, error);
        if (!surface_) {
            std::fprintf(stderr, "%s\n", error.c_str());
            std::exit(EXIT_FAILURE);
        }
        renderer_ = std::make_unique<Renderer>(kWidth, kHeight, true);
    } else {
        // Waiting for the display would otherwise set the length of a frame.
        surface_->setVerticalSync(false);
        renderer_ = std::make_unique<Renderer>(kWidth, kHeight, false);
    }
    director().setFrameSize({kWidth, kHeight});
    director().setRenderer(renderer_.get());
}

Bench::~Bench() {
    // The renderer and the surface still exist here, as members are destroyed after this body, the
    // renderer first.
    director().shutDown();
    director().setRenderer(nullptr);
}

double Bench::measure(const std::function<void()>& step) {
    using Time = std::chrono::steady_clock;
    constexpr int warmUp = 20, fewest = 5;
    constexpr double longEnough = 1500;
    WindowState window;
    Time::time_point start;
    for (int frame = 0;; ++frame) {
        // Frames 0 to 19 are not counted. Until then the start is unset, but the frame number is
        // tested before the time is used.
        if (frame == warmUp) start = Time::now();
        const double passed = std::chrono::duration<double, std::milli>(Time::now() - start).count();
        // Needs both 5 counted frames and 1500 milliseconds: frames of 10 stop after 150 of them,
        // frames of 400 after 5, at 2000.
        if (frame >= warmUp + fewest && passed >= longEnough) return passed / (frame - warmUp);
        readEvents(kWidth, kHeight, window);
        step();
        if (!director().step(1.0f / 60)) continue;
        surface_->present();
        glFinish();  // a frame counts when its pixels are there
    }
}
