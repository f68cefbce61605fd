/*
 * Empties the caches before resource files change and fills again what the game can't do without.
 * The names of the loaded sheets pass from constructor to destructor in sheets_, so the same
 * sheets come back, read from the new files.
 */
#include "Classes/login/update/ResourceChange.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/loading/KovResManager.h"
#include "Classes/framework/text/KovChangeString.h"
#include "engine/draw/FrameCache.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/BitmapFont.h"
#include "engine/text/Font.h"

using namespace engine;

ResourceChange::ResourceChange() {
    KovResManager::sharedInstance()->removeAll();  // also what it is still reading
    KovAnimationManager::sharedInstance()->removeAll();
    sheets_ = frames().clear();
    textures().clear();  // after the sheets, or theirs would be in use
    Skeleton::forgetFiles();
    BitmapFont::forgetFiles();
    Font::forgetFiles();
}

// Runs however the scope is left, so a change that fails halfway still gets its sheets, tables,
// strings and sounds back.
ResourceChange::~ResourceChange() {
    for (const std::string& sheet : sheets_) frames().addSheet(sheet);
    *KovJsonManager::sharedInstance() = KovJsonManager();
    KovChangeString::sharedChangeString()->init();
    KovSoundManager::sharedInstance()->init();
}
