/*
 * Shows the rules of the calendar in a titled panel, read from the markup file each time the popup
 * is built.
 */
#include "Classes/economy/signin/KovSignRuleLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/lists/TextStack.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "engine/files/Files.h"

using namespace engine;

constexpr Size kPanel{730, 550}, kPage{630, 400};
// The page's lower left corner. A width of 630 from 50 leaves 50 on the right as well, and its top
// at 445 stays below the title at 494.
constexpr Point kPanelFromMiddle{0, -15}, kTitle{kPanel.width / 2, 494}, kPageAt{50, 45};

KovSignRuleLayer* KovSignRuleLayer::create() { return make<KovSignRuleLayer>(); }

bool KovSignRuleLayer::init() {
    initPanel(KovLayerIndex::signRule, "Public_V2_ErJiMianBanDi01.png", kPanel, middle(kPanelFromMiddle));
    placeTitle(pPanel, text("Sign_Rule"), {kTitle});
    addCloseButton();
    TextStack* const page = TextStack::create(kPage, 0);
    place(pPanel, page, {kPageAt, {0, 0}});
    // Without a node the page stays empty, and the popup still opens.
    if (Node* rules = KovRichLayer::createWithContent({files().read("i18n/Data/XmlData/Sign_Rule.xml")}))
        page->add(rules, 0, 0);
    return true;
}

void KovSignRuleLayer::shouldClose() {
    play(UiSound::ok);
    close();
}
