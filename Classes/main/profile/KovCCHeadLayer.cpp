/*
 * Opens a scrolling list of portraits and sends the one that is tapped to the server. The list is
 * sized by the number of soldier icons, then the commander's portrait and the soldiers' are placed
 * into it. The reply updates the commander first and then posts the notice, on which the icons
 * compare themselves with him.
 */
#include "Classes/main/profile/KovCCHeadLayer.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/main/profile/KovCCHeadIcon.h"
#include "Classes/main/profile/ProfileSubPanel.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Notifications.h"
#include "system.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kSize{698, 480};
// Takes the height of the content, then the two captions.
constexpr const char* kList =
    R"(<ScrollView id="list" x="92" y="16" viewSize="500,446" width="500" height="%g">%s%s</ScrollView>)";
constexpr const char* kCaption = R"(
    <Sprite tpsrc="Public_V2_Frame_LanSeMingZiKuang.png" adjustX="0.5" y="%g" anchor="0.5,0.5">
        <Label size="26" color="187,243,255" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
    </Sprite>)";

// The soldiers stand at the foot of the list. All heights count from the upper edge of their area.
constexpr float kTop = 290, kCommanderCaption = 250, kSoldiersCaption = 50;
// The step's y is negative because the rows grow downwards from the edge between the two areas.
constexpr Point kCommanderAt{10, 110}, kFirstSoldierAt{10, -96}, kStep{130, -125};
constexpr size_t kColumns = 4;
constexpr float kRowHeight = 126, kLeastSoldiersHeight = 160;
constexpr float kIconScale = 16.0f / 15;

static void onCkickHead(Panel* panel, const std::string& iconName) {
    CMD_SYSTEMSETTINGS_CTS_CHANGEICON message;
    // The server gets the name without its extension: "a.png" is sent as "a". A name without a dot
    // goes as it is.
    message.set_iconid(iconName.substr(0, iconName.rfind('.')));
    const auto onRecvUpdateIcon = [panel](const CMD_SYSTEMSETTINGS_STC_CHANGEICONRESPONSE& reply) {
        play(UiSound::ok);
        // Has to precede the notice, since its listeners read the icon from the commander. The
        // server's id is taken, not the one that was tapped.
        player().GetCommander()->setsIcon(reply.iconid());
        notifications().post("MSG_Setting_UpdateCCHead");
        panel->close();
    };
    request(panel, message).answer<CMD_SYSTEMSETTINGS_STC_CHANGEICONRESPONSE>(onRecvUpdateIcon).send();
}

void KovCCHeadLayer::show() {
    const std::vector<std::string> soldiers = player().GetAllSoliderIcons();
    // Rounds up: 5 soldiers need (5 + 3) / 4 = 2 rows.
    const size_t rows = (soldiers.size() + kColumns - 1) / kColumns;
    // Height of the soldiers' area, and so the y at which the commander's begins. Two rows give
    // 252 and a list 542 high; with no soldiers the least height of 160 holds.
    const float edge = std::max(kRowHeight * static_cast<float>(rows), kLeastSoldiersHeight);
    Panel* const panel =
        openProfileSubPanel(KovLayerIndex::ccHead, kSize,
                            markup(kList, edge + kTop, markup(kCaption, edge + kCommanderCaption, text("PDL_Text7")),
                                   markup(kCaption, edge + kSoldiersCaption, text("PDL_Text8"))));

    const auto offer = [&](const std::string& iconName, Point at) {
        KovCCHeadIcon* const icon = KovCCHeadIcon::create(iconName);
        icon->setScale(kIconScale);
        // The click comes after show has returned, so panel and name are captured by value, unlike
        // in the lambda around it.
        icon->setClickEvent(panel, [panel, iconName] { onCkickHead(panel, iconName); });
        place(panel->content().get<ScrollView>("list")->container(), icon, {at + Point{0, edge}, {0, 0}});
    };
    // Offers the portrait from the commander's base data, which can differ from the one he wears
    // now. Without base data this place stays empty.
    if (const CmadBaseCommander* own = player().GetCommander()->getpBaseData())
        offer(own->getsIcon() + ".png", kCommanderAt);
    for (size_t i = 0; i < soldiers.size(); ++i) {
        // Index 5 is column 1, row 1, which puts it at x 10 + 130 = 140 and y -96 - 125 = -221
        // from the edge.
        const auto column = static_cast<float>(i % kColumns), row = static_cast<float>(i / kColumns);
        offer(soldiers[i], kFirstSoldierAt + Point{kStep.x * column, kStep.y * row});
    }
}
