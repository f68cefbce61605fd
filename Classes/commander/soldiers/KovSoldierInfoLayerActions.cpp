// What the buttons of a soldier's view ask for, and how it shows the answers.
#include "Classes/bag/exchange/KovExchangeLayer.h"
#include "Classes/commander/retiring/KovSoldierRetired.h"
#include "Classes/commander/retiring/KovSoldierRetiredConfirm.h"
#include "Classes/commander/soldiers/KovEquipedShowLayer.h"
#include "Classes/commander/soldiers/KovExpUpPopLayer.h"
#include "Classes/commander/soldiers/KovSoldierAdvanceLayer.h"
#include "Classes/commander/soldiers/KovSoldierInfoLayer.h"
#include "Classes/commander/soldiers/SoldierEffects.h"
#include "Classes/commander/soldiers/SoldierLists.h"
#include "Classes/commander/soldiers/SoldierPanel.h"
#include "Classes/commander/soldiers/StarBar.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using KovWarningBox::refuse;

static void grow(KovBasePopupLayer* popup) { scenes().pushPopupLayer(popup, KovAnimationType::grow); }

// Handlers wrapped by onSoldier() stay silent once the soldier is gone. The answer to a retirement
// can't be wrapped that way, as by then the lookup finds nobody.
void KovSoldierInfoLayer::observeAnswers() {
    const auto observe = [this](const char* news, std::function<void()> handler) {
        notifications().observe(this, news, [handler = std::move(handler)](Object*) { handler(); });
    };
    observe("MSG_SLOR_QualityUp", onSoldier(&KovSoldierInfoLayer::onQualityUpSuccess));
    observe("MSG_SLOR_StarUp", onSoldier(&KovSoldierInfoLayer::onStarUpSuccess));
    observe("MSG_PROP_DataUpdated", onSoldier(&KovSoldierInfoLayer::onPropUpdate));
    observe("MSG_SLOR_Delete", [this] { onRetired_Success(); });
    observe("MSG_SLOR_ListUpdate", [this] {
        if (KovArms* const shown = soldier()) refreshUI(*shown);
        onRetired_Success();  // when the line breaks within the answer, only the next list tells of it
    });
    // Registered apart from the others because this answer carries a value: a false flag means
    // there is nothing to celebrate.
    notifications().observe(this, "MSG_SLOR_EquipPutOn", [this](Object* isWorn) {
        if (soldier() && static_cast<Value*>(isWorn)->flag()) onEquipMentPutOnSuccess(*soldier());
    });
}

// Null while another screen covers this one, since then it was that one which has raised him.
KovArms* KovSoldierInfoLayer::soldierBefore() const {
    // The player keeps one such copy for all soldiers, so it may be of somebody else; comparing
    // the guids rules that out. Callers take null as "show no comparison".
    KovArms* const before = player().getpPreArms();
    return before && pUILayer->isShown() && before->getsInstanceID() == sInstanceId ? before : nullptr;
}

// --- quality ---

bool KovSoldierInfoLayer::wearsAll(KovArms& soldier) {
    // Slots count from 1. A slot without equipment data fails the test just like one whose piece
    // is not worn yet.
    for (int slot = 1; slot <= SoldierPanel::kSlots; ++slot) {
        const KovEquip* const equip = soldier.getEquipByIndex(slot);
        if (!equip || equip->getnState() != EquipState::worn) return false;
    }
    return true;
}

bool KovSoldierInfoLayer::hasNextQuality(const KovArms& soldier) {
    // A quality exists if the sheet has a row for it: at quality 3 this asks for row 4, and null
    // means that 3 is the highest. The 1LL widens the sum, so that adding one to the greatest int
    // does not overflow.
    return player().getSolrSoldierQuality(soldier.getnTemplateId(), bounded(soldier.getnQuality() + 1LL));
}

void KovSoldierInfoLayer::onQualityUpBtnClick(KovArms& soldier) {
    // Missing gear is reported before a full quality, so a soldier at the top with an empty slot
    // hears about the gear.
    if (!wearsAll(soldier)) return refuse(text("SINFO_QualityUp_Error"));
    const KovSolrSoldierQuality* const now =
        player().getSolrSoldierQuality(soldier.getnTemplateId(), soldier.getnQuality());
    if (!now || !hasNextQuality(soldier)) return refuse(text("SREC_Quality_Full"));
    // The price stands in the row of the present quality, not of the next. The callback copies the
    // guid, so the request names the soldier the question was about, whoever is shown when it is
    // confirmed.
    KovSelectBox::create(text("SINFO_QualityUp_Info", now->getnMoney()),
                         {this, [guid = sInstanceId] { player().onSoldierQualityUp_Req(guid); }});
}

// Who he was is held from now on: the next change of any soldier replaces the player's copy.
void KovSoldierInfoLayer::onQualityUpSuccess(KovArms& soldier) {
    // The popup opens when the animation has ended, so both soldiers are held by Ref and passed on
    // into the callback. Plain pointers would rely on the player's data staying unchanged until
    // then.
    const Ref<KovArms> before(soldierBefore()), now(&soldier);
    if (!before) return;
    effects_->runQualityUpEffect(*before, *now, [before, now] {
        grow(KovSoldierAdvanceLayer::create(*before, *now, KovSoldierAdvanceLayer::kQuality));
    });
}

// --- stars ---

