/*
 * Paints a recipe line as layers on one cairo surface, later ones over earlier ones.
 * paintPicture() takes the name and size from the first part and hands each part to paintLayer(),
 * which looks up the painter by the part's first word. It sets up position, turn, scale and
 * opacity around the painter, which gets all it needs in a Brush.
 */
#include "paint.h"

#include <cmath>

// "play_D" gives 'D' and "play" gives 'N'. A bare "_D" also gives 'N', as something must stand
// before the underscore.
char Brush::state() const {
    size_t size = name.size();
    return size > 2 && name[size - 2] == '_' ? name[size - 1] : 'N';
}

Tone Brush::toneAt(const std::string& key, const std::string& fallback) const {
    Tone found{};
    std::string wanted = words.text(key, fallback);
    if (!findTone(wanted, found)) fail(place, "no colour " + wanted);
    return found;
}

namespace {

Painter findPainter(const std::string& kind) {
    static const Painters own = {{"text", paintText}, {"icon", paintIcon}, {"figure", paintFigure}};
    // The tables are searched in this order, so a kind found in two of them comes from the earlier
    // one.
    for (auto* painters : {&own, &surfacePainters(), &effectPainters(), &blastPainters(), &auraPainters(),
                           &scenePainters(), &terrainPainters(), &mapPainters()}) {
        auto found = painters->find(kind);
        if (found != painters->end()) return found->second;
    }
    return nullptr;
}

// Options that every layer takes: at=x,y size=WxH inset=N turn=degrees scale=N alpha=N flip, and row=N step=x,y
// for N copies side by side.
void paintLayer(const Picture& picture, const Words& words, const std::string& name, const Line& line,
                const Library& library) {
    Painter painter = findPainter(words.word(0));
    if (!painter) fail(line.place, "no kind of layer is called '" + words.word(0) + "'");
    Tone tone = toneOfName(name, "navy");
    // Any word of the layer that names a tone replaces the one taken from the picture's name; the
    // last such word wins.
    for (auto& word : words.words) findTone(word, tone);
    auto at = words.pair("at", 0, 0);
    auto size = words.pair("size", picture.width(), picture.height());
    double inset = words.number("inset", 0), scale = words.number("scale", 1), alpha = words.number("alpha", 1);
    const bool isDisabled = name.size() > 2 && name.compare(name.size() - 2, 2, "_D") == 0;
    // In a picture whose name ends in _D, icons other than the lock are dimmed: alpha=0.8 becomes
    // 0.36.
    if (isDisabled && words.word(0) == "icon" && words.word(1) != "lock") alpha *= 0.45;
    cairo_t* cr = picture.brush();
    cairo_save(cr);
    // Puts the origin at the picture's centre, moved by at=: in 200x100 with at=10,-20 it is
    // 110,30. Painters draw around it, and what they draw is scaled first, then turned, then
    // moved.
    cairo_translate(cr, picture.width() / 2.0 + at.first, picture.height() / 2.0 + at.second);
    cairo_rotate(cr, words.number("turn", 0) * M_PI / 180);
    cairo_scale(cr, words.has("flip") ? -scale : scale, scale);
    // Through a group the layer fades as one; otherwise overlapping shapes would show through each
    // other.
    if (alpha < 1) cairo_push_group(cr);
    auto step = words.pair("step", 10, 0);
    int row = int(words.number("row", 1));
    for (int i = 0; i < row; ++i) {
        // Centres the row: three copies stand at -1, 0 and 1 steps, two at -0.5 and 0.5.
        double shift = i - (row - 1) / 2.0;
        cairo_save(cr);
        cairo_translate(cr, shift * step.first, shift * step.second);
        painter({cr, size.first - 2 * inset, size.second - 2 * inset, words, tone, name, line.place, library});
        cairo_restore(cr);
        // Saving and restoring doesn't cover the path in cairo, so leftovers of one copy would
        // join the next.
        cairo_new_path(cr);
    }
    if (alpha < 1) {
        cairo_pop_group_to_source(cr);
        cairo_paint_with_alpha(cr, alpha);
    }
    cairo_restore(cr);
    cairo_new_path(cr);
}

}  // namespace

Picture paintPicture(const Line& line, const Library& library) {
    const Words& head = line.parts[0];
    if (head.words.size() < 3) fail(line.place, "a picture needs a name, a size and a layer");
    auto size = toPair(head.words[1], 'x', line.place);
    Picture picture(int(size.first), int(size.second));
    // Drops any folders: "a/play_D" becomes "play_D". Without a slash rfind gives npos, and adding
    // 1 wraps to 0, which keeps the whole name.
    std::string name = head.words[0].substr(head.words[0].rfind('/') + 1);
    Words first = head;
    // Without name and size, the layer's kind is word 0, as in the other parts.
    first.words.erase(first.words.begin(), first.words.begin() + 2);
    paintLayer(picture, first, name, line, library);
    for (size_t i = 1; i < line.parts.size(); ++i) {
        // The first layer tells a frame's time for all of them.
        Words layer = line.parts[i];
        // emplace leaves a layer's own t as it is.
        if (first.options.count("t")) layer.options.emplace("t", first.text("t"));
        paintLayer(picture, layer, name, line, library);
    }
    return picture;
}
