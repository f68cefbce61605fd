/*
 * Sets up the bag's tabs to list fragments, sorted by what the player can make now. The work of
 * showing them is left to KovPackLayer; this class supplies the sources of the tabs and two
 * settings.
 */
#include "Classes/bag/KovComposeLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/player/items/KovPropManager.h"

// Those of which there are enough come first.
static bool Compose_SortProp(const KovProp* a, const KovProp* b) {
    const auto rank = [](const KovProp& fragment) {
        // Compared from left to right, with the larger first. A fragment at 10 of 10 with quality
        // 1 precedes one at 9 of 10 with quality 5; the id settles ties.
        return std::tuple(fragment.getnCount() >= fragment.getnComposeCount(), fragment.getnQuality(),
                          fragment.getnId());
    };
    return rank(*a) > rank(*b);
}

KovComposeLayer* KovComposeLayer::create() { return engine::make<KovComposeLayer>(); }

bool KovComposeLayer::init() {
    const auto making = [](PropType product) {
        // Gives back a function and not a list, so each call fetches and sorts anew with the
        // counts of that moment. The type is captured by value because the function outlives
        // init().
        return [product] {
            Items fragments = KovPropManager::sharedInstance()->getFragmentByType(product);
            std::sort(fragments.begin(), fragments.end(), Compose_SortProp);
            return fragments;
        };
    };
    initWithTabs(KovLayerIndex::compose, {{"Compose_Tab_All", making(PropType::any)},
                                          {"Compose_Tab_Equip", making(PropType::equipment)},
                                          {"Compose_Tab_Material", making(PropType::material)},
                                          {"Compose_Tab_Blueprint", making(PropType::blueprint)}});
    bars |= kMenuBar;
    soundsOnChoice = false;
    return true;
}
