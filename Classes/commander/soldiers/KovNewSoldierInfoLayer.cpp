/*
 * Presents a kind of soldier from its template alone, with no owned soldier needed. The left side
 * is built once: name, figure, traits and growth bars. The right side is one container that two
 * tabs share; each switch empties it and builds the chosen page anew. Every part reads
 * `pTemplate`, which `init` therefore sets before anything else. It is a plain pointer, so the
 * kind has to outlive the popup.
 */
#include "Classes/commander/soldiers/KovNewSoldierInfoLayer.h"

#include "Classes/bag/FieldRow.h"
#include "Classes/commander/FittedFigure.h"
#include "Classes/commander/soldiers/SoldierLists.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/lists/Tabs.h"
#include "Classes/ui/lists/TextStack.h"
#include "Classes/ui/units/ValueTable.h"
#include "Classes/ui/widgets/FillBar.h"

using namespace engine;

constexpr Size kSize{886, 543};
constexpr Point kRuleAt{415, 250};

// The kind.
constexpr float kLeftMiddle = 212;
constexpr Point kNameAt{kLeftMiddle, 528}, kFigureAt{kLeftMiddle, 378};
constexpr float kNameWidth = 270, kAroundFigure = 50, kFigureFoot = 22;
constexpr float kTraitY = 206, kTraitStep = 92;
constexpr float kGrowthNameX = 130, kGrowthBarX = 145, kGrowthY = 94, kGrowthStep = 42;
constexpr int kFullStars = 5;

// The pages.
constexpr Point kTabsAt{437, 460}, kTabStep{152, 0}, kPageAt{437, 20};
constexpr Size kPage{415, 430}, kFieldList{415, 350};
// Book and bar sit in the 80 that the list of sources, 350 high, leaves free at the top of the
// page of 430.
constexpr Point kBookAt{64, 394}, kBarAt{236, 394};
// A row of 127 in a pitch of 135 leaves 8 between rows.
constexpr float kBookScale = 0.7f, kRowHeight = 127, kRowPitch = 135;
constexpr float kIndent = 24, kBelowIntroduction = 14;

KovNewSoldierInfoLayer* KovNewSoldierInfoLayer::create(const SolrBaseSoldier& kind) {
    return make<KovNewSoldierInfoLayer>(kind);
}

bool KovNewSoldierInfoLayer::init(const SolrBaseSoldier& kind) {
    pTemplate = &kind;
    initPanel(KovLayerIndex::newSoldierInfo, "Public_ErJiMianBanDi_1.png", kSize);
    Node* const name =
        getSoldierNameLayer(player().getSolrSoldierQuality(kind.getnSoldierId(), kind.getnSrcQuality()), false);
    fitWidth(name, kNameWidth);
    place(placePicture(pPanel, "Public_V2_Frame_MingZiDiKuang.png", {kNameAt}), name, middle());
    initLeftContent();
    placePicture(pPanel, "Public_V2_Dec_FenGeXian_ErJiMianBanYong.png", {kRuleAt});
    addTabs();
    addCloseButton();
    return true;
}

void KovNewSoldierInfoLayer::initLeftContent() {
    KovMovableSprite* const frame = KovMovableSprite::create();
    frame->setImage(createPicture("Public_V2_Frame_BingZhongZanShiDiKuang.png"));
    place(pPanel, frame, {kFigureAt});
    const Size size = designSize(frame);
    FittedFigure* const figure =
        FittedFigure::create(*pTemplate, {size.width - kAroundFigure, size.height - kAroundFigure});
    place(frame, figure, {{size.width / 2, kFigureFoot}, {0, 0}, 1});
    frame->setClickEvent(figure, [figure] { figure->playAction(); });

    const std::vector<const KovProperty*>& traits = pTemplate->getvProperties();
    // Centres the row on x = 212 for any number of traits: three begin at 212 - 92 * 2 / 2 = 120
    // and go on at 212 and 304, a single one stands at 212.
    const float firstX = kLeftMiddle - kTraitStep * (static_cast<float>(traits.size()) - 1) / 2;
    placeTraits(pPanel, traits, {{firstX, kTraitY}}, kTraitStep, 1, true);
    addGrowth();
}

