/*
 * Paints a fixed set of characters one at a time, packs the trimmed pictures into one sheet and
 * saves it beside a .fnt text that tells where each glyph lies and how far it moves the pen.
 * Letters, glyphs, advances and places share one index, so their order must stay the same.
 */
#include <cmath>
#include <cstdio>
#include <fstream>

#include "makers.h"
#include "sheets.h"

// A line "NAME SIZE tone edge=tone line=width step=a figure's width": bold figures with an outline, as text markup
// would draw them.
void writeDigits(const std::string& path, const Line& line, const Library& library) {
    const Words& look = line.parts[0];
    double size = toNumber(look.word(1), line.place), edge = look.number("line", size / 9);
    // At size 90 the outline defaults to 10, so each canvas is 90 * 1.2 + 2 * 10 = 128 high.
    int high = int(size * 1.2 + edge * 2);
    std::vector<Trimmed> glyphs;
    std::vector<double> advances;
    const std::string letters = "0123456789+-/:.,%x ";
    for (char letter : letters) {
        Picture picture(int(size * 1.6), high);
        std::string text(1, letter);
        Line glyph{line.place, {look}, {}};
        glyph.parts[0].words = {path, std::to_string(picture.width()) + "x" + std::to_string(high), "text", text,
                                look.word(1)};
        for (size_t i = 2; i < look.words.size(); ++i) glyph.parts[0].words.push_back(look.words[i]);
        if (letter != ' ') picture = paintPicture(glyph, library);
        glyphs.push_back(trim(text, picture));
        bool digit = letter >= '0' && letter <= '9';
        // Digits share one advance, 54 + 10 = 64 at size 90, so a changing number keeps its width.
        advances.push_back(letter == ' ' ? size * 0.3
                           : digit       ? look.number("step", size * 0.6 + edge)
                                         : glyphs.back().width - edge * 0.6);
    }
    std::vector<Place> places;
    Picture sheet = pack(glyphs, places, path);
    sheet.save(path + ".png");
    std::string file = path.substr(path.rfind('/') + 1);
    std::ofstream out(path + ".fnt");
    out << "info face=\"" << file << "\" size=" << size << " bold=1 italic=0\ncommon lineHeight=" << high
        << " base=" << int(high * 0.78) << " scaleW=" << sheet.width() << " scaleH=" << sheet.height()
        << " pages=1 packed=0\npage id=0 file=\"" << file << ".png\"\nchars count=" << glyphs.size() << "\n";
    for (size_t i = 0; i < glyphs.size(); ++i) {
        const Trimmed& glyph = glyphs[i];
        int advance = int(std::lround(advances[i]));
        char text[200];
        // Centres the glyph in its advance: a digit 58 wide in 64 gets xoffset 3. A sign wider
        // than its advance gets a negative one and overlaps its neighbours.
        std::snprintf(text, sizeof text,
                      "char id=%d x=%d y=%d width=%d height=%d xoffset=%d yoffset=%d xadvance=%d page=0 chnl=15\n",
                      letters[i], places[i].x, places[i].y, glyph.width, glyph.height, (advance - glyph.width) / 2,
                      glyph.y, advance);
        out << text;
    }
}
