/*
 * Shows a formation before its battle: a board of skills, a board of units, their summed fight
 * value, the scene and the start button. init builds the fixed parts and subscribes to messages,
 * while UpdateCellList fills the boards by reading the store again. Taps on a board lead to a
 * picker that works on the same store, and the start button hands the screen to the callback in
 * setup_. A setup with an output function turns the screen into its digging form, with another
 * button and an extra plate.
 */
#include "Classes/campaign/formation/KovEmBattleLayer.h"

#include "Classes/battle/FormationStore.h"
#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"

using namespace engine;
using Mode = BattleType_Formation;

constexpr Size kFrameSize{1008, 555};
constexpr Point kFrame{64, 8};
// On the frame.
constexpr Point kHeadPlate{-14, 452}, kSkillsAt{22, 294}, kUnitsAt{22, 24}, kDivider{664, 270};
constexpr Point kFightBox{833, 404}, kScene{833, 162}, kFightButton{833, 40}, kDiggingHint{833, 514};
constexpr Size kOutputSize{260, 76};
// On their own parents.
constexpr Point kHead{62, 60}, kFightSign{-42, 30}, kFightDigits{0, -28};
constexpr Spot kHint{{-14, 9}, {1, 0.5f}, 2, Node::kNoTag, {1, 1}}, kNew{{6, -4}, {0, 0.5f}, 2, Node::kNoTag, {0, 1}};
constexpr Point kOutput{0, 84}, kOutputCaption{0, 16}, kOutputValue{0, -15};
constexpr float kDigitKerning = -5, kDigitScale = 1.4f, kDividerScale = 1.14f;

constexpr int kFightSound = 136200025;
constexpr int kSkillsGuide = 1340031, kUnitsGuide = 1340032, kFightGuide = 1340035;
constexpr const char* kArrived = "MSG_Panel_PopupLayerActionEnd";

// Decides the flag given to pushView and, together with digging, the one given to the base view's
// init.
static bool isCampaign(Mode mode) { return mode == Mode::chapter || mode == Mode::dungeon; }

void KovEmBattleLayer::open(const FormationSetup& setup) { scenes().pushView(create(setup), isCampaign(setup.mode)); }

KovEmBattleLayer* KovEmBattleLayer::create(const FormationSetup& setup) { return make<KovEmBattleLayer>(setup); }

static void placePortrait(Node* frame) {
    Sprite* const plate = placePicture(frame, "i18n/Image/EmBattle/EmHeadBG.png", {kHeadPlate, {0, 0}});
    place(plate, createCutOut(player().GetCommander()->getsIcon() + ".png", "i18n/Image/EmBattle/EmHeadMask.png"),
          {kHead});
}

bool KovEmBattleLayer::init(const FormationSetup& setup) {
    // Kept before anything else, because isDigging() reads setup_.output and is asked on the next
    // line.
    setup_ = setup;
    KovBaseView::init(KovLayerIndex::emBattle, kCommonBackground, true, isCampaign(setup.mode) || isDigging());
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel();
    Node* const frame =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_ErJiMianBanDi_1.png", kFrameSize, {kFrame, {0, 0}});
    placePortrait(frame);
    placePicture(frame, "Public_V2_Dec_FenGeXian_ErJiMianBanYong.png", {kDivider})->setScale(1, kDividerScale);

    placeSkillPlaces(addBoard(frame, kSkills, kSkillsAt, kSkillBoard));
    addBoard(frame, kUnits, kUnitsAt, kUnitBoard);
    // The badges are raised only here. Afterwards the two reset handlers can take them down, but
    // nothing on this screen puts them up again.
    boards_[kSkills].pNewTitle->setVisible(KovCommandManager::sharedInstance()->IsHaveNewSkill());
    boards_[kUnits].pNewTitle->setVisible(player().IsHaveNewArms());

    Sprite* const box = placePicture(frame, "Image/Public/BG/Public_WangGedikuang.png", {kFightBox});
    placePicture(box, "i18n/Image/PublicUI/Public_V2_Func_ZhanLi.png", middle(kFightSign));
    pFightLabel = placeDigits(box, "Image/Public/HurtNumber/shuzi5.fnt", "0", middle(kFightDigits));
    pFightLabel->setKerning(kDigitKerning);
    pFightLabel->setScale(kDigitScale);
    addScene(frame);

    // Heard once: onActionEnd drops this observer itself.
    notifications().observe(this, kArrived, [this](Object*) { onActionEnd(); });
    notifications().observe(this, "MSG_BATTLE_ResetAllSkillNonew", [this](Object*) { ResetSkillNoNew(); });
    notifications().observe(this, "MSG_BATTLE_ResetAllArmsNonew", [this](Object*) { ResetArmsNoNew(); });
    follow(this, {"MSG_BATTLE_UpdateFormation", "MSG_LEVEL_Update"}, [this] { UpdateCellList(); });
    return true;
}

