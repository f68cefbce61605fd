/*
 * Holds the arena's state and exchanges it with the server: the day's fights, ranks, defence,
 * rivals, records and the tiers of rewards. init has to run before the first message, as it
 * registers the lasting observers and creates the clock that onDataUpdate uses. Answers reach the
 * fields through those observers or through a request's own handler, and a notification then tells
 * the screens to read again. A new defence takes the same way, from DefenceStore to the server and
 * back into setDefence.
 */
#include "Classes/pvp/arena/KovArenaManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Table.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "arena.pb.h"
#include "common.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kWholeList = 0, kSameRanks = 1;  // kinds of a list of rivals

// Follows both pointers without a test, so the protagonist and his commander must exist before a
// defence is read or set.
static KovCommander& commander() { return *KovProtagonistManager::sharedInstance()->GetCommander(); }
static void tellChange() { notifications().post("MSG_Arena_DataUpdated"); }

// Two messages bring a defence with the same lists, but one names the form commanderform and the
// other commandertype. The form is therefore passed in beside the message.
template <class Message>
static Lineup defenceIn(const Message& message, int formType) {
    return lineupOf(formType, {message.soldiers().begin(), message.soldiers().end()},
                    {message.skills().begin(), message.skills().end()});
}

static KovArenaReward tierOf(const TableRow& row) {
    KovArenaReward tier{row.i("MinRank"), row.i("MaxRank"), {}};
    // Currencies come first and carry no item, which is how the rule panel tells the two apart
    // when it picks the scale of an icon.
    const auto add = [&tier](KovRewardType type, int count, const KovPropTemplate* item) {
        KovReward& reward = tier.goods.emplace_back();
        reward.setnType(type);
        reward.setnCount(count);
        reward.setpProp(item);
    };
    for (const auto& [type, column] : {std::pair{Gold, "Gold"}, {Coin, "Coin"}, {ArenaCoin, "ArenaCoin"}}) {
        if (row.i(column) > 0) add(type, row.i(column), nullptr);
    }
    for (const auto& [id, count] : row.pairs("Items")) {
        const KovPropTemplate* const item = KovPropManager::sharedInstance()->getPropTemplateById(id);
        // An id without a template is logged and left out; the rest of the tier stays usable.
        item ? add(Item, count, item) : logMissing("item", std::to_string(id));
    }
    return tier;
}

void KovArenaManager::init() {
    observe<CMD_ARENA_STC_BASEINFO>(this, [this](const auto& message) { onDataUpdate(message); });
    observe<CMD_ARENA_STC_SETFORMATION>(this, [this](const auto& message) { onFormationUpdate(message); });
    observe<CMD_ARENA_STC_REFRESH>(this, [this](const auto& message) { onEnemyUpdate(message); });
    observe<CMD_ARENA_STC_CHALLENGELOG>(this, [this](const auto& message) { onRecordUpdate(message); });
    observe<CMD_ARENA_STC_MAXRANKCHANGE>(this, onHighestRankChanged);
    observe(this, ARENA_STC_UPDATELOGSIGN, [this] { onShowNotify(); });
    observe(this, GLOB_STC_NEWDAY, [this] { onNewDayRefresh(); });
    // A second init keeps the clock that is there.
    if (!pCountDown) pCountDown = KovCountDown::create();
    nResetCost = KovJsonManager::getGlobalConfig("ArenaCoolTimeCost").i();
    nMaxRecord = KovJsonManager::getGlobalConfig("ArenaMaxLogCount").i();
    // Without this a second init would append every tier again.
    vRewards.clear();
    for (const TableRow& row : Table("Arena_DailyReward")) vRewards.push_back(tierOf(row));
}

void KovArenaManager::shutDown() {
    if (pCountDown) pCountDown->destroy();
    DataManager::shutDown();
}

const KovArenaReward* KovArenaManager::getRewardByRank(int rank) const {
    for (const KovArenaReward& tier : vRewards) {
        // The upper end belongs to the tier and the lower one doesn't: 4 and 11 cover the ranks 4
        // to 10, and 11 falls to the next tier. A rank outside all tiers gives a null pointer,
        // which callers have to expect.
        if (rank >= tier.nUpper && rank < tier.nLower) return &tier;
    }
    return nullptr;
}

// --- the day's fights ---

