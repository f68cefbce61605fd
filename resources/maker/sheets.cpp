/*
 * Cuts pictures down to their visible pixels, packs them into one PNG and writes a plist that
 * tells where each of them lies. trim measures a picture, pack tries sheet widths until place
 * finds room for the parts, and writeSheet saves the sheet and lists its frames. Places belong to
 * parts by index, so both vectors must keep the same order.
 */
#include "sheets.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <numeric>

#include "recipe.h"

namespace {

constexpr int gap = 2;
constexpr int largest = 2048;  // what every phone can draw

// skyline holds the first free y of each column. A part starts at the largest y among the columns
// it covers, and the strict comparison takes the leftmost of equally high spots. On false, places
// is half filled; the next try overwrites it.
bool place(const std::vector<Trimmed>& parts, const std::vector<size_t>& order, int width, std::vector<Place>& places,
           int& height) {
    std::vector<int> skyline(size_t(width), gap);
    height = 0;
    for (size_t index : order) {
        int wide = parts[index].width + gap, high = parts[index].height + gap, bestX = -1, bestY = largest;
        for (int x = gap; x + wide <= width; ++x) {
            int y = *std::max_element(skyline.begin() + x, skyline.begin() + x + wide);
            if (y < bestY) {
                bestY = y;
                bestX = x;
            }
        }
        if (bestX < 0 || bestY + high > largest) return false;
        std::fill(skyline.begin() + bestX, skyline.begin() + bestX + wide, bestY + high);
        places[index] = {bestX, bestY};
        height = std::max(height, bestY + high);
    }
    return true;
}

}  // namespace

Trimmed trim(const std::string& name, const Picture& picture) {
    int left = picture.width(), top = picture.height(), right = 0, bottom = 0;
    for (int y = 0; y < picture.height(); ++y) {
        auto* row = reinterpret_cast<const uint32_t*>(picture.row(y));
        for (int x = 0; x < picture.width(); ++x) {
            // An ARGB32 pixel keeps its alpha in the top byte, so this skips fully transparent
            // pixels.
            if (!(row[x] >> 24)) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    // An empty picture becomes one transparent pixel, so that no part has a size of zero.
    if (right <= left) left = top = 0, right = bottom = 1;
    // right and bottom lie one past the last visible pixel. With a width of 10 and visible columns
    // 2 to 5, offsetX is (2 + 6 - 10) / 2 = -1.
    return {name,
            picture,
            left,
            top,
            right - left,
            bottom - top,
            (left + right - picture.width()) / 2.0,
            (picture.height() - top - bottom) / 2.0};
}

Picture pack(const std::vector<Trimmed>& parts, std::vector<Place>& places, const std::string& name) {
    std::vector<size_t> order(parts.size());
    std::iota(order.begin(), order.end(), size_t(0));
    // Tall parts go first; equal heights keep their given order.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return parts[a].height > parts[b].height; });
    places.assign(parts.size(), {});
    double area = 0;
    for (auto& part : parts) area += double(part.width + gap) * (part.height + gap);
    // A hundred parts of 30 by 30 need 102400 pixels with their gaps, so the first width tried is
    // 512.
    int width = 64, height = 0;
    while (double(width) * width < area && width < largest) width *= 2;
    while (!place(parts, order, width, places, height))
        if ((width *= 2) > largest) fail(name, "more pictures than one sheet holds");
    Picture sheet(width, height);
    cairo_set_operator(sheet.brush(), CAIRO_OPERATOR_SOURCE);
    for (size_t i = 0; i < parts.size(); ++i) {
        // The shift brings the part's visible corner to its place; the rectangle keeps the rest of
        // the picture out.
        cairo_set_source_surface(sheet.brush(), parts[i].picture.image(), places[i].x - parts[i].x,
                                 places[i].y - parts[i].y);
        cairo_rectangle(sheet.brush(), places[i].x, places[i].y, parts[i].width, parts[i].height);
        cairo_fill(sheet.brush());
    }
    return sheet;
}

void writeSheet(const std::string& path, const std::vector<Trimmed>& frames) {
    std::vector<Place> places;
    pack(frames, places, path).save(path + ".png");
    std::ofstream out(path + ".plist");
    out << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\"><dict>\n<key>frames</key><dict>\n";
    for (size_t i = 0; i < frames.size(); ++i) {
        const Trimmed& frame = frames[i];
        char text[400];
        std::snprintf(text, sizeof text,
                      "<key>%s.png</key><dict><key>frame</key><string>{{%d,%d},{%d,%d}}</string>"
                      "<key>offset</key><string>{%g,%g}</string><key>rotated</key><false/>"
                      "<key>sourceSize</key><string>{%d,%d}</string></dict>\n",
                      frame.name.c_str(), places[i].x, places[i].y, frame.width, frame.height, frame.offsetX,
                      frame.offsetY, frame.picture.width(), frame.picture.height());
        out << text;
    }
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
    out << "</dict>\n<key>metadata</key><dict><key>textureFileName</key><string>" << path.substr(path.rfind('/') + 1)
        << ".png</string></dict>\n</dict></plist>\n";
}
