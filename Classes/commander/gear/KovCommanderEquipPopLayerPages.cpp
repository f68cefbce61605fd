// The three pages of the gear popup. All places are on its panel, unless their names say otherwise.
#include <vector>

#include "Classes/commander/gear/KovCommanderEquipPopLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/units/ValueTable.h"
#include "engine/actions/Action.h"

using namespace engine;

namespace {

constexpr float kMiddle = 402, kNameWidth = 270;

// A row of values: where its title ends, the middles of value and arrow, and where the next value begins.
struct Columns {
    float title, value, arrow, next;
};

// Strengthening, and the end of the chain.
constexpr Size kValuesBox{532, 157}, kCostBox{532, 85};
// kIconOnValues and kCostTitle count from their boxes, kDollarOnCost and kPriceOnCost from the
// plate in the cost box. kOnce and kAll are the buttons' lower left corners.
constexpr Point kValuesAt{kMiddle, 250}, kIconOnValues{84, 78}, kLevelLine{kMiddle, 223}, kCostAt{kMiddle, 112};
constexpr Point kCostTitle{27, 42}, kDollarOnCost{32, 20}, kPriceOnCost{62, 20}, kOnce{210, 26}, kAll{447, 26};
constexpr Columns kColumns{240, 300, 365, 405};
constexpr float kLevelRow = 120, kRowsBand = 121, kDollarScale = 7.f / 18;
constexpr int kStrengthenGuide = 1340017;

// The advance.
constexpr Size kAdvanceBox{351, 131}, kMaterialsBox{606, 156};
constexpr Point kAdvanceAt{kMiddle, 282}, kMaterialsAt{kMiddle, 116}, kMaterialsTitle{24, 130};
constexpr Point kAdvanceLine{kMiddle, 97}, kAdvanceButton{328, 18};
constexpr Columns kAdvanceColumns{95, 145, 203, 238};
constexpr float kIconsApart = 300, kArrowsApart = 214, kArrowStep = 18;
constexpr float kMaterialStep = 170, kMaterialScale = 5.f / 6, kMaterialIcon = 106, kMaterialName = 51,
                kMaterialCount = 23;

constexpr Color kHighlight{255, 120, 20};
constexpr Lettering kBlueLetters{22, kCyan}, kTitleLetters{22}, kValueLetters{22, kCream}, kNextLetters{22, kGainGreen},
    kBoxLetters{24}, kMaterialLetters{20};
constexpr Color kIdleWords{58, 68, 80};

constexpr UnitValue kValueOrder[] = {UnitValue::hp,    UnitValue::attack, UnitValue::armor, UnitValue::armorPenet,
                                     UnitValue::dodge, UnitValue::hits,   UnitValue::crit,  UnitValue::hpUp};

struct KovEquipPropertyData {
    std::string sTitle;
    int nSrcValue, nNextValue;
};

const KovEquipTemplate& stepAfter(const KovEquipTemplate& step) {  // the last one follows itself
    const KovEquipTemplate* const next = KovEquipManager::sharedInstance()->templateAfter(step.getnId());
    return next ? *next : step;
}

std::vector<KovEquipPropertyData> doPropertyList(const KovEquipTemplate& step) {
    std::vector<KovEquipPropertyData> list;
    for (const UnitValue value : kValueOrder) {
        const ValueRow& row = rowOf(value);
        const int now = row.ofGear(step), next = row.ofGear(stepAfter(step));
        // A value that is 0 now or in the next step gets no row, so two steps can give lists of
        // different lengths. At the end of the chain next equals now, and the test asks for now
        // alone.
        if (now != 0 && next != 0) list.push_back({text(row.shortName), now, next});
    }
    return list;
}

KovEquipPropertyData levelsOf(const KovEquipTemplate& step) {
    return {text("LEVEL_NONUMBER"), step.getnLevel(), stepAfter(step).getnLevel()};
}

// The middle of one of some rows that share a band evenly.
float rowY(size_t row, size_t rows, float band) {
    constexpr float kHeight = 25;
    // One gap goes above each row and one below the last. Four rows in a band of 121 leave (121 -
    // 100) / 5 = 4.2, so the first has its middle at 104.3 and the next at 75.1. From five rows on
    // that band is too small, the gap turns negative and the rows overlap.
    const float gap = (band - kHeight * static_cast<float>(rows)) / static_cast<float>(rows + 1);
    return band - gap - static_cast<float>(row) * (kHeight + gap) - kHeight / 2;
}

struct RowLook {
    Lettering title, value, next;
    const char* arrow;
};
constexpr RowLook kLevelLook{kBlueLetters, kBlueLetters, kBlueLetters, "Public_V2_Func_JianTou_Xiao_SanGe_LanSe.png"},
    kValueLook{kTitleLetters, kValueLetters, kNextLetters, "Public_V2_Func_JianTou_Xiao_SanGe.png"};

// With numbers from before it shows those first: the value flashes, and then both take the new ones.
void placeRow(Node* box, const RowLook& look, const Columns& x, float y, const KovEquipPropertyData& now,
              const KovEquipPropertyData* before = nullptr) {
    // before is read while the row is built and not kept; settle runs later and copies now, since
    // the caller's lists are gone by then.
    const KovEquipPropertyData& first = before ? *before : now;
    placeLabel(box, now.sTitle, look.title, {{x.title, y}, {1, 0.5f}});
    Label* const value = placeLabel(box, std::to_string(first.nSrcValue), look.value, {{x.value, y}});
    placePicture(box, look.arrow, {{x.arrow, y}});
    Label* const next = placeLabel(box, std::to_string(first.nNextValue), look.next, {{x.next, y}, {0, 0.5f}});
    if (!before) return;
    const ActionRef flash = call([value] {
        value->setTextColor(kHighlight);
        value->setScale(1.636f);
    });
    const ActionRef settle = call([value, next, now, color = look.value.color] {
        value->setTextColor(color);
        value->setText(std::to_string(now.nSrcValue));
        next->setText(std::to_string(now.nNextValue));
    });
    // After 0.2 s the value jumps to 1.636 times its size in the highlight colour, then shrinks in
    // two steps, and at about 0.45 s settle puts in the new numbers. A level row that showed 7 and
    // 8 then reads 8 and 9.
    value->run(sequence({delay(0.2f), flash, scaleTo(0.1f, 1.1818f), delay(0.05f), scaleTo(0.1f, 1), settle}));
}

void placeGear(Node* parent, const KovEquipTemplate& step, const Spot& spot) {
    KovIcon* const icon = KovIcon::create();
    icon->setCMDEquip(&step);
    place(parent, icon, spot);
}

Node* placeValuesBox(Node* page, const KovEquipTemplate& step) {
    Node* const box =
        placeNineSlice(page, "Image/Public/BG/Public_XinXiKuang_2.png", kValuesBox, {kValuesAt, {0.5f, 0}});
    placeGear(box, step, {kIconOnValues});
    return box;
}

void placeMaterials(Node* page, const KovEquipTemplate::Items& materials) {
    Node* const box =
        placeNineSlice(page, "Image/Public/BG/Public_XinXiKuang_1.png", kMaterialsBox, {kMaterialsAt, {0.5f, 0}});
    placeLabel(box, text("CMAD_EQU_ADVANCE_MONEY"), kBoxLetters, {kMaterialsTitle, {0, 0.5f}});
    // Starts one step left of the first icon, as the loop adds a step before it places. Two
    // materials start at 303 - 255 = 48 and stand at 218 and 388, evenly about the middle at 303.
    float x = kMaterialsBox.width / 2 - kMaterialStep * (static_cast<float>(materials.size()) + 1) / 2;
    for (const auto& [id, needed] : materials) {
        x += kMaterialStep;
        const KovProp* const item = KovPropManager::sharedInstance()->getPropById(id);
        // x has moved on already, so an unknown item leaves a gap and the others keep their
        // places.
        if (!item) continue;
        KovIcon* const icon = createItemIcon(item, kMaterialScale);
        // Copied under its own name, since C++17 doesn't let a lambda capture a structured binding
        // directly.
        icon->setClickEvent(page, [id = id] { features().itemDetail(id); });
        place(box, icon, {{x, kMaterialIcon}});
        fitWidth(placeLabel(box, item->getsName(), kMaterialLetters, {{x, kMaterialName}}), kMaterialStep - 10);
        // The count ends where the needed number begins, so the two read as one, such as 12/20.
        // The count is green once it reaches the needed number and orange below it.
        placeLabel(box, std::to_string(item->getnCount()), {22, item->getnCount() >= needed ? kGainGreen : kOrange},
                   {{x, kMaterialCount}, {1, 0.5f}});
        placeLabel(box, "/" + std::to_string(needed), kValueLetters, {{x, kMaterialCount}, {0, 0.5f}});
    }
}

Node* placeIdleButton(Node* page, const char* words, float letters, Point at) {
    // A picture with words and no handler, so a tap on it sends nothing.
    Node* const plate = placePicture(page, "Public_V2_Btn_TongYong_D.png", {at, {0, 0}});
    placeLabel(plate, text(words), {letters, kIdleWords}, middle({0, 2}));
    return plate;
}

}  // namespace

