#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/widgets/ScrollView.h"

namespace engine {

// A row of a table, anchored at its lower left corner. Cells that scroll out are handed out again with their old
// children.
class TableCell : public Node {
public:
    static TableCell* create();

    int index() const { return index_; }

protected:
    ~TableCell() override = default;

private:
    friend class TableView;
    int index_ = -1;
};

// A list of any length that builds only the rows in sight, without the slivers at its edges. Without a source it is
// empty.
class TableView : public ScrollView {
public:
    enum class Order { topDown, bottomUp };  // row 0 at the top, or lowest

    struct Source {
        std::function<int()> count;
        std::function<Size(int row)> size;                          // in points
        std::function<TableCell*(TableView& table, int row)> cell;  // `dequeue` first
    };

    static TableView* create(Size viewSize, Direction direction = Direction::vertical, Order order = Order::topDown);
    bool init(Size viewSize, Direction direction, Order order);

    // Shown from the next `reload` on.
    void setSource(Source source);
    void setViewSize(Size size) override;

    void reload();                     // back to the first row
    void reloadKeepingOffset();        // as far from the first row as before, within what there is now
    TableCell* dequeue();              // null when none is free
    TableCell* cellAt(int row) const;  // null unless it is built

    std::function<void(TableCell* cell)> onCellTouched;

protected:
    ~TableView() override = default;

    void scrolled() override;
    void tapped(Touch& touch) override;

private:
    int rowCount() const { return static_cast<int>(edges_.size()) - 1; }
    float viewLength() const;
    float fromFirstRow() const;  // how far the view's near edge is from it
    void loadAt(float distance);
    std::vector<float> measureRows() const;
    void showRows();
    bool build(int row);
    void recycle(size_t shown);

    std::shared_ptr<const Source> source_;  // shared with a call that is under way
    Order order_ = Order::topDown;
    std::vector<float> edges_{0};  // of the rows, from the first
    std::vector<Ref<TableCell>> shown_, free_;
    unsigned edition_ = 0;  // counts reloads, which may happen while a row is built
};

}  // namespace engine
