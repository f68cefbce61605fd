// The tutorial as a newcomer meets it: he presses what is marked, and nothing else while something is.
#include "server/player/Lessons.h"

#include <set>

#include "Classes/ui/guide/KovForceGuideLayer.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/guide/KovGuideMenuData.h"
#include "engine/input/Input.h"
#include "engine/widgets/Menu.h"
#include "server/State.h"
#include "server/machinery/Tables.h"
#include "server/player/Guides.h"
#include "server/player/Units.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kCampaign = 1340003, kEnter = 1340028, kFormation = 1340030, kFight = 1340033, kSkills = 1340031;
constexpr int kFields[] = {1340029, 1340069, 1340039, 1340040, 1340052, 1340064, 1340067, 1340068, 1340077};

bool isWithin(const Node* node, const Node& whole) {
    while (node && node != &whole) node = node->parent();
    return node != nullptr;
}

enum class Trouble { none, cutLine, restart };

class LessonsTest : public BattleTest, public testing::WithParamInterface<Trouble> {
protected:
    struct Mark {
        Ref<Node> button;
        int step = 0;
        bool isForced = false;
    };

    void SetUp() override {
        BattleTest::SetUp();
        player() = {};
        skipsTutorial = false;
        pressStart();
        awaitScene(KovLayerIndex::commanderScene);
        playScript("tap \"Comm_Btn_Start_N.png\"");
        awaitScene(KovLayerIndex::battleScene);
    }

    void pressStart() {
        launch();
        playScript("until \"Home beach\" \n tap \"Login_GO_N.png\"");
    }

    void interrupt() {
        if (GetParam() == Trouble::cutLine) return run(10), reconnect();  // a line must hold for a while
        pressStart();
        awaitScene(KovLayerIndex::mainScene);
    }

    // --- what a player sees ---

    template <class Visit>
    static void visitPlaces(Node& node, const Visit& visit) {
        if (!node.isVisible()) return;
        if (auto* const place = dynamic_cast<KovGuideMenuData*>(&node)) visit(*place);
        const auto children = node.children();
        for (const Ref<Node>& child : children) visitPlaces(*child, visit);
    }

    // The forced one first.
    static std::vector<Mark> marks() {
        std::vector<Mark> all;
        visitPlaces(*director().scene(), [&](const KovGuideMenuData& place) {
            for (const int step : place.getvActiveStepIds()) {
                const KovGuideStepData* const data = KovGuideManager::sharedInstance()->GetStepDataFromId(step);
                all.push_back({&place.node(), step, data->getbIsForce()});
            }
        });
        std::stable_partition(all.begin(), all.end(), [](const Mark& mark) { return mark.isForced; });
        return all;
    }

    // --- what he does ---

    // Clicks it, unless something else lies over it and takes the touch.
    bool press(Node& button) {
        constexpr int kFinger = 3;
        const Size size = button.contentSize();
        const Point at = button.convertToWorldSpace({size.width / 2, size.height / 2});
        const Ref<Node> held(&button);
        input().touchBegan(kFinger, at);
        frame();
        const Node* const taker = input().lastTaker().node.get();
        const bool isMenu = dynamic_cast<const Menu*>(taker) && isWithin(&button, *taker);
        const bool isFree = dynamic_cast<const KovForceGuideLayer*>(taker) || isWithin(taker, button) || isMenu;
        isFree ? input().touchEnded(kFinger, at) : input().touchCancelled(kFinger);
        frame();
        return isFree;
    }

    bool pressPlace(int menu) {
        Ref<Node> button;
        visitPlaces(*director().scene(), [&](const KovGuideMenuData& place) {
            if (place.getnMenuId() == menu) button = &place.node();
        });
        return button && press(*button);
    }

    bool follow() {
        for (const Mark& mark : marks()) {
            // The first battle has its own test with a line that breaks.
            const bool isTimeForTrouble = mark.isForced && GetParam() != Trouble::none && player().wonFirstBattle;
            if (isTimeForTrouble && interrupted.insert(mark.step).second) return interrupt(), true;
            if (GetParam() == Trouble::none) playScript("shot " + std::to_string(mark.step) + ".png");
            if (!press(*mark.button)) continue;
            done.insert(mark.step);
            return true;
        }
        return false;
    }