void KovCommanderEquipPopLayer::beginPage(Page page, const KovEquipTemplate& now) {
    content_->removeAllChildren();
    // Both pointed into the content that has just been removed. Emptied, they tell
    // showWhetherPayable and onAdvanceSuccess that there is nothing to change until a page places
    // new ones.
    cost_ = {};
    advanceButton_ = {};
    page_ = page;
    isStale_ = false;
    // The offer is kept from one strengthen page to the next so that its numbers can roll on. The
    // other pages drop it, and a strengthen page after them starts without a flash.
    if (page != Page::strengthen) shown_ = {};
    name_->setText(now.getsName());
    fitWidth(name_, kNameWidth);
    title_->setText(text(page == Page::advance ? "CMAD_EQU_Advance" : "CMAD_EQU_Update"));
}

void KovCommanderEquipPopLayer::initStrengthen(const KovEquipTemplate& now) {
    beginPage(Page::strengthen, now);
    // Taken before shown_ moves on to the new step. It is null on the first page and when the same
    // step is drawn again, say after a change of items, so the numbers roll for a new step alone.
    const KovEquipTemplate* const before = shown_.step == &now ? nullptr : shown_.step;
    shown_.step = &now;
    if (duePage() == Page::strengthen) {  // or else the last offer stands for as long as the banner does
        shown_.cost = now.getnCoin();
        shown_.advanceLevel = KovEquipManager::sharedInstance()->getAdvanceLevelByIndex(slot_);
    }

    Node* const box = placeValuesBox(content_, now);
    const KovEquipPropertyData oldLevels = levelsOf(before ? *before : now);
    placeRow(box, kLevelLook, kColumns, kLevelRow, levelsOf(now), before ? &oldLevels : nullptr);
    const auto rows = doPropertyList(now), oldRows = doPropertyList(before ? *before : now);
    for (size_t i = 0; i < rows.size(); ++i) {
        // Rows are paired by their place in the list. Where the old step had fewer, the new row
        // stands in for the old one, so it flashes without a change of numbers.
        const KovEquipPropertyData& old = i < oldRows.size() ? oldRows[i] : rows[i];
        placeRow(box, kValueLook, kColumns, rowY(i, rows.size(), kRowsBand), rows[i], before ? &old : nullptr);
    }
    // A negative level, such as the -1 that an empty offer starts with, gives no line.
    if (shown_.advanceLevel >= 0)
        placeLabel(content_, text("CMAD_EQU_ADVANCE_LEVEL_LIMIT", shown_.advanceLevel), kBlueLetters, {kLevelLine});
    placeCost();
    // The buttons are live in the one state that allows the step; where it is early, or an advance
    // is already due under the banner, both are idle.
    placeStrengthenButtons(status() == CMD_Equip_Status::strengthen);
}

