// What stays on a unit or follows a bullet. These loop: t=1 looks like t=0. With "once" they swell and die away
// instead.

#include "particles.h"

namespace {

double strengthOf(const Brush& b, double t) {
    // Up during the first 0.15 of the time, down between 0.65 and 1; a looping aura stays at 1.
    return b.words.has("once") ? slowing(within(t, 0, 0.15), 2) * (1 - within(t, 0.65, 1)) : 1;
}

// Draws the icon that the layer's second word names.
void stamp(const Brush& b, double x, double y, double size, double degrees = 0) {
    // Also leaves out motes that are just appearing or vanishing, whose size goes to zero.
    if (size < 3) return;
    cairo_save(b.cr);
    cairo_translate(b.cr, x, y);
    cairo_rotate(b.cr, degrees * M_PI / 180);
    paintIcon({b.cr, size, size, b.words, b.tone, b.name, b.place, b.library});
    cairo_restore(b.cr);
}

// motes ICON [n=] [r=size] [down] [spin=degrees] [once] [seed=]: small signs that rise through the box, or sink
void motes(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    Dice dice(b);
    const int count = int(b.words.number("n", 5));
    const double largest = b.words.number("r", 22);
    for (int i = 0; i < count; ++i) {
        // Steps of 0.618 scatter the phases without clumps for any count: 0.3, 0.918, 0.536,
        // 0.154, 0.772.
        double phase = std::fmod(i * 0.618 + 0.3, 1), size = largest * dice(0.7, 1);
        // With "once" a mote starts at up to 0.4 and lives for 0.6, so the last is gone by t=1.
        // Otherwise its age wraps round.
        double age = b.words.has("once") ? within(t, phase * 0.4, phase * 0.4 + 0.6) : std::fmod(t + phase, 1);
        // Each mote has its own column: five of size 22 in a width of 122 stand at -40, -20, 0, 20
        // and 40. The climb takes 0.7 of the free height and the random shift up to 0.15 either
        // way, so all stay within the box.
        double x = ((i + 0.5) / count - 0.5) * (b.w - largest),
               y = (0.5 - age) * (b.h - largest) * 0.7 + dice(-0.15, 0.15) * (b.h - largest);
        // The size is zero at both ends of the age, which hides the jump back to the start and
        // that of the angle.
        stamp(b, x, b.words.has("down") ? -y : y, size * std::sqrt(std::abs(sin(age * M_PI))),
              b.words.number("spin", 0) * (age + phase));
    }
}

// orbit ICON [n=] [r=size]: signs that circle on a flat ring, smaller on its far side
void orbit(const Brush& b) {
    const int count = int(b.words.number("n", 3));
    // Half a sign is kept free on each side, so that the largest still fits into the box.
    const double size = b.words.number("r", 22), wide = (b.w - size) / 2, high = (b.h - size) / 2;
    for (int i = 0; i < count; ++i) {
        // In one loop each sign moves only to the place of the next, which looks the same: with
        // three, by 120 degrees.
        double angle = fullTurn * (i + b.words.number("t", 0)) / count;
        cairo_save(b.cr);
        // The scale bends the arc into an oval and is undone before the stroke, which would
        // otherwise be thicker on one axis than on the other.
        cairo_scale(b.cr, wide, high);
        cairo_arc(b.cr, 0, 0, 1, angle - 1.1, angle);
        cairo_restore(b.cr);
        // A positive sine is the lower, near half: the trail's strength goes from 0.25 at the back
        // to 0.85 in front, the sign's size from 0.6 to 1.
        strokeLight(b.cr, b.tone, 2, 0.55 + 0.3 * sin(angle));
        stamp(b, cos(angle) * wide, sin(angle) * high, size * (0.8 + 0.2 * sin(angle)));
    }
}

// A tongue of fire that stands on (0, 0) and licks upwards.
void tongue(cairo_t* cr, double wide, double high, double phase) {
    constexpr int steps = 14;
    // Runs from the foot up the left side to the tip at i = 0 and down the right side. It only
    // adds to the path and needs one without a current point, so that the first line starts the
    // shape.
    for (int i = -steps; i <= steps; ++i) {
        double up = 1 - std::abs(i) / double(steps), wave = sin(phase - up * 6);
        // The root rounds the foot over the lowest quarter, and (1 - up) narrows the flame to a
        // point. The sideways wave grows with the height, so the foot stays in place.
        double half = wide * 0.72 * std::sqrt(std::min(1.0, up * 4)) * (1 - up) * (1 + 0.25 * cos(phase - up * 9));
        cairo_line_to(cr, (i < 0 ? -half : half) + wave * wide * 0.2 * up, -up * high);
    }
    cairo_close_path(cr);
}

// tongues [tone] [core=tone] [n=] [r=height] [speed=] [once] [seed=]: flames that stand all over an oval of ground
void tongues(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    Dice dice(b);
    const int count = int(b.words.number("n", 5));
    const Tone core = b.toneAt("core", "gold");
    for (int i = 0; i < count; ++i) {
        // Flames are drawn from back to front, so nearer ones cover those behind: five have depths
        // -0.8, -0.4, 0, 0.4 and 0.8.
        double depth = (i + 0.5) / count * 2 - 1, side = std::fmod(i * 0.618 + 0.5, 1) * 2 - 1;
        // Only a whole `speed` brings the phase back to its start at t=1.
        double phase = fullTurn * (t * b.words.number("speed", 1) + dice(0, 1));
        // Both throws of the dice come before the `continue`, so a flame that is left out does not
        // change the ones after it. The strength lags by up to 0.08 from left to right, so that
        // fire spreads over the ground.
        double high = b.words.number("r", 40) * dice(0.65, 1) * (0.87 + 0.13 * sin(phase)) *
                      strengthOf(b, std::max(0.0, t - 0.04 * (side + 1)));
        if (high < 3) continue;
        cairo_save(b.cr);
        // The root narrows the row towards front and back, which makes the ground an oval.
        cairo_translate(b.cr, side * std::sqrt(1 - depth * depth * 0.8) * b.w / 2, depth * b.h / 2);
        tongue(b.cr, high * 0.6, high, phase);
        setColor(b.cr, b.tone.dark);
        cairo_set_line_width(b.cr, 2);
        cairo_set_line_join(b.cr, CAIRO_LINE_JOIN_ROUND);
        // The outline comes first; the fill then covers its inner half.
        cairo_stroke_preserve(b.cr);
        fillDown(b.cr, -high, 0, b.tone.base, mix(b.tone.base, core.base, 0.5));
        // The core runs 0.6 ahead in phase, so it does not merely repeat the outer flame.
        tongue(b.cr, high * 0.36, high * 0.62, phase + 0.6);
        fillDown(b.cr, -high * 0.6, 0, core.base, mix(core.light, pureWhite, 0.6));
        cairo_restore(b.cr);
    }
}

// exhaust [tone] [core=tone] [r=flame's length] [smoke=tone]: a jet that leaves the right edge of its box to the left
void exhaust(const Brush& b) {
    // Flickers twice in a loop, between 0.8 and 1 of the length.
    const double t = b.words.number("t", 0), flame = b.words.number("r", 40) * (0.9 + 0.1 * sin(t * fullTurn * 2));
    const Tone core = b.toneAt("core", "gold"), smoke = b.toneAt("smoke", "white");
    constexpr int puffs = 12;
    // Without the `smoke` option the loop starts at -1 and draws nothing. Counting down puts the
    // oldest puffs beneath the younger ones.
    for (int i = b.words.options.count("smoke") ? puffs - 1 : -1; i >= 0; --i) {
        // In one loop each puff takes the place of the one three further on, and `i % 3` gives
        // both the same height. The last three reach an age of 0.8 or more by t=1, where they have
        // faded out, so their return to the start is not seen.
        double age = (i + t * 3) / (puffs + 3), radius = b.h * (0.14 + 0.24 * age), y = (i % 3 - 1) * age * b.h * 0.12;
        circle(b.cr, b.w / 2 - flame * 0.4 - age * (b.w - flame * 0.4), y, radius);
        double alpha = 0.9 * (1 - within(age, 0.2, 0.8));
        fillDown(b.cr, y - radius, y + radius, smoke.light.fade(alpha), smoke.dark.fade(alpha));
    }
    cairo_translate(b.cr, b.w / 2 - 2, 0);
    // Turns the upward tongue to the left.
    cairo_rotate(b.cr, -M_PI / 2);
    // The same tongue three times, each smaller and lighter over the last.
    const std::pair<double, Color> coats[] = {{1, b.tone.base}, {0.72, core.base}, {0.45, pureWhite}};
    for (auto& [part, color] : coats) {
        tongue(b.cr, b.h * 0.52 * part, flame * part, t * fullTurn);
        fillWith(b.cr, color);
    }
}

// tracer [tone]: a bullet as a drop of light, its head to the right
void tracer(const Brush& b) {
    // From the outside in: a faint glow, a dark rim, the tone and an almost white core.
    const std::pair<double, Color> coats[] = {
        {1, b.tone.base.fade(0.3)}, {0.7, b.tone.dark}, {0.54, b.tone.base}, {0.3, mix(b.tone.light, pureWhite, 0.85)}};
    // After the turn the point at -w/2 is the tail on the left, and the half circle is the head
    // that touches the right edge.
    cairo_rotate(b.cr, -M_PI / 2);
    for (auto& [part, color] : coats) {
        cairo_move_to(b.cr, 0, -b.w / 2);
        cairo_arc(b.cr, 0, (b.w - b.h) / 2, b.h / 2 * part, 0, M_PI);
        // The tail starts clear and reaches full colour a little past the middle.
        fillDown(b.cr, -b.w / 2, b.w * 0.15, color.fade(0), color);
    }
}

// barrier [tone] [cells=size] [front] [once]: a bubble of force, clear in the middle; "front" keeps only its right side
void barrier(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    // A looping bubble stays at 0.98 of its room.
    const double strength = strengthOf(b, t), swell = 0.7 + 0.28 * (b.words.has("once") ? slowing(t, 6) : 1);
    const double wide = (b.w / 2 - 5) * swell, high = (b.h / 2 - 5) * swell, cell = b.words.number("cells", 0);
    const auto oval = [&] {
        cairo_save(b.cr);
        cairo_scale(b.cr, wide, high);
        circle(b.cr, 0, 0, 1);
        cairo_restore(b.cr);
    };
    // Everything is gathered in a group first, so that the mask at the end fades overlapping parts
    // as one picture.
    cairo_push_group(b.cr);
    cairo_save(b.cr);
    oval();
    // Keeps cells and glow inside the oval; of the wide strokes below only the inner half remains.
    cairo_clip(b.cr);
    // Without `cells` the size is 0 and no grid is drawn. The grid reaches 12 cell sizes to either
    // side of the middle.
    for (int column = -8; cell > 0 && column <= 8; ++column)
        for (int row = -8; row <= 8; ++row) {
            // Columns of hexagons stand 1.5 sizes apart and rows 1.732, the root of 3; odd columns
            // shift by half a row. Corners at 0.88 leave gaps between the cells.
            double x = column * cell * 1.5, y = (row + (column & 1) * 0.5) * cell * 1.732;
            // `rim` keeps the inner 0.4 of the oval almost clear. The cube narrows the wave to a
            // bright band, which climbs by one height in a loop.
            double rim = within(std::hypot(x / wide, y / high), 0.4, 1),
                   wave = std::pow(0.5 + 0.5 * sin(fullTurn * (t + y / b.h)), 3);
            for (int k = 0; k < 6; ++k)
                cairo_line_to(b.cr, x + cos(k * M_PI / 3) * cell * 0.88, y + sin(k * M_PI / 3) * cell * 0.88);
            fillWith(b.cr, mix(b.tone.base, b.tone.light, wave).fade(rim * (0.3 + 0.45 * wave) + 0.06 * wave));
        }
    // The strokes add up: all five overlap next to the rim, and only the widest reaches 20
    // inwards.
    for (double band : {40.0, 30.0, 21.0, 13.0, 7.0}) {
        oval();
        cairo_set_line_width(b.cr, band);
        setColor(b.cr, b.tone.base.fade(0.09 + 0.025 * sin(t * fullTurn)));
        cairo_stroke(b.cr);
    }
    cairo_restore(b.cr);
    // Drawn without the clip, so that the rim line keeps its full width.
    oval();
    strokeLight(b.cr, b.tone, 2.5, 0.9);
    cairo_save(b.cr);
    cairo_scale(b.cr, wide, high);
    // A gleam on the upper left, which sways by 0.1 radians.
    cairo_arc(b.cr, 0, 0, 0.84, 3.6 + 0.1 * sin(t * fullTurn), 4.3 + 0.1 * sin(t * fullTurn));
    cairo_restore(b.cr);
    cairo_set_line_width(b.cr, 4);
    setColor(b.cr, pureWhite.fade(0.7));
    cairo_stroke(b.cr);
    cairo_pop_group_to_source(b.cr);
    // With "front" the bubble is clear up to 0.15 of the half width and full from 0.6 on.
    // Otherwise both stops are equal and the mask only sets the strength.
    cairo_pattern_t* mask = cairo_pattern_create_linear(wide * 0.15, 0, wide * 0.6, 0);
    cairo_pattern_add_color_stop_rgba(mask, 0, 0, 0, 0, b.words.has("front") ? 0 : strength);
    cairo_pattern_add_color_stop_rgba(mask, 1, 0, 0, 0, strength);
    cairo_mask(b.cr, mask);
    cairo_pattern_destroy(mask);
}

// fumes [tone] [n=] [r=size] [once] [seed=]: a bank of smoke that rolls on the spot
void fumes(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    Dice dice(b);
    const int count = int(b.words.number("n", 9));
    const double size = b.words.number("r", 20), spread = b.words.has("once") ? 0.3 + 0.7 * slowing(t, 5) : 1;
    for (int i = 0; i < count; ++i) {
        double depth = (i + 0.5) / count * 2 - 1,
               side = (std::fmod(i * 0.618 + 0.5, 1) * 2 - 1) * std::sqrt(1 - depth * depth * 0.8);
        // One full turn in a loop carries each puff round a small oval and back to where it began.
        double phase = fullTurn * (t + dice(0, 1)), radius = size * dice(0.65, 0.9) * (1 + 0.1 * sin(phase));
        // A puff's radius is at most 0.99 of `size` and its roll adds 0.15, so the margin of 1.2
        // keeps it inside the box.
        double x = side * (b.w / 2 - size * 1.2) * spread + cos(phase) * size * 0.15;
        double y = depth * (b.h / 2 - size * 1.2) * spread + sin(phase) * size * 0.12, strength = strengthOf(b, t);
        // As it fades, a puff shrinks to half its radius.
        circle(b.cr, x, y, radius * (0.5 + 0.5 * strength));
        fillDown(b.cr, y - radius, y + radius, b.tone.light.fade(strength),
                 mix(b.tone.base, b.tone.dark, 0.7).fade(strength * 0.8));
    }
}

// dashes [tone] [n=]: speed lines that rush to the left
void dashes(const Brush& b) {
    const int count = int(b.words.number("n", 5));
    for (int i = 0; i < count; ++i) {
        // Length and strength are both zero at age 0 and 1, so a line jumps back to the right
        // unseen.
        double age = std::fmod(b.words.number("t", 0) + i * 0.382, 1), half = b.w * 0.2 * sin(age * M_PI);
        double x = (0.5 - age) * b.w * 0.75, y = ((i + 0.5) / count - 0.5) * b.h;
        cairo_move_to(b.cr, x - half, y);
        cairo_line_to(b.cr, x + half, y);
        strokeLight(b.cr, b.tone, 2.5, sin(age * M_PI));
    }
}

// reticle [tone] [line=width] [spin=degrees]: a gunner's sight
void reticle(const Brush& b) {
    const double line = b.words.number("line", 3), wide = b.w / 2 - line - 3, high = b.h / 2 - line - 3;
    cairo_save(b.cr);
    cairo_scale(b.cr, wide, high);
    // Turned inside the scale, so that a spinning sight keeps to the oval of its box.
    cairo_rotate(b.cr, b.words.number("spin", 0) * M_PI / 180);
    for (int i = 0; i < 4; ++i) {
        // Without this, a line would join the last hair to the next arc.
        cairo_new_sub_path(b.cr);
        // Each arc stops 0.32 radians short of the axes, and the hairs from 0.5 to 1 pass through
        // these gaps.
        cairo_arc(b.cr, 0, 0, 0.78, 0.32, M_PI / 2 - 0.32);
        cairo_move_to(b.cr, 0.5, 0);
        cairo_line_to(b.cr, 1, 0);
        cairo_rotate(b.cr, M_PI / 2);
    }
    cairo_restore(b.cr);
    strokeLight(b.cr, b.tone, line);
}

}  // namespace

const Painters& auraPainters() {
    // Built at the first call and kept for the rest of the run, so the reference stays valid. A
    // new painter can be found by its word only once it is entered here.
    static const Painters painters = {{"motes", motes},     {"orbit", orbit},   {"tongues", tongues},
                                      {"exhaust", exhaust}, {"tracer", tracer}, {"barrier", barrier},
                                      {"fumes", fumes},     {"dashes", dashes}, {"reticle", reticle}};
    return painters;
}
