/*
 * Fills a sampler page with ways into the account screens and a line that tells who is logged in.
 * Each button opens the same layer and may then send it to one of its pages by a notification,
 * while the name on the right is rewritten whenever a login refresh is posted.
 */
#include "Classes/framework/Follow.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/KovAccountManageLayer.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"

using namespace engine;

namespace sampler {

constexpr Rect kScreens{0, 0, 640, 468}, kPlayer{652, 0, 404, 468};
constexpr float kButtonsHeight = 250, kCaptionHeight = 130, kStep = 190, kNameWidth = 360;

// Posted once the screens are open, `page` names one of their pages.
static void entrance(Node* part, float x, const char* words, const char* page) {
    button(part, "Huang", words, {x, kButtonsHeight}, [page] {
        if (!scenes().getCurrentScene()) return;  // a silent server has ended it
        KovAccountManageLayer::show();
        // A null `page` posts nothing, which leaves the layer as show() opened it.
        if (page) notifications().post(page);
    });
}

void accountsPage(Node* page) {
    Node* const screens = panel(page, kScreens, "ACCOUNTS WITHOUT A CHANNEL");
    // The middle of the panel, 320, so the buttons stand at 130, 320 and 510.
    const float between = kScreens.width / 2;
    entrance(screens, between - kStep, "ACCOUNT", nullptr);
    entrance(screens, between, "SIGN UP", "MSG_LG_ManualRegisterTab_Click");
    entrance(screens, between + kStep, "SWITCH", "MSG_LG_AccountChangeTab_Click");
    caption(screens, "The game doesn't lead here: its players come with their channel's account.",
            {between, kCaptionHeight});

    Node* const player = panel(page, kPlayer, "WHO IS LOGGED IN");
    Label* const name = caption(player, "", {kPlayer.width / 2, kButtonsHeight}, 30, kGold);
    follow(name, {"MSG_LG_Refresh"}, [name] {
        const std::string& account = KovLoginManager::getInstance()->getpLoginData()->getsAccount();
        name->setText(account.empty() ? "nobody" : account);
        // Fitted anew after each change, since accounts differ in length.
        fitWidth(name, kNameWidth);
    });
}

}  // namespace sampler
