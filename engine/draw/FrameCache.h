#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/SpriteFrame.h"

namespace engine {

// Frames of packed sheets by name. Sheets are counted: each `addSheet` wants its `removeSheet`, and the frames go with
// the last.
class FrameCache {
public:
    void addSheet(const std::string& plist);
    // Of what was read elsewhere; without a texture it is the picture beside the file.
    void addSheet(const std::string& plist, const std::string& description, Texture* texture);
    void removeSheet(const std::string& plist);
    std::vector<std::string> clear();           // answers the sheets, each as often as it was added
    SpriteFrame* get(const std::string& name);  // null and a log line if missing
    int users() const;                          // of all sheets together
    bool contains(const std::string& name) const { return frames_.count(name) > 0; }

private:
    struct Sheet {
        int users = 0;
        std::vector<Ref<SpriteFrame>> frames;
    };

    std::unordered_map<std::string, Ref<SpriteFrame>> frames_;
    std::unordered_map<std::string, Sheet> sheets_;
};

FrameCache& frames();

}  // namespace engine
