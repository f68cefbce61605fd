/*
 * Holds the client's picture of mining: own slots, empty mines on offer, mines of others, rations
 * and the log. Server messages caught by the observers from init() rewrite that picture, mostly
 * list by list, and a notification then tells the screens to read it again. Player actions go the
 * other way, as requests whose replies at most show rewards or call back; the lists change when
 * their own messages arrive. Pointers handed out to mines and logs therefore last only until the
 * next such message. The lineup for the next dig is the exception, kept here until beginDig()
 * sends it.
 */
#include "Classes/pvp/mining/KovMiningManager.h"

#include <algorithm>
#include <tuple>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "mining.pb.h"

using namespace engine;
using namespace RuvEntity;

static int setting(const char* name) { return KovJsonManager::getGlobalConfig(name).i(); }

void KovMiningManager::init() {
    // The tables come first because the handlers below look up slots and mine templates in them.
    loadTables();
    observe<CMD_MINING_STC_MININGINFO>(this, [this](const auto& info) {
        onMineInfo(bounded(info.refreshemptyminecount()), bounded(info.refreshplayerminecount()));
    });
    // A new day starts both refresh counts from 0 again, by the same path as a count from the
    // server.
    observe(this, GLOB_STC_NEWDAY, [this] { onMineInfo(0, 0); });
    observe<CMD_MINING_STC_SELFMINES>(this, [this](const auto& message) { onSlotUpdate(message); });
    observe<CMD_MINING_STC_CURRENTOUTPUT>(this, [this](const auto& message) { onOutputUpdate(message); });
    observe<CMD_MINING_STC_EMPTYMINES>(this, [this](const auto& message) { onEmptyUpdate(message); });
    observe<CMD_MINING_STC_OTHERSMINES>(this, [this](const auto& message) { onOtherUpdate(message); });
    observe<CMD_MINING_STC_MININGLOGS>(this, [this](const auto& message) { onLogUpdate(message); });
    observe<CMD_MINING_STC_RATIONS>(this, [this](const auto& message) { onRationUpdate(message); });
    // The loot is only stored; no notification is posted for it.
    observe<CMD_MINING_STC_ROBMINERESULT>(this,
                                          [this](const auto& loot) { vRobRewards = readRewards(loot.rewards()); });
}

void KovMiningManager::loadTables() {
    for (const TableRow& row : Table("Mining_SlotConfig"))
        vSlots.emplace(row.i("SlotID"), KovMineSlot{row.i("SlotID"), row.i("Level"), row.i("VIPLevel"), nullptr});
    for (const TableRow& row : Table("Mining_MineConfig")) vTemplates.emplace(row.i("ID"), row);
    EmptyRefreshes.prices =
        RefreshPrices::of(setting("Mining_FreeRefreshEmptyMineCount"), Table("Mining_RefreshEmpty_Config"));
    OtherRefreshes.prices =
        RefreshPrices::of(setting("Mining_FreeRefreshOthersMineCount"), Table("Mining_RefreshOther_Config"));
    nRobRationCost = setting("Mining_RobRationCost");
    nRobBasePercentage = setting("Mining_RobBasePercentage");
    nRationsLimit = setting("Mining_RationsLimit");
    nRationsRestorePeriod = setting("Mining_RationsRestorePeriod");
    // Begins with no rations; the first onRationUpdate() starts it again with the server's count,
    // the restore period and the next refresh time.
    rations_.start(0, nRationsLimit, 0, 0);
}

void KovMiningManager::shutDown() {
    // The slots stay and only let go of their mines. The ration countdown calls back into this
    // object, so it is ended here as well.
    for (auto& [id, slot] : vSlots) slot.pMine = nullptr;
    if (pRationCountDown) pRationCountDown->destroy();
    DataManager::shutDown();
}

// --- what there is ---

std::vector<const KovMineSlot*> KovMiningManager::getSlots() const {
    // Usable slots come first, then those locked by level, then those locked by VIP, each group
    // from the lowest limit up and by id among equals. VIP is tested first, so a slot that fails
    // both counts as VIP locked. With slot 1 needing a higher level, slot 2 a higher VIP level and
    // slot 3 open, the order is 3, 1, 2.
    const auto rank = [](const KovMineSlot* slot) {
        if (!slot->isVipValid()) return std::tuple(2, slot->nVipLimit, slot->nId);
        if (!slot->isLevelValid()) return std::tuple(1, slot->nLevelLimit, slot->nId);
        return std::tuple(0, 0, slot->nId);
    };
    std::vector<const KovMineSlot*> slots;
    for (const auto& [id, slot] : vSlots) slots.push_back(&slot);
    std::sort(slots.begin(), slots.end(), [&rank](const auto* a, const auto* b) { return rank(a) < rank(b); });
    return slots;
}

