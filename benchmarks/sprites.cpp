// Bouncing sprites, a node each, moved every frame. Arguments: how many, and their size in pixels. The last line is the
// milliseconds that a frame takes.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <vector>

#include "benchmarks/Bench.h"
#include "engine/nodes/Sprite.h"

using namespace engine;

namespace {

constexpr int kPicture = 32;

// A white disc with a soft edge.
Image disc() {
    // Pixels go in row by row, so i % kPicture is the column and i / kPicture the row.
    Image image{kPicture, kPicture, false, {}};
    for (int i = 0; i < kPicture * kPicture; ++i) {
        // Columns run from 0 to 31, so 15.5 is the middle, and the disc comes out symmetrical.
        const float x = static_cast<float>(i % kPicture) - 15.5f, y = static_cast<float>(i / kPicture) - 15.5f;
        // The clamp keeps the cast within a byte: in a corner 256 - 240.25 - 240.25 is negative
        // and becomes 0. Alpha is 200 up to about 7.5 pixels from the middle and reaches 0 at 16.
        const auto alpha = static_cast<uint8_t>(std::clamp(256 - x * x - y * y, 0.0f, 200.0f));
        image.pixels.insert(image.pixels.end(), 4, alpha);
    }
    return image;
}

struct Ball {
    Sprite* sprite;
    float x, y, dx, dy;
};

void move(Ball& ball) {
    ball.x += ball.dx;
    ball.y += ball.dy;
    // Only the direction turns; the position may overshoot by one step. From x = 1 with dx = -2
    // the ball gets to -1, and the next step brings it back to 1.
    if (ball.x < 0 || ball.x > kWidth - kPicture) ball.dx = -ball.dx;
    if (ball.y < 0 || ball.y > kHeight - kPicture) ball.dy = -ball.dy;
    ball.sprite->setPosition(ball.x, ball.y);
}

}  // namespace

int main(int count, char** arguments) {
    std::vector<Ball> balls(count > 1 ? std::max(0, std::atoi(arguments[1])) : 1000);
    const float size = count > 2 ? static_cast<float>(std::atof(arguments[2])) : kPicture;

    uint32_t seed = 1;
    const auto random = [&seed](float limit) {
        // Unsigned overflow wraps, as is meant here. The upper 24 bits fit a float exactly, and
        // divided by 2^24 they give 0 up to, but not including, 1.
        seed = seed * 1664525u + 1013904223u;
        return static_cast<float>(seed >> 8) / 16777216.0f * limit;
    };
    Bench bench;
    Node* const scene = Node::create();
    Texture* const texture = Texture::create(disc());
    for (Ball& ball : balls) {
        // Braces evaluate from left to right, so x, y, dx and dy draw their numbers in the same
        // order on each run.
        ball = {Sprite::createWithTexture(texture), random(kWidth - 32), random(kHeight - 32), random(4) - 2,
                random(4) - 2};
        ball.sprite->setAnchor(0, 0);
        ball.sprite->setScale(size / kPicture);
        scene->addChild(ball.sprite);
    }
    director().run(scene);
    const double milliseconds = bench.measure([&] {
        for (Ball& ball : balls) move(ball);
    });
    std::printf("%.3f\n", milliseconds);
}
