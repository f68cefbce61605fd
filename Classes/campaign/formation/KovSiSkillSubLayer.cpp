/*
 * Lets the player choose science skills for a formation and puts them on its board. The choice
 * lives in two parallel vectors, the indexes and their board icons, while the list shows the
 * usable skills in an order that is sorted once. A tap in the list goes through mayJoin and join,
 * and a removal through onSelArmClicked; both end in arrange, which sends the icons to their
 * columns and adds up the fight value. The store is read in init and written only in
 * onContinueEmb.
 */
#include "Classes/campaign/formation/KovSiSkillSubLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/campaign/formation/KovEBSiSkillDescLayer.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/ui/units/KovSiSkillIcon.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using Icon = KovSiSkillIcon;

constexpr int kColumns = 5;
constexpr Size kPitch{122, 143};
constexpr Point kFirstInRow{23, 38};

constexpr int kConfirmGuide = 1340038;
// Places count from 0, so these are the third and fourth icons of the list.
constexpr struct { int menuId, place; } kGuides[] = {{1340036, 2}, {1340037, 3}};

// Higher levels come first, then lower activation levels, then smaller template ids. Tuples
// compare upwards, hence the minus: level 5 becomes -5 and so stands before level 3 with its -3.
static bool ComparSkill(const KovScienceSkill* a, const KovScienceSkill* b) {
    const auto rank = [](const KovScienceTempSkill& skill) {
        return std::tuple(-skill.getnLevel(), skill.getnActivateLevel(), skill.getnTempSkillId());
    };
    return rank(*a->getpTempSkill()) < rank(*b->getpTempSkill());
}

// An index that isn't there gives the size of the vector, not -1.
static int placeIn(const std::vector<int>& skills, int index) {
    return static_cast<int>(std::find(skills.begin(), skills.end(), index) - skills.begin());
}

KovSiSkillSubLayer* KovSiSkillSubLayer::create(BattleType_Formation mode, std::shared_ptr<FormationStore> store) {
    return make<KovSiSkillSubLayer>(mode, std::move(store));
}

bool KovSiSkillSubLayer::init(BattleType_Formation mode, std::shared_ptr<FormationStore> store) {
    initPicker({KovLayerIndex::siSkillSub, "i18n/Image/EmBattle/EmSSkillText.png", kSkillBoard, kConfirmGuide,
                "MSG_BATTLE_ResetAllSkillNonew"},
               mode, std::move(store));
    placeSkillPlaces(pBoard);
    for (const int index : store_->read().skills) {
        // Saved skills pass the same test as tapped ones: an index the commander lacks, a repeat
        // or one beyond the limit is dropped, and the rest keep their order.
        if (mayJoin(index)) join(index);
    }
    arrange();

    std::vector<KovScienceSkill*> usable = KovCommandManager::sharedInstance()->GetCanUseScienceSkill();
    std::sort(usable.begin(), usable.end(), ComparSkill);
    // The list keeps indexes instead of pointers, and fillListIcon looks the skill up again each
    // time.
    for (const KovScienceSkill* skill : usable) vAllCanUseSkills.push_back(skill->getnSkillIndex());
    addList(Grid::create<Icon>(
        {{kListWidth, listHeight()}, kColumns, kPitch, kFirstInRow},
        {[this] { return static_cast<int>(vAllCanUseSkills.size()); }, [this] { return createListIcon(); },
         [this](Icon& icon, int place) { fillListIcon(icon, place); }}));
    pTableView->reload();
    if (usable.empty()) placeLabel(pTableView->parent(), text("EM_NoSkills"), {26, kDimBlue}, middle());
    return true;
}

bool KovSiSkillSubLayer::CheckSelSkill(int index) const {
    return std::find(vSelSkills.begin(), vSelSkills.end(), index) != vSelSkills.end();
}

bool KovSiSkillSubLayer::mayJoin(int index) const {
    return skillAt(index) && !CheckSelSkill(index) && vSelSkills.size() < Lineup::kMostSkills;
}

// --- the list ---

Icon* KovSiSkillSubLayer::createListIcon() {
    Icon* const icon = Icon::create();
    // The grid can fill the same icon with another skill later, so both handlers ask it for its
    // skill when tapped instead of capturing an index.
    icon->setClickEvent(this, unlessMoving([this, icon] { onArmsClick(*icon); }));
    icon->setUpdateSiSkillQuanObserver();
    addMinusBadge(*icon, [this, icon] { onSelArmClicked(icon->getnSiSkill()); });
    return icon;
}