const KovMineSlot* KovMiningManager::getSlotById(int id) const { return lookUp(vSlots, id); }

const KovMineTemplate* KovMiningManager::getTemplateById(int id) const {
    const KovMineTemplate* const kind = lookUp(vTemplates, id);
    if (!kind) logMissing("mine", std::to_string(id));
    return kind;
}

// Null if no slot holds that mine. The slot keeps the ownership, so don't store the pointer:
// onSlotUpdate() replaces the mines.
KovMine* KovMiningManager::ownMine(const std::string& id) {
    for (auto& [slotId, slot] : vSlots) {
        if (slot.pMine && slot.pMine->sId == id) return slot.pMine;
    }
    return nullptr;
}

const KovMine* KovMiningManager::getOtherMineById(const std::string& id) const {
    const auto found =
        std::find_if(vOtherMines.begin(), vOtherMines.end(), [&](auto& mine) { return mine->sId == id; });
    return found == vOtherMines.end() ? nullptr : found->get();
}

// Points into vLogs, so the result is good only until onLogUpdate() fills that vector again.
const KovMineLog* KovMiningManager::getLogById(int id) const {
    const auto found = std::find_if(vLogs.begin(), vLogs.end(), [id](const KovMineLog& log) { return log.nId == id; });
    return found == vLogs.end() ? nullptr : &*found;
}

bool KovMiningManager::hasLogNotify() const {
    return std::any_of(vLogs.begin(), vLogs.end(), [](const KovMineLog& log) { return !log.bFetched; });
}

// Null for an unknown template, which has then been logged; callers leave such a mine out and go
// on with the rest.
Ref<KovMine> KovMiningManager::createMine(const std::string& id, int templateId) const {
    const KovMineTemplate* const kind = getTemplateById(templateId);
    return kind ? new KovMine(id, *kind) : nullptr;
}

void KovMiningManager::onMineInfo(int emptyCount, int otherCount) {
    EmptyRefreshes.count = emptyCount;
    OtherRefreshes.count = otherCount;
    notifications().post("MSG_Mine_CountUpdated");
}

// --- the player's mines ---

static Lineup diggersOf(const SelfMineinfo& info) {
    Lineup diggers;
    // The message gives only the commander's type; the player's own gender is needed to get the
    // template id from it.
    if (const CmadBaseCommander* own = player().GetCommander()->getpBaseData())
        diggers.form = KovCommandManager::GetCTempIdFromCType(info.commandertype(), own->getnGender());
    for (const std::string& guid : info.soldiers()) {
        KovArms* const soldier = player().GetArmsByInstanceId(guid);
        // A soldier that is no longer found, or has no base data, is logged and left out, so the
        // lineup may be smaller than the message's list.
        if (const UnitTemplate* kind = soldier ? soldier->getpBaseData() : nullptr)
            (kind->getnSpace() == UnitTemplate::kGround ? diggers.ground : diggers.sky).push_back(guid);
        else
            logMissing("digging soldier", guid);
    }
    // The message names skills by template id while a Lineup keeps their indices; beginDig()
    // converts the other way.
    for (const uint32_t id : info.skills()) {
        if (const KovScienceSkill* skill =
                KovCommandManager::sharedInstance()->GetScienceSkillByTempleteId(bounded(id)))
            diggers.skills.push_back(skill->getnSkillIndex());
        else
            logMissing("digging skill", std::to_string(id));
    }
    return diggers;
}

// All kinds of message tell this alike.
template <class Info>
static void readProgress(KovMine& mine, const Info& info) {
    mine.nOutput = bounded(info.currentoutput().amount());
    mine.setnRestTime(bounded(info.lefttime()));
}

