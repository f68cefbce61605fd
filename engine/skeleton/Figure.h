#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

// Where a figure's bones stand to their parents, and what its slots show.
struct Pose {
    struct Bone {
        float x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1;  // degrees, counter-clockwise
    };
    struct Slot {
        float opacity = 1;
        int part = -1;  // -1: none
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;

    // Goes back towards another pose of the same figure: 0 stays, 1 is all the way.
    void blend(const Pose& other, float share);
};

// What a figure's files say; never changed once read and shared by all who look like it. Lengths are picture pixels.
struct Figure {
    struct Slot {
        int bone;
        Transform place;  // of the part's centre on the bone
    };
    struct Key {
        float time, x, y;
    };
    struct Track {
        enum class Kind { rotate, move, scale, opacity, part } kind;
        size_t target;  // a bone or a slot
        std::vector<Key> keys;
    };
    struct Animation {
        std::string name;
        float duration;
        std::vector<Track> tracks;
    };

    std::string picture;
    std::vector<Rect> parts;   // from the picture's upper left corner
    std::vector<int> parents;  // of the bones, which come after their parents; -1 for the root
    std::vector<Slot> slots;   // in drawing order
    std::vector<Animation> animations;
    Pose setup;

    const Animation* animation(const std::string& name) const;  // null if there is none
    void apply(const Animation& animation, float time, Pose& pose) const;

    // Null, with `problem` set, when anything in the texts is wrong. `picture` stays as the atlas names it.
    static std::shared_ptr<const Figure> read(const std::string& json, const std::string& atlas, std::string& problem);
};

}  // namespace engine
