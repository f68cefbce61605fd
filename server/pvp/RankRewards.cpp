/*
 * Turns the ranks of the last day's end into letters with goods. For a ranking list that has a row
 * of letter texts, payRanks asks rankAtDayEnd for a commander's rank, finds the tier for it and
 * posts a letter for a night. The ranks must be recorded first, as closeRankedDay does before it
 * calls this.
 */
#include "server/pvp/RankRewards.h"

#include <algorithm>

#include "Classes/pvp/ranking/RankingLists.h"
#include "server/Time.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rankings.h"
#include "server/social/Mail.h"

using namespace RuvEntity;

namespace server {

// A RewardID replaces the tier's own columns, which are then not read.
static Goods rewardIn(const TableRow& tier) {
    if (const int id = tier.i("RewardID")) return rewardOf(id);
    Goods goods = {{Gold, tier.i("Gold")}, {Coin, tier.i("Coin")}, {ArenaCoin, tier.i("ArenaCoin")}};
    for (const auto& [item, count] : tier.pairs("Items")) goods.push_back({Item, count, item});
    return goods;
}

static Goods rewardOf(const std::string& tiers, int rank) {
    for (const TableRow& tier : table(tiers)) {
        // MaxRank itself is outside: a tier from 1 to 4 covers the ranks 1, 2 and 3.
        if (rank >= tier.i("MinRank") && rank < tier.i("MaxRank")) return rewardIn(tier);
    }
    return {};
}

// While no server ran nobody has moved, so each of those nights counts. Letters that would have gone since aren't sent.
void payRanks(Players& players, int nights) {
    for (const RankingList& list : kRankingLists) {
        const TableRow words = table("Mail_LetterConfig").find("Ranking", list.type);
        if (!words) continue;
        for (Player* const player : players.commanders()) {
            const int rank = rankAtDayEnd(players, *player, list.type);
            const Goods reward = rewardOf(list.rewards ? list.rewards : "Arena_DailyReward", rank);
            // With 5 nights and 3 Days, three letters go out, dated the day before yesterday,
            // yesterday and today.
            for (int night = std::min(nights, words.i("Days")); night > 0 && !reward.empty(); --night) {
                Letter letter = letterOf(words, timeAt(today() - night + 1), {rank, words.i("Days")});
                enclose(letter, reward);
                post(players, *player, std::move(letter));
            }
        }
    }
}

}  // namespace server
