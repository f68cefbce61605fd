/*
 * Turns the recipe of a figure into bones, parts and moves, then either paints it in one pose or
 * writes it as a sheet of pictures with an atlas and a JSON skeleton. Figure reads the recipe line
 * by line, and order matters: a bone must come before whatever names it, and shapes before the
 * first move, because later lines count as tracks of the latest move. A guest is a whole figure
 * read the same way and merged into its host under prefixed names. Drawing and export share
 * drawPart, so both show the same shapes.
 */
#include <algorithm>
#include <cmath>
#include <fstream>

#include "makers.h"
#include "sheets.h"

namespace {

// The parent is an index into the figure's bones, -1 for the root, and is smaller than the bone's
// own index. Place and turn, in degrees, are relative to the parent.
struct Bone {
    std::string name;
    int parent;
    double x, y, turn;
};

// Roles are copied into each part because a guest's parts keep the colours of the guest, not of
// the host. The size is the product of the sizes of all guests around the part, 1 for the figure's
// own.
struct Part {
    std::string name, picture;  // guests that look alike share their pictures
    size_t bone;
    bool hidden;
    Words roles;
    double size;
    std::vector<Line> shapes;
};

// Turn and show tracks use x alone; shift and size use both values.
struct Key {
    double time, x, y;
};

struct Track {
    std::string target, kind;
    std::vector<Key> keys;
    // The value at a time, straight between two keys and held before the first and after the last.
    // Keys must be in order of time and there must be at least one. With keys 0:0 and 2:10, time
    // 0.5 gives a part of 0.25 and so 2.5.
    Key at(double time) const {
        size_t i = 0;
        while (i + 1 < keys.size() && keys[i + 1].time <= time) ++i;
        // Of two keys at the same moment the later one wins, and past this line the next key lies
        // strictly after the time, so the division below is never by zero.
        if (i + 1 == keys.size() || time <= keys[i].time) return keys[i];
        double part = (time - keys[i].time) / (keys[i + 1].time - keys[i].time);
        return {time, keys[i].x + (keys[i + 1].x - keys[i].x) * part, keys[i].y + (keys[i + 1].y - keys[i].y) * part};
    }
};

struct Move {
    std::string name;
    double duration;
    double fires;  // the moment of its shot, where units may choose their own
    std::vector<Track> tracks;

