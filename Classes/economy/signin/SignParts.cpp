/*
 * Makes the gift icon and the line with a coloured number in it, so that their users draw them
 * alike.
 */
#include "Classes/economy/signin/SignParts.h"

#include "Classes/economy/signin/KovSignManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/icons/KovIcon.h"
#include "common.pb.h"
#include "engine/base/Log.h"

using namespace engine;

constexpr float kLetters = 24, kSpace = 8;

KovIcon* createGiftIcon(const KovSignData& day) {
    KovIcon* const icon = KovIcon::create();
    // A currency is drawn from its type and amount, without a look into the item tables.
    if (day.getnType() != RuvEntity::Item) {
        icon->setResourse(day.getnType(), day.getnAmount());
    } else if (const KovPropTemplate* item = day.item()) {
        icon->setPropTemplate(item);
        icon->setCount(day.getnAmount());
    } else {
        // The icon is returned all the same, with neither picture nor count set, so the caller can
        // place it like any other.
        logMissing("item", std::to_string(day.getnItemId()));
    }
    return icon;
}

Node* createNumberLine(const std::string& before, int number, const std::string& after, Color words, Color digits) {
    return createLine({createLabel(before, {kLetters, words}), createLabel(std::to_string(number), {kLetters, digits}),
                       createLabel(after, {kLetters, words})},
                      kSpace);
}
