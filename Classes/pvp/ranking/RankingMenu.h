#pragma once
#include <optional>

#include "Classes/pvp/ranking/RankingLists.h"
#include "engine/nodes/Node.h"

// The tabs beside the rankings, of which one unfolds onto its lists. A tap asks for a list; the menu changes once that
// has come.
class RankingMenu : public engine::Node {
public:
    using Type = RuvEntity::RankingListType;

    static RankingMenu* create(Type wanted);  // unfolded there, with no list chosen yet
    bool init(Type wanted);

    void show(Type type);

    static bool checkOpenLevel(Type type);  // tells the player if he lacks it

private:
    static constexpr int kFolded = -1;

    static int openLevel(Type type);
    static bool isOpen(Type type);
    void rebuild();
    void addTab(int tab, float top);
    float addSubTabs(int tab, float top);  // answers their height
    void onTabClick(int tab);
    void onSubTabClick(Type type);

    std::optional<Type> nCurType;
    int nOpenTab = kFolded;
    bool staysFolded_ = false;  // when the same list comes anew
};
