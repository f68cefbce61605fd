/*
 * Shows a member with the one kind of figure that the open tab asks for, and opens the popup that
 * manages him. setData() keeps the member, draws the head and rebuilds the figures under info_.
 * The button later hands over the kept member.
 */
#include "Classes/social/guild/management/KovGuildMemManageCell.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/framework/text/TextHelpers.h"
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/management/KovGuildSingleManageLayer.h"
#include "Classes/ui/Line.h"

using namespace engine;

constexpr float kDivider = 667, kInfo = 655;
constexpr Spot kManage{{754, 62}};
constexpr Lettering kCaption{22, kDimBlue}, kValue{22, kCream};

KovGuildMemManageCell* KovGuildMemManageCell::create() { return make<KovGuildMemManageCell>(); }

bool KovGuildMemManageCell::init() {
    MemberRow::init();
    addDivider(kDivider);
    placeButton(this, "Public_V2_Btn_Huang_N.png", kManage, text("Guild_Manage_Btn"), kOnGuildGoldButton,
                [this] { onManageBtnClick(); });
    // Its origin is the right edge of the figures, 667 - 655 = 12 before the divider.
    place(this, info_ = Node::create(), {{kInfo, 0}, {0, 0}});
    return true;
}

void KovGuildMemManageCell::setData(const RuvEntity::M_LeagueMember& member, KovGuildMemManType type) {
    // Kept because the button needs the whole member long after the call has ended.
    member_ = member;
    showHead(member);
    setTypeInfo(type);
}

// Lines that end before the divider.
void KovGuildMemManageCell::setTypeInfo(KovGuildMemManType type) {
    // Rows are filled again on each reload and may change their type, so the former lines are
    // cleared first.
    info_->removeAllChildren();
    // The anchor of 1 puts a line's right end at x 0 of info_, so longer texts grow to the left
    // and away from the divider.
    const auto addLine = [this](float y, const Pieces& pieces) { placeLine(info_, pieces, {{0, y}, {1, 0.5f}}); };
    const auto caption = [](const std::string& words) { return createLabel(words, kCaption); };
    const auto number = [](int value) { return createLabel(std::to_string(value), kValue); };
    // Two-line types spread around the height of the button, at 62, where the single line stands.
    // A type without a case here would leave the space blank.
    switch (type) {
        case KovGuildMemManType::lastTime:
            addLine(80, {caption(text("Guild_Man_Mem_Tab_1") + ":")});
            addLine(45, {createLabel(time2String(member_.nlasttime()), kValue)});
            break;
        case KovGuildMemManType::liveness:
            addLine(85, {caption(text("Guild_Liveness_7") + ":"), number(member_.nliveness_7())});
            addLine(40, {caption(text("Guild_Liveness_1") + ":"), number(member_.nliveness())});
            break;
        case KovGuildMemManType::challengeCount:
            // The number stands between two texts, so both are needed for the phrase to read
            // whole.
            addLine(62, {caption(text("Guild_Format_2")), number(member_.nchallengecount()),
                         caption(text("Guild_Format_1"))});
            break;
    }
}

void KovGuildMemManageCell::onManageBtnClick() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovGuildSingleManageLayer::create(member_));
}
