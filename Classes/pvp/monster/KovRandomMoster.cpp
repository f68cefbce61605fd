/*
 * Builds the popup for the monster now in the city and reads that monster's values from
 * KovRandomMosterManager. The fixed parts are placed once in init, while left_ and right_ are
 * holders whose children are thrown away and rebuilt when an update message comes. The fight
 * button sends its request from here; the bribe button only opens the confirmation. When the
 * manager withdraws the monster the popup closes, unless a bribe has just succeeded with the
 * confirmation still open.
 */
#include "Classes/pvp/monster/KovRandomMoster.h"

#include "Classes/Network/Request.h"
#include "Classes/commander/FittedFigure.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/pvp/monster/KovBribeConfirmPopLayer.h"
#include "Classes/pvp/monster/KovRandomMosterManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "battle.pb.h"

using namespace engine;
using namespace RuvEntity;

// kDivider is given lying down and init turns it by 90 degrees, so its 407 becomes a height:
// around y 231 it runs from 27.5 to 434.5 within the panel's 462.
constexpr Size kPanel{833, 462}, kDivider{407, 4}, kBoxOnGround{300, 180}, kBoxInSky{280, 150}, kCollection{396, 96};
constexpr float kLeft = 236, kRight = 646;  // the middles of the two halves
constexpr Point kDividerAt{465, 231}, kPlate{kLeft, 418}, kStage{kLeft, 280}, kToday{kLeft, 148},
    kCollectionAt{kLeft, 76};
constexpr float kStreet = 196, kSky = 200, kNameSize = 26;
constexpr Point kCountTitle{150, 70}, kCountAt{150, 31}, kPrize{340, 48};
constexpr float kPrizeScale = 0.8f, kCountTitleWidth = 260;
// kDollars and kChestAt are offsets from the middle of the loot frame, not panel positions like
// the others here: 62 to either side sets the two icons 124 apart.
constexpr Point kWarning{kRight, 378}, kLoot{kRight, 288}, kDollars{-62, 0}, kChestAt{62, 0}, kFight{kRight, 158},
    kBribe{kRight, 66};
constexpr Lettering kPlain{22, {141, 190, 202}}, kNumber{22, {249, 181, 82}};

// The placeholders take text, number, text, number, text. updateLiftLayer must pass its five
// arguments in that order and of those types.
constexpr const char* kTodayLine = R"(
    <Layer height="28">
        <Style name="text" size="22" color="141,190,202"/>
        <Style name="number" size="22" color="249,181,82"/>
        <Label style="text">%s</Label>
        <Label style="number" marginLeft="7">%d</Label>
        <Label style="text" marginLeft="7">%s %d %s</Label>
    </Layer>)";

constexpr int kChest = 11520015;
constexpr int kCloseSound = 136200011, kFightGuide = 1340091;

static int setting(const char* name) { return KovJsonManager::getGlobalConfig(name).i(); }

// Returns the icon so that the caller can go on with it, as updateRightRewardInfo does to set the
// chest's frame.
static KovIcon* placeItem(Node* parent, int id, const Spot& spot, float scale = 1) {
    KovIcon* const icon = createItemIcon(KovPropManager::sharedInstance()->getPropTemplateById(id), scale);
    icon->showTips(true);
    place(parent, icon, spot);
    return icon;
}

// A caller must expect null here: visitor() gives none after a withdrawal, for the id 0, or for an
// id that the soldier table lacks.
KovRandomMoster* KovRandomMoster::create() { return monsters().visitor() ? make<KovRandomMoster>() : nullptr; }

bool KovRandomMoster::init() {
    initPanel(KovLayerIndex::randomMoster, "Public_ErJiMianBanDi_1.png", kPanel);
    placeCloseButton(pPanel, [this] { playSound(kCloseSound), close(); });
    placePicture(pPanel, "RandomMoster_Stage.png", {kStage});
    // A holder of its own lets updateLiftLayer clear everything in it without touching the stage,
    // the divider or the buttons.
    place(pPanel, left_ = Node::create(), {});
    placeNineSlice(pPanel, "Public_V2_Dec_HengXiangGeXian.png", kDivider, {kDividerAt})->setRotation(-90);

    placeLabel(pPanel, text("Rdmoster_FightWarn"), kPlain, {kWarning});
    // right_ is the loot frame itself, so clearing its children leaves the frame standing.
    right_ = placePicture(pPanel, "Public_V2_Frame_BingZhongLieBiaoDiKuang_2.png", {kLoot});
    placeButton(pPanel, "i18n/Image/PublicUI/Public_V2_Fight_N.png", {kFight}, [this] {
        onFightBtnClick();
    })->SetMenuId(kFightGuide, pUILayer);
    KovMovableSprite* const bribe = KovMovableSprite::create();
    bribe->setImage(createPicture("i18n/Image/PublicUI/Public_V2_Fun_BribeN.png"),
                    createPicture("i18n/Image/PublicUI/Public_V2_Fun_BribeS.png"));
    bribe->setClickEvent(this, [this] { onBribeBtnClick(); });
    place(pPanel, bribe, {kBribe});

    follow(this, {"MSG_RandomMoster_UpdateLift"}, [this] { updateLiftLayer(); });
    follow(this, {"MSG_RandomMoster_UpdateRight"}, [this] { updateRightRewardInfo(); });
    // A new day changes the offer of a monster that stays, and then no new figure asks for an update.
    notifications().observe(this, "MSG_MainViewMosterShow", [this](Object*) {
        updateLiftLayer();
        updateRightRewardInfo();
    });
    // The manager posts this before the removal message, so isBribed_ is already set when the
    // observer below reads it. It becomes true only if the confirmation is open at that moment.
    notifications().observe(this, "MSG_RandomMoster_BirbeSucceed",
                            [this](Object*) { isBribed_ = scenes().isLayerExist(KovLayerIndex::bribeConfirmPop); });
    notifications().observe(this, "MSG_MainViewMosterRemove", [this](Object*) {
        if (!isBribed_) close();
    });
    return true;
}

