// Painters of the campaign's maps: ground seen from above, along points that the recipe gives as via="x,y x,y …".

#include <cmath>

#include "paint.h"

namespace {

void addWay(const Brush& b, bool closed, double down = 0) {
    std::vector<std::pair<double, double>> points;
    for (auto& point : split(b.words.text("via"), ' ')) {
        auto [x, y] = toPair(point, ',', b.place);
        points.push_back({x, y + down});
    }
    addCurve(b.cr, points, closed);
}

void strokeWith(cairo_t* cr, Color color, double width) {
    setColor(cr, color);
    cairo_set_line_width(cr, width);
    cairo_stroke(cr);
}

// road TONE via= [w=width] [rim=tone] [marks=tone] [dash=length,gap]: also a river or a track
void road(const Brush& b) {
    double width = b.words.number("w", 30);
    Color rim = b.words.options.count("rim") ? b.toneAt("rim", "").base : b.tone.dark;
    cairo_set_line_cap(b.cr, CAIRO_LINE_CAP_ROUND);
    auto pass = [&](double down, Color color, double wide) {
        addWay(b, false, down);
        strokeWith(b.cr, color, wide);
    };
    pass(1, rim.fade(0.25), width + 14);
    pass(1.5, rim, width + 5);
    pass(0, b.tone.base, width);
    pass(-1, b.tone.light.fade(0.25), width * 0.55);
    if (!b.words.options.count("marks")) return;
    auto [length, gap] = b.words.pair("dash", 9, 13);
    const double dashes[] = {length, gap};
    cairo_set_dash(b.cr, dashes, 2, 0);
    pass(0, b.toneAt("marks", "").base, 2 + width / 16);
}

// patch TONE via= [rim=tone] [high=height of its cliff] [side=tone]: a meadow, a pond or a table of rock
void patch(const Brush& b) {
    double high = b.words.number("high", 0);
    if (high > 0) {
        Tone side = b.toneAt("side", "brown");
        addWay(b, true, high + 5);
        setColor(b.cr, side.line.fade(0.16));
        cairo_fill(b.cr);
        for (double down = high; down > 0; --down) {
            addWay(b, true, down);
            bool isSeam = std::fmod(down + 3, 11) < 3;
            setColor(b.cr, mix(side.base, side.dark, 0.55 * down / high + (isSeam ? 0.22 : 0)));
            cairo_fill(b.cr);
        }
    }
    if (b.words.options.count("rim")) {
        addWay(b, true);
        strokeWith(b.cr, b.toneAt("rim", "").base, 7);
    }
    addWay(b, true);
    double left, top, right, foot;
    cairo_path_extents(b.cr, &left, &top, &right, &foot);
    fillDown(b.cr, top, foot, mix(b.tone.base, b.tone.light, 0.3), b.tone.base);
}

// outline TONE [line=width]: around all that is painted so far, so that it stands out from the map
void outline(const Brush& b) {
    constexpr int kSteps = 20;
    double width = b.words.number("line", 2);
    cairo_identity_matrix(b.cr);
    cairo_push_group(b.cr);
    setColor(b.cr, b.tone.base);
    for (int i = 0; i < kSteps; ++i) {
        double angle = 2 * M_PI * i / kSteps;
        cairo_mask_surface(b.cr, cairo_get_target(b.cr), width * cos(angle), width * sin(angle));
    }
    cairo_pop_group_to_source(b.cr);
    cairo_set_operator(b.cr, CAIRO_OPERATOR_DEST_OVER);
    cairo_paint(b.cr);
}

}  // namespace

const Painters& mapPainters() {
    static const Painters painters = {{"road", road}, {"patch", patch}, {"outline", outline}};
    return painters;
}
