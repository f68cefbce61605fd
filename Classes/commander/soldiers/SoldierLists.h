#pragma once
#include <string>
#include <vector>

class KovProp;
class KovSolrSoldierStar;
class SolrBaseSoldier;

// Who stands where in the list of soldiers, and what a recruit costs.

enum class SoldierTab { all, old, air, land };  // "old" offers one more of each kind that the player has

struct SoldierLists {
    std::vector<const SolrBaseSoldier*> canGet;
    std::vector<std::string> has;  // guids, the strongest first
    std::vector<const SolrBaseSoldier*> notGet;
};
SoldierLists listSoldiers(SoldierTab tab);

// All but the strongest of each name, and but those who work in a mine.
std::vector<std::string> getAllCanRetiredArms();

// The handbooks of one star of a kind, as the bag holds them. False where the tables lack the star or its item.
struct Handbooks {
    Handbooks(int templateId, int star);
    explicit Handbooks(const SolrBaseSoldier& recruit);

    explicit operator bool() const { return item != nullptr; }
    int held() const;
    bool checkCanGet() const;  // enough for a recruit of this star

    const KovSolrSoldierStar* row = nullptr;
    const KovProp* item = nullptr;
};
