// The way into a battle and out of it.
#include "Classes/battle/KovBattleManager.h"

#include <random>

#include "Classes/Network/Request.h"
#include "Classes/battle/Landscape.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "battle.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

void KovBattleManager::init() {
    // These read their tables now, and not when the first soldier arrives.
    KovSkillManager::sharedInstance();
    DisplayModels::sharedInstance();
    // The tables and the tutorial's soldiers are there before the first observer is added, so no
    // start message can meet them half loaded.
    loadTables();
    loadTechUnits();
    observe<CMD_BATTLE_STC_FORMATION>(this, [this](const auto& message) { UpdateFromationData(message); });
    observe<CMD_BATTLE_STC_STARTPVEBATTLE>(this, [this](const auto& message) { NetworkStartPveBattle(message); });
    observe<CMD_BATTLE_STC_STARTPVPBATTLE>(this, [this](const auto& message) { NetworkStartPvpBattle(message); });
    notifications().observe(this, "MSG_SLOR_Delete1",
                            [this](Object* guid) { onRetired_Success(static_cast<Value*>(guid)->text()); });
    // A post without an object asks for the first line, index 0.
    notifications().observe(this, "MSG_BATTLE_PushStory", [this](Object* index) {
        onPushStory(index ? static_cast<int>(static_cast<Value*>(index)->integer()) : 0);
    });
    notifications().observe(this, "MSG_BATTLE_PushTechStep", [this](Object*) { onPushTech(); });
}

// --- sides ---

KovBattleManager::Records KovBattleManager::Side::all() const {
    // A new list with the ground first. Its Refs hold the same records, so a change to a unit
    // shows everywhere, but a change to the list does not.
    Records records = land;
    records.insert(records.end(), sky.begin(), sky.end());
    return records;
}

// A soldier's template is in his record, while a commander's depends on the form chosen for this
// type of battle. Whatever is not a soldier is taken for a commander, hence the cast.
static const UnitTemplate* templateIn(BattleType type, KovUnitData& record, bool isOwn) {
    return record.getbIsArms() ? record.getpBaseData() : formIn(type, static_cast<KovCommander&>(record), isOwn);
}

// Units that the tables don't know are left out.
KovBattleManager::Side KovBattleManager::sideOf(const Records& records, bool isOwn) {
    // Needs nBattleType to be set, because templateIn picks a commander's form by it.
    Side side;
    for (KovUnitData* const record : records) {
        const UnitTemplate* const kind = templateIn(nBattleType, *record, isOwn);
        if (!kind) {
            logWarning("there is no unit %d to fight with", record->getnTemplateId());
            continue;
        }
        // Kept for kindOf, whose lookup throws for a record without an entry. A unit left out
        // above has none, and is in neither row either.
        kinds_[record] = kind;
        (kind->getnSpace() == UnitTemplate::kSky ? side.sky : side.land).push_back(record);
    }
    return side;
}

// Gives a copy, and an empty side past the end: with three waves, index 2 is the last and index 3
// has nobody.
KovBattleManager::Side KovBattleManager::rivalSide() const {
    const auto wave = static_cast<size_t>(nBatchIndex);
    return wave < waves_.size() ? waves_[wave] : Side{};
}

// These records are made once and fielded again in each tech battle, which is why forgetStart
// leaves them alone.
void KovBattleManager::loadTechUnits() {
    for (const TableRow& row : Table("Course_BattleArms")) {
        const Ref<KovArms> soldier(new KovArms);
        soldier->setValue(row);
        (row.b("IsSelf") ? vSelfUnits_Tech : vRivalUnits_Tech).push_back(soldier);
    }
}

// --- starts ---

bool KovBattleManager::mayStart() const {
    const KovLayerIndex scene = scenes().getCurrentSceneIndex();
    // Loading counts as busy only while the scenes are also in their block state; isLoading_ alone
    // bars nothing. The battle scene would fail the next test anyway, and stands here so that the
    // warning names the right reason.
    const bool isBusy = (isLoading_ && scenes().IsBlockState()) || scene == KovLayerIndex::battleScene;
    if (!isBusy && scene == KovLayerIndex::mainScene) return true;
    logWarning("a battle can't start %s", isBusy ? "during another" : "without a city to come back to");
    return false;
}

