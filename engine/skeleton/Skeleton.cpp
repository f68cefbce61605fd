/*
 * Plays a figure's animations and draws the result. Loading keeps what was read in a shared cache,
 * while each skeleton has a Player with its own tracks, pose and fade. Every frame, step moves the
 * tracks on and marks the pose as outdated; draw has update rebuild it, layer by layer, and then
 * places one quad for each visible slot. Whenever a track is set or ends, the pose last reached is
 * kept and faded out. All of this needs a player, which a successful init provides.
 */
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/Quad.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Figure.h"

namespace engine {

constexpr float kFadeSeconds = 0.1f;  // from one animation to the next
constexpr float kRadians = 3.14159265f / 180;

static std::function<std::string(const std::string&)> textSource;

void Skeleton::setTextSource(std::function<std::string(const std::string&)> source) { textSource = std::move(source); }

// Players hold their figure themselves, so clearing this takes nothing from them.
static std::unordered_map<std::string, std::shared_ptr<const Figure>> known;

void Skeleton::forgetFiles() { known.clear(); }

static std::shared_ptr<const Figure> loadFigure(const std::string& jsonFile, const std::string& atlasFile) {
    const std::string atlasPath = files().fullPath(atlasFile);
    // Creates an empty entry if there is none. A failed load leaves it null, so the next call
    // tries again.
    std::shared_ptr<const Figure>& figure = known[atlasPath + '\n' + jsonFile];
    if (figure) return figure;

    const std::string json = textSource ? textSource(jsonFile) : files().read(jsonFile);
    if (json.empty() || atlasPath.empty()) {
        logMissing("skeleton", json.empty() ? jsonFile : atlasFile);
        return nullptr;
    }
    std::string problem;
    figure = Figure::read(json, files().read(atlasFile), problem);
    if (!figure) logMissing("skeleton", jsonFile + ", damaged: " + problem);
    return figure;
}

// Its pieces of the picture, each around its centre; none when one lies outside.
static std::vector<Quad> cut(const std::vector<Rect>& parts, const Texture& texture) {
    const auto width = static_cast<float>(texture.pixelWidth()), height = static_cast<float>(texture.pixelHeight());
    std::vector<Quad> quads;
    for (const Rect& part : parts) {
        const float right = part.x + part.width, bottom = part.y + part.height;
        // The comparisons of `right` and `bottom` with the part's own corner catch negative sizes.
        if (part.x < 0 || part.y < 0 || right < part.x || bottom < part.y || right > width || bottom > height)
            return {};
        // Spreads the picture over 0 to 65535, rounded: pixel 64 of 256 becomes 16384.
        const auto share = [](float at, float of) { return static_cast<uint16_t>(at / of * 65535 + 0.5f); };
        const uint16_t u0 = share(part.x, width), u1 = share(right, width);
        // Rects count downwards from the upper edge, so the bottom edge gets the larger v.
        const uint16_t v0 = share(bottom, height), v1 = share(part.y, height);
        const float x = part.width / 2, y = part.height / 2;
        quads.push_back({-x, -y, x, y, {u0, u1, u0, u1}, {v0, v0, v1, v1}});
    }
    return quads;
}

// What one skeleton is doing. All lists keep their length, so that playing allocates nothing.
struct Skeleton::Player {
    struct Track {
        const Figure::Animation* animation = nullptr;
        bool loops = false;
        float time = 0;
        // `ending` lasts while the listener hears of the end: the track no longer moves but still
        // counts as playing. Afterwards it is `ended`, unless the listener has set a new
        // animation.
        enum class State { playing, ending, ended } state = State::playing;

        bool isMoving() const { return animation && state == State::playing; }
        float advance(float seconds);  // answers what is left of them once it has ended, else a negative number
    };

    std::shared_ptr<const Figure> figure;
    Ref<Texture> texture;
    std::vector<Quad> parts;
    float scale = 1;
    bool flipped = false;
    std::vector<Track> tracks;
    Pose pose, fadingPose;
    float fade = 0;                // seconds left of it
    bool shown = false;            // only what was seen needs to fade
    bool dirty = true;             // the pose is older than the tracks
    std::vector<Transform> bones;  // in the figure's space

