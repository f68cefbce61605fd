#pragma once
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/MemberRow.h"
#include "Classes/ui/lists/Grid.h"

// Base of the popups that list members or applicants: the guild's member count over rows that scroll.
class MemberListPopup : public GuildPopup {
protected:
    // `count` is where the member count begins.
    void initList(KovLayerIndex index, const std::string& title, engine::Point count);
    template <class Row>
    void addRows(Grid::Items<Row> rows) {
        place(pListGround, pTableView = Grid::create<Row>(kRows, std::move(rows)), middle());
    }
    void showCount();
    void reload(bool keepsPlace);  // count and rows

    engine::Node* pListGround = nullptr;

private:
    static constexpr Grid::Layout kRows{
        {MemberRow::kSize.width, 440}, 1, {MemberRow::kSize.width, MemberRow::kPitch}, {0, 5}};

    Grid* pTableView = nullptr;
    engine::Point countAt_;
    engine::Node* count_ = nullptr;
};
