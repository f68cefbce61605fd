// The texts of a figure: NAME.atlas names the picture and its parts, NAME.json the bones, slots and animations.

#include <algorithm>
#include <cmath>
#include <sstream>
#include <unordered_map>

#include "engine/files/Json.h"
#include "engine/skeleton/Figure.h"

namespace engine {

namespace {

using Json = rapidjson::Value;

// Answers a null value for a missing member and for anything that is no object, so lookups can be
// chained without a test at each step.
const Json& member(const Json& object, const char* name) {
    // Static, because a reference to it is handed out.
    static const Json none;
    if (!object.IsObject()) return none;
    const auto found = object.FindMember(name);
    return found == object.MemberEnd() ? none : found->value;
}

std::string text(const Json& object, const char* name) {
    const Json& value = member(object, name);
    return value.IsString() ? value.GetString() : "";
}

float number(const Json& object, const char* name, float otherwise = 0) {
    const Json& value = member(object, name);
    return value.IsNumber() ? value.GetFloat() : otherwise;
}

// Builds a figure; the first thing that is wrong stays in `problem`, and what it spoils is left out.
class FigureReader {
public:
    Figure figure;
    std::string problem;

    // The first line is the picture, each further one a name and four numbers: x, y, width,
    // height. Blank lines are skipped.
    void readAtlas(const std::string& atlas) {
        std::istringstream lines(atlas);
        std::getline(lines, figure.picture);
        // getline leaves the '\r' of a Windows line end, which would become part of the file name.
        // The lines below are read word by word, where it counts as a space.
        if (!figure.picture.empty() && figure.picture.back() == '\r') figure.picture.pop_back();
        check(!figure.picture.empty(), "no picture in the atlas", "");
        for (std::string line, name; std::getline(lines, line);) {
            std::istringstream words(line);
            if (!(words >> name)) continue;
            Rect rect;
            check(bool(words >> rect.x >> rect.y >> rect.width >> rect.height), "no place in the atlas for", name);
            // The index the rect is about to get. It is added even if its numbers were unreadable,
            // so names and indices stay in step; read() then gives no figure anyway.
            parts_[name] = static_cast<int>(figure.parts.size());
            figure.parts.push_back(rect);
        }
    }

    void readJson(const std::string& json) {
        rapidjson::Document document;
        const std::string wrong = engine::readJson(json, document);
        // If this fails, the lookups below find nothing and reading ends quietly with the problem
        // noted.
        check(document.IsObject(), "no JSON object", wrong);
        // Bones come before slots and slots before animations, since each looks up the names of
        // those before it.
        for (const Json& bone : list(document, "bones")) readBone(bone);
        for (const Json& slot : list(document, "slots")) readSlot(slot);
        const Json& animations = member(document, "animations");
        if (!animations.IsObject()) return;
        for (const auto& [name, content] : animations.GetObject()) readAnimation(name.GetString(), content);
    }

private:
    bool check(bool right, const char* what, const std::string& name) {
        // Later problems often follow from the first, so that one is kept. It reads like: no part
        // in the atlas for 'arm'.
        if (!right && problem.empty()) problem = what + (name.empty() ? "" : " '" + name + "'");
        return right;
    }

    static Json::ConstArray list(const Json& object, const char* name) {
        static const Json none(rapidjson::kArrayType);
        const Json& value = member(object, name);
        return value.IsArray() ? value.GetArray() : none.GetArray();
    }

    // Gives -1 for an unknown name. That index never reaches a caller of read(), because the
    // problem noted here makes it answer null.
    int find(const std::unordered_map<std::string, int>& names, const std::string& name, const char* what) {
        const auto found = names.find(name);
        return check(found != names.end(), what, name) ? found->second : -1;
    }

    // An empty name is no mistake: it means that the slot shows nothing.
    int findPart(const std::string& name) { return name.empty() ? -1 : find(parts_, name, "no part in the atlas for"); }

    void readBone(const Json& json) {
        const std::string parent = text(json, "parent");
        // Looked up before this bone's own name is entered, so a parent has to stand earlier in
        // the list. Skeleton::Player::update relies on that order.
        figure.parents.push_back(parent.empty() ? -1 : find(bones_, parent, "no earlier bone is called"));
        // Scale is not read and stays 1. This list and `parents` grow together, one entry for each
        // bone.
        figure.setup.bones.push_back({number(json, "x"), number(json, "y"), number(json, "rotation")});
        bones_[text(json, "name")] = static_cast<int>(figure.parents.size()) - 1;
    }

