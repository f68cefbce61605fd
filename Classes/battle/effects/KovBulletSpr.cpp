/*
 * Builds a bullet from its data: a picture, a looping flame at the picture's rear, or both, and
 * plays its sound. A number of 0 in the data means that the part is absent, and a bullet with
 * neither picture nor flame is refused.
 */
#include "Classes/battle/effects/KovBulletSpr.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/Frames.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/ui/Place.h"
#include "engine/base/Log.h"

using namespace engine;

KovBulletSpr* KovBulletSpr::create(const KovBulletTempData* data) { return make<KovBulletSpr>(data); }

bool KovBulletSpr::init(const KovBulletTempData* data) {
    if (!data || !Sprite::init()) return false;
    if (data->getnBulletId() == 0 && data->getnFireAniId() == 0) {
        logError("the bullet %d has neither a picture nor a flame", data->getnTempleteId());
        return false;
    }

    float tail = 0;
    if (const int picture = data->getnBulletId()) {
        const std::string file = "Image/Public/Bullet/Bullet_" + std::to_string(picture) + ".png";
        // The left edge of the picture is where the flame begins: a picture 40 wide, anchored at
        // its right end, gives -40. Without a picture the flame sits at 0.
        tail = placePicture(this, file, {{}, data->gettBulletAchP()})->boundingBox().x;
    }
    if (const int fire = data->getnFireAniId()) {
        // The flame takes the battle's speed as it is now and keeps that pace.
        Sprite* const flame = playFramesForever("Weiyan/fire_" + std::to_string(fire), battle().speed());
        flame->setAnchor(data->gettFireAchP());
        flame->setPosition(tail, 0);
        addChild(flame);
    }
    if (const int sound = data->getnSoundEffectId()) KovSoundManager::sharedInstance()->PlaySoundEffect(sound);
    return true;
}
