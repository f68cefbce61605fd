/*
 * Paints single effects around (0, 0) in a box of b.w by b.h, with sizes, seeds and the moment of
 * an animation read from the words of the recipe line. The round lights and clouds get their
 * gradient from fillRound, with a clear rim so that no hard edge shows. Callers get the painters
 * by name from effectPainters. No picture depends on an earlier one, since even the random ones
 * start from their seed.
 */
#include <cmath>
#include <random>

#include "paint.h"

namespace {

const Color white{1, 1, 1, 1};

// Fills the current path and uses it up. The gradient is centred on the origin of the current
// transform, so a caller translates or scales first; the half colour sits at 45% of the radius.
void fillRound(cairo_t* cr, double radius, Color middle, Color half, Color rim) {
    cairo_pattern_t* fill = cairo_pattern_create_radial(0, 0, 0, 0, 0, radius);
    cairo_pattern_add_color_stop_rgba(fill, 0, middle.r, middle.g, middle.b, middle.a);
    cairo_pattern_add_color_stop_rgba(fill, 0.45, half.r, half.g, half.b, half.a);
    cairo_pattern_add_color_stop_rgba(fill, 1, rim.r, rim.g, rim.b, rim.a);
    cairo_set_source(cr, fill);
    cairo_fill(cr);
    cairo_pattern_destroy(fill);
}

// glow [tone]: soft round light
void glow(const Brush& b) {
    // The scale turns circle and gradient together into an oval when the box is not square.
    cairo_scale(b.cr, b.w / 2, b.h / 2);
    cairo_arc(b.cr, 0, 0, 1, 0, 2 * M_PI);
    fillRound(b.cr, 1, mix(b.tone.light, white, 0.5), b.tone.base.fade(0.45), b.tone.base.fade(0));
}

// rays [tone] [n=]: light that streams from the middle
void rays(const Brush& b) {
    int count = int(b.words.number("n", 12));
    double radius = std::min(b.w, b.h) / 2;
    for (int i = 0; i < count; ++i) {
        // With 12 rays they stand 30 degrees apart, and half is 9 degrees for even ones and 5.25
        // for odd ones, so broad and narrow rays take turns with gaps between them.
        double angle = 2 * M_PI * i / count, half = M_PI / count * (i % 2 ? 0.35 : 0.6);
        cairo_move_to(b.cr, 0, 0);
        cairo_arc(b.cr, 0, 0, radius, angle - half, angle + half);
        cairo_close_path(b.cr);
    }
    fillRound(b.cr, radius, b.tone.light.fade(0.9), b.tone.light.fade(0.4), b.tone.base.fade(0));
}

// ring [tone] [line=width] [part=degrees]: a bright circle with a halo
void ring(const Brush& b) {
    double line = b.words.number("line", 5), radius = std::min(b.w, b.h) / 2 - line * 1.6;
    if (radius <= 0) return;
    double part = b.words.number("part", 360) * M_PI / 180;
    cairo_set_line_cap(b.cr, CAIRO_LINE_CAP_ROUND);
    // Three faint strokes, each narrower than the last, add up to a halo that is strongest near
    // the line; the last one, under a full line wide, is the bright core. They start at the top
    // and run clockwise.
    for (double spread : {3.0, 2.1, 1.4, 0.8}) {
        cairo_new_path(b.cr);
        cairo_arc(b.cr, 0, 0, radius, -M_PI / 2, -M_PI / 2 + part);
        cairo_set_line_width(b.cr, line * spread);
        setColor(b.cr, spread > 1 ? b.tone.base.fade(0.2) : mix(b.tone.light, white, 0.4));
        cairo_stroke(b.cr);
    }
}

// spinner [tone] [n=]: dots on a circle that fade along it
void spinner(const Brush& b) {
    int count = int(b.words.number("n", 12));
    double radius = std::min(b.w, b.h) / 2;
    for (int i = 0; i < count; ++i) {
        // With 12 dots the strength climbs from 1/12 to 1. At radius 50 the last dot has size 8
        // and its centre at 40, so with its outline of 1.5 it ends at 49.5, just inside the box.
        double strength = double(i + 1) / count, angle = 2 * M_PI * i / count, size = radius * (0.07 + 0.09 * strength);
        cairo_arc(b.cr, cos(angle) * radius * 0.8, sin(angle) * radius * 0.8, size + 1.5, 0, 2 * M_PI);
        setColor(b.cr, b.tone.line.fade(strength * 0.6));
        cairo_fill(b.cr);
        cairo_arc(b.cr, cos(angle) * radius * 0.8, sin(angle) * radius * 0.8, size, 0, 2 * M_PI);
        setColor(b.cr, mix(b.tone.base, b.tone.light, strength).fade(0.15 + 0.85 * strength));
        cairo_fill(b.cr);
    }
}

// streak [tone] [r=] [shift=-1..1]: a slanted gleam that crosses a box
void streak(const Brush& b) {
    // At shift -1 or 1 a gleam of the default width lies wholly outside the box: 200 by 40 gives a
    // way of 140 to each side. The word line= sets half the width of the gleam.
    double shift = b.words.number("shift", 0) * (b.w / 2 + b.h), wide = b.words.number("line", b.h * 0.4);
    roundBox(b.cr, -b.w / 2, -b.h / 2, b.w, b.h, b.words.number("r", 10));
    // Clipped before the move and the turn, so that the clip stays on the box while the gleam
    // slides through it.
    cairo_clip(b.cr);
    cairo_translate(b.cr, shift, 0);
    cairo_rotate(b.cr, 0.45);
    cairo_pattern_t* fill = cairo_pattern_create_linear(-wide, 0, wide, 0);
    for (double at : {0.0, 0.5, 1.0}) cairo_pattern_add_color_stop_rgba(fill, at, 1, 1, 1, at == 0.5 ? 0.85 : 0);
    cairo_set_source(b.cr, fill);
    cairo_rectangle(b.cr, -wide, -b.h * 2, wide * 2, b.h * 4);
    cairo_fill(b.cr);
    cairo_pattern_destroy(fill);
}

// puff [tone] [seed=] [grow=0..1]: a cloud of smoke that swells, rises and thins out
void puff(const Brush& b) {
    std::mt19937 random(unsigned(b.words.number("seed", 1)));
    auto unit = [&] { return random() / 4294967296.0; };
    double grow = b.words.number("grow", 0.5);
    for (int i = 0; i < 9; ++i) {
        // Nine clouds, each a ninth of a life apart. The ages wrap at 1, so grow=0 and grow=1 give
        // the same picture and the smoke can loop. Each cloud takes one random number whatever its
        // age, which keeps it on its own side from frame to frame.
        double age = std::fmod(grow + i / 9.0, 1), side = (unit() - 0.5) * b.w * 0.4, size = b.w * (0.13 + 0.3 * age);
        cairo_save(b.cr);
        // A new cloud rests on the bottom of the box; at age 1 its top would touch the upper edge.
        cairo_translate(b.cr, side * (0.3 + age), b.h / 2 - size - age * (b.h - size * 2));
        cairo_arc(b.cr, 0, 0, size, 0, 2 * M_PI);
        // Zero at both ends of a life, so the jump from the top back to the bottom is not seen.
        double strength = std::sin(age * M_PI) * 0.6;
        fillRound(b.cr, size, b.tone.light.fade(strength), b.tone.base.fade(strength * 0.6), b.tone.base.fade(0));
        cairo_restore(b.cr);
    }
}

// burst [tone] [seed=] [grow=0..1]: sparks that fly apart from a flash
void burst(const Brush& b) {
    std::mt19937 random(unsigned(b.words.number("seed", 1)));
    auto unit = [&] { return random() / 4294967296.0; };
    // As grow goes to 1 the flash widens from 0.35 to 0.85 of the radius, and flash and sparks
    // fade to nothing.
    double grow = b.words.number("grow", 0.5), radius = std::min(b.w, b.h) / 2, fading = 1 - grow;
    cairo_arc(b.cr, 0, 0, radius * (0.35 + 0.5 * grow), 0, 2 * M_PI);
    fillRound(b.cr, radius * (0.35 + 0.5 * grow), white.fade(fading), b.tone.light.fade(fading * 0.6),
              b.tone.base.fade(0));
    cairo_set_line_cap(b.cr, CAIRO_LINE_CAP_ROUND);
    for (int i = 0; i < 26; ++i) {
        // Each spark draws its random numbers in the same order at every grow, so one seed sends
        // the same sparks along the same lines throughout the animation.
        double angle = unit() * 2 * M_PI, far = radius * (0.35 + 0.6 * unit()) * (0.3 + 0.7 * grow),
               tail = radius * 0.16 * (0.3 + fading);
        cairo_move_to(b.cr, cos(angle) * far, sin(angle) * far);
        cairo_line_to(b.cr, cos(angle) * (far - tail), sin(angle) * (far - tail));
        cairo_set_line_width(b.cr, radius * 0.035 * (0.4 + fading));
        // The factor 1.6 keeps the sparks at full strength until grow passes 0.375, while the
        // flash already fades.
        setColor(b.cr, mix(b.tone.light, white, unit()).fade(std::min(1.0, fading * 1.6)));
        cairo_stroke(b.cr);
    }
}

// shadow: a soft dark oval on the ground
void shadow(const Brush& b) {
    cairo_scale(b.cr, b.w / 2, b.h / 2);
    cairo_arc(b.cr, 0, 0, 1, 0, 2 * M_PI);
    Color dark{0.02, 0.05, 0.1, 0.55};
    fillRound(b.cr, 1, dark, dark.fade(0.8), dark.fade(0));
}

// hoop [tone] [line=width]: a band round an oval; a flat size lays it on the ground
void hoop(const Brush& b) {
    // The rim stroke is 3 wider than the band, which leaves an outline of 1.5 on either side.
    const double line = b.words.number("line", 4), rim = line + 3;
    cairo_save(b.cr);
    cairo_scale(b.cr, (b.w - rim) / 2, (b.h - rim) / 2);
    cairo_arc(b.cr, 0, 0, 1, 0, 2 * M_PI);
    // The scale is dropped before the strokes, or the pen would be squashed with the oval. The
    // path itself survives the restore.
    cairo_restore(b.cr);
    cairo_set_line_width(b.cr, rim);
    setColor(b.cr, b.tone.line);
    cairo_stroke_preserve(b.cr);
    cairo_set_line_width(b.cr, line);
    setColor(b.cr, b.tone.base);
    cairo_stroke(b.cr);
}

// beam [tone]: a searchlight that widens upwards
void beam(const Brush& b) {
    cairo_move_to(b.cr, -b.w * 0.06, b.h / 2);
    cairo_line_to(b.cr, -b.w / 2, -b.h / 2);
    cairo_line_to(b.cr, b.w / 2, -b.h / 2);
    cairo_line_to(b.cr, b.w * 0.06, b.h / 2);
    // The gradient runs from the bottom up, so the light is strongest at its narrow foot and gone
    // at the top.
    fillDown(b.cr, b.h / 2, -b.h / 2, b.tone.light.fade(0.75), b.tone.base.fade(0));
}

}  // namespace

const Painters& effectPainters() {
    static const Painters painters = {{"glow", glow},     {"rays", rays}, {"ring", ring},   {"spinner", spinner},
                                      {"streak", streak}, {"puff", puff}, {"burst", burst}, {"shadow", shadow},
                                      {"hoop", hoop},     {"beam", beam}};
    return painters;
}