    // Stretches the whole move so that its shot falls on the given time: with fires=0.4 and a
    // duration of 1, fireAt(0.6) makes the duration 1.5 and moves a key from 0.2 to 0.3. Moves
    // without a shot stay as they are.
    void fireAt(double time) {
        if (fires <= 0) return;
        duration *= time / fires;
        for (Track& track : tracks)
            for (Key& key : track.keys) key.time *= time / fires;
    }
};

// How fast a value passes a key: not at all where it turns back, so that it never overshoots.
double slope(const std::vector<Key>& keys, size_t i, double Key::*value) {
    const auto rise = [&](size_t from) {
        return (keys[from + 1].*value - keys[from].*value) / std::max(0.001, keys[from + 1].time - keys[from].time);
    };
    // A track that ends on the value it began with stops at both ends, so repeated rounds join
    // without a jerk. Otherwise an end key takes the speed of its only stretch.
    if (i == 0 || i + 1 == keys.size()) return keys.front().*value == keys.back().*value ? 0 : rise(i ? i - 1 : 0);
    const double before = rise(i - 1), after = rise(i);
    // The harmonic mean leans towards the slower side: speeds of 10 and 30 give 15. Opposite
    // signs, or a stretch that stands still, give 0.
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

// The engine runs straight from key to key; keys in between make a curve of it.
std::vector<Key> eased(const std::vector<Key>& keys) {
    std::vector<Key> all{keys[0]};
    for (size_t i = 0; i + 1 < keys.size(); ++i) {
        const Key &from = keys[i], &to = keys[i + 1];
        const double length = to.time - from.time;
        // One step for about every 0.03 seconds, at most six: a stretch of 0.1 gets two keys in
        // between, one of 0.3 gets five. Where nothing changes none are needed.
        const int steps = from.x == to.x && from.y == to.y ? 1 : std::min(6, int(length / 0.03));
        for (int step = 1; step < steps; ++step) {
            const double t = double(step) / steps;
            const auto curve = [&](double Key::*value) {
                // A cubic Hermite curve: it meets both keys exactly and passes them at the speeds
                // that slope gives, so neighbouring stretches join smoothly.
                return from.*value + (to.*value - from.*value) * t * t * (3 - 2 * t) +
                       length * t * (1 - t) * (slope(keys, i, value) * (1 - t) - slope(keys, i + 1, value) * t);
            };
            all.push_back({from.time + length * t, curve(&Key::x), curve(&Key::y)});
        }
        all.push_back(to);
    }
    return all;
}

// Runs the keys again every `length` seconds, to the end of the move.
void repeat(std::vector<Key>& keys, double length, double end) {
    // Counted beforehand, since the list grows while its first round is being copied. A round that
    // starts before the end is added whole and may run past it; a length of 0 adds nothing.
    const size_t once = keys.size();
    for (double shift = length; length > 0 && keys[0].time + shift < end - 0.001; shift += length)
        for (size_t i = 0; i < once; ++i) keys.push_back({keys[i].time + shift, keys[i].x, keys[i].y});
}

// The lines that a line with groups in its name stands for, without its first word.
std::vector<Line> named(Line line) {
    line.parts[0].words.erase(line.parts[0].words.begin());
    return expand(line);
}

// A figure of the recipes, dressed with the colours and gear that one skeleton or picture asks for.
struct Figure {
    Words roles;
    std::vector<Bone> bones;
    std::vector<Part> parts;
    std::vector<Move> moves;

    Figure(const Library& library, const std::string& name, const Words& wanted, const std::string& place) {
        auto found = library.figures.find(name);
        if (found == library.figures.end()) fail(place, "no figure is called '" + name + "'");
        // The recipe's own options are the defaults, and those that were asked for replace them.
        roles = found->second.parts[0];
        for (auto& option : wanted.options) roles.options[option.first] = option.second;
        bones.push_back({"root", -1, 0, 0, 0});
        // Kept across lines, so that the shapes below a part that was left out are left out too.
        bool skipped = false;
        for (auto& line : found->second.below) read(library, line, skipped);
        // Done last, when every move is complete. A "same" move copies the shot time as well, so
        // stretching the original before the copy would stretch the copy twice.
        for (auto& each : moves) each.fireAt(roles.number("fires", each.fires));
    }

    size_t bone(const std::string& name, const std::string& place) const {
        for (size_t i = 0; i < bones.size(); ++i)
            if (bones[i].name == name) return i;
        fail(place, "no bone is called '" + name + "'");
    }

    // Null when there is no such move; paintFigure and applyPose then show the figure at rest.
    const Move* move(const std::string& name) const { return find(moves, name); }

private:
    struct Guest {
        std::vector<Move> moves;
        double size;
    };
    // Kept as lines, not as finished tracks, because a repeat in them depends on the duration of
    // the move that takes them in.
    std::vector<Line> always;
    std::map<std::string, Guest> guests;

    static const Move* find(const std::vector<Move>& among, const std::string& name) {
        for (auto& each : among)
            if (each.name == name) return &each;
        return nullptr;
    }

    static Move copyOf(const std::vector<Move>& among, const std::string& name, const std::string& place) {
        const Move* found = find(among, name);
        if (!found) fail(place, "no move is called '" + name + "'");
        return *found;
    }

    void read(const Library& library, const Line& line, bool& skipped) {
        const Words& words = line.parts[0];
        std::string kind = words.word(0), name = words.word(1);
        // Must come before the check below, which returns early for a part that does not fit.
        // Otherwise its shapes would land on the part before it.
        if (kind == "part") skipped = !fits(words, roles);
        if (!fits(words, roles)) return;
        if (kind == "bone") {
            for (auto& each : named(line)) readBone(each);
        } else if (kind == "guest") {
            for (auto& each : named(line)) readGuest(library, each);
        } else if (kind == "part") {
            parts.push_back({name, name, bone(words.word(2), line.place), words.has("hidden"), roles, 1, {}});
        } else if (kind == "move") {
            moves.push_back({name, toNumber(words.word(2), line.place), words.number("fires", 0), {}});
            // Three layers: the copied tracks first, then the "always" ones unless the move says
            // "over", then the lines that follow. Each layer replaces earlier tracks of the same
            // target and kind.
            if (words.options.count("like")) moves.back().tracks = copyOf(moves, words.text("like"), line.place).tracks;
            if (!words.has("over"))
                for (auto& track : always) readTrack(track);
        } else if (kind == "always") {
            for (auto& each : named(line)) always.push_back(each);
        } else if (kind == "same") {
            // Takes over duration, shot and tracks alike, whereas "like" above takes the tracks
            // alone. Lines that follow still change only the copy.
            moves.push_back(copyOf(moves, words.word(2), line.place));
            moves.back().name = name;
        } else if (moves.empty()) {
            if (!skipped) parts.back().shapes.push_back(line);
        } else {
            for (auto& each : expand(line)) readTrack(each);
        }
    }

    // NAME PARENT x,y [turn=degrees]
    void readBone(const Line& line) {
        const Words& words = line.parts[0];
        auto at = toPair(words.word(2), ',', line.place);
        bones.push_back(
            {words.word(0), int(bone(words.word(1), line.place)), at.first, at.second, words.number("turn", 0)});
    }

    // NAME PARENT x,y FIGURE [role=value …] [turn=degrees] [size=N]
    void readGuest(const Library& library, const Line& line) {
        // First a bone with the guest's own name, which holds its place and turn in the host. The
        // guest's root hangs on it.
        readBone(line);
        Words look = line.parts[0];
        for (auto* option : {"turn", "if"}) look.options.erase(option);  // they make no other picture
        // Reads the guest's recipe in full, guests of its own included. It gets the options of its
        // line and none of the host's roles.
        const Figure guest(library, look.word(3), look, line.place);
        const std::string prefix = look.word(0) + ".";
        const double size = look.number("size", 1);
        // The guest's root has parent -1 and so lands on the bone made above: if that is number 5,
        // first is 6, the root becomes 6 with parent 5, and a child of the root gets parent 6.
        const size_t first = bones.size();
        for (auto& each : guest.bones)
            bones.push_back({prefix + each.name, int(first) + each.parent, each.x * size, each.y * size, each.turn});
        // The name of a look: figure scout with the one option tone=red gives "scout-red", and its
        // head the picture "scout-red.head". Guests with equal looks arrive at equal names, and
        // the size counts as part of the look.
        std::string dress = look.word(3);
        for (auto& option : look.options) dress += "-" + option.second;
        for (Part part : guest.parts) {
            part.name = prefix + part.name;
            part.picture = dress + "." + part.picture;
            part.bone += first;
            part.size *= size;
            parts.push_back(part);
        }
        // Kept for play, which copies from these moves. Only this guest's own size is needed, as
        // tracks of guests inside it were scaled when they were read.
        guests[look.word(0)] = {guest.moves, size};
    }

    // GUEST play MOVE [at=SECONDS] [repeat [until=SECONDS]]
    void play(const Line& line) {
        const Words& words = line.parts[0];
        auto guest = guests.find(words.word(0));
        if (guest == guests.end()) fail(line.place, "no guest is called '" + words.word(0) + "'");
        Move played = copyOf(guest->second.moves, words.word(2), line.place);
        for (Track& track : played.tracks) {
            track.target = guest->first + "." + track.target;
            // Only shifts are lengths and grow with the guest; angles, factors and opacity stay
            // the same.
            const double size = track.kind == "shift" ? guest->second.size : 1;
            // Keys past the end of a round would get in the way of the next.
            const Key last = track.at(played.duration);
            while (!track.keys.empty() && track.keys.back().time >= played.duration) track.keys.pop_back();
            // Closes the round with the value it has reached: with keys 0:0 and 2:10 and a
            // duration of 1, the second key goes and 1:5 takes its place.
            track.keys.push_back({played.duration, last.x, last.y});
            // The delay is added after the cut, because the duration counts from the start of the
            // guest's move.
            for (Key& key : track.keys) key = {key.time + words.number("at", 0), key.x * size, key.y * size};
            if (words.has("repeat")) repeat(track.keys, played.duration, words.number("until", moves.back().duration));
            set(track);
        }
    }

    // TARGET turn|shift|size|show TIME:VALUE … [repeat]
    void readTrack(const Line& line) {
        const Words& words = line.parts[0];
        Track track{words.word(0), words.word(1), {}};
        if (track.kind == "play") return play(line);
        if (track.kind != "show") {
            // Called only for its check: a misspelt bone stops the run here.
            bone(track.target, line.place);
        } else if (std::none_of(parts.begin(), parts.end(), [&](auto& part) { return part.name == track.target; })) {
            return;  // gear that this unit lacks
        }
        for (size_t i = 2; i < words.words.size(); ++i) {
            if (words.words[i] == "repeat") continue;
            auto halves = split(words.words[i], ':');
            if (halves.size() != 2) fail(line.place, "a key is TIME:VALUE, not '" + words.words[i] + "'");
            auto value = toPair(halves[1], ',', line.place);
            track.keys.push_back({toNumber(halves[0], line.place), value.first, value.second});
        }
        if (track.keys.empty()) fail(line.place, "a track needs keys");
        // Two keys stay a straight line, and opacity is never curved. Easing comes before the
        // repeat so that slope sees one round with its true ends.
        if (track.kind != "show" && track.keys.size() > 2) track.keys = eased(track.keys);
        // A round lasts from the first key to the last: 0:0 0.5:8 1:0 in a move of 3 seconds
        // starts again at 1 and 2. A single key has no length and is not repeated.
        if (words.has("repeat")) repeat(track.keys, track.keys.back().time - track.keys[0].time, moves.back().duration);
        set(track);
    }

    // A move holds at most one track for each target and kind, and the newest replaces the earlier
    // one whole. The export relies on it, or a JSON object would hold the same name twice.
    void set(const Track& track) {
        for (Track& earlier : moves.back().tracks)
            if (earlier.target == track.target && earlier.kind == track.kind) return void(earlier = track);
        moves.back().tracks.push_back(track);
    }
};

void drawPart(cairo_t* cr, const Part& part) {
    cairo_scale(cr, part.size, part.size);
    drawShapes(cr, part.shapes, part.roles, 2);
}

// Both drawings and recipes count y downwards and the engine upwards, so turns change their sign here.
void applyPose(cairo_t* cr, const Figure& figure, size_t index, const Move* move, double time) {
    const Bone& bone = figure.bones[index];
    // Parents first, up to the root, so each bone is placed in the space its parent leaves behind,
    // with the parent's turn and size in force.
    if (bone.parent >= 0) applyPose(cr, figure, size_t(bone.parent), move, time);
    double x = bone.x, y = bone.y, turn = bone.turn, wide = 1, high = 1;
    for (size_t i = 0; move && i < move->tracks.size(); ++i) {
        const Track& track = move->tracks[i];
        if (track.target != bone.name) continue;
        Key key = track.at(time);
        // Turns and shifts add to the bone at rest, sizes multiply.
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
    // A pose without seconds, such as pose=run, shows the first moment of the move.
    double time = pose.size() > 1 ? toNumber(pose[1], b.place) : 0;
    for (auto& part : figure.parts) {
        // A show track overrules "hidden" in both directions; without one a hidden part is not
        // drawn at all.
        double alpha = part.hidden ? 0 : 1;
        for (size_t i = 0; move && i < move->tracks.size(); ++i)
            if (move->tracks[i].kind == "show" && move->tracks[i].target == part.name)
                alpha = move->tracks[i].at(time).x;
        if (alpha <= 0) continue;
        cairo_save(b.cr);
        applyPose(b.cr, figure, part.bone, move, time);
        // The part is drawn as a group and faded as a whole, or overlapping shapes would show
        // through each other.
        cairo_push_group(b.cr);
        drawPart(b.cr, part);
        cairo_pop_group_to_source(b.cr);
        cairo_paint_with_alpha(b.cr, alpha);
        cairo_restore(b.cr);
    }
}

void writeSkeleton(const std::string& path, const Line& line, const Library& library) {
    const Words& look = line.parts[0];
    Figure figure(library, look.word(1), look, line.place);
    const double scale = look.number("scale", 1);
    // The bone sits in the middle of the field, so a part may reach 320 recipe units to each side
    // before it is cut off. Scale 0.5 gives a field of 320 pixels with the bone at 160.
    const int field = int(640 * scale);
    std::vector<Trimmed> parts;
    std::map<std::string, size_t> drawn;
    for (auto& part : figure.parts) {
        // Remembers the index that the new picture is about to get. A look that is already drawn
        // is skipped, and its slots point to the first picture.
        if (!drawn.emplace(part.picture, parts.size()).second) continue;
        Picture picture(field, field);
        cairo_translate(picture.brush(), field / 2, field / 2);
        cairo_scale(picture.brush(), scale, scale);
        drawPart(picture.brush(), part);
        parts.push_back(trim(part.picture, picture));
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
        // Written as 0 - y because a plain minus would print a y of zero as "-0".
        out << ",\"x\":" << bone.x * scale << ",\"y\":" << 0 - bone.y * scale << ",\"rotation\":" << bone.turn << "}";
    }
    out << "],\n\"slots\":[";
    for (size_t i = 0; i < parts.size(); ++i)
        atlas << parts[i].name << ' ' << places[i].x << ' ' << places[i].y << ' ' << parts[i].width << ' '
              << parts[i].height << "\n";
    // Slots keep the order of the parts, which is also the order in which paintFigure lays them
    // over each other.
    for (size_t i = 0; i < figure.parts.size(); ++i) {
        const Part& part = figure.parts[i];
        const Trimmed& picture = parts[drawn[part.picture]];
        out << (i ? ",\n" : "") << "{\"name\":\"" << part.name << "\",\"bone\":\"" << figure.bones[part.bone].name
            << "\",\"part\":\"" << part.picture << "\",\"x\":" << picture.offsetX << ",\"y\":" << picture.offsetY
            << ",\"opacity\":" << (part.hidden ? 0 : 1) << "}";
    }
    out << "],\n\"animations\":{";
    bool firstMove = true;
    for (auto& move : figure.moves) {
        out << (firstMove ? "" : ",\n") << '"' << move.name << "\":{\"duration\":" << move.duration;
        firstMove = false;
        for (bool slots : {false, true}) {
            // Gathers the tracks by target, since those of one bone may lie apart in the move but
            // must share one JSON object. A turn of the hand with keys 0:0 and 1:30 becomes
            // "hand":{"rotate":[[0,0],[1,30]]}.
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
                    // Ample for three numbers, as %.4g keeps four digits and needs at most 11
                    // characters for each. Shifts are scaled to pixels and their y is turned over,
                    // while sizes are plain factors.
                    char values[80];
                    if (slots || track.kind == "turn")
                        std::snprintf(values, sizeof values, "%s[%.4g,%.4g]", i ? "," : "", key.time, key.x);
                    else if (track.kind == "size")
                        std::snprintf(values, sizeof values, "%s[%.4g,%.4g,%.4g]", i ? "," : "", key.time, key.x,
                                      key.y);
                    else
                        std::snprintf(values, sizeof values, "%s[%.4g,%.4g,%.4g]", i ? "," : "", key.time,
                                      key.x * scale, 0 - key.y * scale);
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
