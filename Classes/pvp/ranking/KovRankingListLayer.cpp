/*
 * Shows one ranking at a time and asks KovRankingListManager for its contents. A request goes out,
 * the manager stores the reply and posts a refresh, and refreshUI turns the reply's records into
 * RankingEntry values that the own bar and the table both draw from. A tap follows the same path:
 * the chosen row is noted in the manager, the formation is requested, and the card opens when its
 * message comes. While the view is covered, askAgain only marks the list as stale, and willShow
 * makes up for it.
 */
#include "Classes/pvp/ranking/KovRankingListLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/arena/KovArenaEnemyDetail.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "Classes/pvp/arena/KovArenaRuleLayer.h"
#include "Classes/pvp/ranking/KovRankingListGuildTipsLayer.h"
#include "Classes/pvp/ranking/KovRankingListManager.h"
#include "Classes/pvp/ranking/KovRankingListRuleLayer.h"
#include "Classes/pvp/ranking/KovRankingListTipsLayer.h"
#include "Classes/pvp/ranking/RankingMenu.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/lists/Grid.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kPanel{1105, 550}, kFrame{1119, 565}, kListGround{841, 550};
constexpr Point kPanelAt{15, 15};
constexpr Spot kListGroundAt{{264, 0}, {0, 0}}, kDivider{{262, 275}}, kNamePlate{{150, 527}}, kMenu{{26, 14}, {0, 0}};
constexpr Spot kOwnBar{{292, 408}, {0, 0}}, kRuleButton{{690, 62}, {0.5f, 0.5f}, 2}, kTable{{292, 12}, {0, 0}};
constexpr Spot kEmptyWords{{682, 262}};
// The table's foot is at y 12, so it ends at 402, just under the own bar at 408. Without the bar
// initSelfInfo adds one row pitch: 390 + 132 = 522, which ends at 534 within the panel's 550.
constexpr Size kTableView{790, 390};
constexpr float kRowPitch = 132;

KovRankingListLayer* KovRankingListLayer::create(Type type) {
    return RankingMenu::checkOpenLevel(type) ? make<KovRankingListLayer>(type) : nullptr;
}

void KovRankingListLayer::show(int type) {
    // The number comes from outside the enum, so one that names no list is ignored before the
    // cast.
    if (RankingListType_IsValid(type)) scenes().pushView(create(static_cast<Type>(type)));
}

// The menu, the bar and the table must exist before the observers are set, since refreshUI uses
// them all. The request comes last, and its reply arrives as the refresh message.
bool KovRankingListLayer::init(Type type) {
    KovBaseView::init(KovLayerIndex::rankingList);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel();
    initBG();
    place(pBackPanel, menu_ = RankingMenu::create(type), kMenu);
    initList();

    notifications().observe(this, "MSG_RankList_Refresh", [this](Object*) { refreshUI(); });
    notifications().observe(this, "MSG_RankList_ShowTips", [this](Object*) { onAddTipsLayer(); });
    // The server sends no list by itself.
    notifications().observe(this, "MSG_LEVEL_Update", [this](Object*) { askAgain(); });
    notifications().observe(this, "MSG_Arena_DataUpdated", [this](Object*) {
        // Arena data can change without moving the player, so a new list is requested only when
        // the rank differs from the one in the own bar.
        if (nCurType == Arena_RealTime && own_.rank != arena().getnRank()) askAgain();
    });
    for (const MsgCode news : {CRT_STC_SendInfoFinish, GLOB_STC_NEWDAY}) observe(this, news, [this] { askAgain(); });
    rankings().onRank_Req(type);
    return true;
}

void KovRankingListLayer::initBG() {
    pBackPanel = placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_TouMingDi.png", kPanel, {kPanelAt, {0, 0}});
    placeNineSlice(pBackPanel, "Image/Public/BG/Public_BG_JianBianDi.png", kListGround, kListGroundAt);
    placePicture(pBackPanel, "Public_Dec_GeXian_New.png", kDivider);
    placeBigFrame(pBackPanel, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrame, middle());
    placeNamePlate(pBackPanel, "RankList.png", kNamePlate);
}

