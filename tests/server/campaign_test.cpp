// Chests, sweeps, bought tries, dungeons and the formation: from the game's request to what it then believes.
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/Veteran.h"
#include "server/campaign/Chapters.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"
#include "tests/server/ServerBattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kBeach = 1400001, kFirst = 1410001, kOneTime = 1410007, kElite = 1420001;
// kInMine is the first difficulty of kMine. The next two ids are its others.
constexpr int kMine = 1431, kInMine = 1431001, kMondayToThursday = 1441, kFridayToSunday = 1442;
constexpr int kSweepItem = 105001, kThickManual = 105004, kSniperCard = 113008;
constexpr int kVipOne = 60, kVipTwo = 300;  // experience

// Begins with a veteran, to whom much of the campaign is open, so a test takes away just the thing
// it is about. The screens for rewards and sweeps are replaced by recorders.
class ServerCampaignTest : public ServerBattleTest {
protected:
    void SetUp() override {
        ServerBattleTest::SetUp();
        features().rewards = [this](const std::vector<KovReward>& list, const std::string&) { shown.push_back(list); };
        features().sweepResult = [this](const auto& reply, WantedItem item) { swept = reply, wanted = item; };
        server::makeVeteran(player());
        // The player has logged in before he became a veteran, so the game still has his old
        // state.
        resend();
    }

    // Brings the game up to date after a test has changed the player on the server. Nothing is
    // asked, so there is no spinner and a fixed time has to do.
    void resend() {
        server::sendPlayerData(session(), player());
        run(1);
    }
    // To be called right after a request: the spinner must already be up, or there would be
    // nothing to wait for.
    void awaitAnswer() {
        EXPECT_TRUE(spinner);
        until([&] { return !spinner; });
    }
    // Moves the clock by a day's 86400 seconds, then gives server and game a moment to notice.
    void turnDay() {
        wallClock().advance(86400);
        run(0.5f);
    }
    int sweepRefusal(int id, SweepType type, SweepCost cost) {
        return refusalOf([&] { campaign().sweep(field(id), type, cost); });
    }
    int purchaseRefusal(int id) {
        return refusalOf([&] { campaign().buyEliteChallengeTimes(id); });
    }
    // Reads the game's view of a chest of the first chapter, not the server's.
    static bool isEmpty(int chest) { return campaign().getChapterById(kBeach)->getRewardById(chest)->getbFetched(); }

    std::vector<std::vector<KovReward>> shown;
    CMD_CHPATER_STC_SWEEP swept;
    WantedItem wanted;
};

TEST_F(ServerCampaignTest, AOneTimeFieldIsWonOnceAndKeepsNoStars) {
    // The veteran has won this field already, which would rule out a first win.
    player().passed.erase(kOneTime);
    // A loss doesn't use up the single chance.
    report(challenge(kOneTime), false, 0);
    win(kOneTime);
    EXPECT_EQ(field(kOneTime).getnStatus(), BFStatus::passed);
    // The report said three stars, and none are kept.
    EXPECT_EQ(field(kOneTime).getnCurStars(), 0);
    EXPECT_EQ(refusalOf(kOneTime), Chapter_ChallengeTimeLimit);
}

