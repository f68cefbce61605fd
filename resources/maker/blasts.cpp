// The parts of an explosion. They play once, as t runs from 0 to 1, and all take span=from,to (see particles.h).

#include "particles.h"

namespace {

struct Lump {
    double x, y, radius, heat;
};

// Round and outlined like the figures: one line around the whole cloud, each lump lit from above.
void drawLumps(cairo_t* cr, const std::vector<Lump>& lumps, const Tone& smoke, const Tone& fire) {
    for (auto& lump : lumps) {
        circle(cr, lump.x, lump.y, lump.radius + std::min(2.0, lump.radius * 0.3));
        fillWith(cr, mix(mix(smoke.dark, smoke.line, 0.55), mix(fire.dark, fire.line, 0.4), within(lump.heat, 0, 0.4)));
    }
    for (auto& lump : lumps) {
        double glow = within(lump.heat, 0.05, 0.5);
        cairo_save(cr);
        circle(cr, lump.x, lump.y, lump.radius);
        cairo_clip(cr);
        setColor(cr, mix(smoke.dark, mix(fire.dark, fire.base, 0.35), within(lump.heat, 0, 0.25)));
        cairo_paint(cr);
        circle(cr, lump.x - lump.radius * 0.14, lump.y - lump.radius * 0.24, lump.radius * 0.92);
        fillDown(cr, lump.y - lump.radius, lump.y + lump.radius * 0.5,
                 mix(mix(smoke.base, smoke.light, 0.55), mix(fire.base, fire.light, 0.3), glow),
                 mix(smoke.base, fire.base, glow));
        cairo_restore(cr);
    }
}

// billow [smoke's tone] [fire=tone] [core=tone] [hot=part of its life] [rise=] [n=] [seed=]: a fireball that cools to
// smoke
void billow(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    Dice dice(b);
    const double size = std::sqrt(b.w * b.h) / 2, hot = b.words.number("hot", 0.6), rise = b.words.number("rise", 0.3);
    const int count = int(b.words.number("n", 16));
    std::vector<Lump> lumps;
    for (int i = 0; i < count; ++i) {
        // From the rim inwards, so that the large hot lumps lie on top.
        double out = std::sqrt(1 - (i + 0.5) / count), angle = i * 2.4 + dice(-0.4, 0.4), life = dice(1, 1.3);
        double far = out * dice(0.6, 0.78) * (0.2 + 0.68 * slowing(t, 6) + 0.2 * t);
        double radius = size * (0.5 - 0.22 * out) * dice(0.8, 1.2) * (0.4 + 0.6 * slowing(t, 7));
        radius *= 1 - std::pow(within(t, life * 0.4, life), 1.7);
        double lift = rise * size * std::pow(t, 1.4) * dice(0.6, 1.4);
        double heat = hot > 0 ? 1 - within(t, 0, hot * (1.15 - 0.55 * out)) : 0;
        if (radius > 1) lumps.push_back({cos(angle) * far * b.w / 2, sin(angle) * far * b.h / 2 - lift, radius, heat});
    }
    const Tone fire = b.toneAt("fire", "#ff6a1f"), core = b.toneAt("core", "gold");
    cairo_push_group(b.cr);
    drawLumps(b.cr, lumps, b.tone, fire);
    cairo_set_operator(b.cr, CAIRO_OPERATOR_ATOP);
    const std::pair<double, Color> embers[] = {{0.12, mix(fire.base, core.base, 0.5)},
                                               {0.3, mix(core.base, core.light, 0.4)},
                                               {0.55, mix(core.light, pureWhite, 0.8)}};
    for (auto& [least, color] : embers) {
        for (auto& lump : lumps)
            circle(b.cr, lump.x * 0.9, lump.y * 0.9,
                   lump.radius * (1 - least * 0.35) * std::pow(within(lump.heat, least, 1), 0.6));
        fillWith(b.cr, color);
    }
    cairo_pop_group_to_source(b.cr);
    cairo_paint_with_alpha(b.cr, 1 - within(t, 0.52, 1.03));
}

// flare [tone] [n=] [seed=]: the jagged star of the first instant
void flare(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    const int count = int(b.words.number("n", 9));
    const double swell = 0.7 + 0.3 * slowing(t), thin = 0.42 * (1 - 0.75 * t * t);
    const std::pair<double, Color> coats[] = {
        {1, mix(b.tone.base, b.tone.dark, 0.5)}, {0.92, b.tone.base}, {0.74, b.tone.light}, {0.55, pureWhite}};
    for (auto& [part, color] : coats) {
        Dice dice(b);
        for (int i = 0; i < count * 2; ++i) {
            double angle = M_PI * (i + dice(-0.3, 0.3)) / count, tip = i % 4 ? dice(0.55, 0.8) : dice(0.85, 1);
            double far = (i % 2 ? thin * 0.8 : tip) * swell * part / 2;
            cairo_line_to(b.cr, cos(angle) * far * b.w, sin(angle) * far * b.h);
        }
        fillWith(b.cr, color.fade(1 - within(t, 0.7, 1.1)));
    }
}

// shock [tone] [line=width] [inward]: a ring that races outwards and thins; a flat size lays it on the ground
void shock(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    const double line = b.words.number("line", 8),
                 far = b.words.has("inward") ? 1 - 0.85 * t * t : 0.25 + 0.75 * slowing(t, 2.5);
    cairo_save(b.cr);
    cairo_scale(b.cr, (b.w / 2 - 5) * far, (b.h / 2 - 5) * far);
    circle(b.cr, 0, 0, 1);
    cairo_restore(b.cr);
    strokeLight(b.cr, b.tone, line * (1 - 0.9 * t), 1 - within(t, 0.45, 1));
}

// Something thrown from the middle, slowed by the air and pulled down by fall=; fan=from,to limits its direction.
struct Throw {
    Throw(const Brush& b, Dice& dice, int index, int count) : fall(b.words.number("fall", 0.25) * b.h / 2) {
        auto fan = b.words.pair("fan", 0, 360);
        double angle = (fan.first + (fan.second - fan.first) * (index + dice(0, 1)) / count) * M_PI / 180,
               far = dice(0.62, 0.94);
        reachX = cos(angle) * far * b.w / 2;
        reachY = sin(angle) * far * b.h / 2;
        life = dice(0.8, 1.05);
    }
    double x(double t) const { return reachX * slowing(t, 3.2); }
    double y(double t) const { return reachY * slowing(t, 3.2) + fall * t * t; }