// Call it only after the start has been allowed, or a refused one would wipe the rivals and drops
// of the battle that is running. The coin must go too, since a message without a coin reward does
// not set it.
void KovBattleManager::forgetStart() {
    vAllMonstersData.clear();
    vPvpRivalUnits.clear();
    drops_.clear();
    nAllDropCoin = 0;
}

// Serves both kinds of start message, which have the battle's guid and the rewards under the same
// names.
template <class Start>
void KovBattleManager::takeRewards(const Start& message) {
    sBattleGUId = message.battleinfo().battleguid();
    for (const Reward& reward : message.rewards()) {
        if (reward.type() == Coin) nAllDropCoin = whole(reward.amount());
    }
    scenes().SetWaitNetLayer(false);
}

static Ref<KovArms> soldierOf(const BattleInfo& info) {
    const Ref<KovArms> soldier(new KovArms);
    soldier->SetValue(info);
    return soldier;
}

// Turns each wave of the message into a list of new soldiers, in the same order, and then starts
// the type of battle that pbtype names. With any other pbtype the data is stored and no battle
// begins.
void KovBattleManager::NetworkStartPveBattle(const CMD_BATTLE_STC_STARTPVEBATTLE& message) {
    if (!mayStart()) return;
    forgetStart();
    for (const MonsterWave& wave : message.battleinfo().battle_monsters()) {
        Records& monsters = vAllMonstersData.emplace_back();
        for (const Monster& monster : wave.monsters()) {
            const Ref<KovArms> soldier = soldierOf(monster.info());
            soldier->setvDropIdList({monster.rewarditemlist().begin(), monster.rewarditemlist().end()});
            // Counted over all waves: monsters that list 5, 5 and 7 give two of item 5 and one of
            // item 7.
            for (const int item : soldier->getvDropIdList()) ++drops_[item];
            monsters.push_back(soldier);
        }
    }
    // Comes before the check for waves because it also ends the waiting layer, which a message
    // without monsters would otherwise leave up.
    takeRewards(message);
    if (vAllMonstersData.empty()) return;

    if (message.pbtype() == BST_Chapter) ReinitBattleData(BattleType::chapter);
    if (message.pbtype() == BST_DupRes) ReinitBattleData(BattleType::dungeon);
    if (message.pbtype() == BST_Random) {
        scenes().popPopupLayer();  // where the player has met it
        ReinitBattleData(BattleType::monster);
    }
}

// Builds the rival commander's record. A skill that the tables lack is logged and left out, so his
// list may be shorter than the message's.
static Ref<KovCommander> commanderOf(const PVPBattleInfo& info) {
    const Ref<KovCommander> commander(new KovCommander);
    commander->setValue(info.enemycommander());
    commander->setsIcon(info.enemycommandericon());
    commander->setnTowerEnergy(whole(info.skillenegy()));

    std::vector<RCTempSSkill> skills;
    for (const SkillStatus& status : info.enemyskilllist()) {
        const int id = static_cast<int>(status.skillid());
        if (const KovScienceTempSkill* skill = KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(id))
            skills.push_back({skill, whole(status.cd())});
        else
            logWarning("PVP敌方指挥官模版技能加载错误, ID: %d", id);
    }
    commander->setvRivalTempSkills(std::move(skills));

    // The form depends on his gender, which only the base data tells. Without base data formIn
    // gives null for him, and sideOf leaves him out.
    if (const CmadBaseCommander* base = commander->getpBaseData()) {
        const int form = KovCommandManager::GetCTempIdFromCType(info.enemycommandertype(), base->getnGender());
        // The type of battle is not known here, so all three ids get the same form, and formIn
        // reads the one that belongs to its type.
        commander->setnTemplateId_BPvpdef(form);
        commander->setnTemplateId_BPvpTower(form);
        commander->setnTemplateId_BPvpMine(form);
    }
    return commander;
}

void KovBattleManager::NetworkStartPvpBattle(const CMD_BATTLE_STC_STARTPVPBATTLE& message) {
    if (!mayStart()) return;
    forgetStart();
    // The commander has to be added before the soldiers: getvPvpRivalUnits promises him in first
    // place.
    vPvpRivalUnits.push_back(commanderOf(message.battleinfo()));
    for (const BattleInfo& info : message.battleinfo().enemysoldiers()) vPvpRivalUnits.push_back(soldierOf(info));
    takeRewards(message);

    if (message.pbtype() == BST_Area) ReinitBattleData(BattleType::arena);
    if (message.pbtype() == BST_Tower) ReinitBattleData(BattleType::tower);
    if (message.pbtype() == BST_Mining) ReinitBattleData(BattleType::mine);
}

