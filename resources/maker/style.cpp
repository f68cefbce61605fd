/*
 * Turns colour names into tones and gives the painters their basic means of drawing with cairo.
 * findTone resolves a word or a hex value to one base colour, and ramp derives the light, dark and
 * line colours from it. Picture owns the surface and the context that are drawn on. The shape
 * helpers work on the context's current path: roundBox adds to it, while fillDown and fillRelief
 * use it up, unless fillDown is told to keep it.
 */
#include "style.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>

namespace {

Color hex(unsigned value) {
    return {(value >> 16 & 255) / 255.0, (value >> 8 & 255) / 255.0, (value & 255) / 255.0, 1};
}

// The game's one palette.
const std::map<std::string, unsigned> palette = {
    {"gold", 0xffc233},   {"blue", 0x4fb3f2},  {"red", 0xee5045},   {"green", 0x5ccb5f}, {"purple", 0xa06bf0},
    {"orange", 0xff8a2b}, {"white", 0xdfe9ef}, {"black", 0x1a2430}, {"navy", 0x17344c},  {"deep", 0x0d2133},
    {"steel", 0x5d8199},  {"cyan", 0x4ce0f2},  {"brown", 0x8a5a3a}, {"skin", 0xf6c29a},  {"tan", 0xd0a878},
    {"olive", 0x7d9150},  {"sand", 0xe3c58d},  {"grey", 0x8d9ca6},  {"iron", 0x4a5a66},  {"pink", 0xf58fb0},
    {"leaf", 0x3f8f55},   {"sky", 0x8fd3f7},   {"teal", 0x2f9c95},  {"wine", 0x9c2f4a},  {"cream", 0xfff0cf},
    {"wood", 0xb07a45},   {"coal", 0x2c343c},  {"royal", 0x3767c8}, {"denim", 0x1b4683},
};

// The values must be words of the palette, since findTone looks them up there just once.
const std::map<std::string, std::string> nameWords = {
    {"Huang", "gold"},   {"Lan", "blue"},     {"Hong", "red"},     {"Lv", "green"},      {"Zi", "purple"},
    {"Cheng", "orange"}, {"Bai", "white"},    {"Hei", "black"},    {"Hui", "grey"},      {"HuangTiao", "gold"},
    {"LvTiao", "green"}, {"HongTiao", "red"}, {"LanTiao", "blue"}, {"ZiTiao", "purple"},
};

// Lights lean to warm yellow, shades to violet; that ties all tones together.
Tone ramp(Color base) {
    // Blue is darkened least, which pulls shades towards violet.
    Color dark{base.r * 0.64, base.g * 0.59, base.b * 0.72, 1};
    return {mix(base, hex(0xfffbe0), 0.42), base, dark, mix(base, hex(0x0a1424), 0.82)};
}

}  // namespace

// A part of 0 gives from, 1 gives to. Alpha is blended too, and part is not limited to that range.
Color mix(Color from, Color to, double part) {
    auto blend = [part](double a, double b) { return a + (b - a) * part; };
    return {blend(from.r, to.r), blend(from.g, to.g), blend(from.b, to.b), blend(from.a, to.a)};
}

// When the name is unknown, tone stays as it was; toneOfName relies on that to keep its fallback.
bool findTone(const std::string& name, Tone& tone) {
    if (name.size() == 7 && name[0] == '#') {
        tone = ramp(hex(unsigned(std::strtoul(name.c_str() + 1, nullptr, 16))));
        return true;
    }
    auto word = nameWords.find(name);
    auto found = palette.find(word == nameWords.end() ? name : word->second);
    if (found == palette.end()) return false;
    tone = ramp(hex(found->second));
    return true;
}

Tone toneOfName(const std::string& pictureName, const std::string& fallback) {
    Tone tone{};
    findTone(fallback, tone);
    for (size_t start = 0; start < pictureName.size();) {
        // The last word has no "_" after it; min turns npos into the end of the name, which also
        // ends the loop.
        size_t end = std::min(pictureName.find('_', start), pictureName.size());
        auto word = nameWords.find(pictureName.substr(start, end - start));
        // Later words win: "Huang_Lan" gives blue. Words must match whole, and palette words such
        // as "gold" do not count here.
        if (word != nameWords.end()) findTone(word->second, tone);
        start = end + 1;
    }
    return tone;
}

