/*
 * Works out how a figure stands at one moment of an animation. Figure::apply goes through the
 * animation's tracks, asks valueAt for the value between two keys and writes it into the caller's
 * pose. Bones and slots without a track are left alone, so the pose has to hold the setup or a
 * lower layer beforehand. Pose::blend then pulls a finished pose towards another one.
 */
#include "engine/skeleton/Figure.h"

#include <algorithm>
#include <cmath>

namespace engine {

static float mix(float from, float to, float share) { return from + (to - from) * share; }

// Both poses need equally long lists. A slot's part is not blended, as nothing lies between two
// pictures.
void Pose::blend(const Pose& other, float share) {
    for (size_t i = 0; i < bones.size(); ++i) {
        Bone& bone = bones[i];
        const Bone& from = other.bones[i];
        bone.x = mix(bone.x, from.x, share);
        bone.y = mix(bone.y, from.y, share);
        // From 350 towards 10 degrees the difference of -340 becomes 20, so a share of 0.5 gives
        // 360 and not 180.
        bone.rotation += std::remainder(from.rotation - bone.rotation, 360.0f) * share;  // the short way round
        bone.scaleX = mix(bone.scaleX, from.scaleX, share);
        bone.scaleY = mix(bone.scaleY, from.scaleY, share);
    }
    for (size_t i = 0; i < slots.size(); ++i) slots[i].opacity = mix(slots[i].opacity, other.slots[i].opacity, share);
}

const Figure::Animation* Figure::animation(const std::string& name) const {
    const auto found = std::find_if(animations.begin(), animations.end(),
                                    [&](const Animation& animation) { return animation.name == name; });
    return found == animations.end() ? nullptr : &*found;
}

// Needs at least one key, and keys in order of time. Before the first key and after the last, that
// key's value holds.
static Figure::Key valueAt(const Figure::Track& track, float time) {
    const std::vector<Figure::Key>& keys = track.keys;
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == 0) return keys.front();
    const Figure::Key& last = keys[next - 1];
    if (next == keys.size() || track.kind == Figure::Track::Kind::part) return last;
    // With 10 at 0 s and 30 at 2 s, a time of 0.5 s gives the share 0.25 and the value 15.
    const float share = (time - last.time) / (keys[next].time - last.time);
    return {time, mix(last.x, keys[next].x, share), mix(last.y, keys[next].y, share)};
}

void Figure::apply(const Animation& animation, float time, Pose& pose) const {
    for (const Track& track : animation.tracks) {
        const Key value = valueAt(track, time);
        const size_t target = track.target;
        switch (track.kind) {
            case Track::Kind::rotate:
                // Added to the setup and not to what the pose holds, so a later layer replaces an
                // earlier one instead of adding to it.
                pose.bones[target].rotation = setup.bones[target].rotation + value.x;
                break;
            case Track::Kind::move:
                pose.bones[target].x = setup.bones[target].x + value.x;
                pose.bones[target].y = setup.bones[target].y + value.y;
                break;
            case Track::Kind::scale:
                pose.bones[target].scaleX = value.x;
                pose.bones[target].scaleY = value.y;
                break;
            case Track::Kind::opacity:
                pose.slots[target].opacity = value.x;
                break;
            case Track::Kind::part:
                pose.slots[target].part = static_cast<int>(value.x);
                break;
        }
    }
}

}  // namespace engine