template <class Info>
void KovMiningManager::readOwnProgress(KovMine& mine, const Info& info) {
    // For the player's own mines this also keeps the output going: when the countdown to the next
    // gain ends, updateOutput() asks the server, and the reply comes back here through
    // onOutputUpdate() and starts the next countdown. With no time left, 0 is passed in place of
    // the server's next gain time.
    readProgress(mine, info);
    mine.bFinished = info.status() == MineStatus_Digout;
    const int nextGain = info.lefttime() > 0 ? bounded(info.nextgaintime()) : 0;
    // The callback holds the mine's id, not the mine, so it asks for the right one whatever has
    // become of the object.
    mine.startCountDown(nextGain, [this, id = mine.sId] { updateOutput(id); });
}

void KovMiningManager::onSlotUpdate(const CMD_MINING_STC_SELFMINES& message) {
    // The message lists all the mines at once, so every slot is emptied first; one that it doesn't
    // name stays empty.
    for (auto& [id, slot] : vSlots) slot.pMine = nullptr;
    for (const SelfMineinfo& info : message.mines()) {
        KovMineSlot* const slot = lookUp(vSlots, bounded(info.slotid()));
        if (!slot) logMissing("mine slot", std::to_string(info.slotid()));
        // The assignment is meant: it puts the new mine into the slot and tests it in one go,
        // leaving the slot empty if the template is unknown.
        if (!slot || !(slot->pMine = createMine(info.id(), bounded(info.prototypeid())))) continue;
        KovMine& mine = *slot->pMine;
        readOwnProgress(mine, info);
        mine.nOriginalFight = bounded(info.originalfigthability());
        mine.diggers = diggersOf(info);
    }
    notifications().post("MSG_Mine_SlotUpdated");
}

// No answer is attached, as the reply is the message that init() already observes for
// onOutputUpdate().
void KovMiningManager::updateOutput(const std::string& mineId) {
    CMD_MINING_CTS_CURRENTOUTPUT message;
    message.add_miningids(mineId);
    request(this, message).send();
}

void KovMiningManager::onOutputUpdate(const CMD_MINING_STC_CURRENTOUTPUT& message) {
    for (const CurrentOutputInfo& info : message.mingingcurrentinfos()) {
        // It may have been fetched while the question was on its way.
        if (KovMine* const mine = ownMine(info.id())) readOwnProgress(*mine, info);
    }
    if (message.mingingcurrentinfos_size() > 0) notifications().post("MSG_Mine_SlotUpdated");
}

// Shows the rewards from the reply but leaves the slot as it is; the mine goes from it with the
// next onSlotUpdate().
void KovMiningManager::fetchMine(const std::string& mineId) {
    CMD_MINING_CTS_FETCHMINE message;
    message.set_mineid(mineId);
    const auto onFetchMineResult = [](const CMD_MINING_STC_FETCHMINE& reply) {
        features().rewards(readRewards(reply.rewards()), text("Mining_Format_18"));
    };
    request(this, message).answer<CMD_MINING_STC_FETCHMINE>(onFetchMineResult).send();
}

// --- the next dig ---

void KovMiningManager::onEmptyUpdate(const CMD_MINING_STC_EMPTYMINES& message) {
    // Mines on offer are kept as bare templates, since they have no owner, output or id of their
    // own yet. Unknown ids are dropped.
    vEmptyMines.clear();
    for (const uint32_t id : message.emptymines()) {
        if (const KovMineTemplate* kind = getTemplateById(bounded(id))) vEmptyMines.push_back(kind);
    }
    notifications().post("MSG_Mine_EmptyUpdated");
}

// Nothing is read from the reply; the new offer reaches vEmptyMines through onEmptyUpdate().
void KovMiningManager::refreshEmpty() {
    request(this, CMD_MINING_CTS_REFRESHEMPTYMINE()).answer<CMD_MINING_STC_REFRESHEMPTYMINE>().send();
}

// The server hears of it only with the dig.
class KovMiningManager::DigFormation : public FormationStore {
public:
    // The store has no state of its own. Everything it reads or saves is the manager's digLineup_,
    // which beginDig() sends later.
    Lineup read() override { return mining().digLineup_; }

    void saveUnits(const Lineup& lineup, Saved saved) override {
        Lineup& kept = mining().digLineup_;
        // Units and skills are saved separately, so the skills already kept are carried over
        // instead of being taken from this lineup.
        kept = {lineup.ground, lineup.sky, kept.skills, lineup.form};
        // Nothing has to be sent, so success is reported at once, within the call.
        saved(true);
    }