void KovArenaManager::onDataUpdate(const CMD_ARENA_STC_BASEINFO& message) {
    nRank = message.rank();
    nHighestRank = message.maxrank();
    nChallengeTimes = message.challengetimes();
    nMaxChallengeTimes = message.maxchallengetimes();
    nBuyTimes = message.buychallengecount();
    nMaxBuyTimes = message.maxbuychallengetimes();
    nCountDown = message.countdown();
    nArenaCoin = message.arenacoin();
    nBuyCost = message.costgold();
    // Stopped in any case, as the message may bring zero; otherwise the old countdown would run on
    // over the new value.
    pCountDown->stop();
    if (nCountDown > 0) pCountDown->start(nCountDown, 1, this, [this](int elapsed) { onCD(elapsed); });
    // Has to stay behind the assignments above: setDefence posts the news on which the screens
    // read all these fields.
    setDefence(defenceIn(message, message.commanderform()));
    logInfo("Arena Data changed");
}

// Clears the day's counters and the cool-down without asking the server. Limits, prices, ranks and
// coins keep their last values.
void KovArenaManager::onNewDayRefresh() {
    pCountDown->stop();
    nCountDown = nChallengeTimes = nBuyTimes = 0;
    tellChange();
}

void KovArenaManager::buyChallenge() {
    request(this, CMD_ARENA_CTS_BUYCHALLENGECOUNT())
        .answer<CMD_ARENA_STC_BUYCHALLENGECOUNT>([this](const auto& reply) { onBuyResult(reply); })
        .send();
}

void KovArenaManager::onBuyResult(const CMD_ARENA_STC_BUYCHALLENGECOUNT& message) {
    // The reply replaces both counters with the server's own, so nothing is added up here. Price
    // and cool-down stay as they were.
    nChallengeTimes = message.challengetimes();
    nBuyTimes = message.buychallengecount();
    tellChange();
}

void KovArenaManager::resetCD() {
    request(this, CMD_ARENA_CTS_CLEARCOOLTIME())
        .answer<CMD_ARENA_STC_CLEARCOOLTIME>([](const auto&) { onResetResult(); })
        .send();
}

void KovArenaManager::onResetResult() { tellChange(); }

// The spinner stays until the battle starts, so that no second tap comes in between.
void KovArenaManager::challenge(int rank, const std::string& guid, std::function<void()> rivalHasMoved) {
    CMD_ARENA_CTS_CHALLENGE message;
    message.set_rank(rank);
    message.set_character_guid(guid);
    const auto onChallengeResult = [rivalHasMoved = std::move(rivalHasMoved)](int result, const auto&) {
        // Only a rival who has changed his rank leads to the callback. Any other refusal leaves it
        // uncalled, and so the formation screen open.
        if (result == Arena_RankChange) rivalHasMoved();
        return false;
    };
    // Success is answered by the start of the battle itself; the arena's own message counts here
    // only as a refusal.
    request(this, message)
        .answer<CMD_BATTLE_STC_STARTPVPBATTLE>()
        .refusal<CMD_ARENA_STC_CHALLENGE>(onChallengeResult)
        .send();
}

// Passes the news on through the feature table, so the manager needs no screen. nHighestRank isn't
// touched; it comes with the base data.
void KovArenaManager::onHighestRankChanged(const CMD_ARENA_STC_MAXRANKCHANGE& message) {
    logInfo("Arena Highest Rank Changed: %d %d %d", message.oldmaxrank(), message.newmaxrank(), message.gold());
    features().bestRank(message.oldmaxrank(), message.newmaxrank(), message.gold());
}

// --- the defence ---

namespace {

// The server takes a defence only whole, so each picker's half goes with the other one as it stands.
class DefenceStore : public FormationStore {
public:
    Lineup read() override { return arena().getDefence(); }
    // The other half is read at the moment of saving and not when the picker opens, so it contains
    // whatever has been accepted in between.
    void saveUnits(const Lineup& lineup, Saved saved) override { send(lineup, read().skills, saved); }
    void saveSkills(const std::vector<int>& skills, Saved saved) override { send(read(), skills, saved); }
    Closing closing() const override { return Closing::ifAccepted; }

private:
    // The manager's lasting observer takes the new defence, or tells of the refusal.
    static void send(const Lineup& units, const std::vector<int>& skills, const Saved& saved) {
        CMD_ARENA_CTS_SETFORMATION message;
        // A lineup holds the template of the commander's form, while the message wants its type;
        // skills likewise go from indexes to template ids.
        message.set_commandertype(KovCommandManager::GetCTypeFromCTempId(units.form));
        for (const std::string& guid : units.soldiers()) message.add_soldiers(guid);
        for (const int id : skillTemplates(skills)) message.add_skills(id);
        request(&arena(), message)
            .answer<CMD_ARENA_STC_SETFORMATION>([saved](const auto&) { saved(true); },
                                                [saved](int, const auto&) { return saved(false), true; })
            .send();
    }
};

}  // namespace

// A store has no state of its own and reads the manager each time, so every picker can have a new
// one.
std::shared_ptr<FormationStore> KovArenaManager::defenceStore() { return std::make_shared<DefenceStore>(); }

