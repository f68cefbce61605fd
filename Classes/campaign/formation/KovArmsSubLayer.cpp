/*
 * Lets the player put soldiers into the two rows of the board and change the commander's form,
 * working on guids until the lineup is handed to the store. A tap in the list passes the refusals,
 * then join gives the soldier an icon and a place in his row, and arrange moves everybody to their
 * columns and renews the totals. A tap on the board or on a minus badge takes the reverse way
 * through onSelArmClicked. The rows and icons_ must name the same soldiers at all times, because
 * isChosen and isFull ask icons_ while places and saving go by the rows.
 */
#include "Classes/campaign/formation/KovArmsSubLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/campaign/formation/KovEBArmsDescLayer.h"
#include "Classes/campaign/formation/KovInitCommanderSelLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/units/CommanderColumn.h"
#include "Classes/ui/units/KovEmbArmCell.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using Mode = BattleType_Formation;

constexpr int kColumns = 5;
// The list is 232 high above this board, so two rows of 102 leave 28 for the third.
constexpr Size kPitch{112, 102};  // a third row peeps out, which tells that the list scrolls
constexpr Point kFirstInRow{43, 2};
constexpr Spot kCountCaption{{600, 43}, {1, 0.5f}}, kCount{{610, 43}, {0, 0.5f}};
constexpr Lettering kCaptionLetters{26, {187, 243, 255}}, kCountLetters{26, kCream};
// Mask and minus badge are both found by tag on the same list icon, so this tag must differ from
// the badge's 10010. The lower z keeps the mask beneath the badge, which has 150.
constexpr int kIconZ = 2, kMiningTag = 10011, kMiningZ = 25;

constexpr int kConfirmGuide = 1340043, kFormGuide = 1340087;
constexpr int kAnywhere = -1;
// The first of these that is open points at the free soldier who has this place in the list, or at the first free one.
constexpr struct {
    int menuId, index;
} kGuides[] = {{1340041, 2}, {1340042, 3}, {1340058, kAnywhere}, {1340061, kAnywhere}};

static bool ComparePosArgArm2(KovArms* a, KovArms* b) {
    // Compared from left to right, the larger first: of two soldiers with equal fight value the
    // one of higher level leads, then quality and the soldier id decide. Both need base data,
    // which strongestFirst makes sure of.
    const auto rank = [](KovArms& soldier) {
        return std::tuple(soldier.getnFight(), soldier.getnLevel(), soldier.getnQuality(),
                          soldier.getpBaseData()->getnSoldierId());
    };
    return rank(*a) > rank(*b);
}

static std::vector<std::string> strongestFirst() {
    std::vector<KovArms*> soldiers;
    for (KovArms* soldier : player().GetArms()) {
        if (soldier->getpBaseData()) soldiers.push_back(soldier);
    }
    // Soldiers equal in all four values keep the army's order. The result holds guids rather than
    // pointers, so each use looks the soldier up in the army as it is then.
    std::stable_sort(soldiers.begin(), soldiers.end(), ComparePosArgArm2);
    std::vector<std::string> guids;
    for (const KovArms* soldier : soldiers) guids.push_back(soldier->getsInstanceID());
    return guids;
}

KovArmsSubLayer* KovArmsSubLayer::create(Mode mode, std::shared_ptr<FormationStore> store) {
    return make<KovArmsSubLayer>(mode, std::move(store));
}

bool KovArmsSubLayer::init(Mode mode, std::shared_ptr<FormationStore> store) {
    initPicker({KovLayerIndex::armsSub, "i18n/Image/EmBattle/EmSoliderText.png", kUnitBoard, kConfirmGuide,
                "MSG_BATTLE_ResetAllArmsNonew"},
               mode, std::move(store));
    pBoard->addChild(places_ = UnitPlaces::create());
    placeLabel(pPanel, text("EM_Desc1"), kCaptionLetters, kCountCaption);
    pSelNum = placeLabel(pPanel, "", kCountLetters, kCount);
    addList(Grid::create<KovIcon>(
        {{kListWidth, listHeight()}, kColumns, kPitch, kFirstInRow},
        {[this] { return static_cast<int>(vAllArms.size()); }, [this] { return createListIcon(); },
         [this](KovIcon& icon, int index) { fillListIcon(icon, index); }}));

    // The order counts: onUpdateICStatus needs the commander's icon, and takeSoldiers adds up
    // totals through lineup(), which needs the form that onUpdateICStatus sets. The list is still
    // empty up to here and gets its entries from takeSoldiers.
    const Lineup saved = store_->read();
    addCommander();
    onUpdateICStatus(saved.form);
    takeSoldiers(saved.soldiers());
    notifications().observe(this, "MSG_SLOR_ListUpdate", [this](Object*) { takeSoldiers(lineup().soldiers()); });
    observeWhileShown(this, "MSG_BATTLE_UpdateICStatus", [this](Object* form) {
        onUpdateICStatus(static_cast<int>(static_cast<Value*>(form)->integer()));
    });
    return true;
}

