#pragma once

#include <cmath>

#include "dice.h"

// What the painters of moving light, fire and smoke share. Each frame is painted alone from its time t=0..1, so every
// frame of an animation must draw the same numbers in the same order.

constexpr double fullTurn = 2 * M_PI;
constexpr Color pureWhite{1, 1, 1, 1};

// 0 up to "from", 1 from "to" on, and even between them.
inline double within(double t, double from, double to) { return std::clamp((t - from) / (to - from), 0.0, 1.0); }
inline double slowing(double t, double power = 3) { return 1 - std::pow(1 - t, power); }

// A layer with span=from,to lives only in that part of its animation. False outside of it.
inline bool isAlive(const Brush& b, double& t) {
    auto span = b.words.pair("span", 0, 1);
    t = (b.words.number("t", 0.5) - span.first) / (span.second - span.first);
    return t >= 0 && t < 1;
}

inline void circle(cairo_t* cr, double x, double y, double radius) {
    cairo_new_sub_path(cr);
    cairo_arc(cr, x, y, std::max(0.0, radius), 0, fullTurn);
}

inline void fillWith(cairo_t* cr, Color color) {
    setColor(cr, color);
    cairo_fill(cr);
}

// Strokes the path as light: a halo, a dark seam that keeps it visible on sand and snow, its colour, a white core.
inline void strokeLight(cairo_t* cr, const Tone& tone, double width, double alpha = 1) {
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
    const std::pair<double, Color> coats[] = {{width * 2 + 4, tone.base.fade(0.2)},
                                              {width + 2.2, mix(tone.dark, tone.line, 0.2).fade(0.8)},
                                              {width, tone.base},
                                              {width * 0.45, mix(tone.light, pureWhite, 0.75)}};
    for (auto& [wide, color] : coats) {
        cairo_set_line_width(cr, wide);
        setColor(cr, color.fade(alpha));
        cairo_stroke_preserve(cr);
    }
    cairo_new_path(cr);
}