Lineup KovArenaManager::getDefence() const {
    // The form is kept with the commander and not in this class; getDefence joins the parts and
    // setDefence takes them apart again.
    return {vDefLandIds, vDefSkyIds, vDefSkillIndexes, commander().getnTemplateId_BPvpdef()};
}

void KovArenaManager::onFormationUpdate(const CMD_ARENA_STC_SETFORMATION& message) {
    setDefence(defenceIn(message, message.commandertype()));
}

// Base data and accepted formations both end here. The news goes out last, so no listener sees a
// half-replaced defence.
void KovArenaManager::setDefence(const Lineup& lineup) {
    vDefLandIds = lineup.ground;
    vDefSkyIds = lineup.sky;
    vDefSkillIndexes = lineup.skills;
    commander().setnTemplateId_BPvpdef(lineup.form);
    tellChange();
}

// --- rivals ---

static void updateEnemyData(KovArenaEnemy& enemy, const ArenaMemberInfo& info) {
    // Replaces the whole rival, beginning with an empty Defender. Otherwise an update would add
    // the new soldiers and skills to the old ones. The values follow the order of the fields in
    // KovArenaEnemy, so a field added there in between has to be added here too.
    enemy = {{},          info.character_guid(), info.name(),  info.icon(),
             info.rank(), info.level(),          info.fight(), info.wontimes()};
    enemy.setCommander(info.commanderform(), info.gender() == 1 ? KovGender::male : KovGender::female, info.level());
    for (const ArenaSoldierInfo& soldier : info.soldiers())
        enemy.addSoldier(soldier.template_id(), soldier.level(), soldier.quality(), soldier.star());
    for (const int id : info.skills()) enemy.addSkill(id);
}

void KovArenaManager::refreshEnemy() {
    request(this, CMD_ARENA_CTS_REFRESH()).answer(ARENA_STC_REFRESH, [] {}).send();  // the lasting observer reads it
}

void KovArenaManager::onEnemyUpdate(const CMD_ARENA_STC_REFRESH& message) {
    if (message.type() == kWholeList) vEnemies.clear();
    for (const ArenaMemberInfo& member : message.members()) {
        // Looks for the rank and not the id, because in a list of the same ranks their holders may
        // have changed: whoever is sent with rank 50 replaces the one shown at 50.
        const auto known = std::find_if(vEnemies.begin(), vEnemies.end(),
                                        [&](const KovArenaEnemy& enemy) { return enemy.nRank == member.rank(); });
        // emplace_back can invalidate the iterator above, which this branch doesn't use. In an
        // update, a rank that isn't in the list is passed over.
        if (message.type() == kWholeList)
            updateEnemyData(vEnemies.emplace_back(), member);
        else if (message.type() == kSameRanks && known != vEnemies.end())
            updateEnemyData(*known, member);
    }
    notifications().post("MSG_Arena_EnemyUpdated");
    logInfo("Arena Enemy changed");
}

// --- records ---

void KovArenaManager::onRecordUpdate(const CMD_ARENA_STC_CHALLENGELOG& message) {
    // Zero means a full list that replaces the old one; otherwise the logs join those already
    // here.
    if (message.isupdate() == 0) vRecords.clear();
    for (const ArenaLog& log : message.logs()) {
        // Each log goes in front of the one before, so the last in the message ends up first.
        KovArenaRecord& record = vRecords.emplace_front();
        record = {log.challengername(), log.challengericon(), log.result() == 0, wallClock().seconds() - log.time(),
                  log.rankchange()};
        // Chosen once and stored, so a nameless challenger keeps his made-up name as long as the
        // record is held.
        if (record.sName.empty()) record.sName = KovCommandManager::sharedInstance()->GetNickNameFromRandom();
        logInfo("Arena Record %s %d", record.sName.c_str(), record.nRank);
    }
    // Cuts from the back, where the records that came first stand. The smaller of both sizes keeps
    // resize from padding with blank records: 3 with a limit of 10 stay 3. A negative limit counts
    // as 0.
    vRecords.resize(std::min(vRecords.size(), static_cast<size_t>(std::max(0, nMaxRecord))));
    notifications().post("MSG_Arena_RecordUpdated");
}

// The server is told without an answer being awaited, and the mark goes out here at once.
void KovArenaManager::clearNotify() {
    request(this, CMD_ARENA_CTS_UPDATELOGSIGN()).send();
    updateRedPoint(false);
}

// Uses the same news as the records, since the arena screen reads the mark when that arrives.
void KovArenaManager::updateRedPoint(bool visible) {
    bRedPointVisible = visible;
    notifications().post("MSG_Arena_RecordUpdated");
}
