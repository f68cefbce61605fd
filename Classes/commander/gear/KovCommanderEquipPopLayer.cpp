/*
 * Runs the popup that improves one gear slot: it builds the frame once and redraws the content
 * when the slot's step, the player's items or his level may have changed. initContentLayer picks
 * the page from the slot's status. While a success banner plays, counted in banners_, it draws
 * nothing and sets isStale_; checkChangeLayer makes up for that when a banner ends. A
 * strengthening success is the exception and draws its new numbers at once, under its banner.
 */
#include "Classes/commander/gear/KovCommanderEquipPopLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/commander/gear/WordBanner.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "msgcode.pb.h"

using namespace engine;
using Status = CMD_Equip_Status;

constexpr Size kPanel{805, 519};
constexpr Point kPanelFromMiddle{0, -10};
constexpr Spot kNameAt{{0, 0}, {0.5f, 0.5f}, 1, Node::kNoTag, {0.5f, 1}}, kTitleAt{{402, 430}, {0.5f, 0}};
constexpr Lettering kNameLetters{24}, kTitleLetters{26, {168, 240, 255}};
constexpr Point kStrengthenBanner{402, 450}, kAdvanceBanner{402, 345};
constexpr int kSuccessSound = 136200033, kBannerZ = 200;

KovCommanderEquipPopLayer* KovCommanderEquipPopLayer::create(int slot) { return make<KovCommanderEquipPopLayer>(slot); }

bool KovCommanderEquipPopLayer::init(int slot) {
    slot_ = slot;
    initBG();
    // A new step arrives before the answer that it is shown with, so the popup doesn't follow the slot itself. Where
    // the line broke, no answer comes any more.
    follow(this, {"MSG_PROP_DataUpdated", "MSG_LEVEL_Update"}, [this] { initContentLayer(); });
    observe(this, RuvEntity::CRT_STC_SendInfoFinish, [this] { initContentLayer(); });
    // Coins change no more than the colour of the price, so the page isn't rebuilt for them.
    notifications().observe(this, "MSG_COIN_Update", [this](Object*) { showWhetherPayable(); });
    notifications().observe(this, "MSG_CMD_StrengthenSuccess", [this](Object*) { onStrengthenSuccess(); });
    notifications().observe(this, "MSG_CMD_AdvanceSuccess", [this](Object*) { onAdvanceSuccess(); });
    return true;
}

void KovCommanderEquipPopLayer::initBG() {
    initPanel(KovLayerIndex::commanderEquipPop, "Public_ErJiMianBanDi_1.png", kPanel, middle(kPanelFromMiddle));
    name_ = placeLabel(placePicture(pPanel, "Public_V2_Frame_MingZiDiKuang.png", kNameAt), "", kNameLetters, middle());
    title_ =
        placeLabel(placePicture(pPanel, "Public_V2_Frame_LanSeMingZiKuang.png", kTitleAt), "", kTitleLetters, middle());
    addCloseButton();
    content_ = Node::create();
    content_->setContentSize(pPanel->contentSize());
    place(pPanel, content_, middle());
}

const KovEquipTemplate* KovCommanderEquipPopLayer::step() const {
    const KovEquip* const equip = KovEquipManager::sharedInstance()->GetEquipByIndex(slot_);
    return equip ? equip->getpBaseData() : nullptr;
}

Status KovCommanderEquipPopLayer::status() const {
    return KovEquipManager::sharedInstance()->getCMDEquipStatusByIndex(slot_);
}

KovCommanderEquipPopLayer::Page KovCommanderEquipPopLayer::duePage() const {
    const Status now = status();
    // The early states share the page of the ones that allow the step; the page's buttons tell
    // them apart. Every other state counts as full.
    if (now == Status::strengthen || now == Status::strengthenEarly) return Page::strengthen;
    return now == Status::advance || now == Status::advanceEarly ? Page::advance : Page::full;
}

void KovCommanderEquipPopLayer::initContentLayer() {
    isStale_ = banners_ > 0;
    if (isStale_) return;
    const KovEquipTemplate* const now = step();
    if (!now) return content_->removeAllChildren();
    switch (duePage()) {
        case Page::strengthen:
            return initStrengthen(*now);
        case Page::advance:
            return initAdvanced(*now);
        case Page::full:
            return initFull(*now);
    }
}

void KovCommanderEquipPopLayer::onStrengthenSuccess() {
    // Called directly, because initContentLayer would choose the advance page if that is due by
    // now, and would draw nothing under an earlier banner.
    if (const KovEquipTemplate* const now = step()) initStrengthen(*now);
    title_->setVisible(false);  // its place is the banner's
    wordAnimation("i18n/Image/PublicUI/Public_V2_QiangHua.png", "i18n/Image/PublicUI/Public_V2_QiangHuaChengGong.png",
                  kStrengthenBanner);
}

void KovCommanderEquipPopLayer::onAdvanceSuccess() {
    // The idle button takes the live one's place at once, so that no second advance is asked for
    // while the old page stays up.
    if (advanceButton_) placeAdvanceButton(false);
    isStale_ = true;  // also where one advance follows another
    wordAnimation("i18n/Image/PublicUI/Public_V2_JinJie.png", "i18n/Image/PublicUI/Public_V2_JinJieChengGong.png",
                  kAdvanceBanner);
}

void KovCommanderEquipPopLayer::wordAnimation(const char* first, const char* second, Point at) {
    KovSoundManager::sharedInstance()->PlaySoundEffect(kSuccessSound);
    ++banners_;
    place(pPanel, createWordBanner(first, second, [this] { checkChangeLayer(); }), {at, {}, kBannerZ});
}

void KovCommanderEquipPopLayer::checkChangeLayer() {
    // Banners can overlap, as strengthening may go on beneath them. With two, the first to end
    // leaves 1, so the title stays hidden and a redraw is put off once more; the second leaves 0
    // and does it. The count must therefore fall before initContentLayer is called.
    title_->setVisible(--banners_ == 0);
    if (isStale_ || page_ != duePage()) initContentLayer();
}
