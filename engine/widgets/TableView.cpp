/*
 * Builds cells for the rows in sight only and reuses those that leave. `loadAt` measures all rows
 * into running edges, sizes the container and sets the offset; each scroll then has `showRows`
 * find the visible range by binary search, recycle what lies outside and build what is missing.
 * The source's functions and the callbacks may reload in the middle of this, so each load takes a
 * new `edition_`, and work begun under an older one gives up.
 */
#include "engine/widgets/TableView.h"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr float kLeastOfARow = 0.15f;  // that is shown at the view's edges

TableCell* TableCell::create() { return make<TableCell>(); }

TableView* TableView::create(Size viewSize, Direction direction, Order order) {
    return make<TableView>(viewSize, direction, order);
}

bool TableView::init(Size viewSize, Direction direction, Order order) {
    order_ = order;
    return ScrollView::init(viewSize, direction);
}

void TableView::setSource(Source source) { source_ = std::make_shared<const Source>(std::move(source)); }

void TableView::setViewSize(Size size) {
    // Measured before the size changes, because the distance may depend on the view's height.
    // `init` gets here too, with no rows and so nothing to load.
    const float distance = fromFirstRow();
    ScrollView::setViewSize(size);
    if (rowCount() > 0) loadAt(distance);
}

// --- loading ---

void TableView::reload() { loadAt(0); }
void TableView::reloadKeepingOffset() { loadAt(fromFirstRow()); }

float TableView::viewLength() const {
    return direction() == Direction::horizontal ? viewSize().width : viewSize().height;
}

float TableView::fromFirstRow() const {
    if (direction() == Direction::horizontal) return -contentOffset().x;
    // Top down, the first row shows at `minOffset`: content 1000 in a view of 300 gives -700
    // there, so an offset of -500 is 200 away from it.
    return order_ == Order::bottomUp ? -contentOffset().y : contentOffset().y - minOffset().y;
}

void TableView::loadAt(float distance) {
    const Ref<TableView> self(this);
    const unsigned edition = ++edition_;
    edges_ = {0};  // builds nothing before all is in place
    while (!shown_.empty() && edition == edition_) recycle(0);
    std::vector<float> edges = measureRows();
    if (edition != edition_) return;
    const float length = std::max(edges.back(), viewLength());  // a short list begins where a long one does
    const bool horizontal = direction() == Direction::horizontal;
    setInnerSize(horizontal ? Size{length, viewSize().height} : Size{viewSize().width, length});
    if (edition != edition_) return;
    // Only now, since `setInnerSize` may scroll and would otherwise build rows at the old offset.
    edges_ = std::move(edges);
    if (horizontal) {
        setContentOffset({-distance, 0});
    } else {
        setContentOffset({0, order_ == Order::bottomUp ? -distance : minOffset().y + distance});
    }
    // Needed even after the offset was set, because an offset that stays the same does not call
    // `scrolled`.
    if (edition == edition_) showRows();
}

// One edge more than rows: lengths 40 and 60 give {0, 40, 100}, and row i lies between edges i and
// i + 1. A negative length counts as 0, since the searches in `showRows` need rising edges.
std::vector<float> TableView::measureRows() const {
    const std::shared_ptr<const Source> source = source_;
    std::vector<float> edges{0};
    const int count = source && source->count ? source->count() : 0;
    for (int row = 0; row < count; ++row) {
        const Size size = source->size(row);
        edges.push_back(edges.back() + std::max(0.0f, direction() == Direction::horizontal ? size.width : size.height));
    }
    return edges;
}

// --- rows ---

void TableView::scrolled() {
    const Ref<TableView> self(this);
    // Rows come first, so that `onScroll` already finds the cells of the new offset.
    showRows();
    ScrollView::scrolled();
}