// Does not ask mayStart, which wants the city: this battle starts from the login or the commander
// scene, before there is one.
void KovBattleManager::NativeStartGuideBattle() {
    const KovLayerIndex scene = scenes().getCurrentSceneIndex();
    if (scene != KovLayerIndex::login && scene != KovLayerIndex::commanderScene) return;
    if (isLoading_ && scenes().IsBlockState()) return;  // a reconnect behind the doors asks again
    forgetStart();
    ReinitBattleData(BattleType::first);
}

void KovBattleManager::NativeStartTechBattle() {
    if (!mayStart()) return;
    forgetStart();
    ReinitBattleData(BattleType::tech);
}

// --- preparing ---

// The city stays below a battle; the first battle has none.
static void onLoadCBSceneRes() { scenes().pushScene(features().battleScene()); }

static void onLoadCBSceneResGuide() {
    // No start message comes before this battle, so takeRewards has not ended the waiting layer.
    scenes().SetWaitNetLayer(false);
    scenes().switchScene(features().battleScene());
}

// Prepares a battle and has its scene loaded. The order matters: the type comes first, because
// takeSides chooses units and forms by it, and the files come after the sides and skills from
// which they are gathered.
void KovBattleManager::ReinitBattleData(BattleType type) {
    nBattleType = type;
    field_ = hasField(type) ? features().currentField() : std::nullopt;
    takeSides();
    nBatchIndex = nAllRivalCount = 0;
    for (const Side& wave : waves_) {
        // Counts the rivals of all waves, without those whom sideOf has dropped: waves of 3, 3 and
        // 5 give 11.
        nAllRivalCount += static_cast<int>(wave.all().size());
        for (KovUnitData* const rival : wave.all()) {
            if (isTutorial(type)) rival->setnLevel(1);
        }
    }
    // The player's records outlive the battle, so what the last one has counted on them is set
    // back.
    for (KovUnitData* const unit : own_.all()) {
        unit->setnBattleHurt(0);
        unit->setnMaxHurt(0);
    }

    clock_ = {};
    skills_ = {};
    // The exchange empties nextRandom_, so a source that was set serves a single battle and the
    // one after it seeds its own generator again.
    random_ = std::exchange(nextRandom_, nullptr);
    if (!random_) random_ = std::mt19937(randomNumber());

    // Set before StartLoading, whose callback clears it, so that the order holds even if loading
    // ends at once.
    isLoading_ = true;
    files_ = filesOfBattle();
    files_.loadAhead();
    scenes().setvNewResList(files_.files());
    const bool showsProgress = scenes().getCurrentSceneIndex() != KovLayerIndex::login;
    const auto loaded = [this] {
        isLoading_ = false;
        nBattleType == BattleType::first ? onLoadCBSceneResGuide() : onLoadCBSceneRes();
    };
    scenes().StartLoading(this, loaded, scenes().getvNewResList(), true, showsProgress);
}

// Brings every type of battle into one shape: an own side, and a list of waves. A battle without
// waves of its own gets a list of one.
void KovBattleManager::takeSides() {
    Records own;
    std::vector<Records> rivals;
    ownSkills_.clear();
    if (nBattleType == BattleType::first) {
        const KovGuideManager::Units units = KovGuideManager::initGuideBattleData();
        own = Side{units.selfLand, units.selfSky}.all();
        rivals = {units.rivals};
        takeScriptedSkills(own);
    } else if (nBattleType == BattleType::tech) {
        own = vSelfUnits_Tech;
        rivals = {vRivalUnits_Tech};
    } else {
        own = takeFormation();
        rivals = isPve(nBattleType) ? vAllMonstersData : std::vector<Records>{vPvpRivalUnits};
    }
    // Cleared once, before both sides: sideOf adds to it for the own side and then for each wave.
    kinds_.clear();
    own_ = sideOf(own, true);
    waves_.clear();
    for (const Records& wave : rivals) waves_.push_back(sideOf(wave, false));
}