    void saveSkills(const std::vector<int>& skills, Saved saved) override {
        mining().digLineup_.skills = skills;
        saved(true);
    }

    bool isKeptOnDevice() const override { return true; }
    Closing closing() const override { return Closing::keepsNew; }

    std::string refusal(const KovArms& soldier) const override {
        // Being in a mine already is the first reason given, whatever the level. The level test is
        // strict: with a minimum of 20, a soldier at 19 is refused for it and one at 20 is not.
        if (soldier.getbIsInMining()) return text("Mining_Format_48");
        const int least = setting("Mining_MinLevel");
        return soldier.getnLevel() < least ? text("Mining_Format_28", least) : "";
    }
};

// Starts a new lineup with the commander alone, keeping the skills chosen last time. As every
// store works on the same digLineup_, this also resets the lineup seen through an earlier one. The
// commander must exist; without base data it is placed in the sky group.
std::shared_ptr<FormationStore> KovMiningManager::newDigFormation() {
    KovCommander& commander = *player().GetCommander();
    const CmadBaseCommander* const form = commander.getpBaseData();
    const bool walks = form && form->getnSpace() == UnitTemplate::kGround;
    digLineup_ = {{}, {}, digLineup_.skills, commander.getnTemplateId()};
    (walks ? digLineup_.ground : digLineup_.sky).push_back(commander.getsInstanceID());
    return std::make_shared<DigFormation>();
}

// Sends the lineup as it stands in digLineup_, so newDigFormation() and the saves have to come
// before. Skill indices become template ids and the commander's form becomes a type again. begun
// is called from the handler of the answer, not on sending.
void KovMiningManager::beginDig(int slotId, int templateId, std::function<void()> begun) {
    CMD_MINING_CTS_BEGINMINEDIGGING message;
    message.set_mineprototype(static_cast<uint32_t>(templateId));
    message.set_slotid(static_cast<uint32_t>(slotId));
    for (const int id : skillTemplates(digLineup_.skills)) message.add_skillids(static_cast<uint32_t>(id));
    for (const std::string& guid : digLineup_.soldiers()) message.add_soldiers(guid);
    message.set_commandertype(KovCommandManager::GetCTypeFromCTempId(digLineup_.form));
    request(this, message).answer<CMD_MINING_STC_BEGINMINEDIGGING>([begun](const auto&) { begun(); }).send();
}

// --- the mines of others ---

void KovMiningManager::onOtherUpdate(const CMD_MINING_STC_OTHERSMINES& message) {
    vOtherMines.clear();
    for (const OtherPlayerMineInfo& info : message.othersmines()) {
        // Uses readProgress() and not readOwnProgress(), so no countdown runs for these mines and
        // their output stays as last told.
        const Ref<KovMine> mine = createMine(info.id(), bounded(info.prototypeid()));
        if (!mine) continue;
        readProgress(*mine, info);
        mine->nOriginalFight = bounded(info.fightability());
        // Both flags come from one status, so at most one of them is set; any other status leaves
        // both false.
        mine->bRobbed = info.status() == OthersMineStatus_Robbed;
        mine->bFetched = info.status() == OthersMineStatus_Charged;
        mine->sPlayerName = info.ownername();
        const auto gender = static_cast<KovGender>(bounded(info.enemycommandergender()));
        // The defender may get no commander, and then there is nothing to put the icon on;
        // soldiers and skills are added all the same.
        if (KovCommander* commander = mine->defender.setCommander(info.commandertype(), gender, bounded(info.level())))
            commander->setsIcon(info.enemycommandericon());
        for (const SoldierIconInfo& soldier : info.soldiers()) {
            mine->defender.addSoldier(bounded(soldier.prototype_id()), bounded(soldier.level()),
                                      bounded(soldier.quality()), bounded(soldier.star()));
        }
        for (const uint32_t skill : info.skills()) mine->defender.addSkill(bounded(skill));
        vOtherMines.push_back(mine);
    }
    notifications().post("MSG_Mine_RobUpdated");
}

void KovMiningManager::refreshOther() {
    request(this, CMD_MINING_CTS_REFRESHOTHERSMINE()).answer<CMD_MINING_STC_REFRESHOTHERSMINE>().send();
}

