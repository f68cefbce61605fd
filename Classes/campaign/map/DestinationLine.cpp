/*
 * Turns a MapTarget into one framed line of rich text. createDestinationLine() chooses between the
 * two describe() overloads, which join markup for words, icon and numbers; the result is wrapped
 * in a layer, fitted to a width and put on a background of matching size.
 */
#include "Classes/campaign/map/DestinationLine.h"

#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/markup/KovRichLayer.h"

constexpr float kWidest = 900;
constexpr engine::Size kMargins{24, 4};

constexpr const char* kLine = R"(<Layer height="28">%s</Layer>)";
constexpr const char* kWords = R"(
<Label size="22" color="%s" outlineSize="2" outlineColor="52,52,52" kerning="-2" marginLeft="6"
       anchor="0,0.5" y="14">%s</Label>)";
constexpr const char* kIcon = R"(<KovIcon propTemplate="%d" scale="0.3" marginLeft="6" anchor="0,0.5" y="14"/>)";

static Markup words(const std::string& plain) { return markup(kWords, "255,255,255", plain); }
static Markup numbers(const std::string& plain) { return markup(kWords, "255,234,172", "(" + plain + ")"); }
static std::string outOf(int part, int all) { return std::to_string(part) + "/" + std::to_string(all); }

static Markup describe(const MapTarget::TaskState& task) {
    return words(text("Dung_format_26")) + words(task.description) + numbers(outOf(task.progress, task.target));
}

// A fragment is measured against the count needed to compose it, whatever was wanted: 12 in stock
// and 30 to compose give "12/30". Where the needed count is 0, the stock stands alone as "12".
static Markup describe(const KovProp& item, int wanted) {
    const int needed = item.getnType() == PropType::fragment ? item.getnComposeCount() : wanted;
    const std::string stock = needed > 0 ? outOf(item.getnCount(), needed) : std::to_string(item.getnCount());
    return words(text("Dung_format_27")) + markup(kIcon, item.getnId()) + words(item.getsFullName()) +
           numbers(text("Dung_format_28") + ": " + stock);
}

engine::Node* createDestinationLine(const MapTarget& target) {
    const KovProp* const item = KovPropManager::sharedInstance()->getPropById(target.item.id);
    if (!target.task && !item) return nullptr;
    // A task goes before an item when both are there. It is called anew for each line, so the
    // progress is that of this moment. The item may be null in the task's case and is read only in
    // the other.
    const Markup content = target.task ? describe(target.task()) : describe(*item, target.item.count);
    KovRichLayer* const line = KovRichLayer::createWithContent(markup(kLine, content));
    if (!line) return nullptr;
    // The width is fitted before the size is read, because the background is cut to the finished
    // line: 500 by 28 gives a frame of 524 by 32.
    fitWidth(line, kWidest);
    const engine::Size size = designSize(line);
    engine::Node* const holder = engine::Node::create();
    placeNineSlice(holder, "Image/Public/BG/Public_V2_XinXiKuang06.png",
                   {size.width + kMargins.width, size.height + kMargins.height}, {});
    place(holder, line, {});
    return holder;
}