// With all its stars, against the best of all units.
void KovNewSoldierInfoLayer::addGrowth() {
    // Two lookups: the row for this soldier at five stars names an ability, and that ability holds
    // the growths. If either is not found, the bars are left out and the rest of the popup stands.
    const KovSolrSoldierStar* const star = player().GetStarTemplate(pTemplate->getnSoldierId(), kFullStars);
    const KovUnitBaseData* const growth =
        star ? player().GetBattleAbilityPrototypeById(star->getnAbilityId()) : nullptr;
    if (!growth) return;
    const auto addProperty = [&](UnitValue value, const std::string& color, float y, int best) {
        // The color is part of the file names: "Lv" gives Army_Pro_Di_Lv.png for the ground and
        // Army_Pro_Lv.png for the filling. Both strings are named variables because `create` gets
        // bare pointers into them, which must hold during the call.
        const std::string ground = "Image/Army/Army_Pro_Di_" + color + ".png",
                          filling = "Image/Army/Army_Pro_" + color + ".png";
        FillBar* const bar = FillBar::create({ground.c_str(), filling.c_str(), filling.c_str()});
        bar->show(rowOf(value).ofGrowth(*growth), best, "");
        place(pPanel, bar, {{kGrowthBarX, y}, {0, 0.5f}});
        placeLabel(pPanel, text(rowOf(value).shortName), {24}, {{kGrowthNameX, y}, {1, 0.5f}});
    };
    // The three bars lie 42 apart around y = 94, at 136, 94 and 52. Each is measured against the
    // highest growth of its own value, so their lengths can't be compared with one another as
    // amounts.
    addProperty(UnitValue::hp, "Lv", kGrowthY + kGrowthStep, player().getnMaxHPQf());
    addProperty(UnitValue::attack, "Cheng", kGrowthY, player().getnMaxATTQf());
    addProperty(UnitValue::armor, "Lan", kGrowthY - kGrowthStep, player().getnMaxDFQf());
}

void KovNewSoldierInfoLayer::addTabs() {
    // The container has to exist before a tab is opened, because the callback empties it and the
    // page methods place their nodes in it.
    place(pPanel, pTabContent = Layer::create(scaled(kPage)), {kPageAt, {0, 0}});
    Tabs* const tabs = Tabs::create(kFlapTabs, {text("SREC_GetWay"), text("SREC_BaseInfo")}, kTabStep, [this](int tab) {
        pTabContent->removeAllChildren();
        tab == 0 ? onGetWayBtnClick() : onBaseInfoBtnClick();
    });
    place(pPanel, tabs, {kTabsAt, {0, 0}});
    tabs->open(0);
}

void KovNewSoldierInfoLayer::onGetWayBtnClick() {
    const Handbooks books(*pTemplate);
    // Without handbooks for this kind the page stays empty; `item` and `row` are read only after
    // this check.
    if (!books) return;
    placePicture(pTabContent, "Public_V2_Func_XunLianShu.png", {kBookAt})->setScale(kBookScale);
    FillBar* const bar = FillBar::create(FillBar::kSlim);
    place(pTabContent, bar, {kBarAt});
    // The lambda keeps its own copy of `books`, since the local is gone when the message arrives;
    // the held number is asked for again each time.
    follow(bar, {"MSG_PROP_DataUpdated"}, [=] { bar->showCount(books.held(), books.row->getnItemCount()); });
    placeItemSources(pTabContent, {books.item->getnId()}, kFieldList, kRowHeight, kRowPitch, {{0, 0}, {0, 0}});
}

void KovNewSoldierInfoLayer::onBaseInfoBtnClick() {
    TextStack* const page = TextStack::create(kPage, kIndent);
    page->addHeading(text("SINFO_Introduction"));
    page->addText(pTemplate->getsIntroduction(), {22}, kBelowIntroduction);
    page->addHeading(text("SINFO_Skill"));
    page->addSkills(*pTemplate, {kAmber, kPaleBlue});
    place(pTabContent, page, {{0, 0}, {0, 0}});
}
