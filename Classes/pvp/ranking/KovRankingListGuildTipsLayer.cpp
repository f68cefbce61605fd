/*
 * Shows one guild's card from a ranking entry that the caller already holds, so nothing is
 * requested here. init places the name, the emblem and three lines of caption and value, then the
 * slogan, which may take two lines. Each value begins where its caption ends, so captions of
 * different length in other languages need no new positions.
 */
#include "Classes/pvp/ranking/KovRankingListGuildTipsLayer.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/Written.h"

using namespace engine;

constexpr Size kPanel{515, 300};
constexpr Spot kTitle{{kPanel.width / 2, 256}}, kSocket{{92, 148}};
constexpr float kLinesX = 170, kRankY = 200, kLeaderY = 162, kMembersY = 124, kSloganY = 100;
// 515 - 170 - 25 = 320: caption and value share this width, and 25 stay free at the right edge.
constexpr float kLinesWidth = kPanel.width - kLinesX - 25, kGap = 8;
constexpr Lettering kCaption{24, kPaleBlue};
constexpr Color kWhite{255, 255, 255};

KovRankingListGuildTipsLayer* KovRankingListGuildTipsLayer::create(const RuvEntity::Rank_LeagueInfo& info) {
    return make<KovRankingListGuildTipsLayer>(info);
}

bool KovRankingListGuildTipsLayer::init(const RuvEntity::Rank_LeagueInfo& info) {
    initPanel(KovLayerIndex::rankingListGuildTips, "Public_ShuoMingKuang.png", kPanel);
    placeTitle(pPanel, info.leaguename(), kTitle);
    Node* const socket = placePicture(pPanel, "Public_V2_Frame_IconDianDi.png", kSocket);
    place(socket, features().guildEmblem(info.icon()), middle());
    addLabel(text("RankList_Rank"), std::to_string(info.rank()), kCream, kRankY);
    addLabel(text("Guild_Leader") + ":", info.leadername(), kWhite, kLeaderY);
    addLabel(text("RankList_Info_1"), std::to_string(info.memberscount()), kCream, kMembersY);
    addSlogan(info.logan());
    return true;
}

void KovRankingListGuildTipsLayer::addLabel(const std::string& title, const std::string& value, Color valueColor,
                                            float y) {
    Label* const caption = placeLabel(pPanel, title, kCaption, {{kLinesX, y}, {0, 0.5f}});
    // With a caption 100 wide the indent is 108: the value starts at x 278 and has 212 left, which
    // ends at 490.
    const float indent = designSize(caption).width + kGap;
    placeWritten(pPanel, value, {kCaption.size, valueColor}, {{kLinesX + indent, y}, {0, 0.5f}}, kLinesWidth - indent);
}

// As long as a player can write it, it has room on two lines.
void KovRankingListGuildTipsLayer::addSlogan(const std::string& slogan) {
    // Hung from its top left corner, unlike the lines above, so that a second line grows downwards
    // and the first stays level with the caption.
    constexpr Point kTopLeft{0, 1};
    Label* const caption = placeLabel(pPanel, text("Guild_Slogan"), kCaption, {{kLinesX, kSloganY}, kTopLeft});
    const float indent = designSize(caption).width + kGap, width = kLinesWidth - indent;
    Lettering lines{kCaption.size, kWhite};
    lines.box.width = width;
    // Tried first as a label that wraps at the width left beside the caption. Only if that takes
    // more than two lines is it replaced by createWritten's node for the same width; the first
    // label is then never placed.
    Label* words = createLabel(inOneLine(slogan), lines);
    if (words->lineCount() > 2) words = createWritten(slogan, {kCaption.size, kWhite}, width);
    place(pPanel, words, {{kLinesX + indent, kSloganY}, kTopLeft});
}

void KovRankingListGuildTipsLayer::shouldClose() {
    play(UiSound::close);
    close();
}
