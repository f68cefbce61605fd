// Painters of the battlefields. These scroll sideways, so nothing here runs to one vanishing point: depth comes from
// sizes that grow towards the viewer, and from haze.

#include <cmath>

#include "dice.h"

namespace {

const Color white{1, 1, 1, 1};

// A line that wanders between -1 and 1 and never quite repeats.
struct Wander {
    double length, phase[3];
    // A phase of up to 7 covers more than a full turn of 2π, so a line can start anywhere in its
    // swing.
    Wander(Dice& dice, double bendLength) : length(bendLength), phase{dice(0, 7), dice(0, 7), dice(0, 7)} {}
    double operator()(double x) const {
        double angle = 2 * M_PI * x / length;
        // The weights 0.55, 0.3 and 0.15 add up to 1, which keeps the sum between -1 and 1. The
        // three waves fall back into step after ten lengths: with a length of 520, after 5200
        // units.
        return 0.55 * sin(angle + phase[0]) + 0.3 * sin(angle * 2.3 + phase[1]) + 0.15 * sin(angle * 5.1 + phase[2]);
    }
};

// Sets a point every 6 units and overshoots the box at both ends, so that the ends of an edge stay
// out of sight. Direction -1 walks the same curve from right to left, which lets one edge out and
// one edge back enclose an area. On an empty path the first cairo_line_to acts as a move.
void addEdge(const Brush& b, const Wander& wander, double y, double wave, double direction = 1) {
    for (double x = -b.w / 2 - 6; x <= b.w / 2 + 12; x += 6)
        cairo_line_to(b.cr, x * direction, y + wave * wander(x * direction));
}

// The matrix is restored before the path is painted, so a later stroke isn't stretched with the
// oval. The new sub-path keeps cairo from drawing a line to it from the point before. Neither half
// size may be 0, as cairo rejects such a scale.
void addOval(cairo_t* cr, double x, double y, double halfWidth, double halfHeight) {
    cairo_save(cr);
    cairo_translate(cr, x, y);
    cairo_scale(cr, halfWidth, halfHeight);
    cairo_new_sub_path(cr);
    cairo_arc(cr, 0, 0, 1, 0, 2 * M_PI);
    cairo_restore(cr);
}

void fillWith(cairo_t* cr, Color color) {
    setColor(cr, color);
    cairo_fill(cr);
}

void fillBox(cairo_t* cr, double x, double y, double width, double height, Color color, double radius = 0) {
    roundBox(cr, x, y, width, height, radius);
    fillWith(cr, color);
}

// One of the layer's "of=tone,tone,…".
Tone anyTone(const Brush& b, Dice& dice) {
    auto names = split(b.words.text("of", "grey"), ',');
    Tone tone{};
    // The roll is cut down to a whole number: of three names, 1.7 picks the second. It has to stay
    // below the number of names.
    const std::string& name = names[size_t(dice(0, double(names.size())))];
    if (!findTone(name, tone)) fail(b.place, "no colour " + name);
    return tone;
}

// land TONE [to=tone] [wave=height] [bend=length] [rim=tone] [n=patches] [strip] [seed=]: ground below a wandering
// edge; a strip has a second one at its foot
void land(const Brush& b) {
    Dice dice(b);
    double wave = b.words.number("wave", 8), bend = b.words.number("bend", 520), top = -b.h / 2, foot = b.h / 2;
    // The lower edge takes its rolls even without a strip, so the patches further down get the
    // same rolls either way.
    Wander upper(dice, bend), lower(dice, bend);
    // Follows the upper edge to the right and comes back along the lower one, which is straight
    // unless this is a strip. A positive grow moves both edges outwards.
    auto outline = [&](double grow) {
        addEdge(b, upper, top - grow, wave);
        addEdge(b, lower, foot + grow, b.words.has("strip") ? wave : 0, -1);
        cairo_close_path(b.cr);
    };
    // The rim is the whole shape made 4 units larger above and below. It has to come first, as the
    // ground then covers all but that margin.
    if (b.words.options.count("rim")) {
        outline(4);
        fillWith(b.cr, b.toneAt("rim", "").base);
    }
    outline(0);
    // The last argument keeps the path after the fill, because the clip below needs it to hold the
    // patches inside the ground.
    fillDown(b.cr, top, foot, b.tone.base, b.words.options.count("to") ? b.toneAt("to", "").base : b.tone.base, true);
    cairo_clip(b.cr);
    for (int i = 0, count = int(b.words.number("n", 0)); i < count; ++i) {
        // Depth sets both place and size: halfway down, a roll of 50 gives a half width of 50 *
        // 1.2 = 60 and a thickness of 5.1.
        double depth = dice(0, 1), x = dice(-0.5, 0.5) * b.w, y = top + depth * b.h;
        double half = dice(24, 70) * (0.7 + depth), thick = half * 0.085, shift = dice(-0.9, 0.9) * half;
        // Two flat bars, the lower one shorter and shifted, go into one path and are filled at
        // once, so their overlap isn't tinted twice.
        roundBox(b.cr, x - half, y, half * 2, thick * 1.5, thick);
        roundBox(b.cr, x + shift - half * 0.6, y + thick * 1.2, half * 1.2, thick * 1.3, thick);
        fillWith(b.cr, i % 2 ? b.tone.light.fade(0.2) : b.tone.dark.fade(0.1));
    }
}

// ruts TONE [seed=]: the two prints that a tank leaves, as far apart as the box is high
void ruts(const Brush& b) {
    Dice dice(b);
    // Both prints follow this one slow curve, which keeps them parallel.
    Wander wander(dice, 1700);
    for (double x = -b.w / 2; x < b.w / 2; x += 15)
        for (double side : {-0.5, 0.5}) {
            // The lower print is the nearer one and gets the larger marks: half is 6 there and 4
            // in the upper one. Each mark is a parallelogram 8 wide in a step of 15, leaning right
            // at its top.
            double y = side * b.h + 16 * wander(x), half = 5 + side * 2;
            cairo_move_to(b.cr, x + 3, y - half);
            cairo_line_to(b.cr, x + 11, y - half);
            cairo_line_to(b.cr, x + 6, y + half);
            cairo_line_to(b.cr, x - 2, y + half);
            fillWith(b.cr, b.tone.base.fade(0.2 + 0.12 * wander(x * 2.7)));
        }
}

// slabs TONE [to=tone] [first=row height] [grow=factor] [long=width by height] [slant=] [seed=]: paving or masonry
void slabs(const Brush& b) {
    Dice dice(b);
    Color far = b.tone.base, near = b.words.options.count("to") ? b.toneAt("to", "").base : far;
    double slant = b.words.number("slant", 0), grow = b.words.number("grow", 1);
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    // This darker ground is what shows between the slabs as joints.
    fillDown(b.cr, -b.h / 2, b.h / 2, mix(far, b.tone.line, 0.17), mix(near, b.tone.line, 0.22), true);
    cairo_clip(b.cr);
    // A row moves y on by its own height before the height grows: first=20 with grow=1.5 gives
    // rows of 20, 30 and 45. The heights must add up to at least the box, or the loop doesn't
    // reach its end; so first has to be above 0.
    for (double y = -b.h / 2, high = b.words.number("first", 20); y < b.h / 2; y += high, high *= grow) {
        double wide = high * b.words.number("long", 2.5), joint = 1.2 + high * 0.02;
        Color row = mix(far, near, y / b.h + 0.5);
        // Each row starts one to two slabs left of the box, so that the upright joints of
        // neighbouring rows don't line up.
        for (double x = -b.w / 2 - wide * dice(1, 2); x < b.w / 2 + wide; x += wide) {
            cairo_save(b.cr);
            // Moves the origin to the slab's corner and pushes lower points to the left: with
            // slant 0.5, the foot of a slab 40 high lies 20 left of its head.
            cairo_matrix_t shear{1, 0, -slant, 1, x, y};
            cairo_transform(b.cr, &shear);
            Color face = dice(0, 1) < 0.5 ? mix(row, b.tone.light, dice(0, 0.16)) : mix(row, b.tone.dark, dice(0, 0.1));
            fillBox(b.cr, 0, 0, wide - joint * (1 + slant), high - joint, face, 2);
            fillBox(b.cr, 1, 0, wide - joint * 3, 1.3, b.tone.light.fade(0.3));
            cairo_restore(b.cr);
        }
    }
}

// mesas TONE [cap=tone] [n=] [wide=share of its place] [seed=]: table mountains of layered rock, lit from the left
void mesas(const Brush& b) {
    Dice dice(b);
    int count = int(b.words.number("n", 6));
    double foot = b.h / 2, place = b.w / count;
    // Shared by all the mountains, so that a layer continues at the same height from one to the
    // next.
    Wander strata(dice, 400);
    for (int i = 0; i < count; ++i) {
        // The centre stays in the middle half of the mountain's own place: with places 200 wide,
        // 50 to 150 from the left end of it.
        double x = -b.w / 2 + (i + dice(0.25, 0.75)) * place, high = b.h * dice(0.55, 1), top = foot - high;
        double half = place * b.words.number("wide", 0.5) * dice(0.25, 0.6);
        for (double side : {-1, 1}) {
            double ledge = dice(0.25, 0.42), out = dice(0.1, 0.22);
            // Pairs of distance outwards and distance down, both as shares of the height. With
            // high 200, ledge 0.3 and out 0.2, the cliff is 14 out at 60 down, the ledge juts to
            // 54 at 68 down, and the slope ends 190 out at the foot.
            const double steps[][2] = {
                {0, 0}, {0.04, 0.04}, {0.07, ledge}, {0.07 + out, ledge + 0.04}, {0.11 + out, 0.68}, {0.75 + out, 1}};
            for (int k = 0; k < 6; ++k) {
                // The left side is read from foot to top and the right side from top to foot, so
                // the twelve points form one outline without crossing.
                auto* step = steps[side < 0 ? 5 - k : k];
                cairo_line_to(b.cr, x + side * (half + step[0] * high), top + step[1] * high);
            }
        }
        // The saved state doesn't include the path, so the outline is still there to fill. The
        // matching restore lifts this mountain's clip before the next one.
        cairo_save(b.cr);
        fillDown(b.cr, -foot, foot, mix(b.tone.base, b.tone.light, 0.25), b.tone.base, true);
        cairo_clip(b.cr);
        for (int band = 0; band < 7; ++band) {
            double y = -foot + b.h * (band + 0.5) / 7;
            addEdge(b, strata, y, 3);
            // The way back closes the band. Its thickness cycles through 1, 2 and 3 forty-fifths
            // of the box: 10, 20 and 30 in a box 450 high.
            addEdge(b, strata, y + b.h * (band % 3 + 1) / 45, 4, -1);
            fillWith(b.cr, band % 2 ? b.tone.light.fade(0.3) : b.tone.dark.fade(0.18));
        }
        for (double at = -half * 0.8; at < half * 0.4; at += dice(22, 60)) {
            double from = top + dice(0, 0.3) * high, length = dice(0.25, 0.5) * high;
            cairo_move_to(b.cr, x + at, from);
            cairo_line_to(b.cr, x + at + dice(5, 11), from + length * 0.7);
            cairo_line_to(b.cr, x + at - 2, from + length);
            fillWith(b.cr, b.tone.dark.fade(0.22));
        }
        // The shaded side. It reaches a full height beyond the top's edge, while the rock goes at
        // most 0.97 of the height out, so the clip alone decides where the shade ends.
        cairo_move_to(b.cr, x + half * 0.55, top);
        cairo_line_to(b.cr, x + half * 0.45, top + high * 0.35);
        cairo_line_to(b.cr, x + half * 0.7, top + high * 0.6);
        cairo_line_to(b.cr, x + half * 0.6 + high * 0.2, foot);
        cairo_line_to(b.cr, x + half + high, foot);
        cairo_line_to(b.cr, x + half + high, top);
        fillWith(b.cr, b.tone.dark.fade(0.42));
        if (b.words.options.count("cap")) fillBox(b.cr, x - half * 2, top, half * 4, 7, b.toneAt("cap", "").base);
        cairo_restore(b.cr);
    }
}

void shopFront(const Brush& b, Dice& dice, double x, double width, double foot, const Tone& wall, Color glass) {
    Color awning = dice(0, 1) < 0.5 ? Color{0.86, 0.33, 0.28, 1} : Color{0.2, 0.6, 0.58, 1};
    fillBox(b.cr, x + 10, foot - 44, width - 50, 34, wall.dark, 2);
    fillBox(b.cr, x + 12, foot - 42, width - 54, 30, glass, 1);
    fillBox(b.cr, x + width - 33, foot - 42, 22, 42, mix(wall.dark, wall.line, 0.4), 3);
    fillBox(b.cr, x + width - 29, foot - 37, 14, 17, glass, 1);
    fillBox(b.cr, x + 8, foot - 42, width - 16, 8, wall.line.fade(0.25));
    // An odd number puts a coloured stripe at both ends: a front 144 wide gets 6 * 2 + 1 = 13
    // stripes of about 10.3. Each is painted 0.5 wider to hide the seam to the next.
    int stripes = int(width / 24) * 2 + 1;
    double stripe = (width - 10) / stripes;
    for (int k = 0; k < stripes; ++k)
        fillBox(b.cr, x + 5 + k * stripe, foot - 57, stripe + 0.5, 18, k % 2 ? mix(white, wall.light, 0.2) : awning, 3);
}

// houses of=tone,tone,… [glass=tone] [seed=]: a street's fronts, wall to wall, with shops on the ground floor
void houses(const Brush& b) {
    Dice dice(b);
    Color glass = b.toneAt("glass", "sky").base, tiles{0.8, 0.36, 0.28, 1};
    double foot = b.h / 2;
    for (double x = -b.w / 2 - 20; x < b.w / 2;) {
        Tone wall = anyTone(b, dice);
        // Three to five columns. In a box 250 high the second roll runs from 1 to 5, so there are
        // up to four floors; the wall then ends 24 below the head of the box, which is the height
        // of a roof.
        int columns = int(dice(3, 6)), floors = int(dice(1, (b.h - 50) / 40));
        double width = columns * 32 + 16, top = foot - 66 - floors * 40;
        // The chimney comes before the roof, which hides its lower 24 units and leaves 8 standing
        // out.
        fillBox(b.cr, x + width * dice(0.15, 0.7), top - 32, 13, 32, wall.dark);
        cairo_rectangle(b.cr, x, top, width, foot - top);
        fillDown(b.cr, top, foot, mix(wall.base, wall.light, 0.4), wall.base);
        fillBox(b.cr, x + width - 6, top, 6, foot - top, wall.dark.fade(0.4));
        fillBox(b.cr, x, top, width, 7, wall.dark.fade(0.4));
        if (dice(0, 1) < 0.6) {
            cairo_move_to(b.cr, x - 4, top);
            cairo_line_to(b.cr, x + 14, top - 24);
            cairo_line_to(b.cr, x + width - 14, top - 24);
            cairo_line_to(b.cr, x + width + 4, top);
            Color roof = dice(0, 1) < 0.6 ? tiles : Color{0.38, 0.47, 0.64, 1};
            fillDown(b.cr, top - 24, top, mix(roof, white, 0.18), roof);
        }
        fillBox(b.cr, x - 4, top - 2, width + 8, 5, wall.light, 1);
        for (int floor = 0; floor < floors; ++floor)
            for (int column = 0; column < columns; ++column) {
                double left = x + 14 + column * 32, y = top + 14 + floor * 40;
                fillBox(b.cr, left - 2, y - 2, 21, 28, mix(wall.light, white, 0.5), 2);
                fillBox(b.cr, left, y, 17, 23, mix(glass, white, dice(0, 0.35)), 1);
                fillBox(b.cr, left, y, 17, dice(3, 11), wall.line.fade(0.18));
                if (dice(0, 1) < 0.2) fillBox(b.cr, left - 3, y + 20, 23, 7, {0.33, 0.66, 0.36, 1}, 3.5);
            }
        shopFront(b, dice, x, width, foot, wall, glass);
        // About a third of the houses are followed by a gap, where whatever lies behind the street
        // shows.
        x += width + (dice(0, 1) < 0.35 ? dice(60, 130) : 0);
    }
}

// crowd TONE of=tone,tone,… [seed=]: rows of seats with people in shirts of these colours
void crowd(const Brush& b) {
    Dice dice(b);
    const Color skins[] = {{0.96, 0.76, 0.6, 1}, {0.82, 0.6, 0.42, 1}, {0.58, 0.4, 0.28, 1}};
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    fillDown(b.cr, -b.h / 2, b.h / 2, b.tone.dark, b.tone.base);
    // Rows are painted from the back to the front, and y moves on by the old size before it grows:
    // 12.16 after the first row, 12.92 after the second.
    for (double y = -b.h / 2 + 14, size = 3.2; y < b.h / 2; y += size * 3.8, size += 0.2) {
        for (double x = -b.w / 2; x < b.w / 2; x += size * dice(2.9, 4)) {
            // Some people stand, raised by the size of a head.
            double up = dice(0, 1) < 0.15 ? size : 0;
            fillBox(b.cr, x - size * 1.3, y - size * 1.6 - up, size * 2.6, size * 4, anyTone(b, dice).base, size);
            addOval(b.cr, x, y - size * 2.3 - up, size, size);
            fillWith(b.cr, skins[int(dice(0, 3))]);
        }
        // The seats of the row go over its people and hide their bodies from y down, so this has
        // to follow the inner loop.
        fillBox(b.cr, -b.w / 2, y, b.w, size * 3, b.tone.base);
    }
}

// Draws the layer's icon with its foot on (x, y); a negative size mirrors it.
void standIcon(const Brush& b, double x, double y, double size) {
    // The shadow's half width: shade=0.8 under an icon 100 high gives 40, and an oval 6.2 in half
    // height, set 6 to the right.
    double high = std::abs(size), shade = b.words.number("shade", 0) * high / 2;
    if (shade > 0) {
        addOval(b.cr, x + shade * 0.15, y - 1, shade, shade * 0.13 + 1);
        fillWith(b.cr, {0.1, 0.08, 0.25, 0.17});
    }
    cairo_save(b.cr);
    // The icon gets a square box around the origin, so lifting that by half its height puts its
    // lower edge on y.
    cairo_translate(b.cr, x, y - high / 2);
    cairo_scale(b.cr, size < 0 ? -1 : 1, 1);
    paintIcon({b.cr, high, high, b.words, b.tone, b.name, b.place, b.library});
    cairo_restore(b.cr);
}

// props ICON tall=size y=foot x=place,place*scale,… [shade=share of its width]: a negative scale mirrors
void props(const Brush& b) {
    for (auto& place : split(b.words.text("x", "0"), ',')) {
        auto parts = split(place, '*');
        // With tall=100, the place "120*-0.5" becomes a mirrored icon 50 high at x 120.
        double scale = parts.size() > 1 ? toNumber(parts[1], b.place) : 1;
        standIcon(b, toNumber(parts[0], b.place), b.words.number("y", 0), b.words.number("tall", 100) * scale);
    }
}

// lamps TONE tall=size y= x=place,place,…: the round shine of each
void lamps(const Brush& b) {
    double y = b.words.number("y", 0), radius = b.words.number("tall", 100) / 2;
    for (auto& place : split(b.words.text("x", "0"), ',')) {
        double x = toNumber(place, b.place);
        cairo_pattern_t* shine = cairo_pattern_create_radial(x, y, 0, x, y, radius);
        // Steps of 0.125 are exact in binary, so the last stop falls on 1 with no opacity and the
        // shine has no visible rim. Halfway out the opacity is down to about 0.12.
        for (double out = 0; out <= 1; out += 0.125) {
            Color color = mix(b.tone.light, b.tone.base, out);
            cairo_pattern_add_color_stop_rgba(shine, out, color.r, color.g, color.b, 0.7 * std::pow(1 - out, 2.5));
        }
        cairo_set_source(b.cr, shine);
        addOval(b.cr, x, y, radius, radius);
        cairo_fill(b.cr);
        // Gives up this function's reference; the context holds its own for as long as the pattern
        // is its source.
        cairo_pattern_destroy(shine);
    }
}

// strew ICON n= tall=far,near [shade=] [seed=]: spread over the box, larger towards its foot
void strew(const Brush& b) {
    Dice dice(b);
    auto tall = b.words.pair("tall", 20, 40);
    std::vector<std::pair<double, double>> spots;
    // Every icon has its own slice of the width, which avoids heaps and bare stretches: of 20 in a
    // box 1000 wide, the fourth lands between -350 and -300.
    for (int i = 0, count = int(b.words.number("n", 20)); i < count; ++i)
        spots.push_back({dice(0, 1), ((i + dice(0, 1)) / count - 0.5) * b.w});
    // Pairs sort by depth first, so nearer icons are painted over farther ones.
    std::sort(spots.begin(), spots.end());
    for (auto [depth, x] : spots) {
        double size = (tall.first + (tall.second - tall.first) * depth) * dice(0.8, 1.15);
        standIcon(b, x, (depth - 0.5) * b.h, dice(0, 1) < 0.5 ? size : -size);
    }
}

// haze TONE [fill=top,foot]: air in front of all that is painted so far; what is empty stays empty
void haze(const Brush& b) {
    auto fill = b.words.pair("fill", 0, 0.5);
    // ATOP paints in proportion to the opacity already there, which is what keeps empty places
    // empty.
    cairo_set_operator(b.cr, CAIRO_OPERATOR_ATOP);
    cairo_rectangle(b.cr, -b.w / 2, -b.h / 2, b.w, b.h);
    fillDown(b.cr, -b.h / 2, b.h / 2, b.tone.base.fade(fill.first), b.tone.base.fade(fill.second));
}

// light TONE: all that is painted so far, seen in light of this colour
void light(const Brush& b) {
    // The group is filled with the light, then multiplied by the picture so far: 0.8 under a light
    // of 0.5 becomes 0.4. cairo_get_target still gives the context's own surface here, not the
    // group.
    cairo_push_group(b.cr);
    setColor(b.cr, b.tone.base);
    cairo_paint(b.cr);
    // The picture is copied pixel for pixel, so the layer's own transform must not apply to it.
    cairo_identity_matrix(b.cr);
    cairo_set_source_surface(b.cr, cairo_get_target(b.cr), 0, 0);
    cairo_set_operator(b.cr, CAIRO_OPERATOR_MULTIPLY);
    cairo_paint(b.cr);
    cairo_pop_group_to_source(b.cr);
    // Popping the group brought back the earlier operator. ATOP is needed because the group is
    // filled with light even where the picture is empty.
    cairo_set_operator(b.cr, CAIRO_OPERATOR_ATOP);
    cairo_paint(b.cr);
}

// rain TONE [n=] [seed=]
void rain(const Brush& b) {
    Dice dice(b);
    cairo_set_line_width(b.cr, 1.3);
    for (int i = 0, count = int(b.words.number("n", 300)); i < count; ++i) {
        double x = dice(-0.5, 0.5) * b.w, y = dice(-0.5, 0.5) * b.h, length = dice(16, 40);
        cairo_move_to(b.cr, x, y);
        cairo_line_to(b.cr, x - length * 0.3, y + length);
        // Each streak has its own opacity and therefore its own stroke.
        setColor(b.cr, b.tone.base.fade(dice(0.06, 0.2)));
        cairo_stroke(b.cr);
    }
}

}  // namespace

// The table is built on the first call and lives until the program ends, so the reference stays
// valid. The painters are local to this file; a new one can be reached from outside through an
// entry here.
const Painters& terrainPainters() {
    static const Painters painters = {{"land", land},     {"ruts", ruts},   {"slabs", slabs}, {"mesas", mesas},
                                      {"houses", houses}, {"crowd", crowd}, {"props", props}, {"strew", strew},
                                      {"haze", haze},     {"light", light}, {"rain", rain},   {"lamps", lamps}};
    return painters;
}
