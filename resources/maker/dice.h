#pragma once

#include <random>

#include "paint.h"

// Chance for a layer: the same "seed=" always paints the same picture.
struct Dice {
    std::mt19937 engine;
    explicit Dice(const Brush& b) : engine(unsigned(b.words.number("seed", 7))) {}
    double operator()(double from, double to) { return from + (to - from) * (engine() / 4294967296.0); }
};
