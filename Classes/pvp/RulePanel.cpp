/*
 * Builds the popups with rules, and the lines of rewards that are set into their markup. A caller
 * reads a file with ruleFile, fills its places with what rewardLine or rewardTier return, and
 * passes the result to createRulePanel. Both kinds of line come from lineOf.
 */
#include "Classes/pvp/RulePanel.h"

#include <algorithm>

#include "engine/files/Files.h"

constexpr int kLineWidth = 700, kRanksWidth = 150, kWidestColumn = 170;
constexpr const char *kCurrencyScale = "0.33", *kItemScale = "0.44";  // an item's picture has a wide margin
constexpr const char* kLine = R"(<Layer style="reward" marginBottom="5">%s%s</Layer>)";
constexpr const char* kRanks = R"(<Label style="text" marginBottom="0" anchor="0,0.5" adjustY="0.5">%s</Label>)";
constexpr const char* kReward =
    R"(<Sprite style="icon" x="%d" tpsrc="%s" scale="%s"></Sprite><Label style="number">%d</Label>)";
constexpr const char* kDivider =
    R"(<Sprite tpsrc="Public_V2_Dec_HengXiangGeXian.png" scaleX="6.7" scaleY="2" marginBottom="5"></Sprite>)";

std::string ruleFile(const std::string& name) { return engine::files().read("i18n/Data/XmlData/" + name); }

Panel* createRulePanel(KovLayerIndex index, const Markup& rules) {
    const Panel::Handler close = Panel::closing(UiSound::close, {}, KovAnimationType::none);
    return Panel::create(index, rules, {{"close", close}, {Panel::kOutside, close}});
}

// In columns, so that the rewards of one tier stand under those of the one before.
static Markup lineOf(const Markup& start, int x, const std::vector<KovReward>& rewards) {
    // The 1 keeps an empty list from dividing by zero. Behind the ranks 550 pixels remain: four
    // rewards get 137 each, three would get 183 and are held to 170.
    const int column = std::min(kWidestColumn, (kLineWidth - x) / std::max(1, static_cast<int>(rewards.size())));
    Markup icons;
    for (const KovReward& reward : rewards) {
        const std::string icon = reward.getIcon();
        // A reward without a picture takes no column, though it has counted for the width above.
        if (icon.empty()) continue;
        icons += markup(kReward, x, icon, reward.getpProp() ? kItemScale : kCurrencyScale, reward.getnCount());
        x += column;
    }
    return markup(kLine, start, icons);
}

Markup rewardLine(const std::vector<KovReward>& rewards) { return lineOf({}, 0, rewards); }

Markup rewardTier(int firstRank, int rankAfter, const std::vector<KovReward>& rewards) {
    // rankAfter is no longer part of the tier: 4 and 11 name the ranks 4 to 10, while 4 and 5 name
    // rank 4 alone.
    const std::string ranks = rankAfter == firstRank + 1 ? text("Arena_Rule_Format_4", firstRank)
                                                         : text("Arena_Rule_Format_3", firstRank, rankAfter - 1);
    return lineOf(markup(kRanks, ranks), kRanksWidth, rewards) + Markup{kDivider};
}
