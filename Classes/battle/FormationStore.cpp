/*
 * Reads and saves the player's lineup for two kinds of battle behind one interface. The general
 * store sends changes to the server and reports success when the reply comes, while the tower
 * store writes straight into the battle manager and the commander. A Lineup names skills by index
 * and the messages name them by template id, so lineupOf and skillTemplates translate between the
 * two.
 */
#include "Classes/battle/FormationStore.h"

#include "Classes/Network/Request.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "battle.pb.h"
#include "engine/base/Log.h"

using namespace RuvEntity;

namespace {

// Needs a player who already has a commander, as the pointer is followed without a check.
KovCommander& commander() { return *player().GetCommander(); }

// 0 stands for no form.
int formFor(BattleType type) {
    const CmadBaseCommander* const form = formIn(type, commander(), true);
    return form ? form->getnCmadId() : 0;
}

// Saving changes nothing here: the server sends what it has taken.
class GeneralFormation : public FormationStore {
public:
    Lineup read() override {
        return {battle().getvSelfLandDatas(), battle().getvSelfSkyDatas(), battle().getvSelScienceSkills(),
                formFor(BattleType::chapter)};
    }

    // Ground and sky travel as one list, without their rows. lineupOf finds the row again from
    // each soldier's own template.
    void saveUnits(const Lineup& lineup, Saved saved) override {
        CMD_BATTLE_CTS_SETFORMATIONSOLDIER message;
        message.set_commanderform(KovCommandManager::GetCTypeFromCTempId(lineup.form));
        for (const std::string& guid : lineup.soldiers()) message.add_soldierlist(guid);
        send(message, saved);
    }

    void saveSkills(const std::vector<int>& skills, Saved saved) override {
        CMD_BATTLE_CTS_SETFORMATIONSKILL message;
        for (const int id : skillTemplates(skills)) message.add_skilllist(static_cast<uint32_t>(id));
        send(message, saved);
    }

private:
    // Both messages have a type and get the same reply, so one template serves them. The type is
    // set here, and the callers fill in the rest.
    template <class Message>
    static void send(Message& message, const Saved& saved) {
        using Reply = CMD_BATTLE_STC_SETFORMATIONRESPONSE;
        // Captures the callback by value: the reply comes after send has returned, when the
        // caller's own object may be gone.
        const auto refused = [saved](int result, const Reply&) {
            engine::logInfo("the formation was refused: %d", result);
            saved(false);
            return true;
        };
        message.set_type(PVE);
        request(&battle(), message).template answer<Reply>([saved](const Reply&) { saved(true); }, refused).send();
    }
};

class TowerFormation : public FormationStore {
public:
    Lineup read() override {
        // Comes first, since it may change the rows that are read next. Reading a tower lineup
        // therefore writes to the battle manager and to the commander.
        repair();
        return {battle().getvSelfLandDatas_pvp_tower(), battle().getvSelfSkyDatas_pvp_tower(),
                battle().getvSelScienceSkills_pvp_tower(), formFor(BattleType::tower)};
    }

    // The callback runs before this returns, unlike that of the general store, so the caller must
    // be ready for it by then.
    void saveUnits(const Lineup& lineup, Saved saved) override {
        battle().setvSelfLandDatas_pvp_tower(lineup.ground);
        battle().setvSelfSkyDatas_pvp_tower(lineup.sky);
        commander().setnTemplateId_BPvpTower(lineup.form);
        saved(true);
    }

    void saveSkills(const std::vector<int>& skills, Saved saved) override {
        battle().setvSelScienceSkills_pvp_tower(skills);
        saved(true);
    }