TEST_F(ServerCampaignTest, AChestOpensOnceWithEnoughStarsAndGivesWhatItShows) {
    // The game shows no message for these refusals, so refusalOf() gives -1, and the code is
    // caught by a listener of its own that lives as long as the call.
    const auto resultOf = [&](int chapter, int chest) {
        const Ref<Node> listener(Node::create());
        int result = Success;
        observe<CMD_CHAPTER_STC_FETCHREWARDRESPONSE>(listener, Ignore(),
                                                     [&](int code, auto&) { return result = code, true; });
        EXPECT_EQ(refusalOf([&] { campaign().fetchReward(chapter, chest); }), -1) << "the player isn't told";
        return result;
    };
    // One star fewer in the chapter puts the chest with the number 2 out of reach.
    player().passed[kFirst].stars = 2;
    EXPECT_EQ(resultOf(kBeach, 2), Chapter_NotEnoughStar);
    // The chests are numbered from 0 to 2, so 3 and -1 lie just outside on either side.
    EXPECT_EQ(resultOf(kBeach, 3), Chapter_NoSuchReward);
    EXPECT_EQ(resultOf(kBeach, -1), Chapter_NoSuchReward);
    EXPECT_EQ(resultOf(7, 0), Chapter_NoChapter);
    EXPECT_TRUE(shown.empty() && !isEmpty(2));

    const int dollars = game().getnCoin(), items = player().bag[kSweepItem];
    campaign().fetchReward(kBeach, 0);
    awaitAnswer();
    ASSERT_EQ(shown.size(), 1u);
    ASSERT_EQ(shown[0].size(), 2u);
    // The first reward shown is the dollars and the second the sweep items. Both must have arrived
    // in the amounts shown.
    EXPECT_EQ(game().getnCoin(), dollars + shown[0][0].getnCount());
    EXPECT_EQ(player().bag[kSweepItem], items + shown[0][1].getnCount());
    EXPECT_TRUE(isEmpty(0) && !isEmpty(1));
    EXPECT_EQ(resultOf(kBeach, 0), Chapter_HasFetched);

    // Puts a made-up answer in place of the server's: success for a chest that doesn't exist. The
    // game must warn and show no reward.
    answerNext(CHAPTER_CTS_FETCHREWARD, [](server::Session& line) {
        CMD_CHAPTER_STC_FETCHREWARDRESPONSE reply;
        reply.set_returncode(Success);
        reply.set_chapterid(kBeach);
        reply.set_rewardindex(3);
        line.push(reply);
    });
    expectWarning("Fetch Reward Err 1400001, 3!!!");
    campaign().fetchReward(kBeach, 1);
    awaitAnswer();
    EXPECT_EQ(shown.size(), 1u);
}

TEST_F(ServerCampaignTest, ASweepIsRefusedUnlessAllOfItCanBePaid) {
    constexpr auto once = SweepType::once, series = SweepType::series;
    constexpr auto items = SweepCost::items, gold = SweepCost::gold;
    const int fights = server::setting("ChapterSweepCount");
    // Two stars are one short of what a sweep asks for.
    player().passed[kFirst + 1].stars = 2;
    EXPECT_EQ(sweepRefusal(kFirst + 1, once, items), Chapter_NotEnoughStar);
    EXPECT_EQ(sweepRefusal(kInMine, once, items), Chapter_NoChapter);
    // The enum's underlying value 2 stands for neither a single sweep nor a series.
    EXPECT_EQ(sweepRefusal(kFirst, SweepType{2}, items), Fail);
    // Three stars, but the tries are used up.
    player().passed[kElite] = {3, field(kElite).getnMaxChallenge()};
    EXPECT_EQ(sweepRefusal(kElite, series, items), Chapter_ChallengeTimeLimit);
    // One point below the first VIP level, which paying with gold needs. A series needs the second
    // level, also tested from one point below.
    player().vipExp = kVipOne - 1;
    EXPECT_EQ(sweepRefusal(kFirst, once, gold), Character_VipLevelLimited);
    player().vipExp = kVipTwo - 1;
    EXPECT_EQ(sweepRefusal(kFirst, series, items), Character_VipLevelLimited);
    player().vipExp = kVipTwo;
    // A series needs an item for a fight, so one is missing.
    player().bag[kSweepItem] = fights - 1;
    EXPECT_EQ(sweepRefusal(kFirst, series, items), Item_LessItemCount);
    // Again one short, this time of the gold for the whole series: a part of it must not be
    // fought.
    player().purse[Gold] = fights * server::setting("ChapterSweepGold") - 1;
    EXPECT_EQ(sweepRefusal(kFirst, series, gold), Character_LessGold);
    // The items now suffice exactly, and the stamina is one point short.
    player().bag[kSweepItem] = fights;
    player().stamina.points = fights * field(kFirst).getnActionCost() - 1;
    EXPECT_EQ(sweepRefusal(kFirst, series, items), STAMINA_NotEnoughStamina);
    // No refusal may reach the screen that shows the result of a sweep.
    EXPECT_FALSE(swept.has_returncode());
}

