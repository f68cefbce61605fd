#pragma once
#include "desktop/DesktopChannel.h"
#include "tests/support/EngineTest.h"

// The real game from its boot scene on, without a screen. No login comes by itself unless a test wants it.
class GameTest : public EngineTest {
protected:
    void SetUp() override;
    void TearDown() override;

    void start(engine::Size screen);  // anew, on another screen

    DesktopChannel channel{[this] { ++exits; }};
    int exits = 0;
    bool startsWithLogin = false;
};
