/*
 * Draws pictures made of recipe shapes. drawShapes goes over the shapes twice, first for the dark
 * silhouette and then for the colours; each time drawShape has lay build the path and toneOf
 * choose the tone. Colour words and if= rules are looked up in the same roles, which paintIcon
 * gathers from the icon and its layer. drawShapes saves and restores the context around each
 * shape, so drawShape may move it freely.
 */
#include <cmath>

#include "paint.h"

namespace {

using Point = std::pair<double, double>;

// Only words with a comma are points; the rest are passed over, so colour words may stand between
// them.
std::vector<Point> points(const Line& shape, size_t first = 1) {
    std::vector<Point> found;
    for (size_t i = first; i < shape.parts[0].words.size(); ++i)
        if (shape.parts[0].words[i].find(',') != std::string::npos)
            found.push_back(toPair(shape.parts[0].words[i], ',', shape.place));
    return found;
}

void straight(cairo_t* cr, const std::vector<Point>& p, bool closed) {
    for (auto& point : p) cairo_line_to(cr, point.first, point.second);
    if (closed) cairo_close_path(cr);
}

void wheel(cairo_t* cr, Point centre, double outer, double inner, int teeth, bool gear) {
    for (int i = 0; i < teeth * 2; ++i) {
        double angle = M_PI * (i - (gear ? 0.5 : 0)) / teeth - M_PI / 2, radius = i % 2 ? inner : outer;
        double next = gear ? angle + M_PI / teeth * 0.8 : angle;
        cairo_line_to(cr, centre.first + radius * cos(angle), centre.second + radius * sin(angle));
        if (gear) cairo_line_to(cr, centre.first + radius * cos(next), centre.second + radius * sin(next));
    }
    cairo_close_path(cr);
}

// Lays the shape's path; true when it is a line with a width of its own.
bool lay(cairo_t* cr, const Line& shape) {
    const Words& words = shape.parts[0];
    const std::string& kind = words.words[0];
    auto p = points(shape);
    if (p.empty()) fail(shape.place, "a shape needs points");
    cairo_new_path(cr);
    if (kind == "disc") {
        auto radius = words.pair("r", 10, 10);
        // Makes the ellipse from a unit circle. The path keeps its shape after the restore, while
        // later strokes use the old scale, so the outline is even all round.
        cairo_save(cr);
        cairo_translate(cr, p[0].first, p[0].second);
        cairo_rotate(cr, words.number("turn", 0) * M_PI / 180);
        cairo_scale(cr, radius.first, radius.second);
        cairo_arc(cr, 0, 0, 1, 0, 2 * M_PI);
        cairo_restore(cr);
    } else if (kind == "box" && p.size() > 1) {
        roundBox(cr, p[0].first, p[0].second, p[1].first, p[1].second, words.number("r", 3));
    } else if (kind == "poly") {
        straight(cr, p, true);
    } else if (kind == "blob") {
        addCurve(cr, p, true);
    } else if (kind == "star" || kind == "gear") {
        auto radius = words.pair("r", 40, 18);
        wheel(cr, p[0], radius.first, radius.second, int(words.number("n", 5)), kind == "gear");
    } else if (kind == "line") {
        straight(cr, p, false);
        return true;
    } else if (kind == "curve") {
        addCurve(cr, p, false);
        return true;
    } else if (kind == "ring") {
        auto part = words.pair("part", 0, 360);
        cairo_arc(cr, p[0].first, p[0].second, words.number("r", 30), part.first * M_PI / 180,
                  part.second * M_PI / 180);
        if (part.second - part.first >= 360) cairo_close_path(cr);
        return true;
    } else {
        fail(shape.place, "no shape is called '" + kind + "'");
    }
    return false;
}

// Steel is the start for shapes without a colour word. Each word is tried, first turned into its
// role's value: with cloth=green, cloth is looked up as green.
Tone toneOf(const Line& shape, const Words& roles) {
    Tone tone{};
    findTone("steel", tone);
    for (auto& word : shape.parts[0].words) findTone(roles.text(word, word), tone);
    return tone;
}

void stroke(cairo_t* cr, Color color, double width) {
    setColor(cr, color);
    cairo_set_line_width(cr, width);
    cairo_stroke_preserve(cr);
}

void drawShape(cairo_t* cr, const Line& shape, const Words& roles, double outline, bool silhouette) {
    const Words& words = shape.parts[0];
    bool plain = words.has("plain") || roles.has("plain");
    double width = words.number("w", 5);
    Tone tone = toneOf(shape, roles);
    Color edge{0.04, 0.09, 0.16, 1};
    bool line = lay(cr, shape);
    if (silhouette) {
        if (!plain) stroke(cr, edge, outline * 2 + (line ? width : 0));
        return;
    }
    double alpha = words.number("alpha", 1);
    if (line) {
        if (!plain) stroke(cr, mix(tone.line, edge, 0.4), width + 1.6);
        stroke(cr, (plain ? tone.base : mix(tone.base, tone.dark, 0.35)).fade(alpha), width);
        if (!plain) {
            cairo_translate(cr, 0, -width * 0.13);
            // cairo fixes path points when they are added, so the shift needs the path laid anew.
            // For a width of 10 the highlight is 5.5 wide and 1.3 higher, still within the line.
            lay(cr, shape);
            stroke(cr, mix(tone.base, tone.light, 0.5), width * 0.55);
        }
    } else if (plain) {
        setColor(cr, tone.base.fade(alpha));
        cairo_fill(cr);
    } else {
        // The fill comes after and covers the inner half, leaving a rim of 0.9.
        stroke(cr, mix(tone.line, edge, 0.4), 1.8);
        fillRelief(cr, tone, words.has("soft") ? 0.45 : 1);
    }
}

}  // namespace