void KovCommanderEquipPopLayer::initAdvanced(const KovEquipTemplate& now) {
    beginPage(Page::advance, now);
    const KovEquipTemplate& next = stepAfter(now);
    Node* const box =
        placeNineSlice(content_, "Image/Public/BG/Public_XinXiKuang_2.png", kAdvanceBox, {kAdvanceAt, {0.5f, 0}});
    // The current gear stands left and the next one right, 300 from the box's middle and so
    // outside the box, which reaches 175.5 to each side. The arrows lie between, at 196, 214 and
    // 232.
    for (const float side : {-1.f, 1.f}) {
        placeGear(box, side < 0 ? now : next, middle({side * kIconsApart, 0}));
        for (const float arrow : {-kArrowStep, 0.f, kArrowStep})
            placePicture(box, "Public_V2_Func_JianTou_Da_DanGe.png", middle({side * kArrowsApart + arrow, 0}));
    }
    const auto rows = doPropertyList(now);
    for (size_t i = 0; i < rows.size(); ++i)
        placeRow(box, kValueLook, kAdvanceColumns, rowY(i, rows.size(), kAdvanceBox.height), rows[i]);
    placeMaterials(content_, now.getsItemId());

    // The limit is that of the step to come. With a limit of 20 and a commander at level 18 the
    // line names 20; from level 20 on it shows the general text. The button goes by the status
    // instead.
    const bool isEarly = KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() < next.getnLimitLevel();
    placeLabel(content_,
               isEarly ? text("CMAD_EQU_ADVANCE_LEVEL_LIMIT", next.getnLimitLevel()) : text("CMAD_ADVANCE_ALERT1"),
               kBlueLetters, {kAdvanceLine});
    placeAdvanceButton(status() == CMD_Equip_Status::advance);
}

