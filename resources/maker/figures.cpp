#include <cmath>
#include <fstream>

#include "makers.h"
#include "sheets.h"

namespace {

struct Bone {
    std::string name;
    int parent;
    double x, y, turn;
};

struct Part {
    std::string name;
    size_t bone;
    bool hidden;
    std::vector<Line> shapes;
};

struct Key {
    double time, x, y;
};

struct Track {
    std::string target, kind;
    std::vector<Key> keys;
    Key at(double time) const {
        size_t i = 0;
        while (i + 1 < keys.size() && keys[i + 1].time <= time) ++i;
        if (i + 1 == keys.size() || time <= keys[i].time) return keys[i];
        double part = (time - keys[i].time) / (keys[i + 1].time - keys[i].time);
        return {time, keys[i].x + (keys[i + 1].x - keys[i].x) * part, keys[i].y + (keys[i + 1].y - keys[i].y) * part};
    }
};

struct Move {
    std::string name;
    double duration;
    std::vector<Track> tracks;
};

// A figure of the recipes, dressed with the colours and gear that one skeleton or picture asks for.
struct Figure {
    Words roles;
    std::vector<Bone> bones;
    std::vector<Part> parts;
    std::vector<Move> moves;

    Figure(const Library& library, const std::string& name, const Words& wanted, const std::string& place) {
        auto found = library.figures.find(name);
        if (found == library.figures.end()) fail(place, "no figure is called '" + name + "'");
        roles = found->second.parts[0];
        for (auto& option : wanted.options) roles.options[option.first] = option.second;
        bones.push_back({"root", -1, 0, 0, 0});
        bool skipped = false;
        for (auto& line : found->second.below) read(line, skipped);
    }

    size_t bone(const std::string& name, const std::string& place) const {
        for (size_t i = 0; i < bones.size(); ++i)
            if (bones[i].name == name) return i;
        fail(place, "no bone is called '" + name + "'");
    }

    const Move* move(const std::string& name) const {
        for (auto& each : moves)
            if (each.name == name) return &each;
        return nullptr;
    }

private:
    std::vector<Line> always;

    void read(const Line& line, bool& skipped) {
        const Words& words = line.parts[0];
        std::string kind = words.word(0), name = words.word(1);
        if (kind == "part") skipped = !fits(words, roles);
        if (!fits(words, roles)) return;
        if (kind == "bone") {
            auto at = toPair(words.word(3), ',', line.place);
            bones.push_back({name, int(bone(words.word(2), line.place)), at.first, at.second, words.number("turn", 0)});
        } else if (kind == "part") {
            parts.push_back({name, bone(words.word(2), line.place), words.has("hidden"), {}});
        } else if (kind == "move") {
            moves.push_back({name, toNumber(words.word(2), line.place), {}});
            for (auto& track : always) readTrack(track);
        } else if (kind == "always") {
            always.push_back(line);
            always.back().parts[0].words.erase(always.back().parts[0].words.begin());
        } else if (kind == "same") {
            const Move* other = move(words.word(2));
            if (!other) fail(line.place, "no move is called '" + words.word(2) + "'");
            Move copy = *other;
            copy.name = name;
            moves.push_back(copy);
        } else if (moves.empty()) {
            if (!skipped) parts.back().shapes.push_back(line);
        } else {
            readTrack(line);
        }
    }

    // TARGET turn|shift|size|show TIME:VALUE … [repeat]: repeated keys run on to the end of the move
    void readTrack(const Line& line) {
        const Words& words = line.parts[0];
        Track track{words.word(0), words.word(1), {}};
        bool exists = false;
        if (track.kind == "show") {
            for (auto& part : parts) exists |= part.name == track.target;
        } else {
            bone(track.target, line.place);
            exists = true;
        }
        for (size_t i = 2; i < words.words.size(); ++i) {
            if (words.words[i] == "repeat") continue;
            auto halves = split(words.words[i], ':');
            if (halves.size() != 2) fail(line.place, "a key is TIME:VALUE, not '" + words.words[i] + "'");
            auto value = toPair(halves[1], ',', line.place);
            track.keys.push_back({toNumber(halves[0], line.place), value.first, value.second});
        }
        size_t once = track.keys.size();
        double start = once ? track.keys[0].time : 0, length = once ? track.keys.back().time - start : 0;
        for (int round = 1; words.has("repeat") && length > 0 && start + round * length < moves.back().duration - 0.001;
             ++round)
            for (size_t i = 1; i < once; ++i)
                track.keys.push_back({track.keys[i].time + round * length, track.keys[i].x, track.keys[i].y});
        if (exists && once) moves.back().tracks.push_back(track);
    }
};

// Both drawings and recipes count y downwards and the engine upwards, so turns change their sign here.
void applyPose(cairo_t* cr, const Figure& figure, size_t index, const Move* move, double time) {
    const Bone& bone = figure.bones[index];
    if (bone.parent >= 0) applyPose(cr, figure, size_t(bone.parent), move, time);
    double x = bone.x, y = bone.y, turn = bone.turn, wide = 1, high = 1;
    for (size_t i = 0; move && i < move->tracks.size(); ++i) {
        const Track& track = move->tracks[i];
        if (track.target != bone.name) continue;
        Key key = track.at(time);
        if (track.kind == "turn") turn += key.x;
        if (track.kind == "shift") x += key.x, y += key.y;
        if (track.kind == "size") wide *= key.x, high *= key.y;
    }
    cairo_translate(cr, x, y);
    cairo_rotate(cr, -turn * M_PI / 180);
    cairo_scale(cr, wide, high);
}

}  // namespace

