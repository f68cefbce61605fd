#pragma once
#include <memory>
#include <string>

#include "engine/app/Application.h"
#include "engine/base/Geometry.h"

// Where frames end up: a window, or memory when offscreen. Holds the OpenGL ES 2 context, current from the start.
class Surface {
public:
    virtual ~Surface() = default;

    virtual void setTitle(const std::string& title) = 0;
    virtual void present() = 0;  // shows what was drawn
    virtual void aim() {}        // the next frame at the size that the window has now
    virtual void setVerticalSync(bool on) = 0;

    int width() const { return width_; }  // of the game's frame; a resized window scales it
    int height() const { return height_; }

protected:
    int width_ = 0, height_ = 0;
};

// Where a window shows the frame: in its middle, as large as the frame's shape allows.
engine::Rect frameInWindow(int width, int height, int windowWidth, int windowHeight);

// Null with a sentence in `error` when there is no such surface to be had.
std::unique_ptr<Surface> openWindow(const std::string& title, int width, int height,
                                    const engine::SurfaceRequest& request, std::string& error);
std::unique_ptr<Surface> openOffscreen(int width, int height, const engine::SurfaceRequest& request,
                                       std::string& error);
