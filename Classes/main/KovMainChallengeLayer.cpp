/*
 * Shows the entrances to the other battles as a scrolling zigzag of buttons. `init` builds the
 * panel from markup and has `update` follow the messages about the commander's level. `update`
 * throws the old buttons away and lays out new ones in the order of `entrances`, since a new level
 * can reveal, unlock or add some of them. Whether a button is to be seen is left to
 * `KovMainButton`; the level and title labels are added here.
 */
#include "Classes/main/KovMainChallengeLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/framework/Follow.h"
#include "Classes/main/KovMainButton.h"
#include "Classes/main/KovMainManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/markup/KovRichLayer.h"

using namespace engine;
using Id = KovMainButtonId;

// Buttons take turns between the upper row at 224 and the lower one at 8, each 160 further to the
// right.
constexpr float kStep = 160, kEvenRow = 224, kOddRow = 8, kHeight = 440, kRest = 80;
constexpr float kRim = 20;  // at both ends, for the tutorial's ring
constexpr Point kLevel{119, 64}, kTitle{119, 0};
constexpr Point kPanelFromMiddle{0, -35};

constexpr Lettering kLevelLetters{24, {247, 124, 57}, 2, {12, 20, 20}, -2},
    kTitleLetters{24, {255, 255, 255}, 2, {41, 52, 73}, -2};

static const Markup kPanel = markup(R"(
<Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="990" height="500">
  <Sprite src="Image/MainScene/Main_ChallengeBG.png" anchor="0.5,0" adjustX="0.5" y="5"/>
  <Sprite tpsrc="Public_V2_Frame_MingChengTiaoDiKuang_LiangLan.png" anchor="0,1" adjustY="1" x="30" y="-12"/>
  <Sprite tpsrc="Main_ChallengeTitle.png" anchor="0,0.5" x="100" adjustY="1" y="-10"/>
  <ScrollView id="scrollView" viewSize="920,440" direction="horizontal" height="440" x="35" y="10"/>
</Scale9Sprite>)");

KovMainChallengeLayer* KovMainChallengeLayer::create() { return make<KovMainChallengeLayer>(); }

bool KovMainChallengeLayer::init() {
    KovBaseView::init(KovLayerIndex::mainChallenge);
    bars = kReturnBar;
    pUILayer = KovRootUILayer::drawPanel();
    KovRichLayer* const panel = KovRichLayer::createWithContent(kPanel);
    if (!panel) return false;
    place(pUILayer, panel, middle(kPanelFromMiddle));
    // The name must match the id in the markup above. It has to be set before `update` runs, which
    // fills this list.
    list_ = panel->get<ScrollView>("scrollView");
    follow(this, {"MSG_LEVEL_Update", "MSG_CMD_GetData"}, [this] { update(); });
    return true;
}

// The order in which they open.
static std::vector<const KovMainButtonInfo*> entrances() {
    std::vector<const KovMainButtonInfo*> infos;
    for (const Id id : {Id::supplyDungeon, Id::pvpTower, Id::trainingDungeon, Id::arena, Id::mining}) {
        if (const KovMainButtonInfo* info = KovMainManager::sharedInstance()->getButtonInfoById(id))
            infos.push_back(info);
    }
    const auto rank = [](const KovMainButtonInfo* info) {
        // Entrances that open at the same level are ordered by the level from which they show,
        // then by id, so the order is the same each time.
        return std::tuple(info->getnValidLevel(), info->getnVisibleLevel(), info->getnId());
    };
    std::sort(infos.begin(), infos.end(), [&rank](const auto* a, const auto* b) { return rank(a) < rank(b); });
    return infos;
}

void KovMainChallengeLayer::update() {
    list_->container()->removeAllChildren();
    int count = 0;
    for (const KovMainButtonInfo* info : entrances()) {
        KovMainButton* const button = KovMainButton::create(info->getnId(), pUILayer);
        // A hidden button takes no place: `count` rises only for those shown, so the zigzag has no
        // gaps.
        if (!button->isVisible()) continue;
        // The third button shown has count 2 and stands at 340, 224; the fourth stands at 500, 8.
        const Point at{kRim + kStep * static_cast<float>(count), count % 2 == 0 ? kEvenRow : kOddRow};
        place(list_->container(), button, {at, {0, 0}});
        // Only a button that is still locked names the level that it needs.
        if (!info->isValid())
            placeLabel(button, text("MainScene_Format_1", info->getnValidLevel()), kLevelLetters,
                       {kLevel, {0.5f, 0}, 1});
        placeLabel(button, info->getsTitle(), kTitleLetters, {kTitle, {0.5f, 0}, 1});
        ++count;
    }
    // Five buttons need 160 * 5 + 80 + 40 = 920, just the width of the view in the markup, before
    // scaling.
    list_->setInnerSize(scaled(Size{kStep * static_cast<float>(count) + kRest + 2 * kRim, kHeight}));
}
