/*
 * Keeps the exchanges made and shows them as a list that grows downwards. add stores a result,
 * reveals the panel and reloads the grid, which fills its rows from vResults through Row::show.
 * The rows hold no data of their own beyond their labels' texts.
 */
#include "Classes/economy/factory/ExchangeHistory.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/Place.h"

using namespace engine;

constexpr Size kPanel{450, 172};
constexpr Grid::Layout kList{{430, 152}, 1, {430, 38}};
constexpr float kLine = 19, kSpent = 6, kGained = 155, kLuckEnd = 426, kLuckWidth = 110, kGap = 5, kIconScale = 0.4f;
constexpr Lettering kWords{24, kPaleBlue}, kNumber{24, kCream}, kLuck{22, {245, 113, 45}};

namespace {

class Row : public Node {
public:
    bool init() {
        gold_ = addAmount(kSpent, text("DF_Use"), "Public_V2_Func_HuangJin.png");
        dollars_ = addAmount(kGained, text("DF_Get"), "Public_V2_Func_MeiYuan.png");
        // Anchored at its right end, so longer words grow to the left, towards the dollars, until
        // fitWidth in show limits them to 110.
        luck_ = placeLabel(this, "", kLuck, {{kLuckEnd, kLine}, {1, 0.5f}});
        return true;
    }

    void show(const KovDollarResult& result) {
        gold_->setText(std::to_string(result.getnGold()));
        dollars_->setText(std::to_string(result.getnDollar()));
        // A multiplier of 1 brought nothing extra and empties the label, which also clears what a
        // reused row showed before.
        luck_->setText(result.getnMultiply() > 1 ? "[" + text("DF_Multiply", result.getnMultiply()) + "]" : "");
        fitWidth(luck_, kLuckWidth);
    }

private:
    // Answers the label of the number.
    Label* addAmount(float x, const std::string& words, const char* picture) {
        // Captures x by reference, so each call gives the place reached so far. Words 50 wide that
        // start at 6 put the icon at 6 + 50 + 5 = 61, and the number follows the icon in the same
        // way.
        const auto spot = [&x] { return Spot{{x, kLine}, {0, 0.5f}}; };
        x += designSize(placeLabel(this, words, kWords, spot())).width + kGap;
        Node* const icon = placePicture(this, picture, spot());
        icon->setScale(kIconScale);
        x += designSize(icon).width + kGap;
        return placeLabel(this, "", kNumber, spot());
    }

    Label *gold_ = nullptr, *dollars_ = nullptr, *luck_ = nullptr;
};

}  // namespace

ExchangeHistory* ExchangeHistory::create() { return make<ExchangeHistory>(); }

bool ExchangeHistory::init() {
    setContentSize(scaled(kPanel));
    // Stays hidden while there is nothing to list; add shows it.
    setVisible(false);
    placeNineSlice(this, "Image/Public/BG/Public_YuanJiaoHeiBanTou.png", kPanel, middle());
    list_ = Grid::create<Row>(kList, {[this] { return static_cast<int>(vResults.size()); }, [] { return make<Row>(); },
                                      [this](Row& row, int index) { row.show(vResults[static_cast<size_t>(index)]); }});
    place(this, list_, middle());
    return true;
}

void ExchangeHistory::add(const KovDollarResult& result) {
    // Stored before the reload, which asks vResults for the number of rows.
    vResults.push_back(result);
    setVisible(true);
    list_->reloadKeepingOffset();
    // An offset of 0 shows the lower end, where the newest row is. Rows are 38 high and the view
    // 152, so four fit and the fifth, at 190, is the first to need it; a shorter list is left
    // where it is.
    if (list_->innerSize().height > list_->viewSize().height) list_->setContentOffset({0, 0});
}