// Builds list and board anew from the army as it is now.
void KovArmsSubLayer::takeSoldiers(const Guids& chosen) {
    // The rows can be cleared although the caller may be passing on the present choice, because
    // lineup() works on copies of them.
    for (const auto& [guid, icon] : std::exchange(icons_, {})) icon->removeFromParent();
    vSLandUnits.clear();
    vSSkyUnits.clear();
    for (const std::string& guid : chosen) {
        KovArms& soldier = *player().GetArmsByInstanceId(guid);
        // A saved choice is not taken on trust: soldiers without base data, repeated guids and
        // those beyond the limit of the board or of their row are left out.
        if (soldier.getpBaseData() && !isChosen(guid) && !isFull() && rowOf(soldier).size() < Lineup::kMostInRow)
            join(soldier);
    }
    arrange(false);
    UpdateBGStatus();
    vAllArms = strongestFirst();
    // Comes last, since filling an icon reads vAllArms and asks isChosen for its check mark and
    // badge.
    pTableView->reloadKeepingOffset();
}

KovArmsSubLayer::Guids& KovArmsSubLayer::row(int space) {
    return space == UnitTemplate::kGround ? vSLandUnits : vSSkyUnits;
}

KovArmsSubLayer::Guids& KovArmsSubLayer::rowOf(KovArms& soldier) { return row(soldier.getpBaseData()->getnSpace()); }

// --- the list ---

KovIcon* KovArmsSubLayer::createListIcon() {
    KovIcon* const icon = KovIcon::create();
    // The list reuses its icons for other soldiers, so the handlers keep the icon and ask at the
    // tap whom it shows.
    icon->setClickEvent(this, unlessMoving([this, icon] { onArmsClick(*icon); }));
    icon->setUpdateArmsQuanObserver();
    addMinusBadge(*icon, [this, icon] { onSelArmClicked(icon->getpArms()->getsInstanceID()); });
    Sprite* const mask =
        placePicture(icon, "Public_V2_EM_BingZhongHeiSeMengBan.png", {{}, {0, 0}, kMiningZ, kMiningTag});
    placePicture(mask, "Mining_KaiCaiZhong.png", middle());
    return icon;
}

void KovArmsSubLayer::fillListIcon(KovIcon& icon, int index) {
    const std::string& guid = vAllArms[static_cast<size_t>(index)];
    KovArms* const soldier = player().GetArmsByInstanceId(guid);
    // The army may have changed since the guids were collected, so a guid can lead to nobody.
    if (!soldier) return icon.setVisible(false);
    UnitMarks marks = withDetails(store_->showsHealth());
    marks.isChecked = isChosen(guid);
    marks.isRinged = guid == sShowSelGuid;
    marks.showsNew = true;
    icon.setArms(soldier, marks);
    showMinusBadge(icon, isChosen(guid));
    // The mask needs both: he is mining, and the store turns him down. With a store that accepts
    // him he looks like the others.
    icon.childByTag(kMiningTag)->setVisible(soldier->getbIsInMining() && !store_->refusal(*soldier).empty());
    setGuideMenu(icon, guideMenuAt(index));
}

int KovArmsSubLayer::guideMenuAt(int index) const {
    const auto isFree = [this](const std::string& guid) { return !isChosen(guid); };
    const auto place = vAllArms.begin() + index;
    // Indices count from 0, so 2 means the third soldier. For kAnywhere nobody before this place
    // may be free: if only the first soldier is chosen, index 1 qualifies, but index 2 does not,
    // because index 1 is still free. The order of kGuides decides when several fit the same icon.
    for (const auto& guide : kGuides) {
        const bool isMeant =
            guide.index == index || (guide.index == kAnywhere && std::none_of(vAllArms.begin(), place, isFree));
        if (isMeant && isFree(*place) && KovIcon::CheckIsActive(guide.menuId)) return guide.menuId;
    }
    return 0;
}

// --- choosing ---

