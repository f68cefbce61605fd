/*
 * Draws the arena manager's records as a list of one column. The grid asks the manager for the
 * number of records and for the one at an index each time it needs them, so the layer keeps no
 * copy. When the record message comes, the grid is reloaded and the label for an empty list is
 * shown or hidden.
 */
#include "Classes/pvp/arena/KovArenaRecordLayer.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/text/Text.h"
#include "Classes/framework/text/TextHelpers.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/Portrait.h"
#include "Classes/ui/lists/Grid.h"
#include "engine/base/Clock.h"

using namespace engine;

constexpr Size kPanel{650, 580}, kList{610, 470}, kRow{590, 108};
// The pitch of the rows, 12 more than the height in kRow: that is the gap between them.
constexpr float kRowHeight = 120;
constexpr Spot kTitle{{kPanel.width / 2, 536}}, kListAt{{20, 26}, {0, 0}};
constexpr Point kFirstRow{10, 6};
// On a row.
constexpr Spot kPortrait{{58, 54}}, kName{{118, 73}, {0, 0.5f}}, kTime{{118, 34}, {0, 0.5f}};
constexpr Spot kResult{{572, 75}, {1, 0.5f}}, kArrow{{556, 31}};
// A number must end left of the arrow, which stands at 556. Without an arrow the words may run on
// to 568.
constexpr Point kRankEnd{536, 31}, kNoChangeEnd{568, 31};
constexpr float kNameWidth = 290, kWordGap = 8, kIconScale = 0.9f;
constexpr Lettering kNameLetters{26, kIceBlue}, kSmallLetters{22, kPaleBlue}, kRankLetters{25, {255, 233, 173}};

namespace {

class KovArenaRecordCell : public Node {
public:
    static KovArenaRecordCell* create() { return make<KovArenaRecordCell>(); }
    bool init() { return setContentSize(scaled(kRow)), true; }

    void setData(const KovArenaRecord& record) {
        // A cell that is filled again would otherwise draw the new row over the old one.
        removeAllChildren();
        placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang02.png", kRow, middle());
        Node* const frame = placePicture(this, "Public_V2_Dec_TouXiangDiKuang.png", kPortrait);
        placePicture(frame, headPicture(record.sIcon), middle())->setScale(kIconScale);
        fitWidth(placeLabel(this, record.sName, kNameLetters, kName), kNameWidth);
        // This is the record's age: with the clock at 10000, a record of 6400 gives 3600 seconds.
        // The difference has 64 bits, hence the bounding.
        placeLabel(this, time2String(bounded(wallClock().seconds() - record.nTime)), kSmallLetters, kTime);
        placePicture(this, record.bWin ? "Arena_Win.png" : "Arena_Lose.png", kResult);
        showChange(record.nRank);
    }

private:
    // Lays the line out from its right end, because the width of the number varies. A number 40
    // wide ends at 536, so the words before it end at 536 - 40 - 8 = 488.
    void showChange(int rise) {
        if (rise == 0) {
            placeLabel(this, text("Arena_RecordNoChange"), kSmallLetters, {kNoChangeEnd, {1, 0.5f}});
            return;
        }
        place(this, createRankArrow(rise > 0), kArrow);
        // The arrow already tells the direction, so the sign is dropped. Widening comes first,
        // since the smallest int has no positive counterpart of its own size.
        const Label* const ranks =
            placeLabel(this, std::to_string(std::abs(int64_t{rise})), kRankLetters, {kRankEnd, {1, 0.5f}});
        placeLabel(this, text("Arena_RecordPrefix"), kSmallLetters,
                   {kRankEnd - Point{designSize(ranks).width + kWordGap, 0}, {1, 0.5f}});
    }
};

}  // namespace

KovArenaRecordLayer* KovArenaRecordLayer::create() { return make<KovArenaRecordLayer>(); }

bool KovArenaRecordLayer::init() {
    initPanel(KovLayerIndex::arenaRecord, "Public_V2_ErJiMianBanDi01.png", kPanel);
    placeTitle(pPanel, text("Arena_RecordTitle"), kTitle);
    addCloseButton();
    Grid* const list = Grid::create<KovArenaRecordCell>(
        {kList, 1, {kList.width, kRowHeight}, kFirstRow},
        {[] { return static_cast<int>(arena().getvRecords().size()); }, KovArenaRecordCell::create,
         [](KovArenaRecordCell& cell, int index) { cell.setData(arena().getvRecords()[static_cast<size_t>(index)]); }});
    place(pPanel, list, kListAt);
    Node* const none = placeLabel(pPanel, text("Arena_NoRecords"), {26}, middle());
    follow(this, {"MSG_Arena_RecordUpdated"}, [list, none] {
        list->reload();
        none->setVisible(arena().getvRecords().empty());
    });
    return true;
}
