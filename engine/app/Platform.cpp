/*
 * Keeps a bare pointer to the layer in use, without owning it; null restores the defaults.
 */
#include "engine/app/Platform.h"

namespace engine {

static Platform* current = nullptr;

Platform& platform() {
    static Platform defaults;
    return current ? *current : defaults;
}

void setPlatform(Platform* platform) { current = platform; }

}  // namespace engine
