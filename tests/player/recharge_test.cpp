// The VIP ladder, what real money has bought, and the month card's daily gold.
#include <climits>

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "character.pb.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "resources.pb.h"
#include "server/Time.h"
#include "server/player/Goods.h"
#include "tests/support/PlayScript.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kMonthCard = 1, kUltimateCard = 2;  // types of goods

class RechargeTest : public ServerTest {
protected:
    static KovRechargeManager& recharge() { return *KovRechargeManager::sharedInstance(); }

    // Looks the id up in the loaded goods, so the tests need not fix it. The first match wins, and
    // 0 means that no good has this type.
    static int goodOfType(int type) {
        for (const KovRechargeGood& good : recharge().getvGoods()) {
            if (good.getnType() == type) return good.getnId();
        }
        return 0;
    }

    // Earlier refusals are cleared, so the result belongs to this request alone. It is complete
    // once the spinner has gone, and an empty list means that nothing was refused.
    std::vector<int> fetch() {
        refusals.clear();
        recharge().fetchMonthCardReward();
        until([this] { return !spinner; });
        return refusals;
    }
};

// Of the 70 points, 60 fill the first step and 10 count towards the next, which takes 240.
TEST_F(RechargeTest, VipRisesWithExperience) {
    logIn();
    std::vector<int> celebrated;
    features().vipLevelUp = [&](int level) { celebrated.push_back(level); };
    EXPECT_EQ(recharge().getnVipMaxExp(), 60);
    server::give(server->sessions.front(), player(), {{VIPExp, 70}});
    run(0.1f);
    EXPECT_EQ(recharge().getnVipCurrentLevel(), 1);
    EXPECT_EQ(recharge().getnVipCurrentExp(), 10);
    EXPECT_EQ(recharge().getnVipMaxExp(), 240);
    EXPECT_EQ(celebrated, std::vector<int>{1});

    // Changed on the server alone, so the device learns the total from the login that follows.
    player().vipExp = 5000;
    logIn();  // brings the level, and nothing to celebrate
    EXPECT_EQ(recharge().getnVipCurrentLevel(), 5);
    EXPECT_EQ(recharge().getMaxEliteBuyCount(), 3);
    EXPECT_EQ(celebrated.size(), 1u);
    EXPECT_EQ(recharge().getnVipMaxLevel(), 8);
    // The entry at index i belongs to level i - 1. Levels -1 and 0 begin at 0, level 1 at 60, and
    // level 2 at 60 + 240 = 300.
    const std::vector<int> begins = {0, 0, 60, 300};
    for (size_t i = 0; i < begins.size(); ++i)
        EXPECT_EQ(recharge().getTotalExpByLevel(static_cast<int>(i) - 1), begins[i]);
    // A level far beyond the last one, 8, still gets an answer.
    EXPECT_EQ(recharge().getTotalExpByLevel(99), 50000);
}

// Follows one card through its days, and compares the game's own count with the server's at each
// step.
TEST_F(RechargeTest, TheMonthCardPaysOnceADay) {
    logIn();
    player().monthCardEnd = 0;
    EXPECT_EQ(fetch(), std::vector<int>{Recharge_NoMonthCard});

    // The end is a day number, so three days remain as long as today's gold has not been fetched.
    player().monthCardEnd = server::today() + 3;
    logIn();
    const int gold = player().purse[Gold];
    EXPECT_EQ(recharge().getnMonthCardRemain(), 3);
    EXPECT_EQ(fetch(), std::vector<int>());
    EXPECT_EQ(KovProtagonistManager::sharedInstance()->getnDiamond(), gold + recharge().getnMonthCardReward());
    // The second request on the same day is refused.
    EXPECT_EQ(fetch(), std::vector<int>{Recharge_HaveGet});

    // The game counts the days by itself, and the server tells them at a login.
    for (int remain : {2, 2, 1, 0}) {
        // Today's gold is taken, so 3 has become 2. Tomorrow the end is two days off and nothing
        // is fetched yet, so it is 2 again, then 1 and 0. The value is read before the login,
        // which could otherwise hide a wrong count of the game's own.
        EXPECT_EQ(recharge().getnMonthCardRemain(), remain);
        const bool isFetched = recharge().getbMonthCardFetched();
        logIn();
        EXPECT_EQ(recharge().getnMonthCardRemain(), remain);
        EXPECT_EQ(recharge().getbMonthCardFetched(), isFetched);
        wallClock().advance(86400);
        // The game has to run for a while to notice the new date.
        run(11);
    }

    player().monthCardEnd = server::today() + 3;
    // Taking a day off the smallest int would overflow, so the count has to stay as it is when the
    // gold is fetched.
    recharge().setnMonthCardRemain(INT_MIN);  // as a server might have told
    EXPECT_EQ(fetch(), std::vector<int>());
    EXPECT_EQ(recharge().getnMonthCardRemain(), INT_MIN);
}

// No request comes before these messages: the server reports a purchase by itself, and the words
// depend on the type of the good.
TEST_F(RechargeTest, APurchaseOutsideTheGameIsConfirmed) {
    scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
    logIn();
    const int month = goodOfType(kMonthCard), ultimate = goodOfType(kUltimateCard), gold = goodOfType(0);
    const struct {
        int good;
        const char* words;
    } cases[] = {{month, "Your monthly card is ready! You also got 30 VIP"},
                 {ultimate, "The ultimate card is yours! You also got 30 VIP"},
                 {gold, "You got 300 gold and 30 VIP experience"}};
    for (const auto& c : cases) {
        CMD_RECHARGE_STC_RECHARGERESPONSE purchase;
        purchase.set_result(Success);
        purchase.set_goodsid(c.good);
        purchase.set_gold(300);
        purchase.set_vipexp(30);
        scenes().SetWaitNetLayer(true);  // it would keep the tap from the button
        server->sessions.front().push(purchase);
        // The tap has to close the window before the next purchase arrives, and the waits leave
        // time for it to open and to close.
        playScript("until \"" + std::string(c.words) + "\"\nwait 1\ntap \"OK\"\nwait 1");
    }

    // The confirmation changes neither the first reward nor the ultimate card. Both follow from
    // `recharges` at the next login, and the month card, which is not in that list, keeps its
    // first reward.
    EXPECT_TRUE(recharge().getGoodById(gold)->getbHasFirstReward());
    EXPECT_FALSE(recharge().getbIsUltimateCardValid());
    player().recharges = {gold, ultimate};
    logIn();
    EXPECT_FALSE(recharge().getGoodById(gold)->getbHasFirstReward());
    EXPECT_TRUE(recharge().getGoodById(month)->getbHasFirstReward());
    EXPECT_TRUE(recharge().getbIsUltimateCardValid());
}

}  // namespace