bool KovSoldierInfoLayer::mayGainStar(const KovArms& soldier) {
    const int kind = soldier.getnTemplateId(), star = soldier.getnStar();
    // Handbooks are looked up by the star to be reached, but the number needed by the star he has:
    // from star 2 to 3 it is Handbooks(kind, 3) against getStarUpNeedCount(kind, 2). `books` is
    // tested before held() is called.
    const Handbooks books(kind, star + 1);
    return star < StarBar::kLastStar && books && books.held() >= player().getStarUpNeedCount(kind, star);
}

void KovSoldierInfoLayer::onStarUpBtnClick(KovArms& soldier) {
    const int kind = soldier.getnTemplateId(), star = soldier.getnStar();
    const Handbooks books(kind, star + 1);
    // Once the last star and a missing handbook are ruled out, mayGainStar() can fail for one
    // reason alone, too few handbooks, and books.item can be named in the message.
    if (star >= StarBar::kLastStar || !books) return refuse(text("SINFO_Star_Full_Msg"));
    if (!mayGainStar(soldier)) {
        refuse(text("SINFO_LcakOf", books.item->getsFullName()));
        return pStarBar->upStarUnenoughEffect();
    }
    KovSelectBox::create(text("SINFO_StarUp_Info", player().getStarUpNeedMoney(kind, star)),
                         {this, [guid = sInstanceId] { player().onSoldierStarUp_Req(guid); }});
}

void KovSoldierInfoLayer::onStarUpSuccess(KovArms& soldier) {
    KovArms* const before = soldierBefore();
    if (!before) return;
    // Nothing waits for an animation here, unlike with quality: texts, sound and popup start
    // together.
    effects_->onPropertyEffect(*before, soldier);
    effects_->cheer();
    grow(KovSoldierAdvanceLayer::create(*before, soldier, KovSoldierAdvanceLayer::kStar));
}

void KovSoldierInfoLayer::onXunLianShuAddBtnClick(KovArms& soldier) {
    if (const Handbooks books{soldier.getnTemplateId(), soldier.getnStar()})
        features().itemDetail(books.item->getnId());
}

// --- level and gear ---

void KovSoldierInfoLayer::onLevelUpBtnClick(KovArms& soldier) {
    play(UiSound::ok);
    if (!KovPropManager::awaitFeeding()) grow(KovExpUpPopLayer::create(soldier));
}

void KovSoldierInfoLayer::onEquipmentClick(int slot) {
    KovArms* const wearer = soldier();
    KovEquip* const equip = wearer ? wearer->getEquipByIndex(slot) : nullptr;
    if (!equip) return;
    play(UiSound::ok);
    // Noted before the popup opens, because the answer in MSG_SLOR_EquipPutOn does not say which
    // slot has changed.
    nSelectedEquip = slot;
    if (equip->getnState() == EquipState::worn)
        grow(KovEquipedShowLayer::create(*equip, *wearer));
    else
        scenes().pushPopupLayer(KovExchangeLayer::create(*equip, *wearer));
}

void KovSoldierInfoLayer::onEquipMentPutOnSuccess(KovArms& soldier) {
    if (const KovArms* const before = soldierBefore()) effects_->onPropertyEffect(*before, soldier);
    // Taking the slot resets it to 0, which stands for none as slots start at 1, so a further
    // answer without a new tap lights nothing up. The shine does not depend on the copy from
    // before; the texts do.
    if (const int slot = std::exchange(nSelectedEquip, 0)) effects_->shineOnSlot(slot);
}

// --- retiring ---

bool KovSoldierInfoLayer::mayRetire(KovArms& soldier) {
    const SolrBaseSoldier* const kind = soldier.getpBaseData();
    // The count must be above 1, so the last soldier of a kind can't be retired.
    return kind && !soldier.getbIsInMining() && player().getSoldierCountById(kind->getnSoldierId()) > 1;
}

void KovSoldierInfoLayer::onRetiredBtnClick(KovArms& soldier) {
    const SolrBaseSoldier* const kind = soldier.getpBaseData();
    if (!kind) return;
    // Mining is tested first because mayRetire() also fails for it. What is left for the second
    // message is that he is the last of his kind.
    if (soldier.getbIsInMining()) return KovWarningBox::show(text("S_Retired_Caution3"));
    if (!mayRetire(soldier)) return refuse(text("S_Retired_Caution2", kind->getsName()));

    play(UiSound::box);
    // Name and reward are gathered while he still exists, since after the answer they could no
    // longer be read from him.
    const Leaving leaving{sInstanceId, kind->getsName(), getRetireReward({sInstanceId})};
    grow(KovSoldierRetiredConfirm::create(kind->getsRetired(), leaving.reward, [this, leaving] {
        // Set on confirmation, not on the tap, so a cancelled question leaves nothing behind, and
        // set before the request, so the answer finds it.
        leaving_ = leaving;
        player().onDeleteSoldier_Req({leaving.guid});
    }));
}

void KovSoldierInfoLayer::onRetired_Success() {
    // The news may be about another soldier, so his own guid has to be gone as well. Clearing
    // leaving_ lets MSG_SLOR_Delete and the list update that may follow it show the reward once
    // between them.
    if (!leaving_ || !hasRetired(leaving_->guid)) return;
    const Leaving gone = *std::exchange(leaving_, std::nullopt);
    if (!pUILayer->isShown()) return;  // refused here, he has retired from the screen above
    grow(KovSoldierRetired::create(gone.reward, gone.name, [] { scenes().popView(); }));
}