// Passes each point in the direction between its two neighbours. For (0,0), (60,0), (60,60) left
// open, the first piece has controls (10,0) and (50,-10). Closed curves wrap the index round; open
// ones repeat their end points. Needs at least one point, which lay checks.
void addCurve(cairo_t* cr, const std::vector<Point>& p, bool closed) {
    int n = int(p.size());
    auto at = [&](int i) { return closed ? p[size_t((i + n) % n)] : p[size_t(std::min(std::max(i, 0), n - 1))]; };
    cairo_move_to(cr, p[0].first, p[0].second);
    for (int i = 0; i < (closed ? n : n - 1); ++i) {
        Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        cairo_curve_to(cr, b.first + (c.first - a.first) / 6, b.second + (c.second - a.second) / 6,
                       c.first - (d.first - b.first) / 6, c.second - (d.second - b.second) / 6, c.first, c.second);
    }
    if (closed) cairo_close_path(cr);
}

bool fits(const Words& line, const Words& roles) {
    std::string rule = line.text("if");
    if (rule.empty()) return true;
    size_t colon = rule.find(':');
    // A role that isn't set counts as empty, so it fits only a list with an empty entry, such as
    // "if=hat:".
    std::string value = roles.text(rule.substr(0, colon));
    for (auto& each : split(rule.substr(colon + 1), ','))
        if (each == value) return true;
    return false;
}

void drawShapes(cairo_t* cr, const std::vector<Line>& shapes, const Words& roles, double outline) {
    cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    for (bool silhouette : {true, false}) {
        if (silhouette && outline <= 0) continue;
        for (auto& shape : shapes) {
            const Words& words = shape.parts[0];
            if (!fits(words, roles)) continue;
            for (bool mirrored : {false, true}) {
                if (mirrored && !words.options.count("mirror")) continue;
                cairo_save(cr);
                if (mirrored) {
                    // Together these map x to 2 * mirror - x: with mirror=50, 30 becomes 70.
                    cairo_translate(cr, 2 * words.number("mirror", 50), 0);
                    cairo_scale(cr, -1, 1);
                }
                drawShape(cr, shape, roles, outline, silhouette);
                cairo_restore(cr);
            }
        }
    }
    cairo_new_path(cr);
}

// icon NAME [role=colour]: an icon's own field is 100 by 100
void paintIcon(const Brush& b) {
    auto found = b.library.icons.find(b.words.word(1));
    if (found == b.library.icons.end()) fail(b.place, "no icon is called '" + b.words.word(1) + "'");
    double scale = std::min(b.w, b.h) / 100;
    cairo_scale(b.cr, scale, scale);
    cairo_translate(b.cr, -50, -50);
    // The icon's own options are defaults that the layer's override, gathered in a copy because
    // the library is shared and const.
    Words roles = found->second.parts[0];
    for (auto& option : b.words.options) roles.options[option.first] = option.second;
    drawShapes(b.cr, found->second.below, roles, b.words.number("line", std::min(5.0, 2.2 / scale)));
}
