#pragma once
#include <string>

#include "engine/widgets/TableView.h"

class KovBattleField;
class KovProp;
class KovSolrSoldierQuality;

// A row of an item's detail. Each of these adds to it; who uses a cell again empties it first.
class KovPackDetailCell : public engine::TableCell {
public:
    // Design pixels.
    static constexpr float kWidth = 560;
    static constexpr float kIconHeight = 60, kTitleHeight = 65, kPairHeight = 90, kFieldHeight = 155, kInfoHeight = 160;

    void setIcon(const KovProp& item);
    void setTitle(const std::string& words);
    void setSoldier(const KovSolrSoldierQuality& wearer, int column);  // two share a row
    void setExchange(const KovProp& product, int column);
    void setBF(const KovBattleField& field, const KovProp& item);
    void setInfo(const KovProp& item);

private:
    void addEntry(engine::Node* icon, engine::Node* name, int column);
};
