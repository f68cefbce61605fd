/*
 * Shows one member's head and the buttons that change his standing, then hands the chosen request
 * to the manager. Appointing and revoking go straight through appoint; handing over the leadership
 * and kicking go through ask, which sends nothing until the player agrees. Both ways first leave
 * the manager a sentence for success, then send the request with the member's id, and close the
 * popup without waiting for an answer.
 */
#include "Classes/social/guild/management/KovGuildSingleManageLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/MemberHead.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/boxes/KovSelectBox.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kPanel{640, 220};
constexpr Point kPanelAt{248, 185};
constexpr Spot kHead{{67, 106}, {0, 0}}, kDivider{{320, 98}};
constexpr float kDividerStretch = 5.1f, kButtonY = 50;
constexpr float kLeft = 141, kMiddle = 320, kRight = 499;

KovGuildSingleManageLayer* KovGuildSingleManageLayer::create(const M_LeagueMember& member) {
    return make<KovGuildSingleManageLayer>(member);
}

bool KovGuildSingleManageLayer::init(const M_LeagueMember& member) {
    member_ = member;
    member_.set_sname(inOneLine(member.sname()));  // as the sentences about him take it
    initPopup(KovLayerIndex::guildSingleManage, kPanel, kPanelAt, {});
    MemberHead* const head = MemberHead::create();
    head->show(member);
    place(pPanel, head, kHead);
    placePicture(pPanel, "Public_V2_Dec_HengXiangGeXian.png", kDivider)->setScale(kDividerStretch, 1);
    addButtons();
    return true;
}

void KovGuildSingleManageLayer::addButtons() {
    const auto add = [this](float x, bool isGold, const char* words, KovMovableSprite::Handler clicked) {
        placeButton(pPanel, isGold ? "Public_V2_Btn_Huang_N.png" : "Public_V2_Btn_Lan_N.png", {{x, kButtonY}},
                    text(words), isGold ? kOnGuildGoldButton : kOnGuildBlueButton, std::move(clicked));
    };
    const bool isVice = member_.type() == Leader_Vice;
    // A leader gets no buttons; the popup then shows just the head and the divider.
    if (member_.type() == Leader) return;
    if (!isVice || guilds().getnMemberType() == Leader)
        add(kLeft, true, "Guild_Format_3", [this] { onBeLeaderBtnClick(); });
    // The middle button goes by the member's present position: a vice leader can be set back to
    // NormalMember, anyone else raised to Leader_Vice.
    if (isVice)
        add(kMiddle, false, "Guild_Format_5", [this] { onRevokeViceBtnClick(); });
    else
        add(kMiddle, true, "Guild_Format_4", [this] { onBeViceBtnClick(); });
    add(kRight, false, "Guild_Format_6", [this] { onKickBtnClick(); });
}

void KovGuildSingleManageLayer::onBeViceBtnClick() { appoint(Leader_Vice, "Guild_Info_4"); }
void KovGuildSingleManageLayer::onRevokeViceBtnClick() { appoint(NormalMember, "Guild_Info_5"); }

void KovGuildSingleManageLayer::appoint(LeagueMemberType position, const char* success) {
    // Left there before the request, because this popup is closing by the time an answer can come.
    guilds().setsManageInfo(text(success, member_.sname()));
    guilds().onGuildExchangeType_Req(member_.sguid(), position);
    shouldClose();
}

void KovGuildSingleManageLayer::onBeLeaderBtnClick() {
    ask("Guild_Info_15", "Guild_Info_6", &KovGuildManager::onGuildExchangeLeader_Req);
}

void KovGuildSingleManageLayer::onKickBtnClick() {
    ask("Guild_Info_11", "Guild_Info_3", &KovGuildManager::onGuildDropped_Req);
}

void KovGuildSingleManageLayer::ask(const char* question, const char* success, Request request) {
    play(UiSound::ok);
    // The lambda keeps the bare pointer success, so callers have to pass text that outlives the
    // box, as the literals here do. shouldClose stays last, since the lines before it still read
    // member_.
    const auto agreed = [this, success, request] {
        guilds().setsManageInfo(text(success, member_.sname()));
        (guilds().*request)(member_.sguid());
        shouldClose();
    };
    KovSelectBox::create(text(question, member_.sname()), {this, agreed});
}