    void readSlot(const Json& json) {
        const std::string bone = text(json, "bone"), name = text(json, "name");
        const float turn = number(json, "rotation") * 3.14159265f / 180;
        const float sin = std::sin(turn), cos = std::cos(turn);
        const float wide = number(json, "scaleX", 1), high = number(json, "scaleY", 1);
        // The first two numbers are where the part's x axis goes, the next two its y axis. A
        // rotation of 90 with a scaleX of 2 gives about 0, 2, -1, 0.
        figure.slots.push_back(
            {find(bones_, bone, "no bone for the slot"),
             {cos * wide, sin * wide, -sin * high, cos * high, number(json, "x"), number(json, "y")}});
        // Same index as in figure.slots, which drawing depends on.
        figure.setup.slots.push_back(
            {std::clamp(number(json, "opacity", 1), 0.0f, 1.0f), findPart(text(json, "part"))});
        // A slot without a name goes by its bone's. If two slots share a name, emplace keeps the
        // first.
        slots_.emplace(name.empty() ? bone : name, static_cast<int>(figure.slots.size()) - 1);
    }

    void readAnimation(const std::string& name, const Json& json) {
        using Kind = Figure::Track::Kind;
        // A missing or negative duration becomes 0.
        Figure::Animation animation{name, std::max(0.0f, number(json, "duration")), {}};
        // Walks one group, such as "bones": target name, then kind of track, then keys. Kinds that
        // are not listed are passed over without a problem.
        const auto readTracks = [&](const char* group, const auto& names,
                                    std::initializer_list<std::pair<const char*, Kind>> kinds) {
            const Json& targets = member(json, group);
            if (!targets.IsObject()) return;
            for (const auto& [target, tracks] : targets.GetObject()) {
                const int index = find(names, target.GetString(), "an animation moves an unknown");
                for (const auto& [word, kind] : kinds) {
                    std::vector<Figure::Key> keys = readKeys(list(tracks, word), kind);
                    // Tracks without keys are left out, because valueAt takes the first key for
                    // granted.
                    if (index >= 0 && !keys.empty())
                        animation.tracks.push_back({kind, static_cast<size_t>(index), std::move(keys)});
                }
            }
        };
        readTracks("bones", bones_, {{"rotate", Kind::rotate}, {"move", Kind::move}, {"scale", Kind::scale}});
        readTracks("slots", slots_, {{"opacity", Kind::opacity}, {"part", Kind::part}});
        figure.animations.push_back(std::move(animation));
    }

    // Move and scale keys are [time, x, y], rotate and opacity keys [time, value], part keys
    // [time, name]. One malformed key discards the whole list.
    std::vector<Figure::Key> readKeys(Json::ConstArray json, Figure::Track::Kind kind) {
        using Kind = Figure::Track::Kind;
        const bool pair = kind == Kind::move || kind == Kind::scale, part = kind == Kind::part;
        std::vector<Figure::Key> keys;
        for (const Json& key : json) {
            const bool right = key.IsArray() && key.Size() == (pair ? 3u : 2u) && key[0].IsNumber() &&
                               (part ? key[1].IsString() : key[1].IsNumber()) && (!pair || key[2].IsNumber());
            if (!check(right, "a key of the wrong form", "")) return {};
            // A part's index travels as a float, so that all kinds share one Key; Figure::apply
            // turns it back into an int. An empty name gives -1 and hides the slot from that time
            // on.
            float value = part ? static_cast<float>(findPart(key[1].GetString())) : key[1].GetFloat();
            if (kind == Kind::opacity) value = std::clamp(value, 0.0f, 1.0f);
            keys.push_back({key[0].GetFloat(), value, pair ? key[2].GetFloat() : 0});
        }
        return keys;
    }

    std::unordered_map<std::string, int> parts_, bones_, slots_;
};

}  // namespace

std::shared_ptr<const Figure> Figure::read(const std::string& json, const std::string& atlas, std::string& problem) {
    FigureReader reader;
    // The atlas has to come first, as slots and part keys look up their parts by name.
    reader.readAtlas(atlas);
    reader.readJson(json);
    // Overwritten on success too, so an old message does not linger with the caller.
    problem = reader.problem;
    return problem.empty() ? std::make_shared<const Figure>(std::move(reader.figure)) : nullptr;
}

}  // namespace engine
