/*
 * Paints the layers of landscapes and backdrops. Painters lay cairo paths in a box of b.w by b.h
 * around (0, 0), with its top at -b.h / 2 and its foot at b.h / 2, then fill or stroke them,
 * mostly in the brush's tones. Those with chance in them take their numbers from one Dice in
 * sequence, so an added, dropped or moved draw changes what is drawn after it. scenePainters ties
 * the words of a recipe to the functions.
 */
#include <cmath>

#include "dice.h"

namespace {

const Color white{1, 1, 1, 1}, night{0.03, 0.07, 0.12, 1};

// sky TONE [to=tone]: the whole box from top to bottom
void sky(const Brush& b) {
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    fillDown(b.cr, -b.h / 2, b.h / 2, b.tone.base, b.toneAt("to", "sky").base);
}

// clouds [tone] [seed=] [n=]: heaps of round clouds with flat feet
void clouds(const Brush& b) {
    Dice dice(b);
    for (int i = 0, count = int(b.words.number("n", 7)); i < count; ++i) {
        double size = dice(0.5, 1.1) * b.h * 0.34, x = dice(-0.5, 0.5) * b.w, y = dice(-0.3, 0.4) * b.h;
        cairo_save(b.cr);
        // The clip ends at y + size * 0.28 and cuts the lower circles off there, which makes the
        // flat foot. A clip can only shrink, so without the save and restore each cloud would also
        // be cut by the ones before.
        cairo_rectangle(b.cr, -b.w, -b.h, b.w * 2, b.h + y + size * 0.28);
        cairo_clip(b.cr);
        for (int k = 0; k < 6; ++k) {
            double part = (k - 2.5) / 2.5, radius = size * (0.62 - 0.3 * part * part) * dice(0.8, 1.1);
            cairo_new_sub_path(b.cr);
            cairo_arc(b.cr, x + part * size * 1.5, y - radius * 0.35, radius, 0, 2 * M_PI);
        }
        fillDown(b.cr, y - size, y + size * 0.3, mix(b.tone.light, white, 0.5), mix(b.tone.base, white, 0.2));
        cairo_restore(b.cr);
    }
}

// hills TONE [seed=] [n=slopes] [rough=0..1]: a ridge that fills the box to its foot; rough ones are rocks with lit
// flanks
void hills(const Brush& b) {
    Dice dice(b);
    int slopes = int(b.words.number("n", 12));
    double rough = b.words.number("rough", 0), step = b.w / slopes, foot = b.h / 2;
    std::vector<std::pair<double, double>> ridge;
    // One point beyond each side takes the ridge past the box edges. Odd points are peaks, even
    // ones dips. Braces evaluate from left to right, so the sideways number is drawn before the
    // height; arguments of a plain call would have no fixed order.
    for (int i = -1; i <= slopes + 1; ++i)
        ridge.push_back(
            {-b.w / 2 + i * step + dice(-0.3, 0.3) * step, foot - b.h * (i & 1 ? dice(0.7, 1) : dice(0.35, 0.65))});
    cairo_move_to(b.cr, ridge[0].first, foot);
    for (size_t i = 0; i < ridge.size(); ++i) {
        auto p = ridge[i], q = ridge[i ? i - 1 : 0];
        double middle = (p.first + q.first) / 2;
        // Both control points of a curve lie halfway across, one at each end's height, so the
        // ridge is level at its points and has no kinks. Rough ridges get straight edges.
        if (rough > 0 || !i)
            cairo_line_to(b.cr, p.first, p.second);
        else
            cairo_curve_to(b.cr, middle, q.second, middle, p.second, p.first, p.second);
    }
    cairo_line_to(b.cr, ridge.back().first, foot);
    cairo_close_path(b.cr);
    fillDown(b.cr, -foot, foot, mix(b.tone.base, b.tone.light, 0.35), mix(b.tone.base, b.tone.dark, 0.5));
    for (size_t i = 1; rough > 0 && i + 1 < ridge.size(); i += 1) {
        auto p = ridge[i], next = ridge[i + 1];
        // y grows downwards, so a smaller next y means a rising slope. Those stay lit, and the
        // slopes falling to the right are shaded, as if light came from the left.
        if (next.second < p.second) continue;
        cairo_move_to(b.cr, p.first, p.second);
        cairo_line_to(b.cr, next.first, next.second);
        cairo_line_to(b.cr, next.first, foot);
        cairo_line_to(b.cr, p.first - step * 0.3, foot);
        cairo_line_to(b.cr, p.first + step * 0.12, (p.second + foot) / 2);
        cairo_close_path(b.cr);
        fillDown(b.cr, p.second, foot, b.tone.dark.fade(0.55 * rough), b.tone.dark.fade(0.05));
    }
}

// Walks a grid of 11 by 13 and sets a pane where the number is above 0.55. A dark place uses up a
// number too. The panes form one path, so a single fill colours them.
void windows(const Brush& b, Dice& dice, double x, double top, double width, double foot) {
    setColor(b.cr, b.toneAt("lights", "gold").light.fade(0.75));
    for (double y = top + 10; y < foot - 10; y += 13)
        for (double at = x + 7; at < x + width - 9; at += 11)
            if (dice(0, 1) > 0.55) cairo_rectangle(b.cr, at, y, 5, 7);
    cairo_fill(b.cr);
}

// city TONE [seed=] [lights=tone]: a row of blocks, towers and masts
void city(const Brush& b) {
    Dice dice(b);
    double foot = b.h / 2;
    for (double x = -b.w / 2 - 10; x < b.w / 2;) {
        double width = dice(34, 86), height = b.h * dice(0.3, 0.86), top = foot - height;
        int roof = int(dice(0, 4));
        cairo_rectangle(b.cr, x, top, width, height);
        fillDown(b.cr, top, foot, mix(b.tone.base, b.tone.light, 0.18), mix(b.tone.base, b.tone.dark, 0.3));
        cairo_rectangle(b.cr, x + width * 0.72, top, width * 0.28, height);
        setColor(b.cr, b.tone.dark.fade(0.45));
        cairo_fill(b.cr);
        setColor(b.cr, mix(b.tone.base, b.tone.light, 0.25));
        // The tallest block with a mast takes 0.86 + 0.13 = 0.99 of the box height, so it stays
        // inside. A roof of 3 adds nothing.
        if (roof == 0) cairo_rectangle(b.cr, x + width * 0.42, top - b.h * 0.13, 3, b.h * 0.13);
        if (roof == 1) cairo_rectangle(b.cr, x + width * 0.2, top - 10, width * 0.5, 11);
        if (roof == 2) cairo_arc(b.cr, x + width * 0.5, top + 1, width * 0.32, M_PI, 2 * M_PI);
        cairo_fill(b.cr);
        windows(b, dice, x, top, width * 0.74, foot);
        x += width + dice(-4, 9);
    }
}

// trees TONE [seed=] [n=]: firs along the foot of the box
void trees(const Brush& b) {
    Dice dice(b);
    for (int i = 0, count = int(b.words.number("n", 30)); i < count; ++i) {
        double x = (i + dice(0, 1)) / count * b.w - b.w / 2, height = b.h * dice(0.55, 1), foot = b.h / 2;
        for (int k = 0; k < 3; ++k) {
            // Tiers go from bottom to top, narrower each time, and overlap: the lowest spans 0.08
            // to 0.54 of height above the foot, the next 0.37 to 0.83.
            double top = foot - height * (0.42 + 0.29 * k), half = height * (0.27 - 0.06 * k);
            cairo_move_to(b.cr, x, top - height * 0.12);
            cairo_line_to(b.cr, x + half, top + height * 0.34);
            cairo_line_to(b.cr, x - half, top + height * 0.34);
            cairo_close_path(b.cr);
            fillDown(b.cr, top, top + height * 0.34, mix(b.tone.base, b.tone.light, 0.2), b.tone.dark);
        }
    }
}

// sea TONE [seed=] [n=]: water with glints
void sea(const Brush& b) {
    Dice dice(b);
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    fillDown(b.cr, -b.h / 2, b.h / 2, mix(b.tone.base, b.tone.light, 0.5), mix(b.tone.base, b.tone.dark, 0.6));
    cairo_set_line_cap(b.cr, CAIRO_LINE_CAP_ROUND);
    for (int i = 0, count = int(b.words.number("n", 90)); i < count; ++i) {
        // depth is 0 at the far edge and 1 at the near one; glints grow with it from 16 to 84 long
        // and from 1 to 3.5 thick.
        double depth = dice(0, 1), x = dice(-0.5, 0.5) * b.w, y = (depth - 0.5) * b.h, half = 8 + 34 * depth;
        cairo_move_to(b.cr, x - half, y);
        cairo_line_to(b.cr, x + half, y);
        cairo_set_line_width(b.cr, 1 + depth * 2.5);
        setColor(b.cr, mix(b.tone.light, white, 0.4).fade(dice(0.08, 0.3)));
        cairo_stroke(b.cr);
    }
}

// paving TONE [from=width at the far edge, 0..1]: ground with joints that run to the horizon
void paving(const Brush& b) {
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    cairo_clip(b.cr);
    // Clipping used up the path, so the box has to be laid again.
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    fillDown(b.cr, -b.h / 2, b.h / 2, mix(b.tone.base, b.tone.light, 0.3), mix(b.tone.base, b.tone.dark, 0.35));
    // With from=0.5, near is 2: a joint at x on the horizon reaches 2x at the foot, so joints fan
    // out and the clip cuts what leaves the box.
    double near = 1 / b.words.number("from", 0.5);
    for (int pass = 0; pass < 2; ++pass) {
        for (int i = -14; i <= 14; ++i) {
            double x = i * b.w / 12;
            cairo_move_to(b.cr, x + pass * 1.5, -b.h / 2);
            cairo_line_to(b.cr, x * near + pass * 2, b.h / 2);
        }
        // Gaps grow by 1.35 towards the viewer: cross joints lie at 0.04, 0.14, 0.275, 0.457 and
        // 0.703 of the height.
        for (double y = 0.04, gap = 0.1; y < 1; y += gap, gap *= 1.35) {
            cairo_move_to(b.cr, -b.w / 2, -b.h / 2 + y * b.h + pass * 1.5);
            cairo_line_to(b.cr, b.w / 2, -b.h / 2 + y * b.h + pass * 1.5);
        }
        setColor(b.cr, pass ? b.tone.light.fade(0.18) : b.tone.dark.fade(0.5));
        cairo_set_line_width(b.cr, pass ? 1 : 2);
        cairo_stroke(b.cr);
    }
}

// honeycomb TONE [cell=size]: faint hexagons, the pattern behind most screens
void honeycomb(const Brush& b) {
    // Hexagons with a corner on top are cell * sqrt(3) wide, and their rows lie 1.5 cells apart;
    // odd rows shift by half a width to interlock.
    double cell = b.words.number("cell", 34), wide = cell * std::sqrt(3.0);
    Dice dice(b);
    for (int row = 0; row * cell * 1.5 < b.h + cell * 2; ++row)
        for (int column = 0; column * wide < b.w + wide * 2; ++column) {
            double x = -b.w / 2 + column * wide + (row & 1) * wide / 2, y = -b.h / 2 + row * cell * 1.5;
            for (int k = 0; k < 6; ++k)
                cairo_line_to(b.cr, x + (cell - 2) * sin(k * M_PI / 3), y + (cell - 2) * cos(k * M_PI / 3));
            cairo_close_path(b.cr);
            setColor(b.cr, b.tone.light.fade(dice(0, 1) > 0.82 ? dice(0.03, 0.1) : 0.014));
            cairo_fill_preserve(b.cr);
            setColor(b.cr, b.tone.light.fade(0.07));
            cairo_set_line_width(b.cr, 1.2);
            cairo_stroke(b.cr);
        }
}

// map TONE [seed=]: an old campaign map with coasts, contour lines and a grid
void chart(const Brush& b) {
    Dice dice(b);
    cairo_set_line_width(b.cr, 1);
    for (double x = -b.w / 2; x < b.w / 2; x += 80) {
        cairo_move_to(b.cr, x, -b.h / 2);
        cairo_line_to(b.cr, x, b.h / 2);
    }
    for (double y = -b.h / 2; y < b.h / 2; y += 80) {
        cairo_move_to(b.cr, -b.w / 2, y);
        cairo_line_to(b.cr, b.w / 2, y);
    }
    setColor(b.cr, b.tone.dark.fade(0.25));
    cairo_stroke(b.cr);
    for (int land = 0; land < 7; ++land) {
        double x = dice(-0.45, 0.45) * b.w, y = dice(-0.4, 0.4) * b.h, size = dice(60, 170), wave[4];
        for (double& part : wave) part = dice(0, 6.3);
        for (int ring = 0; ring < 4; ++ring) {
            for (int k = 0; k < 60; ++k) {
                double angle = k * M_PI / 30;
                // The waves repeat 2, 3 and 7 times a turn, whole numbers, so the outline meets
                // itself without a jump. The four rings share the phases and so nest as contour
                // lines at 1, 0.76, 0.52 and 0.28 of the size.
                double radius = size * (1 - ring * 0.24) *
                                (1 + 0.2 * sin(2 * angle + wave[0]) + 0.12 * sin(3 * angle + wave[1]) +
                                 0.05 * sin(7 * angle + wave[2]));
                cairo_line_to(b.cr, x + radius * 1.35 * cos(angle), y + radius * 0.8 * sin(angle));
            }
            cairo_close_path(b.cr);
            // The fills lie on top of each other, so land gets darker inwards: four coats of 0.13
            // cover about 0.43.
            setColor(b.cr, b.tone.dark.fade(0.13));
            cairo_fill_preserve(b.cr);
            cairo_set_line_width(b.cr, ring ? 1 : 2.2);
            setColor(b.cr, b.tone.dark.fade(ring ? 0.3 : 0.6));
            cairo_stroke(b.cr);
        }
    }
}

// vignette [fill=opacity]: darkens the corners
void vignette(const Brush& b) {
    // Clear inside 0.35 of the height, full at 0.62 of the width. In a box of 1600 by 900 the
    // corner is 918 from the middle, between radii 315 and 992, so it gets about 0.89 of the
    // opacity.
    cairo_pattern_t* fill = cairo_pattern_create_radial(0, 0, b.h * 0.35, 0, 0, b.w * 0.62);
    cairo_pattern_add_color_stop_rgba(fill, 0, night.r, night.g, night.b, 0);
    cairo_pattern_add_color_stop_rgba(fill, 1, night.r, night.g, night.b, b.words.number("fill", 0.6));
    cairo_set_source(b.cr, fill);
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    cairo_fill(b.cr);
    // The context holds its own reference to the pattern; this drops the one from creating it.
    cairo_pattern_destroy(fill);
}

}  // namespace

// The keys are the words recipes use and can differ from the function: map calls chart. The table
// is built on the first call and lives until the program ends, so the reference stays valid.
const Painters& scenePainters() {
    static const Painters painters = {
        {"sky", sky}, {"clouds", clouds}, {"hills", hills},         {"city", city}, {"trees", trees},
        {"sea", sea}, {"paving", paving}, {"honeycomb", honeycomb}, {"map", chart}, {"vignette", vignette}};
    return painters;
}
