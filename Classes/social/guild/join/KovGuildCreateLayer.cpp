/*
 * Collects a name and an emblem for a new guild and sends them once the player has agreed to the
 * price. The button checks the name and asks, and the confirmation checks the money and sends the
 * request. The field and the emblem sprite are themselves the store for the choices: both are read
 * at the moment they are needed, and no copy is kept.
 */
#include "Classes/social/guild/join/KovGuildCreateLayer.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildIcon.h"
#include "Classes/social/guild/KovGuildIconLayer.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr float kCaptionX = 55, kValueX = 210, kNameY = 436, kEmblemY = 315, kPriceY = 200, kFieldStretch = 0.8f;
constexpr Spot kEmblem{{kValueX, kEmblemY}, {0, 0.5f}}, kModify{{410, kEmblemY}}, kPrice{{kValueX, kPriceY}, {0, 0.5f}};
constexpr Spot kField{{kValueX, kNameY}, {0, 0.5f}}, kCreate{{kValueX, 100}, {0, 0.5f}}, kScenery{{724, 275}};
// One key for the price shown, the price in the question and the price checked, so that the three
// cannot differ.
constexpr const char* kPriceSetting = "League_Create_Gold";

KovGuildCreateLayer* KovGuildCreateLayer::create() { return make<KovGuildCreateLayer>(); }

bool KovGuildCreateLayer::init() {
    placePicture(this, "Image/Guild/Guild_Founding.png", kScenery);
    const auto addCaption = [this](const char* id, float y) {
        placeLabel(this, text(id) + ":", {26}, {{kCaptionX, y}, {0, 0.5f}});
    };
    addCaption("Guild_Name", kNameY);
    name_ = placeInput(this, kField, kFieldStretch, "League_Name_Length");

    addCaption("Guild_Icon", kEmblemY);
    place(this, emblem_ = KovGuildIcon::create(kFirstEmblem), kEmblem);
    // Reads the emblem at the click, so the chooser opens with the one picked last and not with
    // the first.
    placeButton(this, "Public_V2_Btn_Lan_N.png", kModify, text("Guild_Modify"), kOnGuildBlueButton,
                [this] { KovGuildIconLayer::open(emblem_->getsIconInfo()); });
    // The chooser answers by this message, whose object is a Value with the emblem as text.
    notifications().observe(this, "MSG_Guild_GuildIconConfirm",
                            [this](Object* iconInfo) { emblem_->setIconInfo(static_cast<Value*>(iconInfo)->text()); });

    addCaption("Guild_Create_Money", kPriceY);
    placeGoldPrice(this, kPrice, kPriceSetting);
    placeButton(this, "Guild_Btn_Create_N.png", kCreate, [this] { onCreateBtnClick(); });
    return true;
}

void KovGuildCreateLayer::onCreateBtnClick() {
    // An empty name ends here, before any question about the price is put.
    if (name_->getpTTFCursor()->getString().empty()) return KovWarningBox::refuse(text("Guild_Error_1"));
    play(UiSound::ok);
    KovSelectBox::create(text("Guild_Info_1", KovJsonManager::getGlobalConfig(kPriceSetting).i()),
                         {this, [this] { onCreateConfirm(); }});
}

void KovGuildCreateLayer::onCreateConfirm() {
    const int price = KovJsonManager::getGlobalConfig(kPriceSetting).i();
    // The exact price is enough: at a price of 500, a player with 499 is sent to recharge and one
    // with 500 goes on. Nothing is deducted here.
    if (KovProtagonistManager::sharedInstance()->getnDiamond() < price)
        return KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    guilds().onGuildCreate_Req(name_->getpTTFCursor()->getString(), emblem_->getsIconInfo());
}