TEST_F(ServerCampaignTest, ASweepGivesWhatItTellsAndTheSoldiersExperienceAsManuals) {
    const struct {
        int field;
        SweepType type;
        SweepCost cost;
        int fights;
    } cases[] = {{kFirst, SweepType::series, SweepCost::items, 10},
                 {kElite, SweepType::once, SweepCost::items, 1},
                 {kElite, SweepType::series, SweepCost::gold, 2}};
    // The elite field has three tries. The single sweep takes one, and the series that follows
    // gets the two that are left.
    player().passed[kElite].stars = 3;
    // Starts from nothing, so that the sum of the experience can be compared without a change of
    // level.
    player().exp = 0;
    for (const auto& one : cases) {
        SCOPED_TRACE(one.fights);
        const KovBattleField& swiped = field(one.field);
        // A copy of the player before the sweep. The price is taken from it and everything the
        // reply tells is added, so in the end it must match the real player. A fight costs one
        // item or two gold.
        server::Player expected = player();
        campaign().sweep(swiped, one.type, one.cost, {kThickManual, 7});
        awaitAnswer();
        ASSERT_EQ(swept.reward_size(), one.fights);
        EXPECT_EQ(wanted.count, 7);

        (one.cost == SweepCost::gold ? expected.purse[Gold] : expected.bag[kSweepItem]) -=
            one.fights * (one.cost == SweepCost::gold ? 2 : 1);
        std::set<std::string> different;
        for (const ChapterReward& fight : swept.reward()) {
            EXPECT_EQ(static_cast<int>(fight.exp()), swiped.getpDrop()->getnCharacterExp());
            expected.exp += fight.exp();
            expected.purse[Coin] += fight.coin();
            for (const Reward& drop : fight.itemrewards()) expected.bag[drop.itemid()] += drop.amount();
            different.insert(fight.SerializeAsString());
        }
        EXPECT_TRUE(one.fights < 10 || different.size() > 1) << "each fight draws its own drops";
        int worth = 0;
        for (const Reward& manual : swept.extrarewards()) {
            expected.bag[manual.itemid()] += manual.amount();
            worth += manual.amount() *
                     KovPropManager::sharedInstance()->getPropTemplateById(manual.itemid())->getnActionValue();
        }
        // The six soldiers of the formation each earn the field's experience. If that were 30, ten
        // fights would earn 6 * 10 * 30 = 1800, and the manuals must be worth at least 1800 and
        // less than 1900: the remainder is rounded up in the player's favour.
        const int earned = 6 * one.fights * swiped.getpDrop()->getnSoldierExp();
        EXPECT_TRUE(worth >= earned && worth < earned + 100) << worth << " for " << earned;
        EXPECT_EQ(player().bag, expected.bag);
        EXPECT_EQ(player().purse, expected.purse);
        EXPECT_EQ(game().GetCommander()->getnExp(), expected.exp);
        // The sweep costs the same stamina as fighting the battles.
        EXPECT_EQ(player().stamina.points, expected.stamina.points - one.fights * swiped.getnActionCost());
    }
    // One try and then two have been used. The ten fights on the ordinary field aren't counted.
    EXPECT_EQ(field(kElite).getnCurChallenge(), 3);
    EXPECT_EQ(field(kFirst).getnCurChallenge(), 0);
}

TEST_F(ServerCampaignTest, ASweepEndsTheFightWhoseStaminaAndTriesItMayHaveSpent) {
    player().passed[kElite].stars = 3;
    const std::string fight = challenge(kElite);
    // A refused sweep leaves the open battle alone.
    EXPECT_EQ(sweepRefusal(kOneTime, SweepType::once, SweepCost::items), Chapter_ChallengeTimeLimit);
    EXPECT_EQ(player().battle.guid, fight);

    // This one takes the tries that the open battle was started with, so its report must earn
    // nothing afterwards.
    campaign().sweep(field(kElite), SweepType::series, SweepCost::items);
    awaitAnswer();
    const std::string before = possessions();
    report(fight, true, 3);
    EXPECT_EQ(possessions(), before);
}