void KovRankingListLayer::initList() {
    place(pBackPanel, pSelfPanel = RankingRow::create(RankingRow::Kind::own), kOwnBar);
    // A child of the own bar, so it is hidden along with it.
    ruleButton_ = placeButton(pSelfPanel, "Public_Btn_PaiHangGuiZe_N.png", kRuleButton, text("RankList_Rule"),
                              kOnRoundButton, [this] { onRuleClick(); });
    // Hidden until the first list has come, as there is no entry to show before that.
    pSelfPanel->setVisible(false);

    // The grid calls these back for the number of rows, for a new row and for its contents, so it
    // always draws from entries_ as it is now. After entries_ changes it has to be reloaded.
    pTableView = Grid::create<RankingRow>(
        {kTableView, 1, {kTableView.width, kRowPitch}, {0, kRowPitch - RankingRow::kSize.height}},
        {[this] { return static_cast<int>(entries_.size()); },
         [] { return RankingRow::create(RankingRow::Kind::listed); },
         [this](RankingRow& row, int index) { fillRow(row, index); }});
    place(pBackPanel, pTableView, kTable);

    pEmptyLabel = placeLabel(pBackPanel, text("RankList_Info_0"), {34}, kEmptyWords);
    pEmptyLabel->setVisible(false);
}

void KovRankingListLayer::willShow() {
    KovBaseView::willShow();
    // Cleared before askAgain(), which would otherwise only mark the list as stale once more.
    isCovered_ = false;
    if (isStale_) askAgain();
}

void KovRankingListLayer::willHide() {
    isCovered_ = true;
    KovBaseView::willHide();
}

void KovRankingListLayer::askAgain() {
    // One assignment covers both cases: covered, the list becomes stale and nothing is sent;
    // visible, the mark is cleared and the request goes out. Several changes behind another view
    // thus cost a single request on return. As isCovered_ starts true, this also holds before the
    // view is first shown.
    isStale_ = isCovered_;
    // Before the first reply nCurType is empty, and the type that init requested is taken from the
    // manager.
    if (!isStale_) rankings().onRank_Req(nCurType.value_or(rankings().getnRankListType()));
}

// --- the list at hand ---

template <class Character>
static RankingEntry entryOf(const Character& one, uint32_t value) {
    // Arena and fight records share these fields and differ only in the name of their score, which
    // the overloads below pass in as the value.
    return {bounded(one.rank()), one.changerank(),     one.guid(),    one.name(),
            one.icon(),          bounded(one.level()), bounded(value)};
}

static RankingEntry entryOf(const ArenaCharacter& one) { return entryOf(one, one.totalfight()); }
static RankingEntry entryOf(const FightCharacter& one) { return entryOf(one, one.total()); }

// No two guilds have the same name.
static RankingEntry entryOf(const Rank_LeagueInfo& one) {
    // The name stands in for the guid, so fillRow recognises the player's own guild by it. Guild
    // records give no change of rank and no level here, hence the zeros.
    return {one.rank(), 0, one.leaguename(), one.leaguename(), one.icon(), 0, one.vatality()};
}

// Another list is shown from its top; the same one stays where the player has scrolled to.
void KovRankingListLayer::refreshUI() {
    const Type type = rankings().getnRankListType();
    // exchange stores the new type and yields the old one. An empty nCurType equals no type, so
    // the first list counts as another one and is shown from its top.
    const bool isSame = std::exchange(nCurType, type) == type;
    entries_.clear();
    // Generic because the three lists hold different message types; entryOf is chosen by the type
    // of the record. The order of the reply is kept.
    const auto take = [this](const auto& own, const auto& list) {
        own_ = entryOf(own);
        for (const auto& one : list) entries_.push_back(entryOf(one));
    };
    if (type == Arena_RealTime)
        take(rankings().getcSelfArena(), rankings().getvArenaList());
    else if (type == League_Vitality)
        take(rankings().getcSelfGuild(), rankings().getvGuildList());
    else
        take(rankings().getcSelfFight(), rankings().getvFightList());

    pEmptyLabel->setVisible(entries_.empty());
    menu_->show(type);
    initSelfInfo();
    // Comes after initSelfInfo, which may change the height of the view that the rows are laid out
    // in.
    isSame ? pTableView->reloadKeepingOffset() : pTableView->reload();
}

