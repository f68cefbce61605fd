/*
 * Draws the cycle of arms on the left and a scrolling column of rules on the right from the same
 * properties, whose ids come from the global config. `initContent` goes through the corners once
 * and puts each property in both places, so picture and words stay in the same order. The course
 * button starts the teaching battle, and `reopen` brings the popup back without stacking two of
 * them.
 */
#include "Classes/commander/soldiers/KovForbearLayer.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/lists/TextStack.h"

using namespace engine;

constexpr Size kSize{886, 543};
constexpr Point kTitleAt{443, 496}, kRuleAt{440, 244}, kCourseAt{120, 492};

// Clockwise from the upper left; each arrow leads from its corner to the next.
constexpr struct {
    Point corner, arrow;
} kCycle[] = {{{116, 376}, {226, 376}}, {{336, 376}, {336, 240}}, {{336, 134}, {226, 134}}, {{116, 134}, {116, 240}}};
constexpr Point kNameBelow{0, -58};
constexpr float kNameWidth = 160;
constexpr Lettering kNameLetters{22, kCyan}, kCourseLetters{25, {73, 24, 14}};

constexpr Size kList{390, 432}, kRuleHead{390, 42};
constexpr Point kListAt{468, 23};
constexpr float kIconScale = 0.6f, kIndent = 8, kRuleNameX = 48, kBelowRule = 10;

KovForbearLayer* KovForbearLayer::create() { return make<KovForbearLayer>(); }

void KovForbearLayer::reopen() {
    // Takes away an old one only if it is on top. If one lies under another popup it is still
    // found by the next check, and no second one is pushed.
    if (scenes().getCurrentPopupLayerIndex() == KovLayerIndex::forbear) scenes().popPopupLayer();
    if (!scenes().isLayerExist(KovLayerIndex::forbear)) scenes().pushPopupLayer(create());
}

bool KovForbearLayer::init() {
    initPanel(KovLayerIndex::forbear, "Public_ErJiMianBanDi_1.png", kSize);
    placeTitle(pPanel, text("SREC_ForbearLayer"), {kTitleAt});
    placePicture(pPanel, "Public_V2_Dec_FenGeXian_ErJiMianBanYong.png", {kRuleAt});
    initContent();
    addCloseButton();
    placeButton(pPanel, "Public_V2_Btn_JiaoCheng_N.png", {kCourseAt}, text("SREC_ForbearCourse"), kCourseLetters,
                onCourseBtnClick);
    return true;
}

// The setting holds the id of a property; the answer can be null, which both callers check.
static const KovProperty* traitOf(const std::string& setting) {
    return KovProtagonistManager::sharedInstance()->getPropertyById(KovJsonManager::getGlobalConfig(setting).i());
}

// Adds two entries to the list: a head of fixed height with icon and title, both centred on y =
// 21, and below it the description.
static void addRule(TextStack& list, const KovProperty& trait) {
    Node* const head = Layer::create(scaled(kRuleHead));
    Node* const icon = KovPropertyIcon::create(&trait);
    icon->setScale(kIconScale);
    place(head, icon, {{0, kRuleHead.height / 2}, {0, 0.5f}});
    placeLabel(head, trait.getsTitle(), {24, kAmber}, {{kRuleNameX, kRuleHead.height / 2}, {0, 0.5f}});
    list.add(head, kIndent, 0);
    list.addText(trait.getsDesc(), {22}, kBelowRule);
}

void KovForbearLayer::initContent() {
    TextStack* const list = TextStack::create(kList, kIndent);
    place(pPanel, list, {kListAt, {0, 0}});
    for (size_t k = 0; k < std::size(kCycle); ++k) {
        const KovProperty* const trait = traitOf("ArmyForBearIndex_" + std::to_string(k + 1));
        // Leaves out the corner, its arrow and its rule together; the other corners keep their
        // places.
        if (!trait) continue;
        const auto [corner, arrow] = kCycle[k];
        place(pPanel, KovPropertyIcon::create(trait, true), {corner});
        fitWidth(placeLabel(pPanel, trait->getsTitle(), kNameLetters, {corner + kNameBelow}), kNameWidth);
        // The picture is turned a quarter further for each corner: 0, 90, 180 and 270 degrees. The
        // second arrow, at (336, 240), stands between the corners at y 376 and 134.
        placePicture(pPanel, "Public_V2_Func_JianTou_Chang.png", {arrow})->setRotation(90.f * static_cast<float>(k));
        addRule(*list, *trait);
    }
    // This rule has no corner in the cycle, so it appears in words only, after the others.
    if (const KovProperty* extra = traitOf("ArmyForBearEx_1")) addRule(*list, *extra);
}

void KovForbearLayer::onCourseBtnClick() { battle().NativeStartTechBattle(); }