TEST_F(ServerCampaignTest, AManualAboveTheCommandersLevelIsNeitherGivenNorRead) {
    // One level below what the thick manual needs, as the raise further down shows.
    player().level = 9;
    player().exp = 0;
    campaign().sweep(field(kFirst), SweepType::series, SweepCost::items);
    awaitAnswer();
    ASSERT_GT(swept.extrarewards_size(), 0);
    // The thinner manuals have the smaller ids, so the reward is paid out in those.
    for (const Reward& manual : swept.extrarewards()) EXPECT_LT(static_cast<int>(manual.itemid()), kThickManual);

    // Asks the server directly for a soldier to read the manual.
    CMD_ITEM_CTS_USEITEM meal;
    auto& use = *meal.add_item_list();
    use.set_objtype(1);
    use.set_param(player().soldiers[0].guid);
    ItemInfo& manual = *use.add_item_list();
    manual.set_template_id(kThickManual);
    manual.set_count(1);
    const auto feed = [&] { request(owner, meal).awaiting<CMD_ITEM_STC_USEITEM>().send(); };
    EXPECT_EQ(refusalOf(feed), Character_LevelLimited);
    // Raised on the server alone, which is where the refusal came from.
    ++player().level;
    const int owned = player().bag[kThickManual];
    feed();
    awaitAnswer();
    EXPECT_EQ(player().bag[kThickManual], owned - 1);
}

TEST_F(ServerCampaignTest, TheStaminaOfANewLevelComesBeforeTheLevel) {
    std::string heard;
    // The listeners write down the news in the order of arrival. The wrong order would read "level
    // stamina ".
    observe(owner, STAMINA_STC_SENDSTAMINAINFO, [&] { heard += "stamina "; });
    observe(owner, CRT_STC_UPDATEBASE, [&] { heard += "level "; });
    // Exactly the experience of the current level, so one level is gained.
    server::gainExperience(session(), player(), server::expOfLevel("Cmad_LevelUpConfig", player().level));
    run(0.5f);
    EXPECT_EQ(heard, "stamina level ");
}

TEST_F(ServerCampaignTest, UsedUpTriesAreBoughtAtRisingPricesAsOftenAsTheVipLevelAllows) {
    player().vipExp = kVipTwo;
    // Three stars and two of the three tries used.
    player().passed[kElite] = {3, 2};
    EXPECT_EQ(purchaseRefusal(kElite), Fail) << "one is left";
    EXPECT_EQ(purchaseRefusal(kFirst), Fail);
    EXPECT_EQ(purchaseRefusal(kInMine), Chapter_NoBattleField);
    // The first and the second purchase have their own prices. Both are tried with one gold too
    // little and then with the exact price, which must leave nothing.
    for (const int number : {1, 2}) {
        player().passed[kElite].tries = 3;
        player().purse[Gold] = campaign().getEliteBuyCost(number) - 1;
        // The game has to know the new tries and the gold too, as its own numbers are compared
        // below.
        resend();
        EXPECT_EQ(purchaseRefusal(kElite), Character_LessGold);
        ++player().purse[Gold];
        campaign().buyEliteChallengeTimes(kElite);
        awaitAnswer();
        // A purchase sets the used tries back to 0 and is counted itself.
        EXPECT_EQ(
            (std::vector{field(kElite).getnCurChallenge(), field(kElite).getnEliteBuyTimes(), game().getnDiamond()}),
            (std::vector{0, number, 0}));
    }
    player().passed[kElite].tries = 3;
    // There is gold enough, so the third purchase fails because of the VIP level's limit.
    player().purse[Gold] = 1000;
    EXPECT_EQ(purchaseRefusal(kElite), Chapter_MaxBuyTimes);
}

