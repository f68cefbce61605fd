/*
 * Fills a popup once, from the message of one member. It sends no request and observes nothing, so
 * it goes on showing the member as he was in that message while it is open. The head, two facts
 * and a divider are there for everybody; the button for a private chat comes last and depends on
 * who it is.
 */
#include "Classes/social/guild/hall/KovGuildMCheckLayer.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/framework/text/TextHelpers.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/social/guild/MemberHead.h"
#include "Classes/ui/Line.h"

using namespace engine;

constexpr Size kPanel{640, 300};
constexpr Point kPanelAt{245, 185};
constexpr Spot kHead{{65, 180}, {0, 0}}, kLiveness{{65, 155}, {0, 0.5f}}, kLastTime{{65, 122}, {0, 0.5f}};
constexpr Spot kDivider{{kPanel.width / 2, 98}}, kChat{{kPanel.width / 2, 54}};
constexpr float kDividerStretch = 5.1f;

KovGuildMCheckLayer* KovGuildMCheckLayer::create(const RuvEntity::M_LeagueMember& member) {
    return make<KovGuildMCheckLayer>(member);
}

static void placeFact(Node* panel, const Spot& spot, const char* caption, const std::string& value) {
    placeLine(panel, {createLabel(text(caption) + ":", {22, kDimBlue}), createLabel(value, {22, kCream})}, spot);
}

bool KovGuildMCheckLayer::init(const RuvEntity::M_LeagueMember& member) {
    initPopup(KovLayerIndex::guildMCheck, kPanel, kPanelAt, {});
    MemberHead* const head = MemberHead::create();
    head->show(member);
    place(pPanel, head, kHead);
    placeFact(pPanel, kLiveness, "Guild_Liveness_7", std::to_string(member.nliveness_7()));
    placeFact(pPanel, kLastTime, "Guild_LastTime", time2String(member.nlasttime()));
    placePicture(pPanel, "Public_V2_Dec_HengXiangGeXian.png", kDivider)->setScale(kDividerStretch, 1);

    // Nobody chats with himself. What everybody is to see has to be placed above this return.
    if (member.sguid() == KovProtagonistManager::sharedInstance()->GetCommander()->getsInstanceID()) return true;
    // The name is copied into the handler, because `member` is a reference that needn't last until
    // the button is tapped.
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kChat, text("Guild_Chat"), kOnGuildGoldButton,
                [name = member.sname()] {
                    play(UiSound::ok);
                    features().privateChat(name);
                });
    return true;
}
