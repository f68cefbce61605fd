#pragma once
#include <memory>
#include <string>

#include "desktop/DesktopChannel.h"
#include "desktop/DesktopPlatform.h"
#include "desktop/Loop.h"
#include "engine/draw/Renderer.h"

enum class Drawing { off, intoMemory, inWindow };

constexpr const char* kAccount = "veteran";

// Where the game and its server find their tables, and keep their files until it goes.
struct DataFolder {
    DataFolder();
    ~DataFolder();
    std::string path;
};

// The real game before its first frame, logged in as the veteran against the practice server at this port. One to a
// process. Throws a std::runtime_error that says what is missing.
class LaunchedGame {
public:
    LaunchedGame(Drawing drawing, int port, int width = 1136, int height = 640);
    ~LaunchedGame();

    Surface& surface() { return *surface_; }

private:
    std::unique_ptr<Surface> surface_;
    std::unique_ptr<DesktopPlatform> platform_;
    DesktopChannel channel_{leaveGame};
    std::unique_ptr<engine::Renderer> renderer_;
};