void KovRandomMoster::updateLiftLayer() {
    left_->removeAllChildren();
    addBoss();
    Node* const plate = placePicture(left_, "Public_V2_Frame_LanSeMingZiKuang.png", {kPlate});
    // The visitor is asked for again, since this popup may outlive it after a bribe; then the
    // plate stays without a name. The name is that of the monster in the city, while addBoss draws
    // the template of getBossId().
    if (const SolrBaseSoldier* const kind = monsters().visitor())
        place(plate, createQualityName(kind->getsName(), monsters().getQuality(), kNameSize), middle());
    place(left_,
          KovRichLayer::createWithContent(markup(kTodayLine, text("Rdmoster_Info1"), monsters().getTodayProgress(),
                                                 text("Rdmoster_Info2"), setting("RandomMonsterDayMaxWaves"),
                                                 text("Rdmoster_Info3"))),
          {kToday});
    addCollection();
}

// Without a template for the boss neither shadow nor figure is added, and the rest of the left
// half is still drawn.
void KovRandomMoster::addBoss() {
    const SolrBaseSoldier* const boss = KovProtagonistManager::sharedInstance()->GetSoldierById(monsters().getBossId());
    if (!boss) return;
    // The unit's space chooses both box and height: a ground unit is fitted to 300 by 180 at y
    // 196, any other to 280 by 150 at y 200. The shadow stays at 196 for both.
    const bool isOnGround = boss->getnSpace() == UnitTemplate::kGround;
    placePicture(left_, "RandomMoster_Shadow.png", {{kLeft, kStreet}});
    place(left_, FittedFigure::create(*boss, isOnGround ? kBoxOnGround : kBoxInSky),
          {{kLeft, isOnGround ? kStreet : kSky}});
}

void KovRandomMoster::addCollection() {
    Node* const box = placeNineSlice(left_, "Image/Public/BG/Public_V2_XinXiKuang01.png", kCollection, {kCollectionAt});
    // The title may be 260 wide: centred on x 150 it spans 20 to 280, which keeps it clear of the
    // middle of the prize at 340.
    fitWidth(placeLabel(box, text("Rdmoster_FightCount"), kPlain, {kCountTitle}), kCountTitleWidth);
    Node* const plate = placePicture(box, "Public_V2_Frame_MingChengTiaoDiKuang_LiangLan_Xiao.png", {kCountAt});
    // With 3 driven out and a setting of 50 this reads "3/50".
    const std::string count =
        std::to_string(monsters().getTotalProgress()) + "/" + std::to_string(setting("RandomMonsterRewardTotalWaves"));
    placeLabel(plate, count, kNumber, middle());
    placeItem(box, setting("RandomMonsterTotalWavesRewardItemID"), {kPrize}, kPrizeScale);
}

void KovRandomMoster::updateRightRewardInfo() {
    right_->removeAllChildren();
    KovIcon* const dollars = KovIcon::create();
    dollars->setResourse(Coin, monsters().getCoin());
    dollars->showTips(true);
    place(right_, dollars, middle(kDollars));
    // The chest item is the same for every monster; the monster's quality shows only in the frame
    // around it.
    placeItem(right_, kChest, middle(kChestAt))->setFrame(monsters().getQuality());
}

// The battle's start closes this popup.
void KovRandomMoster::onFightBtnClick() {
    play(UiSound::ok);
    // A granted challenge is answered by the battle's start message, and the challenge's own reply
    // is taken as the refusal.
    request(this, CMD_RANDOMMONSTER_CTS_CHALLENGE())
        .answer<CMD_BATTLE_STC_STARTPVEBATTLE>()
        .refusal<CMD_RANDOMMONSTER_STC_CHALLENGE>()
        .send();
}

// Nothing is sent yet. The popup stays open beneath the confirmation, and the observer of the
// bribe's success looks for that layer.
void KovRandomMoster::onBribeBtnClick() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovBribeConfirmPopLayer::create());
}

void KovRandomMoster::shouldClose() { close(); }
