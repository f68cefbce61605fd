/*
 * Shows two scrolling widgets side by side: a table of ten thousand rows on the left and a picture
 * larger than its window on the right. The table asks its source for the number of rows, their
 * size and a cell for an index, and the source hands back used Row cells with new contents instead
 * of building one per soldier. Taps and the two buttons reach the table and the label through
 * captured pointers.
 */
#include <string>

#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/widgets/TableView.h"

using namespace engine;

namespace sampler {

constexpr Rect kRoster{0, 0, 640, kPageHeight}, kMap{652, 0, 404, kPageHeight};
constexpr Size kTable{440, 400}, kRow{440, 80};
constexpr Point kTableAt{16, 16}, kTopAt{548, 372}, kEndAt{548, 300}, kTellAt{548, 150};
constexpr int kSoldiers = 10000;
constexpr const char* kUnits[] = {"rifleman", "medic", "tank", "sniper", "helicopter", "gunner", "howitzer", "jet"};

constexpr Size kMapView{372, 400}, kMapSize{1420, 852};

// A row that knows how to show any soldier.
class Row : public TableCell {
public:
    // Builds only what is the same for each soldier. The background is 6 lower than the row and
    // starts 3 up, which leaves a gap of 6 between neighbours.
    bool init() {
        setContentSize(scaled(kRow));
        placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang06.png", {kRow.width, kRow.height - 6},
                       {{0, 3}, {0, 0}});
        head_ = placePicture(this, "Head_rifleman.png", {{46, kRow.height / 2}});
        head_->setScale(0.68f);
        name_ = placeLabel(this, "", {22, kPale}, {{96, kRow.height / 2}, {0, 0.5f}});
        power_ = placeDigits(this, "Image/Public/HurtNumber/shuzi5.fnt", "0",
                             {{kRow.width - 20, kRow.height / 2}, {1, 0.5f}});
        power_->setScale(0.8f);
        power_->setKerning(-8);
        return true;
    }

    // A reused row still shows its former soldier, so whatever differs between soldiers must be
    // set here. Index 9 gives Head_medic.png (9 % 8 = 1), "Soldier 10" and a power of 100 + 333 %
    // 900 = 433; the power stays within 100 and 999.
    void show(int soldier) {
        head_->setFrameName(std::string("Head_") + kUnits[static_cast<size_t>(soldier) % std::size(kUnits)] + ".png");
        name_->setText("Soldier " + std::to_string(soldier + 1));
        power_->setText(std::to_string(100 + soldier * 37 % 900));
    }

private:
    Ref<Sprite> head_;
    Ref<Label> name_;
    Ref<BitmapLabel> power_;
};

static void roster(Node* page) {
    Node* part = panel(page, kRoster, "TEN THOUSAND SOLDIERS");
    TableView* table = TableView::create(scaled(kTable));
    place(part, table, {kTableAt, {0, 0}});

    Lettering lettering{20, kPale};
    lettering.box = {150, 0};
    lettering.align = HAlign::center;
    Label* tell = placeLabel(part, "Drag the list, or tap a soldier", lettering, {kTellAt});
    table->onCellTouched = [tell](TableCell* cell) {
        tell->setText("Soldier " + std::to_string(cell->index() + 1) + " reports!");
    };
    table->setSource({[] { return kSoldiers; }, [](int) { return scaled(kRow); },
                      [](TableView& view, int soldier) -> TableCell* {
                          // The cast holds because this source puts nothing but Rows into the
                          // table. dequeue gives null when there is no cell to reuse, and then a
                          // new one is made.
                          Row* row = static_cast<Row*>(view.dequeue());
                          if (!row) row = make<Row>();
                          row->show(soldier);
                          return row;
                      }});
    table->reload();
    button(part, "Lan", "TOP", kTopAt, [table] { table->setContentOffset(table->minOffset(), 0.5f); });
    button(part, "Lan", "END", kEndAt, [table] { table->setContentOffset(table->maxOffset(), 0.5f); });
}

static void map(Node* page) {
    Node* part = panel(page, kMap, "A MAP TO DRAG");
    ScrollView* view = ScrollView::create(scaled(kMapView), ScrollView::Direction::both);
    view->setInnerSize(scaled(kMapSize));
    placePicture(view->container(), "Image/Login/Login_BG.png", {{0, 0}, {0, 0}});
    // The window is 372 x 400 and the content 1420 x 852, so x may go down to -1048 and y to -452;
    // this start lies between the edges in both directions.
    view->setContentOffset(scaled(Point{-750, -60}));
    place(part, view, {kTableAt, {0, 0}});
}

void listsPage(Node* page) {
    roster(page);
    map(page);
}

}  // namespace sampler
