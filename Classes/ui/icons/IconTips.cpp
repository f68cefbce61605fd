/*
 * Builds the panels that explain an icon, as markup that KovRichLayer turns into nodes. The pieces
 * are format strings: markup() fills the small ones first, and these go into the %s of the larger
 * ones. Items and units share a head and, through build, a panel; texts and properties bring
 * panels of their own. In an item's head the icon is set by its attributes, while a unit's head
 * holds an empty one with the id "icon".
 */
#include "Classes/ui/icons/IconTips.h"

#include "Classes/player/items/KovPropManager.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/units/ValueTable.h"

constexpr const char* kPanel = R"(
    <Scale9Sprite src="Image/Public/BG/Public_ShuoMingKuang.png" width="380" paddingX="25" paddingY="15">%s</Scale9Sprite>)";
// The panel's 380 less 25 on either side leaves 330. The two lines take 248 and a margin of 10, so
// 72 remain for the icon.
constexpr const char* kHead = R"(
    <Layer height="72" marginBottom="8">
        %s
        <Layer width="248" marginLeft="10">
            <Layer height="34">%s</Layer>
            <Layer height="34">%s</Layer>
        </Layer>
    </Layer>)";
constexpr const char* kName = R"(<Label size="24">%s</Label>)";
constexpr const char* kParagraph = R"(<Label multiline="true" size="20" color="%s">%s</Label>)";

static KovRichLayer* build(const Markup& content) { return KovRichLayer::createWithContent(markup(kPanel, content)); }

// --- items ---

constexpr const char* kItemIcon = R"(<KovIcon id="itemTemplate" propTemplate="%d" frameIcon="%d" scale="0.8"/>)";
constexpr const char* kFact = R"(<Label size="22" color="169,223,234">%s</Label>)";
constexpr const char* kTerms = R"(
    <Layer height="28" marginBottom="8">
        %s
        <Sprite tpsrc="Public_V2_Func_MeiYuan.png" scale="0.33" marginLeft="24"/>
        <Label size="22" color="169,223,234" marginLeft="5">%d</Label>
    </Layer>)";
// A stripe across the whole panel.
constexpr const char* kStripe = R"(
    <Scale9Sprite tpsrc="Public_V2_Frame_Tips_DiKuang.png" width="380" height="%d" paddingX="25" paddingY="%d"
                  adjustX="0.5" anchor="0.5,0">%s</Scale9Sprite>)";
// Space above and below a description in its stripe; rows of stats need none, as they have a
// height of their own.
constexpr int kAroundText = 4;
constexpr const char* kBright = "75,225,247";
constexpr const char* kDim = "102,153,166";

constexpr const char* kStat = R"(
    <Label size="22" color="75,225,247" x="%d" y="%d">%s</Label>
    <Label size="22" color="75,225,247" x="%d" y="%d">%+d</Label>)";
// Distances within a stripe: from row to row, from its foot to the lowest text, from column to
// column, and from a name to its value.
constexpr int kStatRow = 35, kStatRaised = 4, kStatColumn = 170, kStatValue = 55;

// Only what the equipment changes, two in a row.
static Markup statsOf(const KovEquipTemplate& equip) {
    const auto stats = changesOf(equip);
    if (stats.empty()) return {};
    // Rounded up, so that an odd last one gets its row: 3 stats take 2 rows.
    const int count = static_cast<int>(stats.size()), rows = (count + 1) / 2;
    Markup labels;
    for (int i = 0; i < count; ++i) {
        const auto [name, value] = stats[static_cast<size_t>(i)];
        // y counts from the foot, so the first row is the highest. Of 3 stats, the first two stand
        // at (0, 39) and (170, 39), the third at (0, 4), in a stripe 70 high.
        const int x = i % 2 * kStatColumn, y = (rows - 1 - i / 2) * kStatRow + kStatRaised;
        labels += markup(kStat, x, y, text(name), x + kStatValue, y, value);
    }
    return markup(kStripe, rows * kStatRow, 0, labels);
}

static Markup description(const KovPropTemplate& item) {
    // A description comes before the info, and only it gets the stripe and the bright colour.
    if (!item.getsDesc().empty()) return markup(kStripe, 0, kAroundText, markup(kParagraph, kBright, item.getsDesc()));
    // A fragment without a description shows nothing here, even if it has an info.
    if (item.getsInfo().empty() || item.getnType() == PropType::fragment) return {};
    return markup(kParagraph, kDim, item.getsInfo());
}

