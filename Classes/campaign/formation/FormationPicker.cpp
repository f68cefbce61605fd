/*
 * Runs what both pickers have in common: the panel with its board and list, the icons gliding
 * between them, and the ways to confirm or close. initPicker has to come first, since the other
 * methods build on the panel, the board and the look that it stores. Handlers wrapped by
 * unlessMoving ignore taps while bCanNotClick is set, which glide does and onIconMoveEnd undoes.
 * Confirming asks the subclass for a question and then has it save; the store's answer returns
 * through whenSaved to UpdateFromationResult, which decides about closing.
 */
#include "Classes/campaign/formation/FormationPicker.h"

#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"

using namespace engine;
using Mode = BattleType_Formation;

constexpr Size kPanelSize{684, 612};
constexpr Spot kPanel{{432, 10}, {0, 0}}, kDescription{{20, 10}, {0, 0}, 1};
// On the panel.
constexpr Spot kTitleBar{{30, 550}, {0, 0}}, kFight{{596, 573}, {1, 0.5f}};
constexpr Spot kBoard{{30, 76}, {0, 0}, 2}, kConfirm{{342, 41}};
constexpr float kListTop = 545, kAboveBoard = 5, kListRim = 2;
constexpr int kBadgeTag = 10010;
constexpr Spot kBadge{{-7, -9}, {0.5f, 0.5f}, 150, kBadgeTag, {1, 1}};
constexpr float kGlideTime = 0.3f;
constexpr const char* kArrived = "MSG_Panel_PopupLayerActionEnd";

void FormationPicker::initPicker(const Look& look, Mode mode, std::shared_ptr<FormationStore> store) {
    KovBasePopupLayer::init(look.index);
    look_ = look;
    nBattleType = mode;
    store_ = std::move(store);
    pUILayer = KovRootUILayer::drawPanel();
    pPanel = placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi04.png", kPanelSize, kPanel);
    placeHeading(pPanel, look.title, kTitleBar);
    pBoard = placeNineSlice(pPanel, kBoardPicture, look.board, kBoard);
    placeCloseButton(pPanel, unlessMoving([this] { onCloseClick(); }));
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGoldButton,
                unlessMoving([this] { onConfirmClick(); }))
        ->SetMenuId(look.confirmGuide, pUILayer);
    notifications().observe(this, kArrived, [this](Object*) { onActionEnd(); });
}

void FormationPicker::onActionEnd() {
    // Only the first arrival matters, so the observer goes with it. A guide button may be set
    // before or after this moment, which is why both sides call showGuideMenu and it checks for
    // both conditions.
    notifications().remove(this, kArrived);
    hasSlidIn_ = true;
    showGuideMenu();
}

void FormationPicker::showGuideMenu() {
    if (pGuideButton && hasSlidIn_) pGuideButton->SetMenuId(nGuideMenuId, pUILayer);
}

// --- the list ---

float FormationPicker::listHeight() const {
    // With a unit board 228 high this is 545 - (76 + 228 + 5) - 2 * 2 = 232. addList adds the two
    // rims again for the ground behind the list.
    return kListTop - (kBoard.at.y + look_.board.height + kAboveBoard) - 2 * kListRim;
}

void FormationPicker::addList(Grid* list) {
    Node* const ground = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png",
                                        {kListWidth, listHeight() + 2 * kListRim}, {{kBoard.at.x, kListTop}, {0, 1}});
    place(ground, pTableView = list, {{0, kListRim}, {0, 0}});
}

FormationPicker::Handler FormationPicker::unlessMoving(Handler handler) {
    return [this, handler = std::move(handler)] {
        // Asked at the time of the tap, not when the handler is wrapped.
        if (bCanNotClick) return;
        handler();
    };
}

void FormationPicker::addMinusBadge(KovMovableSprite& icon, Handler clicked) {
    placeButton(&icon, "Public_V2_EM_JianHao.png", kBadge, unlessMoving(std::move(clicked)));
}

void FormationPicker::showMinusBadge(KovMovableSprite& icon, bool isShown) {
    icon.childByTag(kBadgeTag)->setVisible(isShown);
}

void FormationPicker::setGuideMenu(KovMovableSprite& icon, int menuId) {
    // The list fills the same icon again for other entries. One without a menu matters only if it
    // is the icon pointed at, which then loses its menu; otherwise the pointer stays where it is.
    if (menuId == 0 && pGuideButton.get() != &icon) return;
    if (pGuideButton) pGuideButton->SetMenuId(0);
    pGuideButton = menuId == 0 ? nullptr : &icon;
    nGuideMenuId = menuId;
    showGuideMenu();
}

// --- the board ---

void FormationPicker::startAt(Node& icon, const Node& listIcon) const {
    // The two icons have different parents, so the lower left corner goes through world
    // coordinates to get from the list to the board.
    icon.setPosition(pBoard->convertToNodeSpace(listIcon.convertToWorldSpace({0, 0})));
}

// The board keeps the time, since an icon may be replaced on its way.
void FormationPicker::glide(Node& icon, Point place) {
    if (icon.position() == scaled(place)) return;
    icon.run(moveTo(kGlideTime, scaled(place)));
    // Icons that set off together share one timer: the first finds the flag clear and starts it,
    // the others find it set. An icon already in its place has returned above, so taps are not
    // held up when nothing moves.
    if (!std::exchange(bCanNotClick, true))
        pBoard->run(sequence({delay(kGlideTime), call([this] { onIconMoveEnd(); })}));
}

void FormationPicker::showFight(int fight) {
    pPanel->removeChild(pFightLabel);
    place(pPanel, pFightLabel = createFightValue(fight), kFight);
}

void FormationPicker::showDescription(Node* panel) {
    pUILayer->removeChild(pDescLayer);
    place(pUILayer, pDescLayer = panel, kDescription);
}

// --- the ways out ---

void FormationPicker::onCloseClick() {
    play(UiSound::close);
    notifications().post(look_.seenNews);
    close(KovAnimationType::slideLeft);
}

void FormationPicker::onConfirmClick() {
    play(UiSound::ok);
    const std::string words = question();
    // Without a question the saving starts at once; otherwise it waits for the player's consent in
    // the box.
    if (words.empty()) return onContinueEmb();
    KovSelectBox::create(words, {this, [this] { onContinueEmb(); }});
}

FormationStore::Saved FormationPicker::whenSaved(bool announces) {
    return [weak = Weak<FormationPicker>(this), announces](bool isAccepted) {
        // The store may answer after the picker has gone, so the callback holds it weakly. The Ref
        // then keeps it alive for the whole call, which still reads look_ after closing.
        if (const Ref<FormationPicker> picker = weak.get()) picker->UpdateFromationResult(isAccepted, announces);
    };
}

void FormationPicker::UpdateFromationResult(bool isAccepted, bool announces) {
    using Closing = FormationStore::Closing;
    const Closing closing = store_->closing();
    // Here a refusal leaves the picker open with its choice intact. In the other cases a refusal
    // is told in a warning and the picker closes all the same.
    if (closing == Closing::ifAccepted) {
        if (isAccepted) close();
        return;
    }
    if (!isAccepted) KovWarningBox::show(text("EM_Desc2"));
    if (isAccepted && announces) notifications().post("MSG_BATTLE_UpdateFormation");
    close(KovAnimationType::slideLeft);
    if (closing != Closing::keepsNew) notifications().post(look_.seenNews);
}