// The context is made from the surface, so surface must stay declared before cr. Copies of a
// Picture share both, so drawing on one shows in the other.
Picture::Picture(int width, int height)
    : surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy),
      cr(cairo_create(surface.get()), cairo_destroy) {}

const unsigned char* Picture::row(int y) const {
    // Cairo must finish pending drawing before the pixels are read directly. Rows lie a stride
    // apart, which may be more than four bytes per pixel.
    cairo_surface_flush(surface.get());
    return cairo_image_surface_get_data(surface.get()) + y * cairo_image_surface_get_stride(surface.get());
}

void Picture::save(const std::string& file) const {
    if (cairo_surface_write_to_png(surface.get(), file.c_str()) == CAIRO_STATUS_SUCCESS) return;
    std::fprintf(stderr, "cannot write %s\n", file.c_str());
    // Ends the program at once, without destructors and without flushing open streams.
    std::_Exit(1);
}

void setColor(cairo_t* cr, Color color) { cairo_set_source_rgba(cr, color.r, color.g, color.b, color.a); }

void roundBox(cairo_t* cr, double x, double y, double width, double height, double radius) {
    // The radius is held between 0 and half the shorter side, so callers may subtract an inset
    // from it without checking.
    radius = std::max(0.0, std::min({radius, width / 2, height / 2}));
    // Without a new sub-path, cairo would draw a line from the last point to the first arc.
    cairo_new_sub_path(cr);
    cairo_arc(cr, x + width - radius, y + radius, radius, -M_PI / 2, 0);
    cairo_arc(cr, x + width - radius, y + height - radius, radius, 0, M_PI / 2);
    cairo_arc(cr, x + radius, y + height - radius, radius, M_PI / 2, M_PI);
    cairo_arc(cr, x + radius, y + radius, radius, M_PI, M_PI * 1.5);
    cairo_close_path(cr);
}

// top and bottom place the gradient, not the shape; beyond them the end colours carry on.
void fillDown(cairo_t* cr, double top, double bottom, Color from, Color to, bool keep) {
    cairo_pattern_t* fill = cairo_pattern_create_linear(0, top, 0, bottom);
    cairo_pattern_add_color_stop_rgba(fill, 0, from.r, from.g, from.b, from.a);
    cairo_pattern_add_color_stop_rgba(fill, 1, to.r, to.g, to.b, to.a);
    cairo_set_source(cr, fill);
    keep ? cairo_fill_preserve(cr) : cairo_fill(cr);
    cairo_pattern_destroy(fill);
}

// Needs a closed path and uses it up. A shine of 0 leaves plain base colour, because both blends
// and both edge lines then vanish.
void fillRelief(cairo_t* cr, const Tone& tone, double shine) {
    double left, top, right, bottom;
    cairo_path_extents(cr, &left, &top, &right, &bottom);
    cairo_save(cr);
    fillDown(cr, top, bottom, mix(tone.base, tone.light, 0.55 * shine), mix(tone.base, tone.dark, 0.6 * shine), true);
    // Clipping clears the path, so a copy is kept for the two edge lines.
    cairo_path_t* path = cairo_copy_path(cr);
    cairo_clip(cr);
    // A shape 20 wide gets an edge of 1.6; from 48 on it stays at 3. The stroke is twice as wide
    // because the clip hides its outer half.
    double edge = std::min(3.0, 0.6 + std::min(right - left, bottom - top) * 0.05);
    cairo_set_line_width(cr, edge * 2);
    cairo_translate(cr, 0, edge * 0.55);
    cairo_append_path(cr, path);
    setColor(cr, tone.light.fade(0.55 * shine));
    cairo_stroke(cr);
    // The light outline was moved down, so it shows inside the upper edge. This moves the next one
    // above the original position, which leaves dark along the lower edge.
    cairo_translate(cr, 0, -edge * 1.5);
    cairo_append_path(cr, path);
    setColor(cr, tone.dark.fade(0.5 * shine));
    cairo_stroke(cr);
    cairo_path_destroy(path);
    cairo_restore(cr);
    cairo_new_path(cr);
}
