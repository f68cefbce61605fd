/*
 * Paints the flat parts of the interface, such as buttons, panels, bars and title plates. Each
 * painter draws on the context of its Brush, with the origin in the middle of a box b.w by b.h,
 * and takes its sizes from the recipe's words or from defaults. They build a shape as layers from
 * the outside in: a dark outline, the body, then light on top. A layer is a path that the next
 * fill or stroke uses up, so the order of calls decides what is seen. surfacePainters lists them
 * by recipe word.
 */
#include <cmath>

#include "paint.h"

namespace {

const Color white{1, 1, 1, 1}, night{0.03, 0.07, 0.12, 1};

// The radius shrinks with the inset, so nested plates keep an even distance around their corners.
void plate(const Brush& b, double inset, double radius) {
    roundBox(b.cr, -b.w / 2 + inset, -b.h / 2 + inset, b.w - 2 * inset, b.h - 2 * inset, radius - inset);
}

// The counterpart of fillDown for lines: the gradient spans the full height of the box, so a rim
// is lit at its top and shaded at its bottom.
void strokeDown(const Brush& b, double width, Color from, Color to) {
    cairo_pattern_t* fill = cairo_pattern_create_linear(0, -b.h / 2, 0, b.h / 2);
    cairo_pattern_add_color_stop_rgba(fill, 0, from.r, from.g, from.b, from.a);
    cairo_pattern_add_color_stop_rgba(fill, 1, to.r, to.g, to.b, to.a);
    cairo_set_source(b.cr, fill);
    cairo_set_line_width(b.cr, width);
    cairo_stroke(b.cr);
    cairo_pattern_destroy(fill);
}

// button [tone] [r=]: a thick key that sinks when pressed and loses its colour when disabled
void button(const Brush& b) {
    double r = b.words.number("r", 12), lip = std::min(6.0, b.h * 0.1);
    bool pressed = b.state() == 'S';
    Tone tone = b.tone;
    // tone is a copy, so the brush keeps its own colour.
    if (b.state() == 'D') findTone("grey", tone);
    if (pressed) tone = {mix(tone.light, tone.base, 0.5), mix(tone.base, tone.dark, 0.18), tone.dark, tone.line};
    // A pressed key starts lower but ends at the same bottom. At a height of 80 the lip is 6, so
    // the top moves down by 4.
    double left = -b.w / 2, top = -b.h / 2 + (pressed ? lip - 2 : 0), height = b.h - (pressed ? lip - 2 : 0);
    roundBox(b.cr, left, top, b.w, height, r);
    setColor(b.cr, tone.line);
    cairo_fill(b.cr);
    roundBox(b.cr, left + 2, top + 2, b.w - 4, height - 4, r - 2);
    // Most of this darker body is covered by the face; what stays visible below is the lip.
    fillDown(b.cr, 0, b.h / 2, mix(tone.dark, tone.line, 0.15), mix(tone.dark, tone.line, 0.45));
    // The face keeps its height and merely moves: at 80 it is 80 - 4 - 6 = 70, and pressed it is
    // 76 - 4 - 2 = 70.
    double face = height - 4 - (pressed ? 2 : lip);
    roundBox(b.cr, left + 2, top + 2, b.w - 4, face, r - 2);
    fillDown(b.cr, top, top + face, mix(tone.base, tone.light, 0.5), mix(tone.base, tone.dark, 0.2));
    // The clip keeps the gloss and the inner line within the face; the restore below takes it off
    // again.
    cairo_save(b.cr);
    roundBox(b.cr, left + 2, top + 2, b.w - 4, face, r - 2);
    cairo_clip(b.cr);
    roundBox(b.cr, left + 5, top + 5, b.w - 10, face * 0.42, r - 5);
    fillDown(b.cr, top + 5, top + 5 + face * 0.42, white.fade(pressed ? 0.12 : 0.4), white.fade(0.04));
    roundBox(b.cr, left + 3, top + 3, b.w - 6, face - 2, r - 3);
    cairo_set_line_width(b.cr, 2);
    setColor(b.cr, mix(tone.light, white, 0.4).fade(pressed ? 0.3 : 0.75));
    cairo_stroke(b.cr);
    cairo_restore(b.cr);
}

// panel [tone] [r=] [edge=tone] [line=width] [alpha=]: a window's ground with a metal rim; stretches by thirds
void panel(const Brush& b) {
    double r = b.words.number("r", 14), rim = b.words.number("line", 4);
    Tone edge = b.toneAt("edge", "steel");
    plate(b, 0, r);
    setColor(b.cr, night.fade(0.9));
    cairo_fill(b.cr);
    // A stroke lies half on each side of its path. With a rim of 4 the path is 3.5 inside the box,
    // so the metal covers 1.5 to 5.5, where the ground begins.
    plate(b, 1.5 + rim / 2, r);
    strokeDown(b, rim, mix(edge.base, edge.light, 0.35), mix(edge.base, edge.dark, 0.6));
    plate(b, 1.5 + rim, r);
    double third = b.h / 3;
    setColor(b.cr, mix(b.tone.base, b.tone.dark, 0.45));
    cairo_fill_preserve(b.cr);
    cairo_save(b.cr);
    cairo_clip_preserve(b.cr);
    // The light ends after the top third, so the ground's middle stays even when it is stretched.
    // The path is kept for the shadow line that follows.
    fillDown(b.cr, -b.h / 2, -b.h / 2 + third, b.tone.light.fade(0.17), b.tone.light.fade(0), true);
    cairo_set_line_width(b.cr, 5);
    setColor(b.cr, night.fade(0.45));
    // The clip cuts this line in half, which leaves a shadow 2.5 wide along the inside of the rim.
    cairo_stroke(b.cr);
    plate(b, rim + 4.5, r);
    cairo_set_line_width(b.cr, 1.2);
    setColor(b.cr, edge.light.fade(0.28));
    cairo_stroke(b.cr);
    cairo_restore(b.cr);
    if (!b.words.options.count("corners")) return;
    Tone mark = b.toneAt("corners", "gold");
    // x and y lie on the middle of the rim. arm is how far a mark reaches from the corner, and q
    // is the size of its curve, so arm should be larger than q to leave straight ends.
    double x = b.w / 2 - 1.5 - rim / 2, y = b.h / 2 - 1.5 - rim / 2, arm = b.words.number("arm", 20), q = r - 3;
    for (double sx : {-1, 1})
        for (double sy : {-1, 1}) {
            cairo_save(b.cr);
            // The mark is described once, for the lower right corner, and mirrored into the other
            // three.
            cairo_scale(b.cr, sx, sy);
            cairo_move_to(b.cr, x - arm, y);
            cairo_line_to(b.cr, x - q, y);
            // Control points at 0.45 of q bring the curve close to a quarter circle, so it follows
            // the panel's round corner.
            cairo_curve_to(b.cr, x - q * 0.45, y, x, y - q * 0.45, x, y - q);
            cairo_line_to(b.cr, x, y - arm);
            cairo_set_line_cap(b.cr, CAIRO_LINE_CAP_ROUND);
            // The dark stroke is 2.5 wider than the coloured one, which leaves a border of 1.25 on
            // each side.
            cairo_set_line_width(b.cr, rim + 3);
            setColor(b.cr, night);
            cairo_stroke_preserve(b.cr);
            cairo_set_line_width(b.cr, rim + 0.5);
            // A negative sy is an upper corner, which gets the light colour.
            setColor(b.cr, sy < 0 ? mark.light : mark.base);
            cairo_stroke(b.cr);
            cairo_restore(b.cr);
        }
}

// field [tone] [r=] [edge=tone]: a sunken box for texts and lists
void field(const Brush& b) {
    double r = b.words.number("r", 8);
    Tone edge = b.toneAt("edge", "steel");
    plate(b, 1, r);
    setColor(b.cr, mix(b.tone.dark, night, 0.35).fade(b.words.number("fill", 0.85)));
    cairo_fill_preserve(b.cr);
    cairo_save(b.cr);
    cairo_clip(b.cr);
    // This box reaches past the clip at the sides and the bottom, so just its upper line shows, as
    // a shadow cast into the field from above.
    roundBox(b.cr, -b.w / 2 - 4, -b.h / 2 + 1, b.w + 8, b.h + 20, r + 2);
    cairo_set_line_width(b.cr, 6);
    setColor(b.cr, night.fade(0.4));
    cairo_stroke(b.cr);
    cairo_restore(b.cr);
    plate(b, 1, r);
    // The rim is dark above and light below, the reverse of a panel's, which makes the field look
    // sunken.
    strokeDown(b, 2, mix(edge.dark, night, 0.2), mix(edge.base, edge.light, 0.1));
}

// frame [tone] [r=] [line=width]: a rim with nothing inside
void frame(const Brush& b) {
    double r = b.words.number("r", 12), rim = b.words.number("line", 5);
    // With a rim of 5 the dark stroke covers 0 to 7 and the coloured one 1 to 6, so a dark line of
    // 1 remains on both sides. The path is preserved for the second stroke.
    plate(b, rim / 2 + 1, r);
    cairo_set_line_width(b.cr, rim + 2);
    setColor(b.cr, b.tone.line);
    cairo_stroke_preserve(b.cr);
    strokeDown(b, rim, mix(b.tone.base, b.tone.light, 0.8), mix(b.tone.base, b.tone.dark, 0.5));
    plate(b, rim / 2, r);
    cairo_set_line_width(b.cr, 1.2);
    setColor(b.cr, white.fade(0.45));
    cairo_stroke(b.cr);
}

// disc [tone]: a round key; sinks like a button
void disc(const Brush& b) {
    double r = std::min(b.w, b.h) / 2;
    bool pressed = b.state() == 'S';
    Tone tone = b.tone;
    if (b.state() == 'D') findTone("grey", tone);
    // Starts a new path each time, so that circles do not add up or join.
    auto round = [&](double radius, double y = 0) {
        cairo_new_path(b.cr);
        cairo_arc(b.cr, 0, y, radius, 0, 2 * M_PI);
    };
    round(r);
    setColor(b.cr, tone.line);
    cairo_fill(b.cr);
    round(r - 2);
    fillDown(b.cr, -r, r, tone.light, tone.dark);
    round(r * 0.88 - 2);
    // Pressing changes the light and not the position: the face is then dark above and lighter
    // below, and the gloss grows faint.
    fillDown(b.cr, -r, r, pressed ? tone.dark : mix(tone.base, tone.light, 0.35),
             pressed ? tone.base : mix(tone.base, tone.dark, 0.6));
    round(r * 0.72, -r * 0.12);
    fillDown(b.cr, -r * 0.85, r * 0.3, white.fade(pressed ? 0.08 : 0.3), white.fade(0));
}

// track [tone]: the groove of a bar      bar [tone]: what fills it
void track(const Brush& b) {
    // Half the height gives round ends. bar has the same default, so that it fits the groove.
    double r = b.words.number("r", b.h / 2);
    plate(b, 0, r);
    fillDown(b.cr, -b.h / 2, b.h / 2, night, mix(b.tone.dark, b.tone.light, 0.25));
    // The darker inner plate leaves a rim of 2, whose lower side is the lighter one.
    plate(b, 2, r);
    fillDown(b.cr, -b.h / 2, b.h / 2, night, mix(b.tone.dark, night, 0.35));
}

void bar(const Brush& b) {
    double r = b.words.number("r", b.h / 2);
    plate(b, 0, r);
    fillDown(b.cr, -b.h / 2, b.h / 2, mix(b.tone.base, b.tone.light, 0.6), mix(b.tone.base, b.tone.dark, 0.5));
    // The gloss covers about the upper two fifths; its radius is limited to suit so low a box.
    roundBox(b.cr, -b.w / 2 + 1, -b.h / 2 + 1, b.w - 2, b.h * 0.42, std::min(r, b.h * 0.2));
    fillDown(b.cr, -b.h / 2, 0, white.fade(0.65), white.fade(0.1));
}

// solid is the share of the width with full colour. With 0.5 and a width of 400 the middle 200 are
// solid, and 100 fade out on each side.
void stopsAcross(const Brush& b, Color color, double top, double height, double solid) {
    cairo_pattern_t* fill = cairo_pattern_create_linear(-b.w / 2, 0, b.w / 2, 0);
    double stops[][2] = {{0, 0}, {0.5 - solid / 2, 1}, {0.5 + solid / 2, 1}, {1, 0}};
    for (auto& stop : stops)
        cairo_pattern_add_color_stop_rgba(fill, stop[0], color.r, color.g, color.b, color.a * stop[1]);
    cairo_set_source(b.cr, fill);
    cairo_rectangle(b.cr, -b.w / 2, top, b.w, height);
    cairo_fill(b.cr);
    cairo_pattern_destroy(fill);
}

// band [tone] [edge=tone]: a stripe that fades out at both ends, for titles and notices
void band(const Brush& b) {
    Tone edge = b.toneAt("edge", "steel");
    stopsAcross(b, mix(b.tone.dark, night, 0.2).fade(b.words.number("fill", 0.88)), -b.h / 2, b.h, 0.5);
    stopsAcross(b, b.tone.light.fade(0.16), -b.h / 2, b.h * 0.45, 0.4);
    // The edge lines have a shorter solid part than the ground, so they begin to fade nearer the
    // middle.
    stopsAcross(b, edge.light, -b.h / 2, 2, 0.35);
    stopsAcross(b, edge.light, b.h / 2 - 2, 2, 0.35);
}

// rule [tone]: a thin dividing line, along the longer side
void rule(const Brush& b) {
    // A standing rule is turned and drawn as a lying one. With width and height swapped this test
    // fails, so the second call goes straight to drawing. The rotation stays on the context.
    if (b.h > b.w) {
        cairo_rotate(b.cr, M_PI / 2);
        return rule({b.cr, b.h, b.w, b.words, b.tone, b.name, b.place, b.library});
    }
    stopsAcross(b, night.fade(0.7), -b.h / 2, b.h, 0.6);
    // The light covers the lower half of the dark line, but is at least 1 thick, so it does not
    // vanish on a very thin rule.
    stopsAcross(b, b.tone.light.fade(0.7), 0, std::max(1.0, b.h / 2), 0.5);
}

// stripes [tone]: slanted warning stripes on black
void stripes(const Brush& b) {
    plate(b, 0, b.words.number("r", 0));
    setColor(b.cr, night);
    cairo_fill_preserve(b.cr);
    cairo_save(b.cr);
    cairo_clip(b.cr);
    // step= must be above zero, or the loop below would never reach its end.
    double step = b.words.number("step", std::min(b.w, b.h));
    // Stripes lean to the right by the full height, so they start that far left of the box to fill
    // its lower left corner too. Each is half as wide as the distance to the next: a step of 20
    // gives 16 in every 32.
    for (double x = -b.w / 2 - b.h; x < b.w / 2 + b.h; x += step * 1.6) {
        cairo_move_to(b.cr, x, b.h / 2);
        cairo_line_to(b.cr, x + b.h, -b.h / 2);
        cairo_line_to(b.cr, x + b.h + step * 0.8, -b.h / 2);
        cairo_line_to(b.cr, x + step * 0.8, b.h / 2);
        cairo_close_path(b.cr);
    }
    setColor(b.cr, b.tone.base);
    cairo_fill(b.cr);
    cairo_restore(b.cr);
}

// fill [tone] [r=] [fill=opacity]: a flat box      fade [tone] [down|up|left|right]: a box that runs out to nothing
void flat(const Brush& b) {
    plate(b, 0, b.words.number("r", 0));
    setColor(b.cr, b.tone.base.fade(b.words.number("fill", 1)));
    cairo_fill(b.cr);
}

void fade(const Brush& b) {
    bool across = b.words.has("left") || b.words.has("right");
    double sign = b.words.has("up") || b.words.has("left") ? -1 : 1;
    // After this turn, downwards in the drawing means to the right on the picture. One gradient
    // therefore serves all four directions, with w and h swapped.
    if (across) cairo_rotate(b.cr, -M_PI / 2);
    double w = across ? b.h : b.w, h = across ? b.w : b.h;
    roundBox(b.cr, -w / 2, -h / 2, w, h, b.words.number("r", 0));
    // A negative sign swaps the gradient's ends: "up" is solid at the bottom and "left" is solid
    // at the right.
    fillDown(b.cr, -h / 2 * sign, h / 2 * sign, b.tone.base.fade(b.words.number("fill", 1)), b.tone.base.fade(0));
}

// tile [tone]: the lit ground of an icon
void tile(const Brush& b) {
    double r = b.words.number("r", 14);
    plate(b, 1, r);
    setColor(b.cr, b.tone.line);
    cairo_fill(b.cr);
    plate(b, 2, r);
    // The light's middle lies slightly below the centre. Its radius is 0.7 of the height, and
    // corners farther away keep the rim colour.
    cairo_pattern_t* light = cairo_pattern_create_radial(0, b.h * 0.05, 0, 0, b.h * 0.05, b.h * 0.7);
    Color middle = mix(b.tone.base, b.tone.light, 0.25), rim = mix(b.tone.dark, night, 0.3);
    cairo_pattern_add_color_stop_rgba(light, 0, middle.r, middle.g, middle.b, 1);
    cairo_pattern_add_color_stop_rgba(light, 1, rim.r, rim.g, rim.b, 1);
    cairo_set_source(b.cr, light);
    cairo_fill(b.cr);
    cairo_pattern_destroy(light);
}

// bubble [tone]: a speech bubble whose tail points to the right
void bubble(const Brush& b) {
    // The body ends 26 short of the right edge and the tail starts 4 inside it. Both run the same
    // way round, so their overlap is filled and no seam shows.
    auto lay = [&](double in) {
        roundBox(b.cr, -b.w / 2 + in, -b.h / 2 + in, b.w - 26 - 2 * in, b.h - 2 * in, 24 - in);
        cairo_move_to(b.cr, b.w / 2 - 30 - in, b.h * 0.02 + in);
        // The tip moves in by more than the straight sides do, because an outline needs more room
        // at a sharp point.
        cairo_line_to(b.cr, b.w / 2 - in * 1.6, b.h * 0.2);
        cairo_line_to(b.cr, b.w / 2 - 30 - in, b.h * 0.24 - in);
        cairo_close_path(b.cr);
    };
    lay(0);
    setColor(b.cr, b.tone.line);
    cairo_fill(b.cr);
    lay(3);
    fillDown(b.cr, -b.h / 2, b.h / 2, mix(b.tone.base, white, 0.5), mix(b.tone.base, b.tone.dark, 0.16));
    // The inner line follows the body alone, 9 from its edges, and leaves out the tail.
    roundBox(b.cr, -b.w / 2 + 9, -b.h / 2 + 9, b.w - 44, b.h - 18, 16);
    cairo_set_line_width(b.cr, 2);
    setColor(b.cr, b.tone.dark.fade(0.35));
    cairo_stroke(b.cr);
}

// ribbon [tone]: a title plate with pointed ends
void ribbon(const Brush& b) {
    // cut is the length of a point. Half the height is its limit, at which the sides slope at 45
    // degrees; a smaller cut gives blunter points.
    double cut = std::min(b.h * 0.5, b.words.number("cut", b.h * 0.45)), x = b.w / 2, y = b.h / 2;
    auto lay = [&](double in) {
        // As in bubble, the tips move in by more than the flat edges, so the border keeps about
        // the same thickness along the slopes.
        double points[][2] = {{-x + cut + in, -y + in}, {x - cut - in, -y + in}, {x - in * 1.8, 0},
                              {x - cut - in, y - in},   {-x + cut + in, y - in}, {-x + in * 1.8, 0}};
        cairo_new_path(b.cr);
        for (auto& p : points) cairo_line_to(b.cr, p[0], p[1]);
        cairo_close_path(b.cr);
    };
    lay(0);
    setColor(b.cr, b.tone.line);
    cairo_fill(b.cr);
    lay(2);
    // fillRelief uses up the path, so the fine inner line needs a new one.
    fillRelief(b.cr, b.tone);
    lay(6);
    cairo_set_line_width(b.cr, 1.2);
    setColor(b.cr, mix(b.tone.light, white, 0.3).fade(0.45));
    cairo_stroke(b.cr);
}

}  // namespace

const Painters& surfacePainters() {
    // The painters are local to their namespace, so a new one can be reached from outside just by
    // its entry here. The table is built on the first call, and the reference to it stays valid.
    static const Painters painters = {{"button", button}, {"panel", panel},   {"field", field},    {"frame", frame},
                                      {"disc", disc},     {"track", track},   {"bar", bar},        {"band", band},
                                      {"rule", rule},     {"fill", flat},     {"fade", fade},      {"ribbon", ribbon},
                                      {"tile", tile},     {"bubble", bubble}, {"stripes", stripes}};
    return painters;
}
