#pragma once
#include <cstddef>
#include <vector>

class KovProp;

// How one of an item is made, be it from fragments or from materials.
struct Recipe {
    struct Entry {
        const KovProp* material;
        int need;
    };

    explicit Recipe(const KovProp& product);  // without entries for what can't be made

    // What the player has for an entry. While a material is short, the entries that name it share it from left to
    // right.
    int ownedFor(size_t entry) const;
    bool hasEnough() const;

    std::vector<Entry> entries;
    int price = 0;  // dollars
};
