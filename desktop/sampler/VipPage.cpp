/*
 * Puts up buttons that open the recharge, perks and level-up screens straight from the sampler.
 * Each entrance pairs a picture with a button below it, and the screen is created in the button's
 * callback, not while the page is built. The first two screens are pushed as views through the
 * scene manager, while the third is shown by its own class.
 */
#include "Classes/economy/vip/KovRechargeLayer.h"
#include "Classes/economy/vip/KovVipLevelupLayer.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"

using namespace engine;

namespace sampler {

constexpr Rect kScreen{0, 0, 640, 468}, kNews{652, 0, 404, 468};
constexpr float kSignHeight = 290, kButtonHeight = 160, kCaptionHeight = 70, kStep = 110;
constexpr int kLevel = 5;

static void entrance(Node* part, float x, const char* sign, const char* words, std::function<void()> open) {
    placePicture(part, sign, {{x, kSignHeight}});
    button(part, "Huang", words, {x, kButtonHeight}, std::move(open));
}

void vipPage(Node* page) {
    Node* const screen = panel(page, kScreen, "THE RECHARGE SCREEN");
    // The middle of the panel, x = 320. The two entrances stand 110 to either side, at 210 and
    // 430, and the caption is set on the middle.
    const float between = kScreen.width / 2;
    entrance(screen, between - kStep, "Public_V2_Resourse_2.png", "GOODS",
             [] { scenes().pushView(KovRechargeLayer::create()); });
    entrance(screen, between + kStep, "Public_V2_Resourse_9.png", "PERKS",
             [] { scenes().pushView(KovRechargeLayer::createVipLayer()); });
    caption(screen, "Payment happens outside the game: none of its buttons leads here.", {between, kCaptionHeight});

    Node* const news = panel(page, kNews, "A NEW VIP LEVEL");
    entrance(news, kNews.width / 2, "Public_V2_Resourse_10.png", "LEVEL UP", [] { KovVipLevelupLayer::show(kLevel); });
    caption(news, "In the game: practice-server --pay", {kNews.width / 2, kCaptionHeight});
}

}  // namespace sampler
