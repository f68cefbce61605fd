// Screens that stay open while the server tells of something new.
#include <algorithm>
#include <cctype>
#include <iterator>
#include <set>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/map/KovBFDetailLayer.h"
#include "Classes/economy/shop/KovShop.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/KovMainButton.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "task.pb.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class OpenScreensTest : public CityTest {
protected:
    // A picture goes without its number, which changes while it moves.
    static std::set<std::string> looks() {
        std::set<std::string> all;
        for (StageItem& item : readStage()) {
            std::string& picture = item.picture;
            picture.erase(std::remove_if(picture.begin(), picture.end(), ::isdigit), picture.end());
            all.insert(item.text + picture);
        }
        return all;
    }

    // As a task does that is fetched in a popup over the screen.
    void bring(const server::Good& news) {
        const Ref<KovBasePopupLayer> screen = scenes().getCurrentPopupLayer();
        server::give(session(), player(), {news});
        push(CMD_Task_STC_TaskLIST());
        for (run(1); scenes().getCurrentPopupLayer() != screen; run(1)) scenes().popPopupLayer();
    }

    static void backToCity() {
        scenes().popToRootView();
        scenes().pushView(createView(KovLayerIndex::mainChallenge));
        scenes().popToView(KovLayerIndex::mainView);
    }
};

TEST_F(OpenScreensTest, ShowWhatTheyWouldWhenOpenedAnew) {
    constexpr int kGunnerCard = 113005, kField = 1410001;
    const server::Good level{CharacterExp, 9000}, vip{VIPExp, 1000};
    const struct {
        const char* name;
        server::Good news;
        void (*open)();
    } screens[] = {
        {"city", level, [] {}},
        {"gear", {CharacterExp, 1}, [] { openHubFeature(KovMainButtonId::commander); }},
        {"skills", level, [] { openHubFeature(KovMainButtonId::commander), playScript("tap \"Skills\""); }},
        {"field",
         {Item, 1, kGunnerCard},
         [] { scenes().pushView(KovBFDetailLayer::create(*campaign().getBattleFieldById(kField), WantedItem{})); }},
        {"arena", {ArenaCoin, 5}, [] { features().shop(kArenaShop); }},
        {"tower", {TowerCoin, 5}, [] { features().shop(kTowerShop); }},
        {"cards", vip, [] { openHubFeature(KovMainButtonId::takeCard); }},
        {"profile", vip, [] { features().profile(); }},
    };
    for (const auto& screen : screens) {
        SCOPED_TRACE(screen.name);
        prepare(screen.news.type == TowerCoin ? 16 : 14);
        server::learnSkills(player());
        enterCity();
        screen.open();
        run(1);
        const auto before = looks();
        bring(screen.news);
        playScript(formatText("shot %s.png", {screen.name}));
        const auto now = looks();
        backToCity();
        screen.open();
        const auto anew = looks();
        EXPECT_NE(now, before);
        std::vector<std::string> differences;
        std::set_symmetric_difference(now.begin(), now.end(), anew.begin(), anew.end(),
                                      std::back_inserter(differences));
        EXPECT_EQ(differences, std::vector<std::string>());
    }
}

}  // namespace