TEST_F(ServerCampaignTest, ADungeonIsPaidAndRewardedOnAWinAndItsDifficultiesShareTheTries) {
    const std::string before = possessions();
    // A lost dungeon costs neither stamina nor a try.
    report(challenge(kInMine), false, 0);
    EXPECT_EQ(pve.pbtype(), BST_DupRes);
    EXPECT_EQ(possessions(), before);

    // A copy, since the win changes the player himself.
    const server::Player was = player();
    win(kInMine);
    const KovBFDrop& drop = *field(kInMine).getpDrop();
    EXPECT_EQ(player().stamina.points, was.stamina.points - field(kInMine).getnActionCost());
    EXPECT_EQ(player().exp, was.exp + drop.getnCharacterExp());
    EXPECT_EQ(player().soldiers[0].exp, was.soldiers[0].exp + drop.getnSoldierExp());
    EXPECT_GT(player().bag.at(drop.props[0]->getnId()), was.bag.at(drop.props[0]->getnId()));
    // Dungeons are counted by their tries and don't enter the list of passed fields.
    EXPECT_FALSE(player().passed.count(kInMine));

    // One win on each of the three difficulties uses up the three tries of the dungeon, so the
    // first one is closed as well.
    win(kInMine + 1);
    win(kInMine + 2);
    EXPECT_EQ(campaign().getDungeonById(kMine)->getnCurChallenge(), 3);
    EXPECT_EQ(refusalOf(kInMine), DupRes_MaxChallengeCount);
}

TEST_F(ServerCampaignTest, ARefusedDungeonShowsWhy) {
    player().level = field(kInMine + 1).getnRequiredLevel() - 1;
    EXPECT_EQ(refusalOf(kInMine + 1), DupRes_LessLevel);
    // The valid difficulties are 1 to 3. The game's own field is changed, so that it asks for one
    // just outside.
    for (const int difficulty : {0, 4}) {
        field(kInMine + 2).setnDifficulty(difficulty);
        EXPECT_EQ(refusalOf(kInMine + 2), DupRes_InvalidDifLevel);
    }
    player().stamina.points = field(kInMine).getnActionCost() - 1;
    EXPECT_EQ(refusalOf(kInMine), STAMINA_NotEnoughStamina);
    const std::string fighter = battle().getvSelfSkyDatas().at(0);
    // Puts the same soldier into the formation twice. The stamina is still too low, so this
    // refusal also shows that the formation is looked at first.
    battle().setvSelfSkyDatas({fighter, fighter});
    EXPECT_EQ(refusalOf(kInMine), Formation_DataError);
    // The double soldier is still there, and the unknown dungeon is reported before him.
    campaign().getDungeonById(kMine)->setnId(7);
    EXPECT_EQ(refusalOf(kInMine), DupRes_InvalidDupId);
}

TEST_F(ServerCampaignTest, EachDayBringsTheTriesBackAndOpensItsDungeons) {
    for (int day = 0; day < 7; ++day) {
        // Three stars, three tries and one purchase. The new day takes back the last two and
        // leaves the stars.
        player().passed[kElite] = {3, 3, 1};
        player().dungeonTries[kMine] = 3;
        resend();
        turnDay();
        EXPECT_EQ((std::vector{field(kElite).getnCurChallenge(), field(kElite).getnEliteBuyTimes(),
                               field(kElite).getnCurStars(), field(kInMine).getnCurChallenge()}),
                  (std::vector{0, 0, 3, 0}));
        const int weekday = wallClock().local().tm_wday;  // 0 is Sunday
        // Sunday is 0 and belongs to the late dungeon, hence the lower bound. Seven turns cover
        // the whole week.
        const bool isEarly = weekday >= 1 && weekday <= 4;
        const KovDungeon& open = *campaign().getDungeonById(isEarly ? kMondayToThursday : kFridayToSunday);
        const KovDungeon& closed = *campaign().getDungeonById(isEarly ? kFridayToSunday : kMondayToThursday);
        EXPECT_TRUE(open.getbOpen() && !closed.getbOpen()) << weekday;
        EXPECT_NE(challenge(open.difficulties[0]->getnId()), "");
        EXPECT_EQ(refusalOf(closed.difficulties[0]->getnId()), DupRes_DupIsClosed);
    }
}