void KovArmsSubLayer::onArmsClick(KovIcon& listIcon) {
    const std::string guid = listIcon.getpArms()->getsInstanceID();
    KovArms* const soldier = player().GetArmsByInstanceId(guid);
    if (!soldier) return;
    // Whom the store refuses is not even described. Someone already chosen is only described, and
    // someone for whom the board has no room gets the warning and the description.
    if (const std::string why = store_->refusal(*soldier); !why.empty()) return KovWarningBox::show(why);
    if (isChosen(guid)) return doChangeSelectArms(guid);

    if (const std::string why = boardRefusal(*soldier); !why.empty()) {
        KovWarningBox::show(why);
    } else {
        KovSoundManager::sharedInstance()->PlaySoundEffect(kChooseSound);
        // The new icon is first laid over the one in the list, so that arrange lets it glide from
        // there. The markers are left alone until onIconMoveEnd, when it has arrived.
        startAt(join(*soldier), listIcon);
        arrange(true);
        pTableView->refill(listIcon.tag());
    }
    doChangeSelectArms(guid);
}

std::string KovArmsSubLayer::boardRefusal(KovArms& soldier) {
    if (isFull()) return text("EM_Desc3");
    // rowOf answers a reference to one of the two members, so comparing addresses tells which row
    // is full and picks the words.
    if (const Guids& own = rowOf(soldier); own.size() >= Lineup::kMostInRow)
        return &own == &vSLandUnits ? text("EM_Desc4") : text("EM_Desc5");
    return isFallen(soldier) ? text("EM_Desc16") : "";
}

bool KovArmsSubLayer::isFallen(const KovArms& soldier) const {
    // Health counts only where the store shows it; elsewhere a soldier with none left may still
    // join.
    return store_->showsHealth() && soldier.getfPreTowerHp() <= 0;
}

// His icon is yet to be brought to its place.
KovIcon& KovArmsSubLayer::join(KovArms& soldier) {
    const std::string guid = soldier.getsInstanceID();
    // Entering him here makes isChosen true and raises the count for isFull, so the row has to get
    // him in the same call. The callers place the icon afterwards.
    KovIcon* const icon = icons_[guid] = KovIcon::create();
    icon->setArms(&soldier, withDetails(store_->showsHealth()));
    icon->setClickEvent(this, unlessMoving([this, guid] { onSelArmClicked(guid); }));
    place(pBoard, icon, {{}, {0, 0}, kIconZ});
    rowOf(soldier).push_back(guid);
    return *icon;
}

// A tap on his icon on the board, or on his minus badge in the list.
void KovArmsSubLayer::onSelArmClicked(std::string guid) {
    // The guid comes by value because the handler that passes it may hold the only copy, and can
    // go with the icon removed below. It must belong to someone on the board, as extract would
    // otherwise have no icon to give; the badge is shown only for the chosen.
    KovSoundManager::sharedInstance()->PlaySoundEffect(kRemoveSound);
    for (Guids* own : {&vSLandUnits, &vSSkyUnits}) own->erase(std::remove(own->begin(), own->end(), guid), own->end());
    icons_.extract(guid).mapped()->removeFromParent();
    arrange(true);
    // Done at once, unlike after joining: when the last of a row leaves, nobody has to move up and
    // no end of a glide would follow.
    UpdateBGStatus();
    // The list is not in the order of the board, so his index is searched for; refilling that one
    // icon clears his check mark and badge.
    pTableView->refill(static_cast<int>(std::find(vAllArms.begin(), vAllArms.end(), guid) - vAllArms.begin()));
}

void KovArmsSubLayer::doChangeSelectArms(const std::string& guid) {
    // Kept for list icons that are filled later, for example after scrolling, while the
    // notification is for those already showing.
    sShowSelGuid = guid;
    notifications().post("MSG_BATTLE_UpdateArmsQuan", Value::create(guid));
    showDescription(KovEBArmsDescLayer::create(guid));
}

// --- the board ---

void KovArmsSubLayer::arrange(bool glides) {
    for (const int space : {UnitTemplate::kGround, UnitTemplate::kSky}) {
        Guids& own = row(space);
        // The row is emptied and filled again in the order that unitsInRow answers, so a newcomer
        // may land between others and push them on.
        for (const KovUnitData* unit : unitsInRow(std::exchange(own, {}))) {
            own.push_back(unit->getsInstanceID());
            KovIcon& icon = *icons_.at(own.back());
            // The size is taken after the push, so the first soldier gets column 1 and the
            // commander's column 0 stays free. Icons already in place do not glide.
            const Point at = UnitPlaces::at(space, own.size());
            glides ? glide(icon, at) : icon.setPosition(scaled(at));
        }
    }
    showTotals();
}

void KovArmsSubLayer::showTotals() {
    // The commander has no entry in icons_, so he is added apart, here with his fight value and
    // below with the 1 on both sides of the count. A board without soldiers therefore starts at 1.
    int fight = player().GetCommander()->getnFight();
    for (const KovUnitData* unit : unitsInRow(lineup().soldiers())) fight += unit->getnFight();
    showFight(fight);
    pSelNum->setText(std::to_string(icons_.size() + 1) + "/" + std::to_string(Lineup::kMostSoldiers + 1));
}

