#pragma once
#include <string>

#include "Classes/pvp/ranking/RankingLists.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

// Whoever stands in a ranking, whichever message has named him. A guild has no level, and its icon is an emblem.
struct RankingEntry {
    int rank = 0;    // 0: not in the list
    int change = 0;  // since yesterday; a rise is negative
    std::string guid, name, icon;
    int level = 0, value = 0;
};

// An entry as a row of the list, or as the player's own bar above it, which alone tells of yesterday. It is filled
// again and again.
class RankingRow : public KovMovableSprite {
public:
    static constexpr engine::Size kSize{780, 124};
    enum class Kind { listed, own };

    static RankingRow* create(Kind kind);
    bool init(Kind kind);

    // With a handler the row shows that there is more to see.
    void show(const RankingEntry& entry, const RankingList& list, bool isOwn, Handler tapped = {});

private:
    using KovMovableSprite::init;

    void addRanking(int rank);
    void addHeader(const RankingEntry& entry, const RankingList& list);
    void addName(const std::string& name, bool isOwn, float y);
    void addInfo(const RankingList& list, int value, float y);
    void addChange(int change, float y);

    Kind kind_ = Kind::listed;
    engine::Node* content_ = nullptr;
};
