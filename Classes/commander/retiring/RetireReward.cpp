/*
 * Adds up what the given soldiers leave behind, from the player's reward tables for star, level
 * and quality. Items of the same id are summed in one entry, and money goes into a single total. A
 * guid that finds no soldier adds nothing; one that is given twice counts twice.
 */
#include "Classes/commander/retiring/RetireReward.h"

#include "Classes/player/KovProtagonistManager.h"

RetireReward getRetireReward(const std::vector<std::string>& guids) {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    RetireReward reward;
    const auto add = [&reward](int item, int count) {
        // The check comes before operator[], which would otherwise create an entry for a count of
        // 0.
        if (count > 0) reward.mapRewardItems[item] += count;
    };
    for (const std::string& guid : guids) {
        const KovArms* const soldier = player.GetArmsByInstanceId(guid);
        if (!soldier) continue;
        const auto* const star = player.GetStarTemplate(soldier->getnTemplateId(), soldier->getnStar());
        const auto* const forStar = player.getSoldierStarReward(soldier->getnStar());
        if (star && forStar) add(star->getnItemId(), forStar->getnItemCount());
        if (const auto* forLevel = player.getSoldierLevelReward(soldier->getnLevel()))
            add(forLevel->getnItemId(), forLevel->getnItemCount());
        if (const auto* forQuality = player.getSoldierQualityReward(soldier->getnQuality()))
            reward.nCoin += forQuality->getnMoney();
    }
    return reward;
}

bool hasRetired(const std::string& guid) { return !KovProtagonistManager::sharedInstance()->GetArmsByInstanceId(guid); }
