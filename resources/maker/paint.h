#pragma once

#include <map>

#include "recipe.h"
#include "style.h"

// What recipes define once and use by name: icons and figures, each a list of lines.
struct Library {
    std::map<std::string, Line> icons, figures;
    std::string fontFile;
};

// Everything that a painter needs: it draws one layer into a box of w by h around (0, 0), y down.
struct Brush {
    cairo_t* cr;
    double w, h;
    const Words& words;
    Tone tone;
    std::string name, place;
    const Library& library;

    // Pressed and disabled pictures end in _S and _D.
    char state() const;
    Tone toneAt(const std::string& key, const std::string& fallback) const;
};

using Painter = void (*)(const Brush&);
using Painters = std::map<std::string, Painter>;
const Painters& surfacePainters();  // buttons, panels, bars
const Painters& effectPainters();   // light, smoke, sparks
const Painters& blastPainters();    // the parts of an explosion
const Painters& auraPainters();     // flames, shields, signs around a unit
const Painters& scenePainters();    // landscapes
const Painters& terrainPainters();  // battlefields
const Painters& mapPainters();      // the campaign from above
void paintText(const Brush&);
void paintIcon(const Brush&);
void paintFigure(const Brush&);

// Draws a recipe line "NAME WIDTHxHEIGHT layer | layer".
Picture paintPicture(const Line& line, const Library& library);

// A soft curve through all points.
void addCurve(cairo_t* cr, const std::vector<std::pair<double, double>>& points, bool closed);

// Draws shapes in their own coordinates, with one dark outline around them all.
// A shape's colour word is looked up in the roles ("cloth=green") before the palette.
void drawShapes(cairo_t* cr, const std::vector<Line>& shapes, const Words& roles, double outline);

// "if=hat:cap,beret" keeps a line for those whose role "hat" has one of these values.
bool fits(const Words& line, const Words& roles);

// The path of a text around (0, 0) in the shipped font; returns its width.
double textPath(cairo_t* cr, const Library& library, const std::string& text, double size);
