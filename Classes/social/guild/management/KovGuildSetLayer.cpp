/*
 * Edits the guild's settings on working copies and sends them together. The icon, the apply type,
 * the level limit and the slogan are filled from the manager; the arrows and the icon picker then
 * change only what this popup holds, and showChoices redraws both steppers after a step. Confirm
 * gathers the four values into one request, and the success message closes the popup. The name
 * goes another way: its own popup changes it, and this one merely redraws the label when told.
 */
#include "Classes/social/guild/management/KovGuildSetLayer.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/social/guild/KovGuildIcon.h"
#include "Classes/social/guild/KovGuildIconLayer.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/management/KovGuildModifyNameLayer.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kPanel{675, 600}, kIconBox{300, 120};
constexpr Point kPanelAt{230, 20};
constexpr float kMiddle = kPanel.width / 2, kCaptionX = 25, kChangeX = 574;
constexpr float kIconY = 438, kNameY = 338, kTypeY = 270, kLevelY = 204, kSloganY = 116;
constexpr float kNameWidth = 300, kCaptionWidth = 130, kValueWidth = 190, kArrow = 133;
constexpr float kSloganStretch = 1.2f, kSloganLift = 388;  // to below the title
constexpr Spot kSlogan{{392, kSloganY}}, kConfirm{{kMiddle, 46}};
constexpr Lettering kCaption{24, kPaleBlue}, kChosen{24, {255, 255, 255}};

KovGuildSetLayer* KovGuildSetLayer::create() { return make<KovGuildSetLayer>(); }

bool KovGuildSetLayer::init() {
    initPopup(KovLayerIndex::guildSet, kPanel, kPanelAt, text("Guild_Man_Set"));
    clearUIRect();  // a tap beside the panel would lose what was chosen
    addIcon();
    addName();
    nApplyType = guilds().getnApplyType();
    nLevelLimit = guilds().getnMinLevel();
    type_ = addStepper(kTypeY, text("Guild_Type") + ":", [this](int by) { stepType(by); });
    level_ = addStepper(kLevelY, text("Guild_LevelLimit"), [this](int by) { stepLevel(by); });
    // Only now can this be called: it writes to the labels and arrows of type_ and level_, which
    // are null until addStepper has answered, and it draws the two numbers set above.
    showChoices();
    addSlogan();
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGuildGoldButton,
                [this] { onConfirmBtnClick(); });

    // Whoever posts this message has to send a Value that holds the icon's text, since the cast is
    // not checked. The choice stays in pGuildIcon until confirm reads it from there.
    notifications().observe(this, "MSG_Guild_GuildIconConfirm",
                            [this](Object* icon) { pGuildIcon->setIconInfo(static_cast<Value*>(icon)->text()); });
    notifications().observe(this, "MSG_Guild_GuildModifyNameSuccess", [this](Object*) { onUpdateGuildName(); });
    notifications().observe(this, "MSG_Guild_GuildModifySetSuccess", [this](Object*) { shouldClose(); });
    return true;
}

// --- what it shows ---

static void addCaption(Node* panel, float y, const std::string& words) {
    fitWidth(placeLabel(panel, words, kCaption, {{kCaptionX, y}, {0, 0.5f}}), kCaptionWidth);
}

static void addChange(Node* panel, float y, KovMovableSprite::Handler clicked) {
    placeButton(panel, "Public_V2_Btn_Lan_N.png", {{kChangeX, y}}, text("Guild_Modify"), kOnGuildBlueButton,
                std::move(clicked));
}

void KovGuildSetLayer::addIcon() {
    addCaption(pPanel, kIconY, text("Guild_Icon") + ":");
    Node* const box =
        placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kIconBox, {{kMiddle, kIconY}});
    Node* const socket = placePicture(box, "Public_V2_Frame_IconDianDi.png", middle());
    place(socket, pGuildIcon = KovGuildIcon::create(guilds().getsIcon()), middle());
    // Read at the tap, so the picker opens with the icon chosen last, even if that has not been
    // sent yet.
    addChange(pPanel, kIconY, [this] { KovGuildIconLayer::open(pGuildIcon->getsIconInfo()); });
}

