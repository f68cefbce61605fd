/*
 * Shows the item that fills a given slot and derives one of four states for its button from the
 * stock, the soldier's level and what the slot holds now. Messages about items and slots lead to
 * onPropUpdate, which works all of it out again and hands the state to showButton. The soldier is
 * remembered by id and slot number and looked up anew each time, because he may be gone by then. A
 * tap either closes the popup or posts a message with this layer as sender; putOn sends the actual
 * request.
 */
#include "Classes/bag/exchange/KovExchangeMain.h"

#include "Classes/bag/ItemPane.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;

constexpr float kMiddle = KovExchangeMain::kSize.width / 2;
constexpr Point kCountAt{146, 411};  // on the pane
constexpr Point kTipsAt{kMiddle, 134}, kButtonAt{kMiddle, 58};
constexpr float kTipsWidth = 390, kShineFrame = 0.08f;
constexpr Point kCaptionUp{0, 2}, kCaptionDown{0, -2};
constexpr int kEquipSound = 136200022;

KovExchangeMain* KovExchangeMain::create(KovEquip& slot, KovArms& soldier, std::function<void()> closePopup) {
    return make<KovExchangeMain>(slot, soldier, std::move(closePopup));
}

bool KovExchangeMain::init(KovEquip& slot, KovArms& soldier, std::function<void()> closePopup) {
    // The item needs an equipment template too, because onPropUpdate reads the level limit from it
    // without asking again.
    item_ = KovPropManager::sharedInstance()->getPropByEquipId(slot.getnTemplateId());
    if (!item_ || !item_->getpEquipTemplate()) return false;
    Layer::init(scaled(kSize));
    guid_ = soldier.getsInstanceID();
    slot_ = slot.getnIndex();
    closePopup_ = std::move(closePopup);

    Node* const pane = createItemPane(*item_);
    place(this, pane, middle());
    count_ = placeFact(pane, text("Pack_Detail_Count"), 0, kCountAt);
    placeItemInfo(pane, *item_, kItemInfo);

    tips_ = placeLabel(this, "", {22}, {kTipsAt});
    place(this, button_ = KovMovableSprite::create(), {kButtonAt});
    place(this, shine_ = createLooping("Button_ShineEffect", kShineFrame), {kButtonAt});
    follow(this, {"MSG_PROP_DataUpdated", "MSG_SLOR_Updated"}, [this] { onPropUpdate(); });
    return true;
}

// Null once he has left the army, or has risen to a quality with another piece in this slot.
KovArms* KovExchangeMain::soldier() const {
    KovArms* const soldier = KovProtagonistManager::sharedInstance()->GetArmsByInstanceId(guid_);
    const KovEquip* const slot = soldier ? soldier->getEquipByIndex(slot_) : nullptr;
    // A result that isn't null promises a piece at slot_, so callers use getEquipByIndex(slot_)
    // without a check.
    return slot && slot->getnTemplateId() == item_->getnActionId() ? soldier : nullptr;
}

void KovExchangeMain::onPropUpdate() {
    KovArms* const wearer = soldier();
    const int count = item_->getnCount(), level = item_->getpEquipTemplate()->getnLimitLevel();
    // Without a soldier there is nothing left to put on, so this counts as worn and the button
    // closes the popup. The test for null must come first.
    const bool isWorn = !wearer || wearer->getEquipByIndex(slot_)->getnState() == EquipState::worn;
    const bool isEarly = !isWorn && wearer->getnLevel() < level;

    count_->setText(std::to_string(count));
    count_->setTextColor(count < 1 ? kOrange : kCream);
    tips_->setText(isWorn ? "" : isEarly ? text("Exchange_Tip_Level", level) : text("Exchange_Tip"));
    tips_->setTextColor(isEarly ? kOrange : kCyan);
    fitWidth(tips_, kTipsWidth);
    // The order decides when several hold: with none in stock and a soldier of level 5 where 10 is
    // needed, the state is missing, though the tip already names the level.
    showButton(isWorn ? State::worn : count < 1 ? State::missing : isEarly ? State::tooEarly : State::ready);
}

static Node* createFace(const char* picture, const std::string& caption, const Lettering& lettering, Point offset) {
    Sprite* const face = createPicture(picture);
    placeLabel(face, caption, lettering, middle(offset));
    return face;
}

// The button itself stays, for the tutorial that may be pointing at it.
void KovExchangeMain::showButton(State state) {
    // state_ starts empty, so the first call gets past this whatever the state; later ones rebuild
    // the faces only on a change.
    if (std::exchange(state_, state) == state) return;
    const std::string caption = text(state == State::worn      ? "CONFIRM"
                                     : state == State::missing ? "Exchange_Get"
                                                               : "Exchange_Equip");
    shine_->setVisible(state == State::ready);
    if (state == State::tooEarly) {
        button_->setImage(createFace("Public_V2_Btn_TongYong_D.png", caption, kOnGreyButton, kCaptionUp));
        return button_->setClickEvent(nullptr, {});
    }
    button_->setImage(createFace("Public_V2_Btn_Huang_N.png", caption, kOnGoldButton, kCaptionUp),
                      createFace("Public_V2_Btn_Huang_S.png", caption, kOnGoldButton, kCaptionDown));
    // The handler keeps the state it was made for, which fits because a change of state replaces
    // it.
    button_->setClickEvent(this, [this, state] { state == State::worn ? onCloseButton() : onEquipButton(); });
}

void KovExchangeMain::onEquipButton() { notifications().post("MSG_PROP_Exchange_EquipButton", this); }

void KovExchangeMain::onCloseButton() {
    KovSoundManager::sharedInstance()->PlaySoundEffect(kEquipSound);
    closePopup_();
}

// Leaves state_ alone: the button changes when a later message shows the piece as worn.
void KovExchangeMain::putOn() const {
    KovArms* const wearer = soldier();
    if (!wearer) return;
    KovProtagonistManager::sharedInstance()->onSoldierPutOn_Req(*wearer->getEquipByIndex(slot_), *wearer);
    KovSoundManager::sharedInstance()->PlaySoundEffect(kEquipSound);
}
