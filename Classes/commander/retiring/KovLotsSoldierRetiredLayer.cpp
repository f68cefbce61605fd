/*
 * Lets the player tick soldiers in a grid and passes the ticked ones to a popup that asks and
 * sends the request. Two lists of ids carry the state: those on offer, which the grid shows by
 * index, and those selected, from which the ticks and the button's grey are derived. Taps change
 * only the selection. When news of a retirement or a new soldier list arrives, `refreshUI` drops
 * the retired from both lists and brings the panel into line.
 */
#include "Classes/commander/retiring/KovLotsSoldierRetiredLayer.h"

#include <algorithm>

#include "Classes/commander/retiring/KovArmRetiredRewardLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

constexpr Size kPanel{917, 547}, kListFrame{850, 352};
constexpr Spot kTitleBar{{34, 477}, {0, 0}}, kListAt{{kPanel.width / 2, 293}}, kHint{{kPanel.width / 2, 98}},
    kRetire{{kPanel.width / 2, 48}};
constexpr Grid::Layout kList{{826, 336}, 8, {103, 102}, {8, 6}};
constexpr Lettering kHintLetters{20, kDimBlue}, kNobodyLetters{40, kDimBlue};
constexpr int kCloseSound = 136200011;

KovLotsSoldierRetiredLayer* KovLotsSoldierRetiredLayer::create(std::vector<std::string> guids) {
    return make<KovLotsSoldierRetiredLayer>(std::move(guids));
}

bool KovLotsSoldierRetiredLayer::init(std::vector<std::string> guids) {
    vRetireIds = std::move(guids);
    initPanel(KovLayerIndex::lotsSoldierRetired, "Public_V2_ErJiMianBanDi04.png", kPanel);
    placeHeading(pPanel, "Army_RetiredTitel.png", kTitleBar);
    placeCloseButton(pPanel, [this] { onCloseBtnClick(); });
    placeLabel(pPanel, text("S_Retired_Hint4"), kHintLetters, kHint);
    retire_ = placeButton(pPanel, "Public_Btn_Huang_N.png", kRetire, text("SINFO_Veterans"), kOnGoldButton,
                          [this] { onRetiredBtnClick(); });

    Node* const frame = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kListFrame, kListAt);
    nobody_ = placeLabel(frame, text("S_Retired_Hint5"), kNobodyLetters, middle());
    // The grid asks for the count and the content through these functions, so it follows
    // vRetireIds as it stands at each call and must be reloaded when that list changes.
    pTableView = Grid::create<KovIcon>(
        kList, {[this] { return static_cast<int>(vRetireIds.size()); }, [this] { return createIcon(); },
                [this](KovIcon& icon, int index) { fillIcon(icon, index); }});
    place(frame, pTableView, middle());

    // When the line breaks within the answer, only the next list tells who has retired.
    follow(this, {"MSG_Retired_Refresh", "MSG_SLOR_ListUpdate"}, [this] { refreshUI(); });
    return true;
}

// Both lists must be cleaned together: an id left in the selection would keep the button lit and
// be sent on to the next popup. Those who remain keep their order.
void KovLotsSoldierRetiredLayer::updateRetiredSolderList() {
    for (std::vector<std::string>* guids : {&vRetireIds, &vSelectedIds})
        guids->erase(std::remove_if(guids->begin(), guids->end(), hasRetired), guids->end());
}

void KovLotsSoldierRetiredLayer::refreshUI() {
    // The lists come first, since everything below is derived from them. Once nobody is left, the
    // text for that takes the place of the button.
    updateRetiredSolderList();
    nobody_->setVisible(vRetireIds.empty());
    retire_->setVisible(!vRetireIds.empty());
    setGrey(*retire_, vSelectedIds.empty());
    pTableView->reloadKeepingOffset();
}

KovIcon* KovLotsSoldierRetiredLayer::createIcon() {
    KovIcon* const icon = KovIcon::create();
    // The handler holds the icon and not a soldier's id, because the grid may fill the same icon
    // with another soldier later.
    icon->setClickEvent(this, [this, icon] { onIconClickEvent(*icon); });
    return icon;
}

void KovLotsSoldierRetiredLayer::fillIcon(KovIcon& icon, int index) const {
    const std::string& guid = vRetireIds[static_cast<size_t>(index)];
    UnitMarks marks = withDetails();
    // The tick is looked up at each filling, so an icon that scrolls back into view or is used for
    // another soldier shows the right state.
    marks.isChecked = std::find(vSelectedIds.begin(), vSelectedIds.end(), guid) != vSelectedIds.end();
    marks.gou = GouType::tick;
    icon.setArms(KovProtagonistManager::sharedInstance()->GetArmsByInstanceId(guid), marks);
}

void KovLotsSoldierRetiredLayer::onIconClickEvent(KovIcon& icon) {
    play(UiSound::ok);
    // The icon's tag serves as its index in vRetireIds, so it must match the index that the icon
    // was last filled with.
    const std::string& guid = vRetireIds[static_cast<size_t>(icon.tag())];
    const auto selected = std::find(vSelectedIds.begin(), vSelectedIds.end(), guid);
    // A tap turns the choice round: an id that isn't selected yet is ticked and appended, one that
    // is gets unticked and erased. The icon is changed directly, which spares a reload of the
    // grid.
    icon.setChecked(selected == vSelectedIds.end());
    if (selected == vSelectedIds.end())
        vSelectedIds.push_back(guid);
    else
        vSelectedIds.erase(selected);
    setGrey(*retire_, vSelectedIds.empty());
}

void KovLotsSoldierRetiredLayer::onRetiredBtnClick() {
    play(UiSound::ok);
    // With nobody chosen the player gets a warning, and no empty question is opened.
    if (vSelectedIds.empty()) return KovWarningBox::show(text("LOGIN_Retired_FORMAT_ERROR_1"));
    // The popup receives a copy of the selection, so emptying its own list leaves this one alone.
    // This layer stays below and cleans its lists when the news arrives.
    scenes().pushPopupLayer(KovArmRetiredRewardLayer::create(vSelectedIds));
}

void KovLotsSoldierRetiredLayer::onCloseBtnClick() {
    KovSoundManager::sharedInstance()->PlaySoundEffect(kCloseSound);
    close();
}

void KovLotsSoldierRetiredLayer::shouldClose() { close(); }
