/*
 * Fills a sampler page with a stage between two lists: the left one chooses the figure, the right
 * one what it does. Both lists come from the same function, which hands the touched name to a
 * callback, and the callbacks call the stage. The stage owns one figure at a time, goes back to
 * waiting when an animation ends, and writes under it what it plays or cannot play.
 */
#include <string>
#include <vector>

#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/app/Director.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/TableView.h"

using namespace engine;

namespace sampler {

constexpr Rect kTroops{0, 0, 250, kPageHeight}, kStage{262, 0, 532, kPageHeight}, kMoves{806, 0, 250, kPageHeight};
// Rows of 50 in a list 400 high: eight can be seen at once.
constexpr Size kList{218, 400}, kRow{218, 50};
constexpr Point kListAt{16, 16}, kGround{266, 110}, kNameAt{266, 44};
constexpr float kFigureScale = 1.6f;

// The lists keep references to these names instead of copies, so they must live as long as the
// page; at namespace scope they do.
const std::vector<std::string> kFigures = {"1000",    "1001", "rifleman",  "rocketeer", "medic", "gunner",
                                           "sniper",  "tank", "heavytank", "howitzer",  "drone", "helicopter",
                                           "gunship", "jet",  "1002",      "1005"};
const std::vector<std::string> kAnimations = {
    "wait", "walk",  "move", "nskill_s", "nskill_l", "sskill_s", "sskill_l", "dskill",  "celebrate", "relax",
    "call", "ready", "go",   "under",    "warning",  "danger",   "dead",     "change1", "change2"};

// `names` must outlive the table, since the callbacks below hold it by reference. `chosen` is
// moved into the touch callback and gets the name itself, not the row.
static void list(Node* part, const std::vector<std::string>& names, std::function<void(const std::string&)> chosen) {
    TableView* table = TableView::create(scaled(kList));
    place(part, table, {kListAt, {0, 0}});
    table->setSource({[&names] { return static_cast<int>(names.size()); }, [](int) { return scaled(kRow); },
                      [&names](TableView& view, int row) {
                          // A row that has scrolled out of view can come back here for another
                          // name. Only when there is none is a cell built, so what differs between
                          // rows must be set after this block.
                          TableCell* cell = view.dequeue();
                          if (!cell) {
                              cell = TableCell::create();
                              cell->setContentSize(scaled(kRow));
                              // Six less than the row and raised by 3, which leaves a gap of 6
                              // between neighbouring rows.
                              placeNineSlice(cell, "Image/Public/BG/Public_V2_XinXiKuang06.png",
                                             {kRow.width, kRow.height - 6}, {{0, 3}, {0, 0}});
                              placeLabel(cell, "", {22, kPale}, {{kRow.width / 2, kRow.height / 2}})->setName("name");
                          }
                          // The label is found by the name it was given when the cell was built.
                          // Its text is set for new and reused cells alike, or a reused one would
                          // show its old name.
                          static_cast<Label*>(cell->childByName("name"))->setText(names[static_cast<size_t>(row)]);
                          return cell;
                      }});
    table->onCellTouched = [&names, chosen = std::move(chosen)](TableCell* cell) {
        chosen(names[static_cast<size_t>(cell->index())]);
    };
    // Comes last, since the table asks its source for the rows.
    table->reload();
}

// Where one figure at a time shows what it can do.
class Stage : public Node {
public:
    bool init() {
        placePicture(this, "Comm_TaiZi.png", {kGround});
        // Made before cast(), which ends in play(), and that writes to this label.
        name_ = placeLabel(this, "", {24, kGold, 2, kInk, -2}, {kNameAt});
        cast("1000");
        return true;
    }

    // Loads the new figure before it lets go of the old one, so a figure that can't be loaded
    // leaves the stage as it was.
    void cast(const std::string& name) {
        const std::string file = "Image/Skeleton/" + name;
        // Divided by the content scale, so that the figure keeps its size on the page: at a
        // content scale of 2 it is loaded at 0.8.
        Skeleton* next = Skeleton::create(file + ".json", file + ".atlas", kFigureScale / director().contentScale());
        if (!next) return;
        if (figure_) figure_->removeFromParent();
        figure_ = next;
        // Brings the figure back to its resting loop after an animation from the list, which is
        // played once.
        figure_->onEnd = [this](int, const std::string&) { play("wait", true); };
        place(this, figure_, {kGround});
        // Set before play(), which puts it in the label.
        figureName_ = name;
        play("wait", true);
    }

    // `known` is false without a figure as well as for an animation it lacks. The label then
    // reads, for example, "1000 cannot dskill".
    void play(const std::string& animation, bool loop = false) {
        const bool known = figure_ && figure_->setAnimation(0, animation, loop);
        name_->setText(known ? figureName_ + ": " + animation : figureName_ + " cannot " + animation);
    }

private:
    Ref<Skeleton> figure_;
    Ref<Label> name_;
    std::string figureName_;
};

// The stage is made first because both lists' callbacks hold a pointer to it; all three hang below
// the same page.
void figuresPage(Node* page) {
    Stage* stage = make<Stage>();
    place(panel(page, kStage, "ON STAGE"), stage, {{0, 0}, {0, 0}});
    list(panel(page, kTroops, "TROOPS"), kFigures, [stage](const std::string& name) { stage->cast(name); });
    list(panel(page, kMoves, "MOVES"), kAnimations, [stage](const std::string& name) { stage->play(name); });
}

}  // namespace sampler