KovRichLayer* createItemTips(const KovPropTemplate& item, int grade) {
    const KovProp* const owned = KovPropManager::sharedInstance()->getPropById(item.getnId());
    const int count = owned ? owned->getnCount() : 0;
    const KovEquipTemplate* const equip = item.getpEquipTemplate();

    // Fragments show how many of those needed are there, such as (3 / 10).
    const Markup stock = item.getnType() == PropType::fragment ? markup("(%d / %d)", count, item.getnComposeCount())
                                                               : markup("%s", text("Tips_Format_2", count));
    const std::string level =
        equip ? text("Tips_Format_10", equip->getnLimitLevel()) : text("Tips_Format_1", item.getnUseLevel());
    return build(markup(kHead, markup(kItemIcon, item.getnId(), grade), markup(kName, item.getsFullName()),
                        markup(kFact, stock)) +
                 markup(kTerms, markup(kFact, level), item.getnPrice()) +
                 (equip ? statsOf(*equip) : description(item)));
}

// --- units ---

constexpr const char* kUnitIcon = R"(<KovIcon id="icon" scale="0.8"/>)";
constexpr const char* kLevel = R"(<Label size="22" color="76,216,246">Lv.%d</Label>)";
constexpr const char* kBoss = R"(<Label size="24" color="248,181,81" marginLeft="10">【%s】</Label>)";
constexpr const char* kTraits = R"(<Layer height="50">%s</Layer>)";
constexpr const char* kTrait = R"(<Sprite tpsrc="Property_%d.png" scale="0.7" x="%d" y="6"/>)";
constexpr int kTraitStep = 60;
constexpr const char* kPale = "169,223,234";

static Markup traitsOf(const UnitTemplate& kind) {
    Markup traits;
    int x = 0;
    for (const KovProperty* trait : kind.getvProperties()) {
        traits += markup(kTrait, trait->getnId(), x);
        // Three traits stand at 0, 60 and 120.
        x += kTraitStep;
    }
    // x is still 0 when there was no trait; the row is then left out, with its 50 of height.
    return x > 0 ? markup(kTraits, traits) : traits;
}

KovRichLayer* createUnitTips(const UnitTips& unit) {
    const Markup name = markup(kName, unit.kind.getsName()) + getSoldierQualityXML(unit.quality, 24);
    Markup rank = markup(kLevel, unit.level);
    if (unit.isBoss) rank += markup(kBoss, text("Tips_Format_3"));
    Markup content = markup(kHead, Markup{kUnitIcon}, name, rank) + traitsOf(unit.kind);
    if (!unit.introduction.empty()) content += markup(kParagraph, kPale, unit.introduction);
    return build(content);
}

// --- the rest ---

constexpr const char* kTextPanel = R"(
    <Scale9Sprite src="Image/Public/BG/Public_ShuoMingKuang.png" width="350" paddingX="30" paddingY="20">
        <Label multiline="true" size="24" color="169,223,234">%s</Label>
    </Scale9Sprite>)";
constexpr const char* kPropertyPanel = R"(
    <Scale9Sprite src="Image/Public/BG/Public_ShuoMingKuang.png" width="380" height="%d" paddingX="30" paddingY="20">
        <Label id="description" multiline="true" height="%d" size="24" color="169,223,234">%s</Label>
        <Layer height="50" y="%d">
            <Sprite tpsrc="Property_%d.png" scale="0.7" anchor="0,0.5" y="36"/>
            <Label size="26" marginLeft="10" anchor="0,0.5" y="36">%s</Label>
        </Layer>
    </Scale9Sprite>)";
// kRest covers the title's 50 and the padding of 20 above and below, with 15 to spare.
constexpr int kRow = 30, kRest = 105;

KovRichLayer* createTextTips(const std::string& words) {
    return KovRichLayer::createWithContent(markup(kTextPanel, words));
}

KovRichLayer* createPropertyTips(const KovProperty& property) {
    // A text of 2 rows is 60 high: the title's layer stands at y 60, right above it, and the panel
    // becomes 165.
    const int rows = property.getnRow() * kRow;
    return KovRichLayer::createWithContent(
        markup(kPropertyPanel, rows + kRest, rows, property.getsDesc(), rows, property.getnId(), property.getsTitle()));
}