    bool isKeptOnDevice() const override { return true; }
    bool showsHealth() const override { return true; }

private:
    // The commander always goes in, and gets up again when he has fallen; soldiers stay down.
    static void repair() {
        // The share of health is a float, so anything below this tiny bound counts as none,
        // instead of a comparison with exactly 0.
        constexpr float kNoHealth = 0.00001f;
        // Steps in only when both rows are empty. The commander then stands alone in the row of
        // his current form, and on the ground when no form is found.
        if (battle().getvSelfLandDatas_pvp_tower().empty() && battle().getvSelfSkyDatas_pvp_tower().empty()) {
            const CmadBaseCommander* const form = formIn(BattleType::tower, commander(), true);
            if (form && form->getnSpace() == UnitTemplate::kSky)
                battle().setvSelfSkyDatas_pvp_tower({commander().getsInstanceID()});
            else
                battle().setvSelfLandDatas_pvp_tower({commander().getsInstanceID()});
        }
        // The setting is in percent and the record holds a share: 50 becomes 0.5. He is raised
        // before RemoveTowerZeroHpArms runs, so that call already meets him with his new health.
        if (commander().getfPreTowerHp() < kNoHealth)
            commander().setfPreTowerHp(KovJsonManager::getGlobalConfig("TowerCommanderDeadResumeHp").f() / 100);
        battle().RemoveTowerZeroHpArms();
    }
};

}  // namespace

// The ground row comes first, then the sky, each in its order. A guid that GetArmsByInstanceId
// does not know is left out, so a soldier who is gone is not sent.
std::vector<std::string> Lineup::soldiers() const {
    std::vector<std::string> guids;
    for (const auto* row : {&ground, &sky}) {
        for (const std::string& guid : *row) {
            if (player().GetArmsByInstanceId(guid)) guids.push_back(guid);
        }
    }
    return guids;
}

Lineup lineupOf(int formType, const std::vector<std::string>& soldiers, const std::vector<int>& skills) {
    Lineup lineup;
    // A null template, or one of neither space, puts the guid in no row, and so it drops out of
    // the lineup.
    const auto place = [&lineup](const std::string& guid, const UnitTemplate* base) {
        if (base && base->getnSpace() == UnitTemplate::kGround) lineup.ground.push_back(guid);
        if (base && base->getnSpace() == UnitTemplate::kSky) lineup.sky.push_back(guid);
    };
    if (const CmadBaseCommander* own = commander().getpBaseData()) {
        // The form comes as a type, and the commander's gender decides which template of that type
        // is his.
        lineup.form =
            KovCommandManager::GetCTempIdFromCType(static_cast<CommanderFormType>(formType), own->getnGender());
        // His row follows from the chosen form and not from his base data, as a form may move him
        // between ground and sky. He is placed before the soldiers and so stands first in his row.
        place(commander().getsInstanceID(), player().GetCommanderById(lineup.form));
    }
    for (const std::string& guid : soldiers) {
        if (KovArms* soldier = player().GetArmsByInstanceId(guid)) place(guid, soldier->getpBaseData());
    }
    for (const int id : skills) {
        // A negative index means that the skill is unknown here, and it is left out.
        const int index = KovCommandManager::sharedInstance()->getSkillIndexByTemplateId(id);
        if (index >= 0) lineup.skills.push_back(index);
    }
    return lineup;
}

// Answers null also for a skill that has no template, so callers may use getpTempSkill() without a
// check of their own.
const KovScienceSkill* skillAt(int index) {
    const KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByIndex(index);
    return skill && skill->getpTempSkill() ? skill : nullptr;
}

// The order is kept, but the result may be shorter: if the second of three indexes has no skill,
// two ids come back. Positions in the two lists must not be matched.
std::vector<int> skillTemplates(const std::vector<int>& indexes) {
    std::vector<int> ids;
    for (const int index : indexes) {
        if (const KovScienceSkill* skill = skillAt(index)) ids.push_back(skill->getpTempSkill()->getnTempSkillId());
    }
    return ids;
}

// The stores have no fields of their own, so separate ones of a kind work on the same formation.
std::shared_ptr<FormationStore> generalFormation() { return std::make_shared<GeneralFormation>(); }
std::shared_ptr<FormationStore> towerFormation() { return std::make_shared<TowerFormation>(); }
