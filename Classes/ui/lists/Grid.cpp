/*
 * Shows a flat list of items in a table, several to a row. The table asks for the number and size
 * of its rows and for a filled cell; `fillRow` takes a used cell or builds one, then tags its
 * items with their indices. `refill` relies on these tags to find an item.
 */
#include "Classes/ui/lists/Grid.h"

#include <algorithm>

#include "Classes/ui/Place.h"

using namespace engine;

bool Grid::init(const Layout& layout, Items<Node> items) {
    TableView::init(scaled(layout.view), Direction::vertical, Order::topDown);
    layout_ = layout;
    items_ = std::move(items);
    // Rounds up for a last row that is partly full: 7 items in 3 columns make 3 rows, and no items
    // make 0.
    setSource({[this] { return (items_.count() + layout_.columns - 1) / layout_.columns; },
               [this](int) {
                   return scaled(Size{layout_.view.width, layout_.pitch.height});
               },
               [this](TableView&, int row) { return fillRow(row); }});
    return true;
}

void Grid::setRowHeight(float height) { layout_.pitch.height = height; }

void Grid::refill(int index) {
    const TableCell* const row = index < items_.count() ? cellAt(index / layout_.columns) : nullptr;
    if (row) items_.fill(*row->childByTag(index), index);
}

void Grid::bringIntoView(int index) {
    const float row = scaled(layout_.pitch.height);
    // The whole row can be seen between these two offsets. With rows of 100, a view of 400 and
    // 1000 of content, index 7 in 3 columns gives -700 and -400.
    const float atFoot = row * static_cast<float>(index / layout_.columns + 1) - innerSize().height;
    const float atTop = atFoot + viewSize().height - row;
    setContentOffset({0, std::min(std::max(contentOffset().y, atFoot), atTop)});
}

TableCell* Grid::fillRow(int row) {
    TableCell* cell = dequeue();
    if (!cell) {
        cell = TableCell::create();
        for (int column = 0; column < layout_.columns; ++column) {
            const Point at = layout_.first + Point{layout_.pitch.width * static_cast<float>(column), 0};
            place(cell, items_.create(), {at, {0, 0}});
        }
    }
    int index = row * layout_.columns;
    for (const Ref<Node>& item : cell->children()) {
        item->setTag(index);
        // Places past the end are hidden and never filled: with 7 items in 3 columns the last row
        // shows index 6 and hides 7 and 8.
        item->setVisible(index < items_.count());
        if (item->isVisible()) items_.fill(*item, index);
        ++index;
    }
    return cell;
}
