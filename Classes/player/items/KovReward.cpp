/*
 * Reads the server's reward lists, finds a picture for a reward and puts rewards in the order in
 * which they are shown.
 */
#include "Classes/player/items/KovReward.h"

#include <algorithm>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/player/items/KovPropManager.h"
#include "common.pb.h"

using namespace RuvEntity;

std::string KovReward::getIcon() const {
    static const std::map<KovRewardType, std::string> kIcons = {
        {Coin, "Public_V2_Func_MeiYuan.png"},           {Gold, "Public_V2_Func_HuangJin.png"},
        {SkillPoint, "Public_Func_PiaoZi_Xiao.png"},    {Stamina, "Public_V2_Func_ShiYou.png"},
        {ArenaCoin, "Public_V2_Func_JinJiChangBi.png"}, {CharacterExp, "Public_V2_Func_EXP_Da.png"},
        {TowerCoin, "Public_V2_Func_PaTaBi.png"},       {VIPExp, "Public_V2_Func_EXP_V.png"},
        {Rations, "Public_V2_Func_JunLiang.png"},
    };
    // An item is pictured by its own template, so it has no place in the table above. Without a
    // template it gets the empty name, as a type that the table lacks does.
    if (nType == Item) return pProp ? pProp->getsImage() : "";
    return lookUp(kIcons, nType, "");
}

std::vector<KovReward> readRewards(const google::protobuf::RepeatedPtrField<Reward>& list) {
    std::vector<KovReward> rewards;
    for (const Reward& entry : list) {
        // The reference holds only until the next emplace_back, which may move the vector's
        // contents.
        KovReward& reward = rewards.emplace_back();
        reward.setnType(entry.type());
        reward.setnCount(bounded(entry.amount()));
        reward.setpProp(KovPropManager::sharedInstance()->getPropTemplateById(static_cast<int>(entry.itemid())));
    }
    return rewards;
}

static int rankOf(const KovReward& reward) {
    constexpr KovRewardType kLast[] = {Gold, Coin, Stamina, Item};
    const auto* const found = std::find(std::begin(kLast), std::end(kLast), reward.getnType());
    // Types that aren't listed get -1 and so come before Gold at 0, Coin at 1, Stamina at 2 and
    // Item at 3.
    return found == std::end(kLast) ? -1 : static_cast<int>(found - kLast);
}

std::vector<KovReward> inDisplayOrder(std::vector<KovReward> rewards) {
    // Stable, so that equals keep the server's order: item A, gold, item B become gold, item A,
    // item B.
    std::stable_sort(rewards.begin(), rewards.end(),
                     [](const KovReward& a, const KovReward& b) { return rankOf(a) < rankOf(b); });
    return rewards;
}
