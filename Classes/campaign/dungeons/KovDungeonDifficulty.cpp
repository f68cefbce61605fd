/*
 * Draws the popup in which the player picks a difficulty, and checks his choice. init() builds the
 * lasting parts, while the signs and the two lines below them sit in content_, which
 * onDungeonUpdate() empties and fills anew at news of the dungeons or of a level. A tap on a sign
 * leads to onEnterButton(), which either tells what is lacking or opens the field's detail.
 */
#include "Classes/campaign/dungeons/KovDungeonDifficulty.h"

#include <algorithm>

#include "Classes/campaign/map/KovBFDetailLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/KovLinkMenuItem.h"

using namespace engine;

constexpr Size kSize{800, 455};
constexpr Point kPanelFromMiddle{0, -30}, kTitle{400, 412}, kRail{400, 366}, kTries{44, 42}, kCost{756, 42};
// Signs stand at x 180, 400 and 620, so three of them lie evenly around the middle of a panel 800
// wide. The foot of an open sign is at 92, that of a locked one at 184, nearer to the rail.
constexpr float kFirstSign = 180, kSignStep = 220, kOpenSign = 92, kLockedSign = 184;
constexpr float kLevelBelow = 6;
constexpr Lettering kLevelLetters{24, kOrange};
constexpr float kOpenPulled = 30, kLockedPulled = 10;
constexpr UiSound kEnterSound{136200026};

constexpr const char* kTriesLine = R"(<Layer height="30">
    <Label size="22" color="201,254,255">%s</Label>
    <Label size="22" color="255,234,172" marginLeft="8">%d</Label>
    <Label size="22" color="201,254,255" marginLeft="8">%s</Label></Layer>)";
constexpr const char* kCostLine = R"(<Layer height="30">
    <Label size="22" color="201,254,255">%s</Label>
    <Label size="22" color="255,234,172" marginLeft="8">%d</Label>
    <Sprite tpsrc="Public_Func_YouTong_Xiao.png" marginLeft="4"/></Layer>)";

KovDungeonDifficulty* KovDungeonDifficulty::create(const KovDungeon& dungeon) {
    return make<KovDungeonDifficulty>(dungeon);
}

bool KovDungeonDifficulty::init(const KovDungeon& dungeon) {
    initPanel(KovLayerIndex::dungeonDifficulty, "Public_V2_ErJiMianBanDi01.png", kSize, middle(kPanelFromMiddle));
    dungeon_ = &dungeon;
    placeTitle(pPanel, text("Dung_Format_3"), {kTitle});
    addCloseButton();
    content_ = Node::create();
    pPanel->addChild(content_);
    placePicture(pPanel, "Image/Dungeons/Resource/Dung_Rail.png", {kRail});
    // This comes last, as onDungeonUpdate() uses both dungeon_ and content_.
    follow(this, {"MSG_Dungeon_DataUpdated", "MSG_LEVEL_Update"}, [this] { onDungeonUpdate(); });
    return true;
}

int KovDungeonDifficulty::triesLeft() const {
    return std::max(0, dungeon_->getnMaxChallenge() - dungeon_->getnCurChallenge());
}

void KovDungeonDifficulty::onDungeonUpdate() {
    content_->removeAllChildren();
    int cost = 0, position = 0;
    for (KovBattleField* const field : dungeon_->difficulties) {
        if (player().GetCommander()->getnLevel() >= field->getnVisibleLevel()) {
            addSign(*field, position);
            // The last difficulty shown sets the cost line: with costs of 6, 8 and 10 and the
            // third still hidden, it says 8. With none shown it says 0.
            cost = field->getnActionCost();
        }
        // Hidden ones are counted too, so that each sign keeps the picture and the place of its
        // own difficulty.
        ++position;
    }
    const Markup tries = markup(kTriesLine, text("Dung_Format_4"), triesLeft(), text("Dung_Format_5"));
    place(content_, KovRichLayer::createWithContent(tries), {kTries, {0, 0.5f}});
    place(content_, KovRichLayer::createWithContent(markup(kCostLine, text("Dung_Format_6"), cost)),
          {kCost, {1, 0.5f}});
}

void KovDungeonDifficulty::addSign(KovBattleField& field, int position) {
    const bool isOpen = field.isOpen();
    const std::string picture =
        "Image/Dungeons/Resource/Dung_Level_" + std::to_string(position + 1) + (isOpen ? "_N" : "_D") + ".png";
    const float y = isOpen ? kOpenSign : kLockedSign, pulled = isOpen ? kOpenPulled : kLockedPulled;
    KovLinkMenuItem* const sign = KovLinkMenuItem::create(picture, pulled);
    // The sign keeps a reference to the field, which therefore has to outlive it.
    sign->setClickEvent(this, [this, &field] { onEnterButton(field); });
    const float x = kFirstSign + kSignStep * static_cast<float>(position);
    place(content_, sign, {{x, y}, {0.5f, 0}});
    if (isOpen) {
        // The distance is reckoned from the sign's foot up to the rail: 366 - 92 = 274.
        sign->hangFrom(kRail.y - y);
        // The tries belong to the whole dungeon, so when they are used up all open signs turn grey
        // together.
        return setGrey(*sign, triesLeft() == 0);
    }
    placeLabel(content_, text("MainScene_Format_1", field.getnRequiredLevel()), kLevelLetters,
               {{x, y - kLevelBelow}, {0.5f, 1}});
}

void KovDungeonDifficulty::onEnterButton(KovBattleField& field) const {
    const bool hasStamina = player().getpStamina()->getnCurrStamina() >= field.getnActionCost();
    // The enter sound needs all three conditions at once. The lines below test the same ones
    // singly, and the first that fails decides the message, so sound and outcome must be changed
    // together.
    play(field.isOpen() && triesLeft() > 0 && hasStamina ? kEnterSound : UiSound::refuse);
    if (!field.isOpen()) return KovWarningBox::show(text("Dung_Format_7", field.getnRequiredLevel()));
    if (triesLeft() == 0) return KovWarningBox::show(text("Dung_Warning_1"));
    if (!hasStamina) return KovSelectBox::showGoToStamina();
    scenes().pushView(KovBFDetailLayer::create(field));
}
