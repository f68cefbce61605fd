#pragma once
#include <vector>

#include "Classes/ui/boxes/FramedPopup.h"
#include "engine/widgets/TableView.h"

class KovBattleField;
class KovProp;
class KovSolrSoldierQuality;

// What an item is for and where it comes from: who wears it, what is made of it, and the fields that drop it or else
// words about its source. One list of five sections, of which all but the first begin with a title.
class KovPackDetailLayer : public FramedPopup {
public:
    static void show(int itemId);  // nothing for one that no table holds
    bool init(const KovProp& item);

private:
    enum Section : size_t { kIcon, kWearers, kProducts, kFields, kSource };
    struct Row {
        Section section;
        size_t number;  // within it
    };

    void addSection(Section section, size_t entries);
    static engine::Size tableCellSizeForIndex(const Row& row);
    engine::TableCell* tableCellAtIndex(engine::TableView& table, const Row& row) const;

    const KovProp* item_ = nullptr;
    std::vector<const KovSolrSoldierQuality*> wearers_;
    std::vector<KovBattleField*> fields_;
    std::vector<Row> rows_;
};