void KovArmsSubLayer::UpdateBGStatus() { places_->showFull(isFull()); }

void KovArmsSubLayer::onIconMoveEnd() {
    FormationPicker::onIconMoveEnd();
    UpdateBGStatus();
}

// --- the commander ---

static Node* createFormFace(const char* plate, const char* words) {
    Sprite* const face = createPicture(plate);
    placePicture(face, words, middle());
    return face;
}

void KovArmsSubLayer::addCommander() {
    place(pBoard, pCommanderIcon = KovIcon::create(), {{}, {0, 0}, kIconZ});
    // Without a choice of forms pICItem stays null, which onUpdateICStatus relies on to leave the
    // other row's commander place as it is.
    if (!canChangeForm()) return;
    pICItem = KovMovableSprite::create();
    pICItem->setImage(createFormFace("Image/Public/Public_EmICPress_N.png", "i18n/Image/EmBattle/EmChangeText_N.png"),
                      createFormFace("Image/Public/Public_EmICPress_S.png", "i18n/Image/EmBattle/EmChangeText_S.png"));
    pICItem->setClickEvent(this, unlessMoving([this] { onICItemClicked(); }));
    place(pBoard, pICItem, {{}, {0, 0}, 1});
    if (nBattleType == Mode::chapter) pICItem->SetMenuId(kFormGuide, pUILayer);
}

void KovArmsSubLayer::onICItemClicked() {
    // Base data may be missing, and then the layer is told that he is not male.
    const CmadBaseCommander* const own = player().GetCommander()->getpBaseData();
    scenes().pushPopupLayer(KovInitCommanderSelLayer::create(nCmdTempId, own && own->getnGender() == KovGender::male));
}

void KovArmsSubLayer::onUpdateICStatus(int form) {
    const CmadBaseCommander* const own = player().GetCommander()->getpBaseData();
    // An unknown form gives way to the commander's own id. If he has no base data either, the
    // unknown form stays and commanderSpace falls back to the ground row.
    nCmdTempId = player().GetCommanderById(form) || !own ? form : own->getnCmadId();
    pCommanderIcon->setCommander(player().GetCommander(), withDetails(store_->showsHealth()), nCmdTempId);
    const int space = commanderSpace(),
              other = space == UnitTemplate::kGround ? UnitTemplate::kSky : UnitTemplate::kGround;
    pCommanderIcon->setPosition(scaled(UnitPlaces::at(space, 0)));
    places_->cover(space);
    // The button to change the form stands in the commander's place of the row he is not in: with
    // a ground form he is on the ground and the button in the sky row. Soldiers keep their rows,
    // since those depend on their own data.
    if (!pICItem) return;
    pICItem->setPosition(scaled(UnitPlaces::at(other, 0)));
    places_->cover(other);
}

int KovArmsSubLayer::commanderSpace() const {
    const CmadBaseCommander* const form = player().GetCommanderById(nCmdTempId);
    return form ? form->getnSpace() : UnitTemplate::kGround;
}

// --- saving ---

Lineup KovArmsSubLayer::lineup() const {
    Lineup chosen{vSLandUnits, vSSkyUnits, {}, nCmdTempId};
    // The commander goes first into the copied row of his form. The members themselves stay free
    // of him, so the limits for soldiers can go by their sizes.
    Guids& his = commanderSpace() == UnitTemplate::kGround ? chosen.ground : chosen.sky;
    his.insert(his.begin(), player().GetCommander()->getsInstanceID());
    return chosen;
}

std::string KovArmsSubLayer::question() const {
    // Each row is capped at kMostInRow before the sum is capped at kMostSoldiers, so a crowd of
    // ground soldiers can't make up for missing sky ones. The fallen and refused don't count
    // unless they already stand on the board.
    std::map<int, size_t> rows;  // how many could stand in each
    for (const std::string& guid : vAllArms) {
        KovArms* const soldier = player().GetArmsByInstanceId(guid);
        if (!soldier || (!isChosen(guid) && (isFallen(*soldier) || !store_->refusal(*soldier).empty()))) continue;
        size_t& row = rows[soldier->getpBaseData()->getnSpace()];
        row = std::min(row + 1, Lineup::kMostInRow);
    }
    const size_t most = std::min(rows[UnitTemplate::kGround] + rows[UnitTemplate::kSky], Lineup::kMostSoldiers);
    // With three on the board and five who could stand there, the question names 5; with five
    // there is none and the saving goes ahead.
    return icons_.size() < most ? text("EM_Desc12", static_cast<int>(most)) : "";
}

// A server sends the units that it has taken, and that is announced by itself.
void KovArmsSubLayer::onContinueEmb() { store_->saveUnits(lineup(), whenSaved(store_->isKeptOnDevice())); }
