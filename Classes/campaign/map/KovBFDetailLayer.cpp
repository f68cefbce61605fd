/*
 * Draws the detail of one field and keeps it current. init() builds once what stays: title,
 * enemies, drops and buttons. onDataUpdate() redoes what depends on stars, tries, stock and level,
 * emptying the nodes that init() left for it, while onRestNewSprite() handles just the badge on
 * the formation button. The same private questions, such as canSweep() and whyNotNow(), decide
 * both what is shown here and what the buttons allow.
 */
#include "Classes/campaign/map/KovBFDetailLayer.h"

#include "Classes/campaign/map/Errand.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

constexpr Point kCorner{0, 0}, kLeft{0, 0.5f}, kRight{1, 0.5f};
constexpr Size kSize{1010, 555};
constexpr Point kPanelAt{568, 5}, kDivider{663, 277};

constexpr Point kTitle{350, 511}, kSubTitle{338, 467}, kStars{52, 511};
constexpr float kSubTitleWidth = 600, kStarStep = 44, kStarScale = 0.82f;

constexpr Point kEnemyHeading{35, 400}, kEnemiesAt{25, 180}, kDropHeading{35, 129}, kDropsAt{25, 17};
constexpr Size kEnemiesSize{625, 216}, kDropsSize{625, 108}, kDropView{600, 108};
// Heights of the two rows inside the enemies' box, sky above ground.
constexpr float kSkyRow = 158, kGroundRow = 56, kRowSign = 58, kRowSignScale = 0.8f;
constexpr float kFirstIcon = 160, kIconStep = 100, kDropViewX = 10;
constexpr Point kBossMark{22, 82};
constexpr size_t kEnemyPlaces = 5;

constexpr Point kInfoAt{677, 306}, kBuy{172, 20};
constexpr float kRowStep = 62, kRowTitle = 16, kRowTitleWidth = 88, kRowBox = 108, kRowIcon = 34, kRowNumber = 66;
constexpr float kStaminaScale = 0.4f;

constexpr Point kSweepMulti{753, 262}, kSweep{911, 262}, kFormation{832, 172}, kFight{832, 70}, kNewBadge{5, 5};
constexpr int kSweepGuideMenu = 1340072, kFightGuideMenu = 1340033, kFormationGuideMenu = 1340030;

constexpr Lettering kSubTitleLetters{24, kDimBlue}, kRowLetters{26, kIceBlue}, kNumberLetters{30, kCream},
    kNoneLeftLetters{30, kOrange};

KovBFDetailLayer* KovBFDetailLayer::create(KovBattleField& field, WantedItem wanted) {
    return make<KovBFDetailLayer>(field, wanted);
}

bool KovBFDetailLayer::init(KovBattleField& field, WantedItem wanted) {
    KovBaseView::init(KovLayerIndex::bfDetail, kCommonBackground, true, true);
    field_ = &field;
    wanted_ = wanted;
    pUILayer = KovRootUILayer::drawPanel(true);
    panel_ = placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi01.png", kSize, {kPanelAt, {0.5f, 0}});
    placePicture(panel_, "Public_V2_Dec_FenGeXian_ErJiMianBanYong.png", {kDivider})->setScale(1, 1.08f);
    infoBg_ = placePicture(panel_, "Public_V2_Func_WangGeDiKuang.png", {kInfoAt, kCorner});
    addTitle();
    addEnemies();
    addDrops();
    addButtons();
    // Comes after the add methods, since the handlers use the star layer, the buttons and the
    // badge that those create.
    follow(this, {"MSG_Chapter_DataUpdated", "MSG_Dungeon_DataUpdated", "MSG_PROP_DataUpdated", "MSG_LEVEL_Update"},
           [this] { onDataUpdate(); });
    follow(this,
           {"MSG_BATTLE_ResetAllSkillNonewFinish", "MSG_BATTLE_ResetAllArmsNonewFinish", "MSG_CMD_PANEL_REFRESH",
            "MSG_SLOR_ListUpdate"},
           [this] { onRestNewSprite(); });
    return true;
}

// The screen from which the player has come to the map or the dungeons.
KovLayerIndex KovBFDetailLayer::opener() const {
    // The view below this one is the map or the dungeons, and its previous index names the screen
    // before it. With nothing below, the answer is none, which doesn't count as an errand.
    const KovBaseView* const below = scenes().getPrevView(this);
    return below ? below->getnPrevIndex() : KovLayerIndex::none;
}

void KovBFDetailLayer::willShow() {
    // Asked here and not in init(), because the map pushes this view only after create() has
    // returned; until then it has no view below it to ask.
    bars = kReturnBar | kResourceBar | (sendsOnErrand(opener()) ? 0u : kMenuBar);
    KovBaseView::willShow();
}

// --- what stays ---

