#include "engine/base/Object.h"

#include <vector>

namespace engine {

static std::vector<Ref<Object>>& frameObjects() {
    static std::vector<Ref<Object>> objects;
    return objects;
}

void keepForFrame(Ref<Object> object) { frameObjects().push_back(std::move(object)); }

void releaseFrameObjects() {
    // A destructor may hand over further objects; those go in the same sweep.
    static std::vector<Ref<Object>> leaving;
    while (!frameObjects().empty()) {
        leaving.swap(frameObjects());
        leaving.clear();
    }
}

}  // namespace engine
