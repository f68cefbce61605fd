/*
 * Builds the rules panel of a fight list from the list's own rule file and the rewards of its
 * tiers. The type has to be a fight list, as the table gives the others no rule file.
 */
#include "Classes/pvp/ranking/KovRankingListRuleLayer.h"

#include "Classes/player/items/KovPropManager.h"
#include "Classes/pvp/RulePanel.h"
#include "Classes/pvp/ranking/KovRankingListManager.h"
#include "Classes/pvp/ranking/RankingLists.h"
#include "common.pb.h"

using namespace RuvEntity;

static Markup getReward(RankingListType type) {
    Markup tiers;
    for (const KovRankingReward& tier : rankings().getRewardListByType(type)) {
        std::vector<KovReward> shown;
        for (const KovReward& reward : KovPropManager::sharedInstance()->getRewardById(tier.nRewardId)) {
            // Rewards of another kind are left out, but their tier is still added.
            const KovRewardType kind = reward.getnType();
            if (kind == Item || kind == Coin || kind == Gold) shown.push_back(reward);
        }
        tiers += rewardTier(tier.nMinRank, tier.nMaxRank, shown);
    }
    return tiers;
}

Panel* KovRankingListRuleLayer::create(RankingListType type) {
    return createRulePanel(KovLayerIndex::rankingListRule, markup(ruleFile(rankingList(type).rules), getReward(type)));
}
