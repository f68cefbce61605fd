#pragma once
#include <functional>

#include "engine/widgets/TableView.h"

// A list that scrolls, with several items in a row. Only those in sight exist: they are made once and filled again
// and again, and an item's tag is the index that it shows now. `reload` shows it.
class Grid : public engine::TableView {
public:
    // Design pixels.
    struct Layout {
        engine::Size view;
        int columns;
        engine::Size pitch;     // from one item to the next, and from row to row
        engine::Point first{};  // lower left corner of a row's first item
    };
    template <class Item>
    struct Items {
        std::function<int()> count;
        std::function<Item*()> create;
        std::function<void(Item& item, int index)> fill;
    };

    template <class Item>
    static Grid* create(const Layout& layout, Items<Item> items) {
        const auto fill = [own = items.fill](Node& item, int index) { own(static_cast<Item&>(item), index); };
        return engine::make<Grid>(layout, Items<Node>{items.count, items.create, fill});
    }
    bool init(const Layout& layout, Items<Node> items);

    void setRowHeight(float height);  // from the next `reload` on, in place of the layout's
    void refill(int index);           // one item where it stands; nothing while it is out of sight
    void bringIntoView(int index);    // by the shortest way, and not at all where its whole row can be seen

private:
    engine::TableCell* fillRow(int row);

    Layout layout_{};
    Items<Node> items_;
};