void TableView::showRows() {
    const float near = fromFirstRow(), far = near + viewLength();
    // `first` is the row that holds the near edge, `last` is one past the row that holds the far
    // one. With edges {0, 40, 100, 160}, near 50 and far 120 give rows 1 and 2. Pulled beyond the
    // first row, `near` is negative and `first` stays 0.
    const auto after = std::upper_bound(edges_.begin(), edges_.end(), near);
    int first = std::max(0, static_cast<int>(after - edges_.begin()) - 1);
    const auto end = std::lower_bound(edges_.begin(), edges_.end(), far);
    int last = std::min(rowCount(), static_cast<int>(end - edges_.begin()));

    // A thin strip of a row looks like a fault of the picture, not like a row that follows.
    const auto edge = [this](int row) { return edges_[static_cast<size_t>(row)]; };
    // With far at 105 in that example, 5 of row 2's 60 would show, less than 9, so it is left out.
    // At least one row always stays.
    if (last - first > 1 && edge(first + 1) - near < kLeastOfARow * (edge(first + 1) - edge(first))) ++first;
    if (last - first > 1 && far - edge(last - 1) < kLeastOfARow * (edge(last) - edge(last - 1))) --last;

    // The finger may hold a button of a row that has left: it stays until the finger lifts.
    const auto isGone = [&](const Ref<TableCell>& cell) { return cell->index_ < first || cell->index_ >= last; };
    // Each recycling changes `shown_`, so the search starts anew.
    while (!isHeld()) {
        const auto gone = std::find_if(shown_.begin(), shown_.end(), isGone);
        if (gone == shown_.end()) break;
        recycle(static_cast<size_t>(gone - shown_.begin()));
    }
    for (int row = first; row < last; ++row) {
        // A failed build means that another load has taken over, and `first` and `last` no longer
        // fit.
        if (!cellAt(row) && !build(row)) return;
    }
    if (free_.size() > shown_.size() + 1) free_.resize(shown_.size() + 1);  // of a source that never takes them
}

bool TableView::build(int row) {
    const std::shared_ptr<const Source> source = source_;
    // `cell` may reload the table, after which `row` and `edges_` no longer belong together.
    const unsigned edition = edition_;
    Ref<TableCell> cell(source->cell(*this, row));
    if (edition != edition_) return false;
    // An empty cell stands in for null, so that the row counts as built and is not asked for on
    // every scroll.
    if (!cell) cell = TableCell::create();

    const auto at = static_cast<size_t>(row);
    const float begin = edges_[at], length = edges_[at + 1] - begin;
    cell->index_ = row;
    if (direction() == Direction::horizontal) {
        cell->setContentSize({length, viewSize().height});
        cell->setPosition(std::round(begin), 0);
    } else {
        cell->setContentSize({viewSize().width, length});
        // Top down counts from the upper end: in content of 1000, a row of 60 that begins at 40
        // lies at 900.
        cell->setPosition(0, std::round(order_ == Order::bottomUp ? begin : innerSize().height - begin - length));
    }
    // Entered before `addChild`, so that a scroll set off by it finds the row built and does not
    // build it twice.
    shown_.push_back(cell);
    container()->addChild(cell);
    return edition == edition_;
}

void TableView::recycle(size_t shown) {
    // Holds the cell through its move from one list to the other and out of the container.
    const Ref<TableCell> cell = shown_[shown];
    shown_.erase(shown_.begin() + static_cast<std::ptrdiff_t>(shown));
    free_.push_back(cell);
    container()->removeChild(cell);
}

TableCell* TableView::dequeue() {
    if (free_.empty()) return nullptr;
    // Must come before the erase, which may drop the last reference to the cell that is returned
    // as a plain pointer.
    keepForFrame(free_.front().get());
    TableCell* const cell = free_.front();
    free_.erase(free_.begin());
    return cell;
}

TableCell* TableView::cellAt(int row) const {
    for (const Ref<TableCell>& cell : shown_) {
        if (cell->index_ == row) return cell;
    }
    return nullptr;
}

void TableView::tapped(Touch& touch) {
    for (const Ref<TableCell>& cell : shown_) {
        if (!cell->containsWorldPoint(touch.location())) continue;
        const Ref<TableView> self(this);
        const Ref<TableCell> touched = cell;
        const auto tell = onCellTouched;
        if (tell) tell(touched);
        // The callback may have changed `shown_`, so the loop must not go on.
        return;
    }
}

}  // namespace engine