TEST_F(ServerCampaignTest, AFightOverMidnightCountsForTheNewDayEvenIfItsDungeonHasClosed) {
    while (wallClock().local().tm_wday != 4) turnDay();
    // One try used on the old day. After midnight the count begins at 0, so the late win makes it
    // 1. Counted for the day before, it would have made 2 or been lost.
    player().dungeonTries[kMondayToThursday] = 1;
    const KovDungeon& dungeon = *campaign().getDungeonById(kMondayToThursday);
    const std::string fight = challenge(dungeon.difficulties[0]->getnId());
    // Thursday becomes Friday, and the dungeon closes while its fight is open.
    turnDay();
    const int dollars = game().getnCoin();
    report(fight, true, 3);
    EXPECT_GT(game().getnCoin(), dollars);
    EXPECT_FALSE(dungeon.getbOpen());
    EXPECT_EQ(dungeon.getnCurChallenge(), 1);
}

TEST_F(ServerCampaignTest, TriesPurchasesAndChestsOutliveARestart) {
    player().passed[kElite] = {3, 3};
    // The three used tries go back to 0, and the win below makes one, so the field ends with one
    // try and one purchase.
    campaign().buyEliteChallengeTimes(kElite);
    awaitAnswer();
    campaign().fetchReward(kBeach, 1);
    awaitAnswer();
    win(kElite);
    win(kInMine);

    // Makes the game forget what it knows, so that the numbers after the restart prove what the
    // server has kept.
    field(kElite).setnCurChallenge(0);
    field(kElite).setnEliteBuyTimes(0);
    field(kInMine).setnCurChallenge(0);
    campaign().getChapterById(kBeach)->getRewardById(1)->setbFetched(false);
    startServer();
    comeIn();
    EXPECT_EQ((std::vector{field(kElite).getnCurChallenge(), field(kElite).getnEliteBuyTimes(),
                           field(kInMine).getnCurChallenge()}),
              (std::vector{1, 1, 1}));
    EXPECT_TRUE(isEmpty(1) && !isEmpty(0));
}

// The refused lists are, in turn, a soldier the player doesn't have, one sent twice, five who
// don't fly, and seven at once.
TEST_F(ServerCampaignTest, OnlySoldiersAndFormsThatThePlayerMaySendAreSaved) {
    // Returns the request instead of sending it, so the same lines serve refusalOf() and a direct
    // call. The message is copied into the function, since the original is gone by then.
    const auto save = [&](const std::vector<int>& kinds, CommanderFormType form = LIFE_GROUND,
                          FormationType type = PVE) {
        CMD_BATTLE_CTS_SETFORMATIONSOLDIER message;
        message.set_type(type);
        message.set_commanderform(form);
        // A soldier's guid is made of the player's guid and the number of his kind, so one that
        // doesn't exist can be written down as well.
        for (const int kind : kinds) message.add_soldierlist(player().guid + "-" + std::to_string(102000 + kind));
        return [this, message] { request(owner, message).answer<CMD_BATTLE_STC_SETFORMATIONRESPONSE>().send(); };
    };
    // 3, 7, 11 and 12 fly.
    for (const std::vector<int>& kinds : {std::vector{1, 99}, {1, 3, 1}, {1, 2, 4, 5, 6}, {1, 2, 4, 5, 3, 7, 11}})
        EXPECT_EQ(refusalOf(save(kinds)), Formation_DataError) << testing::PrintToString(kinds);
    EXPECT_EQ(refusalOf(save({1}, LIFE_GROUND, PVP)), Formation_DataError);
    // One level below the choice of the machine form, and in the next case one below the choice of
    // the sky. Both sky forms are refused there.
    player().level = server::setting("Cmd_CAttr_OpenLevel") - 1;
    EXPECT_EQ(refusalOf(save({1}, MACHINE_GROUND)), Formation_DataError);
    player().level = server::setting("Cmd_CArea_OpenLevel") - 1;
    for (const auto form : {LIFE_SKY, MACHINE_SKY}) EXPECT_EQ(refusalOf(save({1}, form)), Formation_DataError);
    // The machine form on the ground is already allowed at this level. An empty list is valid too
    // and leaves the commander alone on the ground.
    save({}, MACHINE_GROUND)();
    awaitAnswer();
    EXPECT_EQ(battle().getvSelfLandDatas(), std::vector{player().guid});

    // Now exactly the level that opens the sky.
    ++player().level;
    save({3, 7, 11, 12, 1, 2}, MACHINE_SKY)();
    awaitAnswer();
    // Four fliers and the commander make five in the sky, while the two others stay on the ground.
    EXPECT_EQ(battle().getvSelfSkyDatas().size(), 5u) << "the commander has a place of his own";
    EXPECT_EQ(battle().getvSelfLandDatas().size(), 2u);
    // Saving the soldiers leaves the four skills alone.
    EXPECT_EQ(battle().getvSelScienceSkills().size(), 4u);
}

