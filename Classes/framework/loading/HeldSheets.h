#pragma once
#include <initializer_list>
#include <vector>

#include "engine/draw/FrameCache.h"

// Keeps sheets loaded for as long as it lives, as a member of the screen that shows their frames.
class HeldSheets {
public:
    HeldSheets(std::initializer_list<const char*> sheets) : sheets_(sheets) {
        for (const char* sheet : sheets_) engine::frames().addSheet(sheet);
    }
    ~HeldSheets() {
        for (const char* sheet : sheets_) engine::frames().removeSheet(sheet);
    }
    HeldSheets(const HeldSheets&) = delete;
    HeldSheets& operator=(const HeldSheets&) = delete;

private:
    std::vector<const char*> sheets_;
};
