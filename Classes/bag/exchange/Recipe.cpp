/*
 * Reads an item's recipe from its fragment or else its materials, and splits a short stock among
 * entries naming the same material.
 */
#include "Classes/bag/exchange/Recipe.h"

#include <algorithm>
#include <cstdint>

#include "Classes/player/items/KovProp.h"

Recipe::Recipe(const KovProp& product) {
    if (const KovProp* fragment = product.getpComposePrevProp()) {
        entries = {{fragment, fragment->getnComposeCount()}};
        price = fragment->getnComposePrice();
        return;
    }
    // The two vectors run in parallel.
    for (size_t i = 0; i < product.vMaterialProps.size(); ++i)
        entries.push_back({product.vMaterialProps[i], product.vMaterialCounts[i]});
    price = product.getnExchangePrice();
}

int Recipe::ownedFor(size_t entry) const {
    const auto [material, need] = entries[entry];
    int64_t earlier = 0, later = 0;
    for (size_t i = 0; i < entries.size(); ++i) {
        if (i != entry && entries[i].material == material) (i < entry ? earlier : later) += entries[i].need;
    }
    const int owned = material->getnCount();
    if (owned >= earlier + need + later) return owned;
    // Owning 5 with needs of 3 and 4, the first entry gets min(5, 3) = 3 and the last the
    // remaining 2. Owning 7, both show 7.
    const int left = static_cast<int>(std::max<int64_t>(owned - earlier, 0));
    return later > 0 ? std::min(left, need) : left;
}

bool Recipe::hasEnough() const {
    for (size_t i = 0; i < entries.size(); ++i) {
        if (ownedFor(i) < entries[i].need) return false;
    }
    return true;
}
