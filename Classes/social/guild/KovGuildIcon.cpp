/*
 * Turns an emblem's text into child sprites, one for each layer. setIconInfo() can be called again
 * at any time: it finds the existing sprites by tag and changes their frames, so the node itself
 * stays.
 */
#include "Classes/social/guild/KovGuildIcon.h"

#include <cstdlib>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/text/TextHelpers.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

KovGuildIcon* KovGuildIcon::create(const std::string& iconInfo) { return make<KovGuildIcon>(iconInfo); }

bool KovGuildIcon::init(const std::string& iconInfo) {
    Sprite::init();
    setIconInfo(iconInfo);
    return true;
}

std::vector<int> KovGuildIcon::numbersIn(std::string iconInfo) {
    std::vector<int> numbers;
    for (const std::string& part : getCmdParts(iconInfo, '|')) {
        // Text without digits gives 0, which no picture has: "1|x|12" becomes 1, 0, 12, and the
        // second layer is left as it was.
        numbers.push_back(bounded(std::strtoll(part.c_str(), nullptr, 10)));
    }
    return numbers;
}

void KovGuildIcon::setIconInfo(const std::string& iconInfo) {
    sIconInfo = iconInfo;
    const std::vector<int> numbers = numbersIn(iconInfo);
    for (size_t layer = 0; layer < std::size(kEmblemLayers) && layer < numbers.size(); ++layer) {
        const std::string name = KovGuildManager::getImageByModifyType(kEmblemLayers[layer], numbers[layer]);
        SpriteFrame* const frame = name.empty() ? nullptr : frames().get(name);
        if (!frame) continue;
        auto* picture = static_cast<Sprite*>(childByTag(static_cast<int>(layer)));
        if (!picture) {
            picture = Sprite::create();
            picture->setAnchor(0, 0);
            // The layer serves as both z-order and tag, so later layers cover earlier ones and
            // childByTag() finds them again.
            addChild(picture, static_cast<int>(layer), static_cast<int>(layer));
        }
        picture->setFrame(frame);
        setContentSize(picture->contentSize());
    }
}