// Fills boards_[subject] on the way, so it has to run for both subjects before init sets the
// badges and before UpdateCellList or onActionEnd uses the pointers, which start as null. It
// returns the button so that the caller can put more on it, as init does with the skill places.
Node* KovEmBattleLayer::addBoard(Node* frame, Subject subject, Point at, Size size) {
    Board& board = boards_[subject];
    KovMovableSprite* const button = KovMovableSprite::create();
    setStretchedImage(*button, kBoardPicture, size);
    button->setClickEvent(this, [this, subject] {
        // The tutorial's menu id sits on the hint button, so a tap on the board has to report the
        // guide step through it. After that it does the same as a tap on the hint.
        boards_[subject].pAdjustItem->OptGuideStep();
        onRectBtnClick(subject);
    });
    place(frame, button, {at, {0, 0}});
    // The chosen icons get a node of their own, so that UpdateCellList can pass on just that node
    // and leave the badge and the hint alone.
    button->addChild(board.chosen = Node::create(), 1);
    board.pNewTitle = placePicture(button, "Login_NEWS.png", kNew);
    board.pAdjustItem =
        placeButton(button, "EmBattle_ClickToAdjust.png", kHint, [this, subject] { onRectBtnClick(subject); });
    return button;
}

void KovEmBattleLayer::addScene(Node* frame) {
    Sprite* const scene = placePicture(frame, "Image/Dungeons/GoImage/" + setup_.scene + ".png", {kScene});
    KovMovableSprite* const button =
        placeButton(frame, isDigging() ? "Mining_Begin_N.png" : "i18n/Image/PublicUI/Public_V2_Fight_N.png",
                    {kFightButton, {0.5f, 0}}, [this] { onReturnBtnClick(); });
    // A fight needs only the tutorial's id on its button. The plate below is built for digging
    // alone, so pKaiCaiSpeedLabel stays null otherwise, and UpdateCellList has to ask isDigging()
    // before it writes there.
    if (!isDigging()) {
        button->SetMenuId(kFightGuide, pUILayer);
        return;
    }
    placeLabel(frame, text("Mining_Format_16"), {24, kOrange}, {kDiggingHint});
    Node* const plate =
        placeNineSlice(scene, "Image/Public/BG/Public_V2_XinXiKuang06.png", kOutputSize, middle(kOutput));
    placeLabel(plate, text("Mining_Format_17"), {24}, middle(kOutputCaption));
    pKaiCaiSpeedLabel = placeLabel(plate, "0", {24, kCream}, middle(kOutputValue));
}

// --- the formation ---

void KovEmBattleLayer::UpdateCellList() {
    // One read serves both boards, so the units, the skills and the sum belong to the same state
    // of the formation.
    const Lineup lineup = setup_.store->read();
    // Each call shows its part and returns that part's fight value: units worth 5000 and skills
    // worth 300 make the label read 5300. The digging output is worked out from the same sum.
    const int fight = showUnits(*boards_[kUnits].chosen, lineup, setup_.store->showsHealth()) +
                      showSkills(*boards_[kSkills].chosen, lineup);
    pFightLabel->setText(std::to_string(fight));
    if (isDigging()) pKaiCaiSpeedLabel->setText(text("Mining_Format_15", setup_.output(fight)));
}

// --- what happens ---

void KovEmBattleLayer::onRectBtnClick(Subject subject) {
    // The picker is given this screen's own store, so its changes go through the object that
    // UpdateCellList reads.
    play(UiSound::ok);
    (subject == kSkills ? features().skillPicker : features().soldierPicker)(setup_.mode, setup_.store);
}

// Whether the battle can be fought is the server's question.
void KovEmBattleLayer::onReturnBtnClick() {
    KovSoundManager::sharedInstance()->PlaySoundEffect(kFightSound);
    // The callback is a member of this screen too, so without the extra reference it could be
    // destroyed while it is still running.
    const Ref<KovEmBattleLayer> held(this);  // the opener may close it at once
    // With no callback in the setup the button only makes its sound.
    if (setup_.fight) setup_.fight(*this);
}

// The tutorial can't point at what still slides.
void KovEmBattleLayer::onActionEnd() {
    notifications().remove(this, kArrived);
    boards_[kSkills].pAdjustItem->SetMenuId(kSkillsGuide, pUILayer);
    boards_[kUnits].pAdjustItem->SetMenuId(kUnitsGuide, pUILayer);
}

// The manager's marks are cleared along with the badge. init asks the manager anew, so hiding the
// badge alone would let it come back the next time the screen is opened.
void KovEmBattleLayer::ResetSkillNoNew() {
    KovCommandManager::sharedInstance()->ResetAllSkillNonew();
    boards_[kSkills].pNewTitle->setVisible(false);
}

// The same for the units, whose marks are kept by player() and not by the command manager.
void KovEmBattleLayer::ResetArmsNoNew() {
    player().ResetAllArmsNonew();
    boards_[kUnits].pNewTitle->setVisible(false);
}
