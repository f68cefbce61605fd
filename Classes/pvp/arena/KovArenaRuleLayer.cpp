/*
 * Fills the rule text with the player's ranks, his tier's reward and the tiers of the top ranks,
 * all read from the arena manager. The panel is then tied to the arena's data message, and a
 * change of rank builds the text again and swaps the page inside the open panel.
 */
#include "Classes/pvp/arena/KovArenaRuleLayer.h"

#include "Classes/pvp/RulePanel.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "engine/base/Notifications.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

constexpr int kListedRanks = 9;

static Markup getStrByRank(int rank, bool withLabel) {
    const KovArenaReward* const tier = arena().getRewardByRank(rank);
    if (!tier) return {};
    return withLabel ? rewardTier(tier->nUpper, tier->nLower, tier->goods) : rewardLine(tier->goods);
}

// nLower lies just past the tier: 4 and 5 name the single rank 4, while 4 and 11 name 4 to 10.
static std::string nameOf(const KovArenaReward* tier) {
    if (!tier) return {};
    return tier->nLower == tier->nUpper + 1 ? text("Arena_Rule_Format_2", tier->nUpper)
                                            : text("Arena_Rule_Format_1", tier->nUpper, tier->nLower - 1);
}

static Markup rules() {
    const int own = arena().getnRank();
    Markup tiers;
    for (int rank = 0; rank <= kListedRanks; ++rank) tiers += getStrByRank(rank, true);
    return markup(ruleFile("Arena_Rule.xml"), own, nameOf(arena().getRewardByRank(own)), getStrByRank(own, false),
                  arena().getnHighestRank(), tiers);
}

static ScrollView* pageOf(const KovRichLayer* layer) {
    return layer ? dynamic_cast<ScrollView*>(layer->getNodeByString("rules")) : nullptr;
}

// An attack may take the player's rank while he reads. A new page takes the old one's place, scrolled as far.
static void followRank(Panel& panel) {
    const auto renew = [page = Weak<ScrollView>(pageOf(&panel.content())), rank = arena().getnRank()](Object*) mutable {
        // The message also comes for other changes. The closure remembers the last rank, so 50
        // followed by 50 does nothing and 50 followed by 53 renews the page.
        if (!page || std::exchange(rank, arena().getnRank()) == arena().getnRank()) return;
        // The Ref keeps the page alive between leaving the layer it was made in and joining the
        // panel.
        const Ref<ScrollView> fresh = pageOf(KovRichLayer::createWithContent(rules()));
        if (!fresh) return;
        fresh->removeFromParent();
        fresh->setContentOffset(page->contentOffset());
        // The parent is reached through the old page, so that page must leave last.
        page->parent()->addChild(fresh);
        page->removeFromParent();
        page = fresh.get();
    };
    notifications().observe(&panel, "MSG_Arena_DataUpdated", renew);
}

Panel* KovArenaRuleLayer::create() {
    Panel* const panel = createRulePanel(KovLayerIndex::arenaRule, rules());
    followRank(*panel);
    return panel;
}