void KovRankingListLayer::initSelfInfo() {
    const bool isOfGuilds = nCurType == League_Vitality;
    // Only the guild list can lack a bar: an own guild without a leader's name is taken as no
    // guild. The other lists show the bar in any case.
    const bool hasBar = !isOfGuilds || !rankings().getcSelfGuild().leadername().empty();
    pSelfPanel->setVisible(hasBar);
    ruleButton_->setVisible(!isOfGuilds);
    if (hasBar) pSelfPanel->show(own_, rankingList(*nCurType), true);
    // Set on each refresh, so the table also shrinks back when a list with a bar follows one
    // without.
    pTableView->setViewSize(scaled(Size{kTableView.width, kTableView.height + (hasBar ? 0 : kRowPitch)}));
}

void KovRankingListLayer::fillRow(RankingRow& row, int index) {
    const RankingEntry& entry = entries_[static_cast<size_t>(index)];
    RankingRow::Handler tapped;
    // These two lists have no card to open, so their rows get an empty handler. The others capture
    // the index rather than the entry, because entries_ is refilled by each refresh.
    if (nCurType != Fight_All && nCurType != Fight_TotalStar) tapped = [this, index] { onShowTips(index); };
    row.show(entry, rankingList(*nCurType), entry.guid == own_.guid, std::move(tapped));
}

// --- what the player opens ---

void KovRankingListLayer::onRuleClick() {
    play(UiSound::ok);
    // nCurType has a value here, since the button appears only with the bar, after the first list.
    // The arena has a rule page of its own; the other lists share one that is told the type.
    const bool isArena = nCurType == Arena_RealTime;
    scenes().pushPopupLayer(isArena ? KovArenaRuleLayer::create() : KovRankingListRuleLayer::create(*nCurType));
}

void KovRankingListLayer::onShowTips(int index) {
    // The row may have been tapped for a list that has since become shorter.
    if (index >= static_cast<int>(entries_.size())) return;
    // Noted before the request, because onAddTipsLayer finds the row again through this index when
    // the formation comes.
    rankings().setnSelectIndex(index);
    if (nCurType == League_Vitality) {
        // Copied, so the card does not depend on how long the getter's result lives. A guild's
        // record holds all that its card shows, so no request is needed.
        const Rank_LeagueInfo guild = rankings().getvGuildList()[static_cast<size_t>(index)];
        scenes().pushPopupLayer(KovRankingListGuildTipsLayer::create(guild));
        return;
    }
    rankings().onFormation_Req(*nCurType, entries_[static_cast<size_t>(index)].guid);
}

// Joins two sources: name, icon, rank and level come from the row, and the commander, skills,
// soldiers, strength and wins from the formation. Gives null if the commander's template is
// missing or setCommander refuses the data.
static KovArenaEnemyDetail* createDefenceCard(const RankingEntry& entry, const ArenaDefendFormation& formation) {
    const int id = bounded(formation.commander().templeteid());
    const CmadBaseCommander* const commander = KovProtagonistManager::sharedInstance()->GetCommanderById(id);
    if (!commander) return logMissing("commander", std::to_string(id)), nullptr;
    KovArenaEnemy enemy;
    if (!enemy.setCommander(formation.commander().type(), commander->getnGender(), entry.level)) return nullptr;
    enemy.sName = entry.name;
    enemy.sIcon = entry.icon;
    enemy.nRank = entry.rank;
    enemy.nLevel = entry.level;
    enemy.nFight = bounded(formation.totalfight());
    enemy.nWinCount = bounded(formation.wontimes());
    for (const RLSkill& skill : formation.skillidlist()) enemy.addSkill(bounded(skill.skillid()));
    for (const RanklistSoldier& soldier : formation.soldierlist().soldiers()) addRankedSoldier(enemy, soldier);
    return KovArenaEnemyDetail::create(enemy);
}

void KovRankingListLayer::onAddTipsLayer() {
    const int index = rankings().getnSelectIndex();
    // The reply may come late. If another view covers this one, or a new list has reset the
    // selection meanwhile, no card is opened.
    if (isCovered_ || index < 0 || index >= static_cast<int>(entries_.size())) return;
    const RankingEntry& entry = entries_[static_cast<size_t>(index)];
    KovBasePopupLayer* card = nullptr;
    if (nCurType == Arena_RealTime)
        card = createDefenceCard(entry, rankings().getcCurArenaFormation());
    else if (nCurType == Fight_Sky || nCurType == Fight_Ground)
        card = KovRankingListTipsLayer::create(*nCurType, entry);
    scenes().pushPopupLayer(card, KovAnimationType::grow);
}