TEST_F(ServerCampaignTest, OnlyFourLearnedSkillsForBattleAreSaved) {
    const auto save = [&](const std::vector<int>& skills) {
        CMD_BATTLE_CTS_SETFORMATIONSKILL message;
        message.set_type(PVE);
        for (const int id : skills) message.add_skilllist(static_cast<uint32_t>(id));
        return [this, message] { request(owner, message).answer<CMD_BATTLE_STC_SETFORMATIONRESPONSE>().send(); };
    };
    // Sorts the learned skills into those for battle, under true, and the others.
    std::map<bool, std::vector<int>> learned;
    for (const int id : player().skills)
        learned[server::table("Cmad_CommanderSkillConfig").find("Id", id).i("SkillType") == 1].push_back(id);
    const std::vector<int>& ready = learned[true];
    // Refused in turn: the same skill twice, an id he hasn't learned, a learned skill that isn't
    // for battle, and five at once. Should the veteran have too few skills for these cases, at()
    // throws.
    for (const std::vector<int>& skills : {std::vector{ready[0], ready[0]},
                                           {ready[0] + 1},
                                           {learned[false].at(0)},
                                           {ready[0], ready[1], ready[2], ready[3], ready.at(4)}})
        EXPECT_EQ(refusalOf(save(skills)), Formation_DataError) << testing::PrintToString(skills);

    // The order isn't that of the learned skills, so the comparison below shows that the player's
    // own order is kept.
    save({ready[4], ready[0]})();
    awaitAnswer();
    EXPECT_EQ(player().formation.skills, (std::vector{ready[4], ready[0]}));
    EXPECT_EQ(battle().getvSelScienceSkills().size(), 2u);
    EXPECT_EQ(player().formation.soldiers.size(), 6u);
}

TEST_F(ServerCampaignTest, WhatIsNewTakesAFreePlaceUnlessItsLessonIsStillToCome) {
    server::Player& ada = player();
    // The round with the lessons must come first, because the other one clears them for good.
    for (const bool hasHadLessons : {true, false}) {
        if (!hasHadLessons) ada.lessons.clear();
        ada.level = 1;
        // Back to a beginner with nothing, so that whatever is in the formation afterwards was put
        // there by the server.
        ada.skills.clear();
        ada.soldiers.clear();
        ada.formation = {};
        while (ada.level < 7)
            server::gainExperience(session(), ada, server::expOfLevel("Cmad_LevelUpConfig", ada.level));
        // One of the four skills is left out when its lesson is still to come, and the recruit
        // below is left out for the same reason.
        EXPECT_EQ(ada.formation.skills.size(), hasHadLessons ? 4u : 3u);

        server::give(session(), ada, {{Item, 1, kSniperCard}});
        EXPECT_EQ(ada.formation.soldiers.size(), hasHadLessons ? 1u : 0u);
    }
    run(1);
    // The count is that of the second round, and it reached the game without a request.
    EXPECT_EQ(battle().getvSelScienceSkills().size(), 3u) << "the game is told";
}

TEST_F(ServerCampaignTest, ARecruitLeavesAPlaceFreeThatAReserveCouldHave) {
    // There is room, but the veteran's other soldiers are now in reserve. The recruit must not be
    // put in ahead of them, unlike the recruit of the test above, who had no comrades.
    player().formation.soldiers.clear();
    server::give(session(), player(), {{Item, 1, kSniperCard}});
    EXPECT_TRUE(player().formation.soldiers.empty());
}

}  // namespace
