/*
 * Offers the commander's forms as cards in a popup and reports the one that is confirmed. Each
 * card's template is found from its form and the gender. A tap on a card goes to
 * onSelectedCellResult, which remembers the template and posts it so that the cards update their
 * ticks. Confirming posts the remembered template under another message and closes, while the
 * close button posts nothing.
 */
#include "Classes/campaign/formation/KovInitCommanderSelLayer.h"

#include "Classes/campaign/formation/KovInitCommanderCell.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "battle.pb.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kFrameSize{916, 612};
constexpr Spot kFrame{{568, 10}, {0.5f, 0}}, kTitleBar{{32, 553}, {0, 0}}, kConfirm{{458, 44}};
constexpr int kConfirmGuide = 1340092;

// Sky forms take the upper row and ground forms the lower, with life on the left and machine on
// the right.
constexpr struct {
    CommanderFormType form;
    Point at;
    int guide;
} kCards[] = {{LIFE_SKY, {32, 317}, 0},
              {MACHINE_SKY, {463, 317}, 1340089},
              {LIFE_GROUND, {32, 80}, 0},
              {MACHINE_GROUND, {463, 80}, 1340088}};

KovInitCommanderSelLayer* KovInitCommanderSelLayer::create(int selectedTemplateId, bool isMale) {
    return make<KovInitCommanderSelLayer>(selectedTemplateId, isMale);
}

bool KovInitCommanderSelLayer::init(int selectedTemplateId, bool isMale) {
    KovBasePopupLayer::init(KovLayerIndex::initCommanderSel);
    pUILayer = KovRootUILayer::drawPanel();
    Node* const frame = placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi04.png", kFrameSize, kFrame);
    placeHeading(frame, "i18n/Image/EmBattle/EmInitCommander.png", kTitleBar);
    placeCloseButton(frame, [this] { close(); });
    placeButton(frame, "Public_V2_Btn_Huang_N.png", kConfirm, text("EM_Desc22"), kOnGoldButton, [this] {
        onConfirmClick();
    })->SetMenuId(kConfirmGuide, pUILayer);

    for (const auto& card : kCards) {
        const int id = KovCommandManager::GetCTempIdFromCType(card.form, isMale ? KovGender::male : KovGender::female);
        KovInitCommanderCell* const cell =
            KovInitCommanderCell::create(id, id == selectedTemplateId, [this, id] { onSelectedCellResult(id); });
        // A template that the table lacks leaves its place empty; the other cards keep their fixed
        // places.
        if (!cell) continue;
        place(frame, cell, {card.at, {0, 0}});
        cell->SetMenuId(card.guide, pUILayer);
        // Taken over only from a card that exists. If selectedTemplateId matches none of them,
        // selected_ stays 0.
        if (id == selectedTemplateId) selected_ = id;
    }
    return true;
}

void KovInitCommanderSelLayer::onSelectedCellResult(int templateId) {
    selected_ = templateId;
    notifications().post("MSG_BATTLE_UpdateInitCmCell", Value::create(templateId));
}

void KovInitCommanderSelLayer::onConfirmClick() {
    // Without a new tap this posts the initial choice again; with no choice at all it only closes.
    if (selected_ != 0) notifications().post("MSG_BATTLE_UpdateICStatus", Value::create(selected_));
    close();
}
