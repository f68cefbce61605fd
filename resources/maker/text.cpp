/*
 * Turns a layer's words into centred, filled letters with an optional edge. textPath leaves the
 * letters as the current path; paintText calls it to measure, again once the scale is set, and
 * again after the lowered edge has used the path up. The font is opened on a thread's first call
 * and kept, so later calls on that thread get the same font whatever file they name.
 */
#include <cairo-ft.h>

#include <cmath>

#include "paint.h"

// FreeType faces belong to one thread, so each thread opens the font for itself.
static cairo_font_face_t* openFont(const std::string& file) {
    thread_local cairo_font_face_t* font = nullptr;
    if (font) return font;
    FT_Library library;
    FT_Face face;
    if (FT_Init_FreeType(&library) || FT_New_Face(library, file.c_str(), 0, &face)) fail(file, "cannot read this font");
    return font = cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
}

double textPath(cairo_t* cr, const Library& library, const std::string& text, double size) {
    cairo_set_font_face(cr, openFont(library.fontFile));
    cairo_set_font_size(cr, size);
    cairo_text_extents_t extents;
    cairo_text_extents(cr, text.c_str(), &extents);
    // Taking off the bearing and half the width centres the ink itself on x 0.
    cairo_move_to(cr, -extents.x_bearing - extents.width / 2, size * 0.36);
    cairo_text_path(cr, text.c_str());
    return extents.width;
}

// text "WORDS" SIZE [tone] [edge=tone] [line=width] [bold=added width] [gap=between letters]; shrinks to fit its box
void paintText(const Brush& b) {
    std::string text = b.words.word(1);
    double size = toNumber(b.words.word(2, "26"), b.place), line = b.words.number("line", size / 9);
    double width = textPath(b.cr, b.library, text, size);
    cairo_new_path(b.cr);
    // A text 300 wide with a line of 3 in a box of 200 is scaled by 192 / 306, about 0.63; short
    // texts aren't enlarged.
    double fit = std::min(1.0, (b.w - 8) / (width + 2 * line));
    cairo_scale(b.cr, fit, fit);
    textPath(b.cr, b.library, text, size);
    Color edge = b.words.options.count("edge") ? b.toneAt("edge", "").dark : b.tone.line;
    cairo_set_line_join(b.cr, CAIRO_LINE_JOIN_ROUND);
    const double bold = b.words.number("bold", 0);
    if (line > 0) {
        cairo_save(b.cr);
        // The copy is in user coordinates, so appending it after the translate moves it down.
        cairo_path_t* path = cairo_copy_path(b.cr);
        cairo_new_path(b.cr);
        cairo_translate(b.cr, 0, line * 0.6);
        cairo_append_path(b.cr, path);
        cairo_path_destroy(path);
        setColor(b.cr, edge);
        cairo_set_line_width(b.cr, line * 2 + bold);
        cairo_stroke(b.cr);
        cairo_restore(b.cr);
        textPath(b.cr, b.library, text, size);
        cairo_stroke_preserve(b.cr);
    }
    if (b.words.has("flat")) {
        setColor(b.cr, b.tone.base);
        cairo_fill_preserve(b.cr);
    } else {
        fillDown(b.cr, -size * 0.4, size * 0.42, mix(b.tone.light, {1, 1, 1, 1}, 0.45), b.tone.base, true);
    }
    // With bold 0 this paints nothing, but it still clears the path.
    cairo_set_line_width(b.cr, bold);
    cairo_stroke(b.cr);
}
