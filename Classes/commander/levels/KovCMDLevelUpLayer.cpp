/*
 * Builds the popup for a commander's new level from one LevelNews. `init` makes the panel first,
 * since the other parts are placed on it, then adds the column with the commander and his numbers,
 * and beside it the list of features if the news has any. The column shows old and new values;
 * those the news lacks are worked out from the level tables of the player and the command manager.
 * However the popup goes, its exit posts a message for whoever waits for that.
 */
#include "Classes/commander/levels/KovCMDLevelUpLayer.h"

#include <algorithm>

#include "Classes/commander/FittedFigure.h"
#include "Classes/commander/levels/HintPicture.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/lists/TextStack.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr int kFanfare = 136200034;
constexpr Size kWide{791, 548}, kNarrow{573, 548};
constexpr Spot kPanel{{568, 13}, {0.5f, 0}};
constexpr float kInfoBesideFeatures = 58, kInfoAlone = 156;

// From the left of the commander's column.
constexpr Point kTitle{130, 542}, kFrame{15, 230};
constexpr Spot kFigure{{115, 55}, {}, 1}, kLevel{{115, 30}};
// A row reads from left to right: the name from -20 to at most 145, the old number ending at 205,
// the arrow at 226 and the new number from 247, so that numbers of any length grow away from the
// arrow.
constexpr float kFirstChange = 190, kChangeStep = 41, kChangeX = -20, kOldEnd = 205, kArrowX = 226, kNewX = 247,
                kNameWidth = 165;

// The list spans 380 to 733 within the wide panel's 791, and the title is centred over it at 556.
// A change to one of these needs the others looked at too.
constexpr Spot kFeaturesTitle{{556, 440}, {0.5f, 0}}, kFeatures{{380, 35}, {0, 0}};
constexpr Size kFeaturesView{353, 395}, kRow{353, 100};
constexpr Spot kRowPicture{{58, 50}}, kRowNews{{120, 52}, {0, 0}}, kRowName{{120, 14}, {0, 0}};
constexpr float kRowGap = 5, kTileScale = 0.9f, kOnTile = 72, kSkillSide = 81, kRowWords = 222;
constexpr Lettering kNameLetters{28, kAmber};

void KovCMDLevelUpLayer::show(const LevelNews& news) {
    scenes().pushPopupLayer(make<KovCMDLevelUpLayer>(news), KovAnimationType::grow);
}

bool KovCMDLevelUpLayer::init(const LevelNews& news) {
    // Either list is enough for the wide panel. With both empty the panel is narrow, the column
    // moves from 58 to 156, and no feature list is built.
    const bool hasFeatures = !news.vLevelLayerList.empty() || !news.vTrailerList.empty();
    initPanel(KovLayerIndex::cmdLevelUp, "Public_V2_ErJiMianBanDi02.png", hasFeatures ? kWide : kNarrow, kPanel);
    KovSoundManager::sharedInstance()->PlaySoundEffect(kFanfare);
    placeCloseButton(pPanel, [this] { onCloseBtnClick(); });
    addInfoLayer(news, hasFeatures ? kInfoBesideFeatures : kInfoAlone);
    if (hasFeatures) addRewardLayer(news);
    return true;
}

// --- the commander ---

static void addInfoChange(Node* column, int row, const char* name, int before, int now) {
    // Rows count downwards from 0, so row 3 lies at 190 - 3 * 41 = 67.
    const float y = kFirstChange - kChangeStep * static_cast<float>(row);
    fitWidth(placeLabel(column, text(name), {24}, {{kChangeX, y}, {0, 0.5f}}), kNameWidth);
    placeLabel(column, std::to_string(before), {24, kCream}, {{kOldEnd, y}, {1, 0.5f}});
    // A value that hasn't changed is shown once, without arrow or green number.
    if (now == before) return;
    placePicture(column, "Public_V2_Func_JianTou_XiaoDuan.png", {{kArrowX, y}});
    placeLabel(column, std::to_string(now), {24, kGainGreen}, {{kNewX, y}, {0, 0.5f}});
}

// Sums what each level reached after `before` gives: from 10 to 12 it adds the gains of levels 11
// and 12. With a highest level of 11 it stops after the gain of 11. A negative gain counts as
// nothing, and if the level hasn't risen the sum is 0.
static int staminaGained(int before, int now) {
    int sum = 0;
    for (int level = std::max(before, 0);
         level < std::min(now, KovCommandManager::sharedInstance()->getCommandMaxLevel()); ++level)
        sum += std::max(player().getStamainaAddByLevel(level + 1), 0);
    return sum;
}

