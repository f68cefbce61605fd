#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/app/Director.h"
#include "engine/nodes/Node.h"
#include "tests/support/Folders.h"

// A running engine without a screen: a clock that only steps move, a fixed seed, the real resource pack, a folder of
// its own to write to. A warning that the test did not announce fails it.
class EngineTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    // Frames of 1/60 s.
    void run(float seconds);
    void frame() { run(1.0f / 60); }

    void expectWarning(const std::string& part) { expected_.push_back(part); }
    const std::string& folder() const { return folder_; }

    void press(float x, float y);
    void drag(float x, float y);
    void release(float x, float y);
    void tap(float x, float y);

    engine::Ref<engine::Node> scene;

private:
    std::vector<std::string> warnings_, expected_;
    std::string folder_;
};