// Sends a different request from refreshOther(), but again reads nothing from the reply:
// onOtherUpdate() fills the list.
void KovMiningManager::refreshOtherEx() {
    request(this, CMD_MINING_CTS_REFRESHOTHERMINEINFO()).answer<CMD_MINING_STC_REFRESHOTHERMINEINFO>().send();
}

// Success is answered by the start of the battle itself, which is why a message from another group
// is expected here; only a refusal has a mining message. The loot comes later and separately, into
// vRobRewards.
void KovMiningManager::rob(const std::string& mineId) {
    CMD_MINING_CTS_ROBMINE message;
    message.set_mineid(mineId);
    request(this, message).answer<CMD_BATTLE_STC_STARTPVPBATTLE>().refusal<CMD_MINING_STC_ROBMINE>().send();
}

// --- rations ---

void KovMiningManager::onRationUpdate(const CMD_MINING_STC_RATIONS& message) {
    rations_.start(bounded(message.rations()), nRationsLimit, nRationsRestorePeriod, message.nextrefreshtime());
    // Remembered so that onRationCD() can tell when the count has changed.
    nRations = rations_.points();
    // One countdown is made on the first message and started anew on each later one.
    if (!pRationCountDown) pRationCountDown = KovCountDown::create();
    pRationCountDown->start(rations_.untilFull(), 1, this, [this](int) { onRationCD(); });
    notifications().post("MSG_Mine_RationUpdated");
}

void KovMiningManager::onRationCD() {
    const int now = rations_.points();
    // The countdown calls this at each step, but exchange() stores the new count and gives back
    // the old, so the screens hear of it only when the number has changed.
    if (std::exchange(nRations, now) != now) notifications().post("MSG_Mine_RationUpdated");
}

// Time until the next single ration, or 0 when full. Taking 1 off before the remainder and adding
// it after gives the range from 1 to the period: with a period of 300, 601 left gives 1, and 900
// left gives 300 where a plain remainder would give 0.
int KovMiningManager::untilNextRation() const {
    const int untilFull = rations_.untilFull();
    return untilFull > 0 ? (untilFull - 1) % nRationsRestorePeriod + 1 : 0;
}

// --- the log ---

void KovMiningManager::onLogUpdate(const CMD_MINING_STC_MININGLOGS& message) {
    vLogs.clear();
    // The server sends how long ago each fight was, and this turns it into a moment that stays
    // right as time passes. At 10000, a fight 3600 seconds old is kept as 6400; a minute later its
    // age comes out as 3660.
    const int64_t now = wallClock().seconds();
    for (const MineLog& log : message.minelogs()) {
        vLogs.push_back({static_cast<int>(log.id()), now - log.time(), log.type() == Win, log.hasfetched(),
                         log.enemyname(), readRewards(log.enemyreward())});
    }
    // Newest first; fights of the same second keep the order of the message.
    std::stable_sort(vLogs.begin(), vLogs.end(), [](const auto& a, const auto& b) { return a.nTime > b.nTime; });
    notifications().post("MSG_Mine_LogUpdated");
}

void KovMiningManager::fetchReward(int logId) {
    CMD_MINING_CTS_FETCHREWARDINLOGS message;
    message.set_id(static_cast<uint32_t>(logId));
    request(this, message).answer<CMD_MINING_STC_FETCHREWARDINLOGS>(onFetchRewardResult).send();
}

// Uses the same message as fetchReward(), with the all flag in place of an id, and the same
// handler, which tells the two apart by the flag in the reply.
void KovMiningManager::fetchRewardAll() {
    CMD_MINING_CTS_FETCHREWARDINLOGS message;
    message.set_all(true);
    request(this, message).answer<CMD_MINING_STC_FETCHREWARDINLOGS>(onFetchRewardResult).send();
}

void KovMiningManager::onFetchRewardResult(const CMD_MINING_STC_FETCHREWARDINLOGS& reply) {
    const std::vector<KovReward> rewards = readRewards(reply.rewards());
    // Only a single fetch looks for its log, for the outcome to show with the reward. If all were
    // fetched, or the log has left the list meanwhile, the general reward display is used. The log
    // isn't marked as fetched here; that comes with the next onLogUpdate().
    const KovMineLog* const log = reply.all() ? nullptr : mining().getLogById(static_cast<int>(reply.id()));
    log ? features().mineLogReward(rewards, log->bWin) : features().rewards(rewards, text("Mining_Format_18"));
}
