#pragma once

#include <cairo.h>

#include <algorithm>
#include <memory>
#include <string>

struct Color {
    double r = 0, g = 0, b = 0, a = 1;
    Color fade(double alpha) const { return {r, g, b, a * alpha}; }
};
Color mix(Color from, Color to, double part);

// A colour with its lit side, its shaded side and the line around it: every shape is drawn from one tone.
struct Tone {
    Color light, base, dark, line;
};

// By palette word ("gold", "navy"), by "#rrggbb", or by a colour word of the game's picture names ("Huang").
bool findTone(const std::string& name, Tone& tone);
// The tone that a picture's name speaks of, or the fallback.
Tone toneOfName(const std::string& pictureName, const std::string& fallback);

// A picture in memory with a brush on it.
class Picture {
public:
    Picture(int width, int height);
    int width() const { return cairo_image_surface_get_width(surface.get()); }
    int height() const { return cairo_image_surface_get_height(surface.get()); }
    cairo_t* brush() const { return cr.get(); }
    cairo_surface_t* image() const { return surface.get(); }
    const unsigned char* row(int y) const;
    void save(const std::string& file) const;

private:
    std::shared_ptr<cairo_surface_t> surface;
    std::shared_ptr<cairo_t> cr;
};

void setColor(cairo_t* cr, Color color);
void roundBox(cairo_t* cr, double x, double y, double width, double height, double radius);
void fillDown(cairo_t* cr, double top, double bottom, Color from, Color to, bool keep = false);
// Fills the path as a soft relief: lit from above, shaded below, with a thin inner light.
void fillRelief(cairo_t* cr, const Tone& tone, double shine = 1);