    // Goes where the tutorial leads, through talks and battles, and then back to the city.
    void learn() {
        constexpr int kLongest = 400, kRest = 8;  // the results of a sweep take their time
        for (int tries = 0, idle = 0; idle < kRest && !HasFailure(); ++tries) {
            ASSERT_LT(tries, kLongest);
            run(0.5f);
            if (isBlocked() || tapTalk()) continue;
            closeLevelNews();
            if (follow()) {
                idle = 0;
            } else if (shows("OK")) {
                touch("OK");
            } else if (scenes().getCurrentSceneIndex() == KovLayerIndex::mainScene && ++idle > kRest / 2 && goBack()) {
                idle = 0;
            }
        }
    }

    static bool isBlocked() {
        const auto& layers = scenes().getpDeviceLayer()->children();
        return scenes().IsBlockState() || scenes().isWaitingForAnswer() ||
               std::any_of(layers.begin(), layers.end(), [](const Ref<Node>& layer) {
                   const auto* const modal = dynamic_cast<const KovBaseModalLayer*>(layer.get());
                   return modal && modal->getnIndex() == KovLayerIndex::clickBlocker;
               });
    }

    static bool goBack() {
        if (scenes().getCurrentPopupLayer()) return scenes().popPopupLayer(), true;
        if (scenes().getCurrentViewIndex() == KovLayerIndex::mainView) return false;
        return scenes().popView(), true;
    }

    void go(const std::vector<int>& menus) {
        for (const int menu : menus) until([&] { return pressPlace(menu); });
        learn();
    }

    void fightNextField() { go({kCampaign, kEnter, kFields[player().passed.size()], kFight}); }
    void lose() {
        player().battle.guid = "made up";
        player().battle.source = BST_Chapter;
        startBattle(pveStart(BST_Chapter, {{{kRifleman, kTough, kTough}}}));
        learn();
    }
    void rise(int level) {
        levelUp(level);
        server::updateGuides(session(), player());
        learn();
    }

    std::set<int> done, interrupted;
};

TEST_P(LessonsTest, LeadANewcomerThroughTheWholeGame) {
    learn();
    const std::vector<int> toFormation{kCampaign, kEnter, kFields[8], kFormation};
    while (player().passed.size() < 8 && !HasFailure()) fightNextField();
    server::Player& ada = player();

    for (server::Soldier& soldier : ada.soldiers) {
        if (soldier.id == kRifleman) soldier.worn = {1, 2, 3, 4, 5, 6};
    }
    for (const TableRow& item : server::table("Prop_ItemPrototype")) {
        if (item.i("Type") == 4) ada.bag[item.i("Id")] = 99;
    }
    reconnect();
    learn();
    server->bringsMonsters = true;
    run(100);
    learn();
    server->bringsMonsters = false;
    for (int level = ada.level + 1; level <= 20 && !HasFailure(); ++level) {
        rise(level);
        if (level == 7 || level == 9 || level == 15) go(toFormation);
    }
    fightNextField();
    go({kCampaign});
    lose();

    // Whatever a start interrupted after its deed was done doesn't come again.
    for (const server::Lesson& lesson : server::lessons()) EXPECT_TRUE(ada.lessons.count(lesson.id)) << lesson.id;
    if (GetParam() == Trouble::restart) return;
    for (const TableRow& step : server::table("Guide_StepConfig")) {
        const bool isOfBattle = step.i("ID") == 133001005;  // which reports it by itself
        EXPECT_TRUE(done.count(step.i("ID")) || isOfBattle) << step.i("ID");
    }
}

std::string nameOf(const testing::TestParamInfo<Trouble>& test) {
    const char* const names[] = {"NoTrouble", "ABreakingLine", "ManyStarts"};
    return names[static_cast<int>(test.param)];
}

INSTANTIATE_TEST_SUITE_P(With, LessonsTest, testing::Values(Trouble::none, Trouble::cutLine, Trouble::restart), nameOf);

}  // namespace
