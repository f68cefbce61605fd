#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/nodes/Node.h"

namespace engine {

// A figure of bones and pictures that plays named animations, several tracks at once: a higher track lies over the
// lower ones. Figures of one file share what was read. It stands on its position.
// NAME.json beside NAME.atlas and its picture; the maker of the resource pack writes them.
class Skeleton : public Node {
public:
    // Null if unreadable. The scale brings picture pixels to points.
    static Skeleton* create(const std::string& jsonFile, const std::string& atlasFile, float scale = 1);
    bool init(const std::string& jsonFile, const std::string& atlasFile, float scale);

    bool setAnimation(int track, const std::string& name, bool loop);  // false: no such animation, nothing changes
    bool isPlaying(int track) const;                                   // still true while `onEnd` hears of it
    const std::string& animationName(int track) const;                 // empty when nothing plays
    void setTimeScale(float factor) { timeScale_ = factor; }
    void setFlippedX(bool flipped);

    // An animation that does not loop came to its end by itself; being replaced is no end. Its last pose stays, beneath
    // whatever still plays on other tracks. An animation set here goes on without a gap.
    std::function<void(int track, const std::string& animation)> onEnd;

    // Who delivers a figure's text; the file itself unless set. Empty text means unreadable.
    static void setTextSource(std::function<std::string(const std::string& jsonFile)> source);
    static void forgetFiles();  // what is on the stage plays on

    void onEnter() override;

protected:
    Skeleton();
    ~Skeleton() override;
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    template <class T, class... Args>
    friend T* make(Args&&...);
    struct Player;

    void step(float seconds);
    void endTrack(size_t index, float rest);

    std::unique_ptr<Player> player_;
    float timeScale_ = 1;
};

}  // namespace engine