// figure NAME [role=value] [pose=MOVE:SECONDS]: a figure stands on (0, 0) of its layer
void paintFigure(const Brush& b) {
    Figure figure(b.library, b.words.word(1), b.words, b.place);
    auto pose = split(b.words.text("pose", "wait:0"), ':');
    const Move* move = figure.move(pose[0]);
    double time = pose.size() > 1 ? toNumber(pose[1], b.place) : 0;
    for (auto& part : figure.parts) {
        double alpha = part.hidden ? 0 : 1;
        for (size_t i = 0; move && i < move->tracks.size(); ++i)
            if (move->tracks[i].kind == "show" && move->tracks[i].target == part.name)
                alpha = move->tracks[i].at(time).x;
        if (alpha <= 0) continue;
        cairo_save(b.cr);
        applyPose(b.cr, figure, part.bone, move, time);
        cairo_push_group(b.cr);
        drawShapes(b.cr, part.shapes, figure.roles, 2);
        cairo_pop_group_to_source(b.cr);
        cairo_paint_with_alpha(b.cr, alpha);
        cairo_restore(b.cr);
    }
}

void writeSkeleton(const std::string& path, const Line& line, const Library& library) {
    const Words& look = line.parts[0];
    Figure figure(library, look.word(1), look, line.place);
    const double scale = look.number("scale", 1);
    const int field = int(640 * scale);
    std::vector<Trimmed> parts;
    for (auto& part : figure.parts) {
        Picture picture(field, field);
        cairo_translate(picture.brush(), field / 2, field / 2);
        cairo_scale(picture.brush(), scale, scale);
        drawShapes(picture.brush(), part.shapes, figure.roles, 2);
        parts.push_back(trim(part.name, picture));
    }
    std::vector<Place> places;
    pack(parts, places, path).save(path + ".png");

    std::ofstream atlas(path + ".atlas"), out(path + ".json");
    atlas << path.substr(path.rfind('/') + 1) << ".png\n";
    out << "{\"bones\":[";
    for (size_t i = 0; i < figure.bones.size(); ++i) {
        const Bone& bone = figure.bones[i];
        out << (i ? ",\n" : "") << "{\"name\":\"" << bone.name << '"';
        if (i) out << ",\"parent\":\"" << figure.bones[size_t(bone.parent)].name << '"';
        out << ",\"x\":" << bone.x * scale << ",\"y\":" << 0 - bone.y * scale << ",\"rotation\":" << bone.turn << "}";
    }
    out << "],\n\"slots\":[";
    for (size_t i = 0; i < parts.size(); ++i) {
        atlas << parts[i].name << ' ' << places[i].x << ' ' << places[i].y << ' ' << parts[i].width << ' '
              << parts[i].height << "\n";
        out << (i ? ",\n" : "") << "{\"name\":\"" << parts[i].name << "\",\"bone\":\""
            << figure.bones[figure.parts[i].bone].name << "\",\"part\":\"" << parts[i].name
            << "\",\"x\":" << parts[i].offsetX << ",\"y\":" << parts[i].offsetY
            << ",\"opacity\":" << (figure.parts[i].hidden ? 0 : 1) << "}";
    }
    out << "],\n\"animations\":{";
    bool firstMove = true;
    for (auto& move : figure.moves) {
        out << (firstMove ? "" : ",\n") << '"' << move.name << "\":{\"duration\":" << move.duration;
        firstMove = false;
        for (bool slots : {false, true}) {
            std::map<std::string, std::string> tracks;
            for (auto& track : move.tracks) {
                if ((track.kind == "show") != slots) continue;
                std::string& text = tracks[track.target];
                text += std::string(text.empty() ? "" : ",") + '"' +
                        (slots                   ? "opacity"
                         : track.kind == "turn"  ? "rotate"
                         : track.kind == "shift" ? "move"
                                                 : "scale") +
                        "\":[";
                for (size_t i = 0; i < track.keys.size(); ++i) {
                    const Key& key = track.keys[i];
                    char values[80];
                    if (slots || track.kind == "turn")
                        std::snprintf(values, sizeof values, "%s[%g,%g]", i ? "," : "", key.time, key.x);
                    else if (track.kind == "size")
                        std::snprintf(values, sizeof values, "%s[%g,%g,%g]", i ? "," : "", key.time, key.x, key.y);
                    else
                        std::snprintf(values, sizeof values, "%s[%g,%g,%g]", i ? "," : "", key.time, key.x * scale,
                                      0 - key.y * scale);
                    text += values;
                }
                text += "]";
            }
            out << (slots ? ",\"slots\":{" : ",\"bones\":{");
            for (auto each = tracks.begin(); each != tracks.end(); ++each)
                out << (each == tracks.begin() ? "" : ",") << '"' << each->first << "\":{" << each->second << "}";
            out << "}";
        }
        out << "}";
    }
    out << "}}\n";
}