void KovCMDLevelUpLayer::addInfoLayer(const LevelNews& news, float x) {
    Node* const column = Node::create();
    place(pPanel, column, {{x, 0}});
    place(column, createTurningLight(), {kTitle});
    placePicture(column, "Image/CommScene/Cmad_HongBu.png", {kTitle, {0.5f, 0.5f}, 1});
    placePicture(column, "CMD_LevelUp.png", {kTitle, {0.5f, 0.5f}, 1});

    const int before = news.nCMDPreLevel, now = news.nLevel;
    Sprite* const frame = placePicture(column, "Public_V2_Frame_ZhiHuiGuanZanShiDiKuang.png", {kFrame, {0, 0}});
    // Without base data for the commander the frame stays, just with no figure in it.
    if (const UnitTemplate* kind = player().GetCommander()->getpBaseData())
        place(frame, FittedFigure::create(*kind), kFigure);
    placeLabel(frame, text("LEVEL", now), {26, kBrightBlue}, kLevel);

    const KovCommandManager& limits = *KovCommandManager::sharedInstance();
    addInfoChange(column, 0, "CMAD_LevelUp_Level", before, now);
    // The news holds only the stamina after the rise, so the old value is reckoned back: 80 now,
    // after two levels that gave 10 each, shows 60 before.
    addInfoChange(column, 1, "CMAD_LevelUp_StaminaCur", news.nCurrStamina - staminaGained(before, now),
                  news.nCurrStamina);
    // The old maximum comes from the level table, the new one from the news.
    addInfoChange(column, 2, "CMAD_LevelUp_StaminaMax", player().getStamainaMaxByLevle(before), news.nCurrMaxStamina);
    addInfoChange(column, 3, "CMAD_LevelUp_SoldierLevleMax", limits.getSoldierMaxLevelByLevel(before),
                  limits.getSoldierMaxLevelByLevel(now));
}

// --- the features ---

static void addRewardImage(Node* row, const KovCMDOpenHint& hint) {
    if (hint.getsImage().empty()) return;
    // A skill's icon stands without a tile and is larger, 81 against 72 for a picture on the
    // tile's two layers. The tile is placed before the picture that belongs on it.
    const bool isOnTile = hint.getnImageType() != KovOpenHintImageType::skill;
    if (isOnTile) {
        for (const char* layer : {"Public_V2_Icon_Bai_di.png", "Public_V2_Icon_Bai_1.png"})
            placePicture(row, layer, kRowPicture)->setScale(kTileScale);
    }
    place(row, createHintPicture(hint, isOnTile ? kOnTile : kSkillSide), kRowPicture);
}

static void addFeature(TextStack& list, const KovCMDOpenHint& hint, const std::string& news, Color color) {
    NineSlice* const row = NineSlice::create("Image/Public/BG/Public_V2_XinXiKuang01_Backup.png");
    // If the row's background can't be made, this feature is left out and the rest of the list
    // still appears.
    if (!row) return;
    row->setContentSize(scaled(kRow));
    addRewardImage(row, hint);
    // The words begin at 120 and are held to 222, so they end at 342 within the row's 353.
    fitWidth(placeLabel(row, news, {28, color}, kRowNews), kRowWords);
    fitWidth(placeLabel(row, hint.getsContent(), kNameLetters, kRowName), kRowWords);
    list.add(row, 0, kRowGap);
}

void KovCMDLevelUpLayer::addRewardLayer(const LevelNews& news) {
    placeTitle(pPanel, text("CMAD_LevelUp_Title"), kFeaturesTitle);
    TextStack* const list = TextStack::create(kFeaturesView, 0);
    place(pPanel, list, kFeatures);
    // Features that are open now come first, in pale blue; those still to come follow in orange,
    // with the level that opens them before their text.
    for (const KovCMDOpenHint* hint : news.vLevelLayerList) addFeature(*list, *hint, hint->getsAction(), kPaleBlue);
    for (const auto& [level, hint] : news.vTrailerList)
        addFeature(*list, *hint, text("CMAD_Level_Format", level) + hint->getsTrailerAction(), kOrange);
}

void KovCMDLevelUpLayer::onCloseBtnClick() { close(KovAnimationType::shrink); }

// It may also go with its screen.
void KovCMDLevelUpLayer::onExit() {
    FramedPopup::onExit();
    notifications().post("MSG_CMD_LevelUp_Close");
}