void KovCommanderEquipPopLayer::initFull(const KovEquipTemplate& now) {
    beginPage(Page::full, now);
    Node* const box = placeValuesBox(content_, now);
    placeLabel(box, text("LEVEL", now.getnLevel()), kBlueLetters, {{kValuesBox.width / 2, kLevelRow}});
    const auto rows = doPropertyList(now);
    for (size_t i = 0; i < rows.size(); ++i) {
        const float y = rowY(i, rows.size(), kRowsBand);
        placeLabel(box, rows[i].sTitle, kTitleLetters, {{kColumns.title, y}, {1, 0.5f}});
        placeLabel(box, std::to_string(rows[i].nSrcValue), kValueLetters, {{kColumns.value, y}});
    }
    placeLabel(content_, text("CMAD_EQU_MAXLEVEL"), kBlueLetters, {kLevelLine});
    // beginPage has emptied the offer, so the price reads 0 here.
    placeCost();
    placeStrengthenButtons(false);
}

void KovCommanderEquipPopLayer::placeCost() {
    Node* const box =
        placeNineSlice(content_, "Image/Public/BG/Public_XinXiKuang_1.png", kCostBox, {kCostAt, {0.5f, 0}});
    placeLabel(box, text("CMAD_EQU_UPDATE_MONEY"), kBoxLetters, {kCostTitle, {0, 0.5f}});
    Node* const plate = placePicture(box, "Public_V2_Frame_ShuZhiKuang.png", middle());
    placePicture(plate, "Public_V2_Func_MeiYuan.png", {kDollarOnCost})->setScale(kDollarScale);
    cost_ = placeLabel(plate, std::to_string(shown_.cost), kBoxLetters, {kPriceOnCost, {0, 0.5f}});
    showWhetherPayable();
}

void KovCommanderEquipPopLayer::showWhetherPayable() {
    // Coins can change on any page, and the advance page has no price to colour.
    if (cost_)
        cost_->setTextColor(KovProtagonistManager::sharedInstance()->getnCoin() >= shown_.cost ? kCream : kOrange);
}

void KovCommanderEquipPopLayer::placeStrengthenButtons(bool isAllowed) {
    if (!isAllowed) {
        placeIdleButton(content_, "CMAD_UPDATE", kOnGoldButton.size, kOnce);
        placeIdleButton(content_, "CMAD_ALLUPDATE", kOnOrangeButton.size, kAll);
        return;
    }
    // Both buttons send a request and change nothing here; the page is redrawn when the success
    // message comes.
    placeButton(content_, "Public_V2_Btn_Huang_N.png", {kOnce, {0, 0}, 5}, text("CMAD_UPDATE"), kOnGoldButton, [this] {
        KovEquipManager::sharedInstance()->onEquipUpdate_Req(slot_);
    })->SetMenuId(kStrengthenGuide);
    placeButton(content_, "Public_V2_Btn_Cheng_N.png", {kAll, {0, 0}}, text("CMAD_ALLUPDATE"), kOnOrangeButton,
                [this] { KovEquipManager::sharedInstance()->onEquipUpdateAll_Req(slot_); });
}

void KovCommanderEquipPopLayer::placeAdvanceButton(bool isAllowed) {
    // The old button goes first, or the live one would stay in the same place along with the idle
    // one.
    content_->removeChild(advanceButton_.get());
    if (isAllowed)
        advanceButton_ =
            placeButton(content_, "Public_V2_Btn_Huang_N.png", {kAdvanceButton, {0, 0}}, text("CMAD_ADVANCE"),
                        kOnGoldButton, [this] { KovEquipManager::sharedInstance()->onEquipAdvance_Req(slot_); });
    else
        advanceButton_ = placeIdleButton(content_, "CMAD_ADVANCE", kOnGoldButton.size, kAdvanceButton);
}
