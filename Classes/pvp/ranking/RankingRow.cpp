/*
 * Fills one row with whatever entry it is given, either as a line of the list or as the player's
 * own bar. init() sets the background, which depends on the kind, and an empty content node; each
 * show() clears that node and builds the rank, the head, the name and the value in it again. A row
 * can therefore be reused for another entry, and nothing of the former one stays. Heights are
 * passed down from show(), since the own bar may need room for a third line.
 */
#include "Classes/pvp/ranking/RankingRow.h"

#include <cstdlib>

#include "Classes/framework/Features.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/icons/Portrait.h"

using namespace engine;

constexpr Point kRank{84, 62}, kGlow{84, 42}, kPortrait{214, 65}, kLookCloser{724, 62};
constexpr float kRankWidth = 108, kRankKerning = -7, kRankScale = 1.4f;
constexpr int kMedals = 3;

// Name and value; yesterday's change pushes them apart.
constexpr float kLinesX = 284, kNameY = 84, kValueY = 40, kSpread = 14, kChangeY = 62;
constexpr Size kNamePlate{310, 34}, kBar{310, 32};
constexpr float kIndent = 18, kGap = 8, kStarScale = 0.8f, kArrowScale = 0.8f;
constexpr Lettering kTitle{24, kIceBlue, 2, kNightBlue, -3}, kValue{24, kCream, 2, kNightBlue, -3},
    kName{24, kPaleBlue}, kOwnName{24, kAmber};

RankingRow* RankingRow::create(Kind kind) { return make<RankingRow>(kind); }

bool RankingRow::init(Kind kind) {
    // This is the init() of KovMovableSprite, without arguments; it comes before any image is set.
    init();
    kind_ = kind;
    if (kind == Kind::own)
        setImage(createPicture("RL_DiTIao_m.png"));
    else
        setStretchedImage(*this, "Image/Public/BG/Public_V2_XinXiKuang03.png", kSize);
    // All that show() places goes in here, so clearing it leaves the background alone.
    place(this, content_ = Node::create(), {{0, 0}, {0, 0}, 1});
    return true;
}

void RankingRow::show(const RankingEntry& entry, const RankingList& list, bool isOwn, Handler tapped) {
    content_->removeAllChildren();
    if (tapped) placePicture(content_, "RL_LookCloser.png", {kLookCloser});
    // The handler is moved away in the next line, so both tests of it have to come before that.
    // Without a handler the target is null too.
    Object* const target = tapped ? this : nullptr;
    setClickEvent(target, std::move(tapped));
    // Only the own bar has words for rank 0; it then shows nothing else.
    if (entry.rank == 0 && kind_ == Kind::own) {
        placeLabel(content_, text("RankList_NotRanked"), {28}, {{kLinesX, kRank.y}});
        return;
    }

    const bool hasChanged = kind_ == Kind::own && entry.change != 0;
    // With a change the name moves from 84 up to 98 and the value from 40 down to 26, which leaves
    // 62 free for the line between them.
    const float spread = hasChanged ? kSpread : 0;
    addRanking(entry.rank);
    addHeader(entry, list);
    addName(entry.name, isOwn, kNameY + spread);
    if (hasChanged) addChange(entry.change, kChangeY);
    addInfo(list, entry.value, kValueY - spread);
}

void RankingRow::addRanking(int rank) {
    placePicture(content_, "Public_V2_Frame_WangGeDiKuang.png", {kRank});
    // The first three ranks have pictures of their own; any other number is written in digits.
    if (rank >= 1 && rank <= kMedals) {
        placePicture(content_, formatText("RL_%d.png", {rank}), {kRank});
        return;
    }
    placePicture(content_, "RL_Guang.png", {kGlow});
    BitmapLabel* const digits =
        placeDigits(content_, "Image/Public/HurtNumber/shuzi6.fnt", std::to_string(rank), {kRank});
    // Kerning changes the width, so it is set before the width is fitted.
    digits->setKerning(kRankKerning);
    // The limit is divided by the scale that follows: digits fitted into about 77 end up at most
    // 108 wide. Multiplying the scale they have by then keeps the fitting, which a plain
    // setScale(1.4) would undo.
    fitWidth(digits, kRankWidth / kRankScale);
    digits->setScale(digits->scaleX() * kRankScale);
}

void RankingRow::addHeader(const RankingEntry& entry, const RankingList& list) {
    const bool isGuild = list.type == RuvEntity::League_Vitality;
    Node* const head = isGuild ? features().guildEmblem(entry.icon) : createPortrait(entry.icon, entry.level);
    place(content_, head, {kPortrait});
}

void RankingRow::addName(const std::string& name, bool isOwn, float y) {
    Node* const plate =
        placeNineSlice(content_, "Public_V2_Frame_ShuZhiKuang.png", kNamePlate, {{kLinesX, y}, {0, 0.5f}});
    // The indent is kept free on both sides, which leaves 274 of 310 for the name.
    placeWritten(plate, name, isOwn ? kOwnName : kName, {{kIndent, kNamePlate.height / 2}, {0, 0.5f}},
                 kNamePlate.width - 2 * kIndent);
}

// A title, perhaps a sign, and a number, one behind the other.
static void placeBar(Node* parent, float y, const std::string& title, Node* sign, int64_t number) {
    Node* const bar =
        placeNineSlice(parent, "Public_V2_Frame_MingChengTiaoDiKuang_LiangLan.png", kBar, {{kLinesX, y}, {0, 0.5f}});
    placeLine(bar, {createLabel(title, kTitle), sign, createLabel(std::to_string(number), kValue)},
              {{kIndent, kBar.height / 2}, {0, 0.5f}}, kGap);
}

void RankingRow::addInfo(const RankingList& list, int value, float y) {
    // Only the star list has a sign between title and number; for the others null is passed on.
    Node* const star =
        list.type == RuvEntity::Fight_TotalStar ? createSign("Public_V2_Func_JunXian.png", kStarScale) : nullptr;
    placeBar(content_, y, text(list.valueTitle), star, value);
}

void RankingRow::addChange(int change, float y) {
    // A change of -3 is a rise: the arrow gets true, and the number reads 3.
    Node* const arrow = createRankArrow(change < 0);
    arrow->setScale(kArrowScale);
    // Widened before abs(), since the lowest int has no positive counterpart of its own size.
    placeBar(content_, y, text("RankList_Yesterday"), arrow, std::abs(int64_t{change}));
}