void KovGuildSetLayer::addName() {
    addCaption(pPanel, kNameY, text("Guild_Name") + ":");
    onUpdateGuildName();
    addChange(pPanel, kNameY, onModifyNameBtnClick);
}

KovGuildSetLayer::Stepper KovGuildSetLayer::addStepper(float y, const std::string& caption,
                                                       const std::function<void(int by)>& step) {
    addCaption(pPanel, y, caption);
    Node* const frame = placePicture(pPanel, "Public_V2_Frame_ZuoYouXuanZeDiKuang.png", {{kMiddle, y}});
    const auto addArrow = [&](int by) {
        // The sign of by picks the side: with a middle of 337.5 and kArrow at 133, -1 lands at
        // 204.5 and 1 at 470.5.
        const Spot spot{{kMiddle + static_cast<float>(by) * kArrow, y}};
        Node* const arrow = placeButton(pPanel, "Public_V2_Btn_ZuoYou_N.png", spot, [step, by] { step(by); });
        // A scale of -1 mirrors the one arrow picture for the left side.
        arrow->setScale(static_cast<float>(by), 1);
        return arrow;
    };
    // Braces are evaluated from left to right and fill value, less and more in the order Stepper
    // declares them; with either order changed, the arrows would trade places.
    return {placeLabel(frame, "", kChosen, middle()), addArrow(-1), addArrow(1)};
}

void KovGuildSetLayer::addSlogan() {
    addCaption(pPanel, kSloganY, text("Guild_Slogan"));
    pSloganField =
        placeInput(pPanel, kSlogan, kSloganStretch, "League_Logan_Count", guilds().getsSlogan(), HAlign::center);
    KeyboardLift::create(pSloganField->parent())->add(*pSloganField->getpTTFCursor(), kSloganLift);
}

void KovGuildSetLayer::onUpdateGuildName() {
    // Null on the first call, which comes from addName; later calls replace the label instead of
    // laying a second one over it.
    if (pNameLabel) pNameLabel->removeFromParent();
    pNameLabel = placeWritten(pPanel, guilds().getsGuildName(), {24, kAmber}, {{kMiddle, kNameY}}, kNameWidth);
}

void KovGuildSetLayer::showChoices() {
    type_.value->setText(text("Guild_Type_" + std::to_string(nApplyType)));
    fitWidth(type_.value, kValueWidth);
    // An arrow turns grey when the next number on its side is no LeagueType, so the enum itself
    // sets the ends.
    setGrey(*type_.less, !LeagueType_IsValid(nApplyType - 1));
    setGrey(*type_.more, !LeagueType_IsValid(nApplyType + 1));
    level_.value->setText(std::to_string(nLevelLimit));
    setGrey(*level_.less, !canStepLevel(-1));
    setGrey(*level_.more, !canStepLevel(1));
}

// --- what the player does ---

void KovGuildSetLayer::onModifyNameBtnClick() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovGuildModifyNameLayer::create());
}

void KovGuildSetLayer::stepType(int by) {
    play(UiSound::ok);
    // Tested before the change, so that no step leads to a number which onConfirmBtnClick could
    // not cast to a real LeagueType.
    if (!LeagueType_IsValid(nApplyType + by)) return;
    nApplyType += by;
    showChoices();
}

// A limit that already lies outside can only come nearer.
bool KovGuildSetLayer::canStepLevel(int by) const {
    // With a lower end of 10 and a limit of 5, less is refused and more allowed; at 10 less is
    // still refused, at 11 it leads back to 10.
    if (by < 0) return nLevelLimit > KovJsonManager::getGlobalConfig("UnionOpenLevel").i();
    return nLevelLimit < KovCommandManager::sharedInstance()->getCommandMaxLevel();
}

void KovGuildSetLayer::stepLevel(int by) {
    if (!canStepLevel(by)) return play(UiSound::refuse);
    play(UiSound::ok);
    nLevelLimit += by;
    showChoices();
}

void KovGuildSetLayer::onConfirmBtnClick() {
    play(UiSound::ok);
    guilds().onGuildSet_Req(pGuildIcon->getsIconInfo(), static_cast<LeagueType>(nApplyType), nLevelLimit,
                            pSloganField->getpTTFCursor()->getString());
}
