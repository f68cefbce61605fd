/*
 * Shows who holds a field of the tower and leads from there to the formation and the fight. The
 * popup keeps a pointer to the manager's field and turns it into a temporary Defender each time
 * the board is drawn, so a redraw picks up whatever the field holds by then. The buttons are
 * placed once, while title, header and board lie in a content node that is emptied and refilled.
 * Closing it tells the tower map to bring the player's figure up to date.
 */
#include "Classes/pvp/tower/KovFieldDataLayer.h"

#include <tuple>

#include "Classes/Network/Request.h"
#include "Classes/battle/FormationStore.h"
#include "Classes/battle/rules/Numbers.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/pvp/tower/KovPvpTowerManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/Portrait.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "msgcode.pb.h"

using namespace engine;

constexpr Size kSize{556, 548}, kInfoSize{510, 112};
constexpr Spot kPanel{{290, 20}, {0, 0}}, kTitle{{268, 506}}, kInfo{{278, 418}}, kBoard{{278, 230}}, kFight{{278, 58}};
constexpr Spot kPortrait{{66, 61}}, kFloor{{310, 56}};  // on the box
constexpr Lettering kFloorLetters{30, kPaleBlue};
constexpr const char* kScene = "2";

// Sorts in descending order: units that are no arms come first, then star decides, then quality,
// then level. A soldier with star 5 and quality 1 thus stands before one with star 4 and quality
// 3. Equal units give false both ways, as a sort requires.
static bool CompareTFPos(KovUnitData& a, KovUnitData& b) {
    const auto rank = [](KovUnitData& unit) {
        return std::tuple(!unit.getbIsArms(), unit.getnStar(), unit.getnQuality(), unit.getnLevel());
    };
    return rank(a) > rank(b);
}

static Defender defenderOf(const KovTowerFieldData& field) {
    Defender defender;
    const CmadBaseCommander* const kind =
        KovProtagonistManager::sharedInstance()->GetCommanderById(field.getnCommanderId());
    // An unknown commander is only logged; the soldiers and skills are still shown.
    if (!kind)
        logWarning("a defender has the unknown commander %d", field.getnCommanderId());
    else if (KovCommander* commander =
                 defender.setCommander(field.getnCInitType(), kind->getnGender(), field.getnCommanderLv()))
        commander->setfPreTowerHp(shareOf(field.getnCommanderCurHp(), field.getnCommanderMaxHp()));
    for (const KovTowerSoldierData& data : field.getvSoldierList()) {
        if (KovArms* const soldier = defender.addSoldier(data.nTempleteId, data.nLevel, data.nQuality, data.nStar))
            soldier->setfPreTowerHp(shareOf(data.nCurHp, data.nMaxHp));
    }
    for (const RCTempSSkill& known : field.getvSkills()) defender.vSkillTemplates.push_back(known.skill);
    return defender;
}

KovFieldDataLayer* KovFieldDataLayer::create(const KovTowerFieldData& field, int index) {
    return make<KovFieldDataLayer>(field, index);
}

bool KovFieldDataLayer::init(const KovTowerFieldData& field, int index) {
    initPanel(KovLayerIndex::fieldData, "Public_V2_ErJiMianBanDi01.png", kSize, kPanel);
    // Not a copy: the field has to outlive the popup.
    pFieldData = &field;
    nFieldIndex = index;
    // Has to exist before showDefender() runs, which empties and fills it.
    pPanel->addChild(content_ = Node::create());
    addCloseButton();
    placeButton(pPanel, "Public_V2_Btn_FIGHT_N.png", kFight, [this] { onFightButton(); });
    showDefender();
    // The field may have changed with the data that the server has sent again.
    observe(this, RuvEntity::CRT_STC_SendInfoFinish, [this] { showDefender(); });
    return true;
}

void KovFieldDataLayer::showDefender() {
    content_->removeAllChildren();
    placeTitle(content_, pFieldData->getsCommanderName(), kTitle);
    Node* const info = placeNineSlice(content_, "Image/Public/BG/Public_V2_XinXiKuang01.png", kInfoSize, kInfo);
    place(info, createPortrait(pFieldData->getsCommanderIconId(), pFieldData->getnCommanderLv()), kPortrait);
    const auto fields = static_cast<int>(pvpTower().GetAllFieldData().size());
    // Gives the place among all fields, such as 3/15.
    placeLabel(info, formatText("%s%d/%d", {text("Tower_Desc5"), nFieldIndex, fields}), kFloorLetters, kFloor);
    place(content_, createDefenderBoard(defenderOf(*pFieldData), {true, CompareTFPos}), kBoard);
}

void KovFieldDataLayer::onFightButton() const {
    play(UiSound::ok);
    // Takes the id by value instead of this, as the fight starts later from the formation, when
    // the popup may be gone.
    const auto fight = [id = pFieldData->getnTowerFieldId()](KovBaseView&) { pvpTower().challenge(id); };
    features().formation({BattleType_Formation::pvpTower, towerFormation(), kScene, fight});
}

void KovFieldDataLayer::shouldClose() {
    play(UiSound::close);
    close();
    // Posted after closing, so that a walk that is due begins once the map is free.
    notifications().post("MSG_Tower_UpdatePlayer");
}
