#pragma once
#include <map>
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"
#include "Classes/player/PriceLadder.h"

enum class KovOpenHintType { list, popup, both };  // in the level-up popup, after it, or both
enum class KovOpenHintImageType { frame, file, skill };

// What a new level tells of a feature that it opens.
class KovCMDOpenHint {
public:
    explicit KovCMDOpenHint(const TableRow& row);

    KOV_READONLY(int, nId)
    KOV_READONLY(std::string, sImage)  // a frame, a file or the id of a science skill
    KOV_READONLY(std::string, sContent)
    KOV_READONLY(std::string, sAction)
    KOV_READONLY(std::string, sTrailerAction)  // said instead while the feature is still to come
    KOV_READONLY(KovOpenHintType, nType)
    KOV_READONLY(KovOpenHintImageType, nImageType)
};

// A feature that is still to come.
struct KovCMDOpenHintTrailer {
    int nTrailerLevel;
    const KovCMDOpenHint* pHintTemplate;
};

// The tables of what the commander's levels bring: stamina, also at what price, and features. Each `init` is a step of
// loading and reads one of them. Look-ups answer null, or -1, for what no table holds.
class CommanderProgress {
public:
    void initStaminaCostTemplate();
    void initStaminaEachLevel();
    void initStaminaLevelUp();
    void initOpenHintConfig();
    void initLevelHint();

    const PriceLadder& staminaPrices() const { return staminaPrices_; }
    int getStamainaMaxByLevle(int level) const;
    int getStamainaAddByLevel(int level) const;
    const KovCMDOpenHint* getOpenHintById(int id) const;
    std::vector<int> getHintByLevel(int level) const;

private:
    PriceLadder staminaPrices_;
    std::map<int, int> maxStamina_, addedStamina_;
    std::map<int, KovCMDOpenHint> hints_;
    std::map<int, std::vector<int>> levelHints_;
};
