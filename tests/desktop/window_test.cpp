// A resized window scales the frame and keeps its shape.
#include <gtest/gtest.h>

#include "desktop/Surface.h"

using engine::Rect;

TEST(WindowTest, TheFrameStandsInTheMiddleAsLargeAsItFits) {
    EXPECT_EQ(frameInWindow(1136, 640, 1136, 640), (Rect{0, 0, 1136, 640}));
    EXPECT_EQ(frameInWindow(1136, 640, 3000, 1280), (Rect{364, 0, 2272, 1280}));
    EXPECT_EQ(frameInWindow(1136, 640, 568, 600), (Rect{0, 140, 568, 320}));
}