    void update();
    void startFade();
    void set(int track, Track content);
};

// With a duration of 1, a time of 0.95 and 0.1 seconds passed, a single run stops at 1 and answers
// 0.05, while a loop goes on at 0.05. An end hit exactly answers 0, which is why "not ended" has
// to be negative.
float Skeleton::Player::Track::advance(float seconds) {
    if (!isMoving()) return -1;
    time += seconds;
    if (time < animation->duration) return -1;
    if (loops) {
        // A duration of 0 is kept from fmod, which would give NaN.
        time = animation->duration > 0 ? std::fmod(time, animation->duration) : 0;
        return -1;
    }
    const float rest = time - animation->duration;
    time = animation->duration;
    return rest;
}

void Skeleton::Player::update() {
    if (!dirty) return;
    dirty = false;
    // Tracks write just what they animate, so without a fresh start the rest would keep values of
    // animations long replaced.
    pose = figure->setup;
    // Ended tracks go first, so that their last pose lies beneath all that still plays, even on
    // lower tracks. Within each round a higher track overrules a lower one.
    for (const bool ended : {true, false}) {
        for (const Track& track : tracks) {
            if (track.animation && (track.state == Track::State::ended) == ended)
                figure->apply(*track.animation, track.time, pose);
        }
    }
    // With 0.04 of the 0.1 seconds left, the pose goes 0.4 of the way back to the old one.
    if (fade > 0) pose.blend(fadingPose, fade / kFadeSeconds);
    for (size_t i = 0; i < bones.size(); ++i) {
        const Pose::Bone& bone = pose.bones[i];
        const float sin = std::sin(bone.rotation * kRadians), cos = std::cos(bone.rotation * kRadians);
        const Transform local{
            cos * bone.scaleX, sin * bone.scaleX, -sin * bone.scaleY, cos * bone.scaleY, bone.x, bone.y};
        const int parent = figure->parents[i];
        // The parent's transform is already this frame's, because parents come before their
        // children.
        bones[i] = parent < 0 ? local : bones[static_cast<size_t>(parent)] * local;
    }
}

// Has to run before the tracks change, since update still builds the old pose from them. A fade
// under way is part of that pose, so a quick second change does not jump.
void Skeleton::Player::startFade() {
    if (shown) {
        update();
        fadingPose = pose;
        fade = kFadeSeconds;
    }
    dirty = true;
}

void Skeleton::Player::set(int track, Track content) {
    startFade();
    const auto index = static_cast<size_t>(track);
    // Setting track 2 first leaves tracks 0 and 1 without an animation; they are skipped
    // everywhere.
    if (index >= tracks.size()) tracks.resize(index + 1);
    tracks[index] = content;
}

Skeleton::Skeleton() = default;
Skeleton::~Skeleton() = default;

Skeleton* Skeleton::create(const std::string& jsonFile, const std::string& atlasFile, float scale) {
    return make<Skeleton>(jsonFile, atlasFile, scale);
}

bool Skeleton::init(const std::string& jsonFile, const std::string& atlasFile, float scale) {
    const std::shared_ptr<const Figure> figure = loadFigure(jsonFile, atlasFile);
    if (!figure) return false;
    // The picture is looked for beside the atlas: "a/b.atlas" naming "c.png" gives "a/c.png".
    // Without a slash, rfind's npos plus 1 is 0 and the folder stays empty.
    Texture* texture = textures().get(atlasFile.substr(0, atlasFile.rfind('/') + 1) + figure->picture);
    if (!texture) return false;
    std::vector<Quad> parts = cut(figure->parts, *texture);
    // One part outside empties the whole list. A figure without any parts passes, as both sizes
    // are 0.
    if (parts.size() != figure->parts.size()) {
        logMissing("skeleton", atlasFile + ", damaged: a part lies outside its picture");
        return false;
    }
    player_ = std::make_unique<Player>();
    player_->figure = figure;
    player_->texture = texture;
    player_->parts = std::move(parts);
    player_->scale = scale;
    player_->bones.resize(figure->parents.size());
    return true;
}

void Skeleton::onEnter() {
    Node::onEnter();
    scheduler().everyFrame(this, "skeleton", [this](float seconds) { step(seconds); });
}

bool Skeleton::setAnimation(int track, const std::string& name, bool loop) {
    const Figure::Animation* animation = player_->figure->animation(name);
    if (!animation || track < 0) return false;
    // Starts at time 0, even if the same animation was already on this track.
    player_->set(track, {animation, loop});
    changed();
    return true;
}

bool Skeleton::isPlaying(int track) const { return !animationName(track).empty(); }

// Answers by reference, hence the static empty string; the other names live in the figure that the
// player holds.
const std::string& Skeleton::animationName(int track) const {
    static const std::string none;
    const auto& tracks = player_->tracks;
    if (track < 0 || static_cast<size_t>(track) >= tracks.size()) return none;
    const Player::Track& found = tracks[static_cast<size_t>(track)];
    return found.animation && found.state != Player::Track::State::ended ? found.animation->name : none;
}

void Skeleton::setFlippedX(bool flipped) {
    // The pose stays valid, as mirroring comes in when drawing.
    player_->flipped = flipped;
    changed();
}

void Skeleton::step(float seconds) {
    Player& player = *player_;
    const auto isMoving = [](const Player::Track& track) { return track.isMoving(); };
    // A figure at rest stops here and does not ask to be drawn again.
    if (player.fade <= 0 && std::none_of(player.tracks.begin(), player.tracks.end(), isMoving)) return;
    player.dirty = true;
    changed();
    // The time scale slows or speeds up the fade as well.
    const float passed = seconds * timeScale_;
    player.fade = std::max(0.0f, player.fade - passed);
    // An end's listener may set further tracks, or take the figure off the stage.
    for (size_t i = 0; i < player.tracks.size() && isTicking(); ++i) {
        if (const float rest = player.tracks[i].advance(passed); rest >= 0) endTrack(i, rest);
    }
}

void Skeleton::endTrack(size_t index, float rest) {
    using State = Player::Track::State;
    player_->tracks[index].state = State::ending;
    // An ended track sinks beneath the others, which can change the pose at once; the fade hides
    // that.
    player_->startFade();
    // Calls a copy, so the listener may replace `onEnd` while it runs.
    if (const auto heard = onEnd) heard(static_cast<int>(index), player_->tracks[index].animation->name);
    // Fetched again after the call, which may have moved the tracks.
    Player::Track& track = player_->tracks[index];
    if (track.state == State::ending) {
        track.state = State::ended;
    } else {
        // A new animation starts in state `playing`. If the old one ended 0.05 seconds before this
        // frame, the new one begins at 0.05.
        track.time += rest;  // the next animation goes on without a gap
    }
}

void Skeleton::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    Player& player = *player_;
    player.shown = true;
    player.update();
    const std::vector<Pose::Slot>& slots = player.pose.slots;
    const auto isSeen = [](const Pose::Slot& slot) { return slot.part >= 0 && slot.opacity > 0; };
    // Counted first, since the canvas is asked for all quads at once. The loop below has to use
    // the same test, or it would fill more or fewer corners than requested.
    const auto count = static_cast<int>(std::count_if(slots.begin(), slots.end(), isSeen));
    if (count == 0 || color().a == 0) return;

    Material material;
    material.texture = player.texture;
    Vertex* corners = canvas.quads(material, count);
    // A negative x scale mirrors the figure about its own position.
    const Transform toScreen = toWorld * Transform{player.flipped ? -player.scale : player.scale, 0, 0, player.scale};
    for (size_t i = 0; i < slots.size(); ++i) {
        if (!isSeen(slots[i])) continue;
        const Figure::Slot& slot = player.figure->slots[i];
        const Quad& part = player.parts[static_cast<size_t>(slots[i].part)];
        // Read from the right: from the part to its bone, to the figure, to the screen.
        const Transform partToScreen = toScreen * player.bones[static_cast<size_t>(slot.bone)] * slot.place;
        place(part, partToScreen, inkOf(color(), opacity * slots[i].opacity), corners);
        corners += 4;
    }
}

}  // namespace engine