void KovSiSkillSubLayer::fillListIcon(Icon& icon, int place) {
    const int index = vAllCanUseSkills[static_cast<size_t>(place)];
    unsigned marks = Icon::kName | Icon::kLevel | Icon::kNew;
    if (CheckSelSkill(index)) marks |= Icon::kChosen;
    if (index == nShowSelIndex) marks |= Icon::kRing;
    icon.setSkill(skillAt(index), marks);
    showMinusBadge(icon, CheckSelSkill(index));
    // Starts from 0 at each fill, so an icon doesn't keep the menu id of the place it showed
    // before. A guide applies only while its skill is still unchosen.
    int guideMenu = 0;
    for (const auto& guide : kGuides) {
        if (guide.place == place && !CheckSelSkill(index) && Icon::CheckIsActive(guide.menuId))
            guideMenu = guide.menuId;
    }
    setGuideMenu(icon, guideMenu);
}

// --- choosing ---

void KovSiSkillSubLayer::onArmsClick(Icon& listIcon) {
    // Set first, because the refill below reads it to draw the ring. The tapped skill is described
    // even if it can't join, being chosen already or finding the board full.
    nShowSelIndex = listIcon.getnSiSkill();
    if (mayJoin(nShowSelIndex)) {
        KovSoundManager::sharedInstance()->PlaySoundEffect(kChooseSound);
        // startAt has to come before arrange, whose glide takes the new icon from there to its
        // column.
        startAt(join(nShowSelIndex), listIcon);
        arrange();
        pTableView->refill(listIcon.tag());
    }
    notifications().post("MSG_BATTLE_UpdateSiSkillQuan", Value::create(nShowSelIndex));
    showDescription(KovEBSiSkillDescLayer::create(nShowSelIndex));
}

// Callers must ask mayJoin first, since the skill is dereferenced and the limit isn't checked
// here. The size before the push is the new column: with two skills chosen, the third goes to
// column 2. Icon and index are both appended, which keeps the vectors paired.
Icon& KovSiSkillSubLayer::join(int index) {
    Icon* const icon = vSelIcons.emplace_back(placeSkill(pBoard, *skillAt(index), vSelSkills.size()));
    icon->setClickEvent(this, unlessMoving([this, index] { onSelArmClicked(index); }));
    vSelSkills.push_back(index);
    return *icon;
}

// A tap on its icon on the board, or on its minus badge in the list.
void KovSiSkillSubLayer::onSelArmClicked(int index) {
    KovSoundManager::sharedInstance()->PlaySoundEffect(kRemoveSound);
    // The column is looked up at the tap because it shifts: when 7 leaves the choice 7, 4, 9,
    // skill 4 moves from column 1 to 0. Both vectors must lose the same column.
    const int column = placeIn(vSelSkills, index);
    vSelIcons[static_cast<size_t>(column)]->removeFromParent();
    vSelIcons.erase(vSelIcons.begin() + column);
    vSelSkills.erase(vSelSkills.begin() + column);
    arrange();
    pTableView->refill(placeIn(vAllCanUseSkills, index));
}

// Sends each icon to the place of its current column, which closes the gap after a removal. The
// fight value is summed afresh each time, so it can't drift, and an empty board shows 0.
void KovSiSkillSubLayer::arrange() {
    int fight = 0;
    for (size_t column = 0; column < vSelIcons.size(); ++column) {
        glide(*vSelIcons[column], skillPlace(column));
        fight += vSelIcons[column]->getpSiSkillTemplate()->getnFight();
    }
    showFight(fight);
}

// --- saving ---

std::string KovSiSkillSubLayer::question() const {
    // The player isn't asked to fill places he has no skills for: with only 2 usable skills and a
    // higher limit, choosing 1 brings up the question and choosing 2 doesn't.
    const size_t most = std::min(vAllCanUseSkills.size(), Lineup::kMostSkills);
    return vSelSkills.size() < most ? text("EM_Desc13", static_cast<int>(most)) : "";
}

// Saves the indexes in board order, the order in which init fills the columns.
void KovSiSkillSubLayer::onContinueEmb() { store_->saveSkills(vSelSkills, whenSaved(true)); }
