// A player's walk through all pages of the sampler.
#include "desktop/sampler/Sampler.h"

#include "tests/support/EngineTest.h"
#include "tests/support/RoadTest.h"

using namespace engine;

namespace {

// Runs createSampler in the director and walks through it with scripts of taps, typing and waits.
// In the first test NEXT leads from page to page until the first one comes round again; the second
// goes backwards from there to the account page and talks to a practice server. An until after a
// tap holds the script until the page has answered, so a page that stays silent fails the test.
// The shots are only taken, not compared with anything.
class SamplerTest : public EngineTest {};

TEST_F(SamplerTest, EveryPageAnswers) {
    director().run(createSampler());
    // The script is one chain: each page is left by NEXT, so a page that does not come up stops
    // all that follow. The four stars show that the typed pass is hidden, and the drag moves the
    // finger up by 200 pixels to bring Soldier 9 into sight. The last lines show that the pages
    // form a ring, with PICTURES after MARKUP and MARKUP before PICTURES.
    playScript(R"(
        until "PICTURES"
        shot 1-pictures.png
        tap "NEXT"
        until "FRAMES AND BARS"
        until "50 %"
        shot 2-frames.png
        tap "NEXT"
        until "VICTORY"
        until "20"
        shot 3-text.png
        tap "NEXT"
        tap "GREEN"
        until "GREEN was pressed 1 time"
        tap "NOT NOW"
        gone "NOT NOW was"
        tap "Your name"
        type "Anna\n"
        until "Welcome, Anna!"
        tap "MUSIC"
        shot 4-buttons.png
        tap "NEXT"
        tap "secret"
        type "pass"
        tap "a letter home"
        until "****"
        type "All is well."
        until "The keyboard is open"
        shot 5-fields.png
        tap "NEXT"
        until "Soldier 1"
        drag 200 200 200 400 0.2
        until "Soldier 9"
        tap "END"
        until "Soldier 10000"
        tap "Soldier 9999"
        until "Soldier 9999 reports!"
        shot 6-lists.png
        tap "NEXT"
        until "exponential out"
        wait 1
        shot 7-movement.png
        tap "NEXT"
        tap "tank"
        until "tank: wait"
        tap "walk"
        until "tank: walk"
        shot 8-figures.png
        until "tank: wait"
        tap "NEXT"
        until "ICONS AND TIPS"
        wait 1
        shot 9-icons.png
        tap "NEXT"
        until "MESSAGES"
        tap "LONG"
        wait 0.5
        shot 10-messages.png
        tap "QUESTION"
        tap "OK"
        until "Done!"
        tap "REWARD"
        until "Golden ammo"
        wait 0.5
        shot 10-reward.png
        tap "OK"
        tap "SERVER"
        tap "DOORS"
        tap "NEXT"
        tap "GUILD"
        tap "GIVE A HINT"
        until "Try a free card!"
        shot 11-touch.png
        tap "LEAD ME"
        until "You may find easier ones here."
        tap "RIVALS"
        until "Know your enemy: tap here!"
        shot 11-tutorial.png
        tap "ENEMY"
        until "ENEMY opened"
        tap "NEXT"
        until "RECHARGE AND VIP"
        tap "LEVEL UP"
        tap "Public_V2_Btn_GuanBi_N.png"
        tap "GOODS"
        until "Ultimate card: 30 EUR"
        shot 12-goods.png
        tap "Public_Btn_FanHui_N.png"
        tap "PERKS"
        until "Sweep with gold"
        tap "Public_Btn_FanHui_N.png"
        gone "Sweep with gold"
        shot 12-vip.png
        tap "NEXT"
        until "nobody"
        tap "SWITCH"
        until "Remember me"
        tap "Public_Btn_FanHui_N.png"
        gone "Remember me"
        tap "NEXT"
        until "MARKUP"
        tap "ATTACK"
        until "Forward, at the double!"
        tap "SEND A SCOUT"
        until "Back by nightfall."
        shot 13-markup.png
        tap "NEXT"
        until "PICTURES"
        tap "BACK"
        until "MARKUP"
    )");
}

TEST_F(SamplerTest, ItsAccountScreensTalkToTheServer) {
    const Ref<server::PracticeServer> server(new server::PracticeServer);
    server->stepWithFrames();
    TestPhone phone;
    // The port is the one the server itself reports, so the test relies on no fixed number.
    phone.settings["server"] = "127.0.0.1:" + std::to_string(server->port());
    setPlatform(&phone);
    director().run(createSampler());
    // From the first page BACK leads round to the last, so two taps reach the account page. It
    // says nobody until the quick start has made a guest.
    playScript(R"(
        tap "BACK"
        tap "BACK"
        until "nobody"
        wait 0.4
        shot accounts.png
        tap "ACCOUNT"
        tap "Start now"
        until "Tap to change the password"
        tap "Done"
        gone "Quick start"
        until "guest"
    )");
    // The director is shut down while the server and the phone still exist. The phone is a local,
    // so the platform must let go of its address before the test returns.
    director().shutDown();
    setPlatform(nullptr);
}

}  // namespace
