/*
 * Draws one guild as a row and sends the application for it. init() builds what stays the same for
 * all guilds, and setData() then fills in one guild and may be called again for another. The id
 * kept by setData() is what the button sends, so a row needs its data before it can be clicked.
 */
#include "Classes/social/guild/join/KovGuildAddCell.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/social/guild/KovGuildIcon.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

constexpr Spot kGround{{0, 0}, {0, 0}}, kEmblem{{62, 62}}, kNamePlate{{120, 98}, {0, 0.5f}}, kDivider{{660, 62}};
constexpr Spot kName{{135, 98}, {0, 0.5f}}, kLiveness{{135, 61}, {0, 0.5f}}, kSlogan{{135, 28}, {0, 0.5f}};
constexpr Spot kLevel{{750, 96}}, kButton{{750, 45}};
constexpr float kNameWidth = 320, kWordsWidth = 505, kLevelWidth = 160;
constexpr Lettering kAppliedLetters{26, {50, 47, 47}, 2, {122, 125, 128}, -3}, kApplyLetters{26, kDarkBrown};

KovGuildAddCell* KovGuildAddCell::create() { return make<KovGuildAddCell>(); }

bool KovGuildAddCell::init() {
    setContentSize(scaled(kSize));
    placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang03.png", kSize, kGround);
    placePicture(this, "Public_V2_Frame_LanSeDiKuang.png", kNamePlate);
    placePicture(this, "Public_V2_Dec_HengXiangGeXian.png", kDivider)->setRotation(90);
    place(this, emblem_ = KovGuildIcon::create(kFirstEmblem), kEmblem);
    apply_ = placeButton(this, "Public_V2_Btn_Huang_N.png", kButton, text("Guild_Apply"), kApplyLetters,
                         [this] { onApplyBtnClick(); });
    // Takes the same spot as the apply button. setData() shows exactly one of the two.
    applied_ = placePicture(this, "Public_V2_Btn_TongYong_D.png", kButton);
    placeLabel(applied_, text("Guild_Applied"), kAppliedLetters, middle());
    place(this, words_ = Node::create(), kGround);
    return true;
}

// Others have reasons that only the server knows.
static bool takesPlayer(const RuvEntity::M_LeagueInfo& guild) {
    // The member count must be below the maximum, while the level may equal the limit. With a
    // maximum of 50, a guild of 50 is full; with a limit of 20, a player of level 20 gets in.
    return guild.applytype() != RuvEntity::LeagueType_No &&
           guild.number() < KovJsonManager::getGlobalConfig("League_MaxMember_Count").i() &&
           KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >= guild.levellimit();
}

void KovGuildAddCell::setData(const RuvEntity::M_LeagueInfo& guild) {
    sGuid = guild.sguid();
    emblem_->setIconInfo(kFirstEmblem);  // what the guild's own text lacks must not be another guild's
    emblem_->setIconInfo(guild.iconinfo());
    apply_->setVisible(guild.status() == 0);
    // Only the look depends on takesPlayer() here. onApplyBtnClick() does not ask it again and
    // leaves the answer to the server.
    setGrey(*apply_, !takesPlayer(guild));
    applied_->setVisible(guild.status() != 0);

    // The row is used again for other guilds, so the former texts must go before new ones are
    // placed.
    words_->removeAllChildren();
    // The width of the name as drawn, with a gap, decides where the member count starts and what
    // is left for it. If both make 200, the count starts at 135 + 200 = 335 and is fitted into 505
    // - 200 = 305.
    const float name = designSize(placeWritten(words_, guild.name(), {26}, kName, kNameWidth)).width + kLineGap;
    fitWidth(placeLabel(words_, formatText("(%d %s)", {guild.number(), text("Guild_Person")}), {26},
                        {{kName.at.x + name, kName.at.y}, kName.anchor}),
             kWordsWidth - name);
    placeLine(words_,
              {createLabel(text("Guild_Liveness_3") + ":", {24}),
               createLabel(std::to_string(guild.liveness_3()), {24, kCream})},
              kLiveness);
    placeWritten(words_, guild.slogan(), {22, kDimBlue}, kSlogan, kWordsWidth);
    Node* const level = placeLine(words_,
                                  {createLabel(text("Guild_LevelLimit"), {22, kDimBlue}),
                                   createLabel(std::to_string(guild.levellimit()), {22, kCyan})},
                                  kLevel);
    // Fitted as a whole line, so that caption and number keep together within the width.
    fitWidth(level, kLevelWidth);
}

void KovGuildAddCell::onApplyBtnClick() {
    play(UiSound::ok);
    guilds().onGuildAddApply_Req(sGuid);
}
