#pragma once
#include <functional>
#include <vector>

#include "engine/widgets/ScrollView.h"

namespace engine {

// A row of a table, anchored at its lower left corner. Cells that scroll out are handed out again with their old children.
class TableCell : public Node {
public:
    static TableCell* create();
    bool init();

    int index() const { return index_; }

private:
    friend class TableView;
    int index_ = -1;
};

// A list of any length that builds only the rows in sight. Without a source it is empty.
class TableView : public ScrollView {
public:
    enum class Order { topDown, bottomUp };  // row 0 at the top, or lowest

    struct Source {
        std::function<int()> count;
        std::function<Size(int row)> size;                       // in points
        std::function<TableCell*(TableView& table, int row)> cell;  // `dequeue` first
    };

    static TableView* create(Size viewSize, Direction direction = Direction::vertical, Order order = Order::topDown);
    bool init(Size viewSize, Direction direction, Order order);

    void setSource(Source source);
    void setOrder(Order order);
    void setViewSize(Size size) override;

    void reload();             // back to the first row
    void reloadKeepingOffset();  // clamped to what there is now
    TableCell* dequeue();      // null when none is free
    TableCell* cellAt(int row) const;  // null unless it is built
    void updateCell(int row);  // built anew if it is in sight

    std::function<void(TableCell* cell)> onCellTouched;

protected:
    void scrolled() override;
    void tapped(Touch& touch) override;

private:
    Source source_;
    Order order_ = Order::topDown;
    std::vector<float> edges_;  // of the rows, from the first
    std::vector<Ref<TableCell>> shown_, free_;
};

}  // namespace engine