void KovBFDetailLayer::addTitle() {
    // A dungeon's field goes under the name of its dungeon, a chapter's field under its own.
    placeTitle(panel_, field_->getpDungeon() ? field_->getpDungeon()->getsName() : field_->getsName(), {kTitle});
    fitWidth(placeLabel(panel_, field_->getsDesc(), kSubTitleLetters, {kSubTitle}), kSubTitleWidth);
    // Holds nothing but the stars, so that showStars() can empty it without touching the rest of
    // the panel.
    starLayer_ = Node::create();
    place(panel_, starLayer_, {kStars});
}

static KovIcon* createEnemy(const SolrBaseSoldier* enemy, bool isBoss) {
    KovIcon* const icon = KovIcon::create();
    icon->setSolider(enemy, true);
    icon->setbIsBoss(isBoss);
    icon->showTips(true);
    // The high order keeps the boss mark above the parts of the icon.
    if (isBoss) placePicture(icon, "Public_V2_Func_Boss.png", {kBossMark, {0.5f, 0.5f}, 100});
    return icon;
}

// Both rows have five places, at x 160, 260 and so on up to 560. A place shows an enemy if the
// list exists, is long enough and holds one there; otherwise it shows the empty picture. Enemies
// past the fifth are not shown.
void KovBFDetailLayer::addEnemies() {
    place(panel_, createHeading(text("Dung_Enemy_Formation")), {kEnemyHeading, kCorner});
    Node* const box =
        placeNineSlice(panel_, "Image/Public/BG/Public_V2_XinXiKuang02.png", kEnemiesSize, {kEnemiesAt, kCorner});
    const auto addRow = [&](const char* sign, const KovBattleField::Enemies* enemies, float y) {
        placePicture(box, sign, {{kRowSign, y}})->setScale(kRowSignScale);
        for (size_t i = 0; i < kEnemyPlaces; ++i) {
            const Spot spot{{kFirstIcon + kIconStep * static_cast<float>(i), y}};
            // The pointer to the list is tested before its size, as a field may have no list for
            // the sky or for the ground.
            if (const SolrBaseSoldier* enemy = enemies && i < enemies->size() ? (*enemies)[i] : nullptr)
                place(box, createEnemy(enemy, enemy->getnSoldierId() == field_->getnBossId()), spot);
            else
                placePicture(box, "Public_V2_Icon_WeiAnZhuangBingZhong_An.png", spot);
        }
    };
    addRow("Public_V2_Func_EM_TianKongDanWei.png", field_->getLastEnemyListSky(), kSkyRow);
    addRow("Public_V2_Func_EM_DiMianDanWei.png", field_->getLastEnemyListGround(), kGroundRow);
}

void KovBFDetailLayer::addDrops() {
    place(panel_, createHeading(text("Dung_Drop")), {kDropHeading, kCorner});
    Node* const box =
        placeNineSlice(panel_, "Image/Public/BG/Public_V2_XinXiKuang02.png", kDropsSize, {kDropsAt, kCorner});
    // Heading and box stay even when the field drops nothing.
    if (!field_->getpDrop()) return;
    ScrollView* const list = ScrollView::create(scaled(kDropView), ScrollView::Direction::horizontal);
    place(box, list, {{kDropViewX, 0}, kCorner});
    float width = 0;
    for (const KovPropTemplate* prop : field_->getpDrop()->props) {
        KovIcon* const icon = createItemIcon(prop);
        icon->showTips(true);
        // `width` is the left edge of the next icon's cell, so the first icon is centred at 50,
        // the second at 150. Seven drops make 700 and reach beyond the view of 600.
        place(list->container(), icon, {{width + kIconStep / 2, kDropView.height / 2}});
        width += kIconStep;
    }
    // Set after the loop, when the full width is known. The scroll view takes its sizes scaled,
    // while place() is given design units.
    list->setInnerSize(scaled(Size{width, kDropView.height}));
}

void KovBFDetailLayer::addButtons() {
    // The local pointers keep the type that has SetMenuId(); the members are plain nodes, which is
    // enough for hiding and greying.
    KovMovableSprite* const sweep = placeButton(panel_, "Public_V2_Btn_Huang_N.png", {kSweep}, text("Dung_Format_14"),
                                                kOnGoldButton, [this] { onSweepButton(); });
    KovMovableSprite* const formation = placeButton(panel_, "i18n/Image/PublicUI/Public_V2_EmBattle_N.png",
                                                    {kFormation}, [this] { onBattleButton(Way::formation); });
    KovMovableSprite* const fight = placeButton(panel_, "i18n/Image/PublicUI/Public_V2_Fight_N.png", {kFight},
                                                [this] { onBattleButton(Way::fight); });
    sweep_ = sweep;
    formation_ = formation;
    fight_ = fight;
    newBadge_ = placePicture(formation, "Login_NEWS.png", {kNewBadge, {1, 1}, 1, kNoTag, {1, 1}});
    sweep->SetMenuId(kSweepGuideMenu, pUILayer);
    formation->SetMenuId(kFormationGuideMenu, pUILayer);
    fight->SetMenuId(kFightGuideMenu, pUILayer);
}

// --- what changes ---