    double fall, reachX, reachY, life;
};

// sparks [tone] [n=] [line=width] [fan=from,to] [fall=] [seed=]: glowing streaks
void sparks(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    Dice dice(b);
    for (int i = 0, count = int(b.words.number("n", 12)); i < count; ++i) {
        Throw spark(b, dice, i, count);
        double age = t / spark.life, before = std::max(0.02, age - 0.2);
        if (age >= 1) continue;
        cairo_move_to(b.cr, spark.x(before), spark.y(before));
        cairo_line_to(b.cr, spark.x(age), spark.y(age));
        strokeLight(b.cr, b.tone, b.words.number("line", 3.5) * (1 - 0.7 * age), 1 - within(age, 0.7, 1));
    }
}

// debris [tone] [n=] [r=size] [burning] [fan=from,to] [fall=] [seed=]: tumbling splinters
void debris(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    Dice dice(b);
    const Tone fire = b.toneAt("fire", "orange"), smoke = b.toneAt("smoke", "iron");
    for (int i = 0, count = int(b.words.number("n", 8)); i < count; ++i) {
        Throw piece(b, dice, i, count);
        double age = t / piece.life, spin = dice(-14, 14), corners[5];
        double size = b.words.number("r", 6) * dice(0.6, 1.3) * (1 - within(age, 0.75, 1));
        for (double& corner : corners) corner = dice(0.55, 1.25);
        if (age >= 1) continue;
        for (int k = b.words.has("burning") ? 14 : 0; k > 0; --k) {
            double then = age - k * 0.02;
            if (then < 0) continue;
            circle(b.cr, piece.x(then), piece.y(then), size * (1.05 - k * 0.05));
            fillWith(b.cr, mix(mix(fire.light, fire.base, within(k, 1, 4)), smoke.base.fade(0.4), within(k, 4, 9)));
        }
        for (int k = 0; k < 5; ++k) {
            double angle = spin * age + fullTurn * k / 5;
            cairo_line_to(b.cr, piece.x(age) + cos(angle) * size * corners[k],
                          piece.y(age) + sin(angle) * size * corners[k]);
        }
        cairo_close_path(b.cr);
        fillDown(b.cr, piece.y(age) - size, piece.y(age) + size, b.tone.light, b.tone.dark, true);
        setColor(b.cr, b.tone.line);
        cairo_set_line_join(b.cr, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_width(b.cr, std::min(1.6, size * 0.4));
        cairo_stroke(b.cr);
    }
}

// bolts [tone] [n=] [line=width] [across|rim] [fading]: lightning from the middle, from side to side, or around the rim
void bolts(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    Dice dice(b);
    dice.engine.discard(unsigned(t * 1000));  // lightning never strikes the same way twice
    const bool across = b.words.has("across"), rim = b.words.has("rim");
    const double strength = b.words.has("fading") ? 1 - t * t : 1;
    const int count = int(std::ceil(b.words.number("n", 6) * strength)), steps = across ? int(b.w / 24) : 6;
    for (int i = 0; i < count; ++i) {
        double angle = fullTurn * (i + dice(0, 1)) / count, reach = dice(0.65, 0.9);
        for (int k = 0; k <= steps; ++k) {
            double part = double(k) / steps, jag = (k % 2 ? 1 : -1) * dice(-0.3, 1);
            if (across) {
                cairo_line_to(b.cr, (part - 0.5) * (b.w - 20),
                              (jag * 0.2 + 0.2 * sin(angle + part * 9)) * b.h * std::sqrt(std::abs(sin(part * M_PI))));
                continue;
            }
            double far = rim ? reach * (0.85 + jag * 0.2) : reach * part;
            double turn = angle + (rim ? part * 1.3 : jag * 0.17 / (part + 0.15));
            cairo_line_to(b.cr, cos(turn) * far * b.w / 2, sin(turn) * far * b.h / 2);
        }
        strokeLight(b.cr, b.tone, b.words.number("line", 4) * (0.4 + 0.6 * strength) * (i % 2 ? 0.65 : 1));
    }
}

// pillar [tone]: a column of light that stands on the bottom of its box, flares up and narrows to nothing
void pillar(const Brush& b) {
    double t;
    if (!isAlive(b, t)) return;
    const double wide = b.w * (0.4 + 0.6 * within(t, 0, 0.18)) * (1 - std::pow(within(t, 0.25, 1), 1.5));
    for (int coat = 16; coat > 2; --coat) {
        const double part = coat / 16.0;
        const Color color =
            mix(b.tone.base, pureWhite, 1 - within(part, 0.2, 0.65)).fade(0.08 + 0.6 * (1 - part) * (1 - part));
        roundBox(b.cr, -wide * part / 2, -b.h / 2, wide * part, b.h, wide * 0.3);
        fillDown(b.cr, -b.h / 2, b.h * 0.15, color.fade(0), color);
    }
}

}  // namespace

const Painters& blastPainters() {
    static const Painters painters = {{"billow", billow}, {"flare", flare}, {"shock", shock},  {"sparks", sparks},
                                      {"debris", debris}, {"bolts", bolts}, {"pillar", pillar}};
    return painters;
}