// Reads the lineup as it stands at the start. Skills and guids with nothing behind them are passed
// over, since a lineup may outlast what it names.
KovBattleManager::Records KovBattleManager::takeFormation() {
    const bool isTower = nBattleType == BattleType::tower;
    for (const int index : isTower ? vSelScienceSkills_pvp_tower : vSelScienceSkills) {
        const KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByIndex(index);
        // The cooldown that is still left comes along. A skipped skill leaves no gap: of places 3,
        // 8 and 5 with nothing at 8, the others take slots 0 and 1.
        if (skill && skill->getpTempSkill()) ownSkills_.push_back({skill->getpTempSkill(), skill->getnCurCD()});
    }
    Records records;
    for (const auto* guids :
         {isTower ? &vSelfLandDatas_pvp_tower : &vSelfLandDatas, isTower ? &vSelfSkyDatas_pvp_tower : &vSelfSkyDatas}) {
        for (const std::string& guid : *guids) {
            if (KovUnitData* const record = player().GetUnitDataByInstanceId(guid)) records.push_back(record);
        }
    }
    return records;
}

// In the first battle the skills come from the own commander's record instead of a lineup, and all
// of them start without a cooldown.
void KovBattleManager::takeScriptedSkills(const Records& own) {
    for (KovUnitData* const record : own) {
        if (record->getbIsArms()) continue;
        for (const int id : static_cast<KovCommander*>(record)->getvGSTempSkillIds()) {
            if (const KovScienceTempSkill* skill = KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(id))
                ownSkills_.push_back({skill, 0});
        }
    }
}

// Needs takeSides to have run: kindOf throws for a unit without an entry, and takeSides gives one
// to each unit that it keeps.
BattleFiles KovBattleManager::filesOfBattle() const {
    BattleFiles files;
    files.addCommon();
    for (KovUnitData* const unit : own_.all()) {
        files.addUnit(kindOf(*unit));
        // The cast holds because templateIn takes the kind of a unit that is no soldier from
        // formIn, which returns a CmadBaseCommander.
        if (!unit->getbIsArms()) files.addForms(static_cast<const CmadBaseCommander&>(kindOf(*unit)));
    }
    for (const RCTempSSkill& chosen : ownSkills_) files.addSkill(chosen.skill);
    for (const Side& wave : waves_) {
        for (KovUnitData* const rival : wave.all()) {
            files.addUnit(kindOf(*rival));
            if (rival->getbIsArms()) continue;
            for (const RCTempSSkill& known : static_cast<KovCommander*>(rival)->getvRivalTempSkills())
                files.addSkill(known.skill);
        }
    }
    for (const LandscapeTile& tile : landscapeOf(nBattleType, sBattleImage)) files.addFile(tile.file);
    return files;
}

// --- the end ---

// A report goes out once. One that finds the line broken waits until the game is back on its server.
void KovBattleManager::sendReport(const CMD_BATTLE_CTS_BATTLEEND& report) {
    // Lowered before the report leaves, so that the server's word on it cannot be overwritten
    // afterwards.
    if (nBattleType == BattleType::tower) bTowerFieldUpdate = false;
    // Holds its own copy of the report, because it may run long after the caller's is gone.
    const auto send = [this, report] {
        const auto onBattleEndRespone = [] { logInfo("接受到服务器战斗结果返回..."); };
        return request(this, report).answer(BATTLE_STC_ENDRESPONSE, onBattleEndRespone).send();
    };
    if (!scenes().getbIsReConnecting() && send()) return;
    // The observer can be called at more than one reconnect. The shared flag stops it after the
    // first send that succeeds, while a failed one leaves it false and the next call tries again.
    observe(this, CRT_STC_SendInfoFinish, [send, isSent = std::make_shared<bool>()] { *isSent = *isSent || send(); });
}

// Timers and actions are stopped before the units are cleared. From then on the ended state makes
// BattleTickFrame and onPushStory return at once.
void KovBattleManager::ResetbattleData() {
    scheduler().cancelAll(this);
    clock_.clear();
    skills_.ClearAllActions();
    clearUnits();
    nBattleProgress = BattleProgressType::ended;
    bIsBatchChanging = false;
}