void KovBFDetailLayer::onDataUpdate() {
    showStars();
    showInfo();
    showSweepButtons();
    // Grey is only the look: the handlers ask whyNotNow() again and tell the player the reason.
    // The button for a series is missing from the list because showSweepButtons() makes it anew
    // with its own grey.
    for (Node* button : {sweep_, formation_, fight_}) setGrey(*button, !whyNotNow().empty());
}

void KovBFDetailLayer::showStars() {
    // Emptied before the type is tested, so old stars can't pile up when the data changes.
    starLayer_->removeAllChildren();
    if (field_->getnType() != BFType::repeatable) return;
    for (int star = 0; star < field_->getnMaxStars(); ++star) {
        const bool isWon = star < field_->getnCurStars();
        placePicture(starLayer_, isWon ? "Public_V2_Func_XingXing_1.png" : "Public_V2_Func_XingXing_2.png",
                     {{kStarStep * static_cast<float>(star), 0}})
            ->setScale(kStarScale);
    }
}

// Measures x from the left edge of the box at half its height, so that icons and numbers of a row
// share one line.
static Spot inBox(float x, Point anchor) { return {{x, 0}, anchor, 0, Node::kNoTag, kLeft}; }

static void addAmount(Node* box, const char* icon, float iconScale, int amount) {
    placePicture(box, icon, inBox(kRowIcon, {0.5f, 0.5f}))->setScale(iconScale);
    placeLabel(box, std::to_string(amount), kNumberLetters, inBox(kRowNumber, kLeft));
}

void KovBFDetailLayer::showInfo() {
    const bool hasTries = isElite() || field_->getpDungeon();
    // Centres the rows around 0. The two booleans count the rows beyond the first: one row stands
    // at 0, two at 31 and -31, three at 62, 0 and -62.
    float y = kRowStep * static_cast<float>(hasTries + canSweep()) / 2;
    const auto addRow = [this, &y](const char* title) {
        fitWidth(placeLabel(infoBg_, text(title), kRowLetters, {{kRowTitle, y}, kLeft, 0, kNoTag, kLeft}),
                 kRowTitleWidth);
        // The title above has used the same y. The exchange gives the box the present height and
        // moves y one step down for the next row.
        const Spot box{{kRowBox, std::exchange(y, y - kRowStep)}, kLeft, 0, kNoTag, kLeft};
        return placePicture(infoBg_, "Public_V2_Frame_ShuZhiKuang.png", box);
    };
    // The rows are the only children of this picture, so all of them can go and be built again
    // with the new numbers.
    infoBg_->removeAllChildren();
    addAmount(addRow("Dung_Action_Cost"), "Public_V2_Func_ShiYou.png", kStaminaScale, field_->getnActionCost());
    if (hasTries) addTries(addRow("Dung_Rest_Times"));
    if (canSweep()) addAmount(addRow("Dung_Format_12"), "Dung_SweepProp.png", 1, sweepItems());
}

void KovBFDetailLayer::addTries(Node* box) {
    // The tries left end at the middle of the box and the maximum starts there, so both parts stay
    // together however many digits they have. They are two labels because the first turns orange
    // at 0.
    const float half = designSize(box).width / 2;
    placeLabel(box, std::to_string(field_->triesLeft()), field_->triesLeft() ? kNumberLetters : kNoneLeftLetters,
               inBox(half, kRight));
    placeLabel(box, "/" + std::to_string(field_->getnMaxChallenge()), kNumberLetters, inBox(half, kLeft));
    // showInfo() comes here only for elite fields and dungeons, so asking for a chapter leaves the
    // elite ones. A dungeon's tries can't be bought here.
    if (field_->triesLeft() == 0 && field_->getpChapter())
        placeButton(box, "Public_V2_Btn_JiaHao_Xiao_N.png", {kBuy}, [this] { onBuyButton(); });
}

void KovBFDetailLayer::showSweepButtons() {
    sweep_->setVisible(canSweep());
    // The button is replaced and not changed, as its words carry the number of fights. The pointer
    // is cleared in the same step, so it doesn't point to a removed button when the method returns
    // early below.
    panel_->removeChild(std::exchange(sweepMulti_, nullptr));
    if (!canSweep()) return;
    const int fights = fightsOf(SweepType::series);
    // An elite field without tries has a series of 0 fights and gets the wording without a number.
    const std::string words = fights > 0 ? text("Dung_Format_15", fights) : text("Dung_Format_16");
    sweepMulti_ = placeButton(
        panel_, "Public_V2_Btn_Cheng_N.png", {kSweepMulti}, words, kOnOrangeButton, [this] { onSweepMultiButton(); },
        !whyNotNow().empty());
}

void KovBFDetailLayer::onRestNewSprite() {
    // Either a new weapon or a new skill is enough to show the badge.
    newBadge_->setVisible(KovProtagonistManager::sharedInstance()->IsHaveNewArms() ||
                          KovCommandManager::sharedInstance()->IsHaveNewSkill());
}
