#include "tests/main/CityTest.h"

#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/player/Levels.h"
#include "server/player/Supplies.h"
#include "server/player/Units.h"

using namespace engine;

void CityTest::prepare(int level, const std::vector<int>& soldiers) {
    server::Player& ada = player();
    ada = {};
    ada.guid = "ada";
    ada.name = "Ada";
    ada.icon = "Head_girl";
    ada.level = level;
    ada.purse = {{RuvEntity::Coin, 50000}, {RuvEntity::Gold, 1200}};
    ada.stamina = {30, wallClock().seconds()};
    for (const int id : soldiers) {
        ada.soldiers.push_back(server::recruit(id, "soldier" + std::to_string(ada.soldiers.size())));
        ada.formation.soldiers.push_back(ada.soldiers.back().guid);
    }
}

void CityTest::levelUp(int level) {
    while (player().level < level)
        server::gainExperience(session(), player(), server::expOfLevel("Cmad_LevelUpConfig", player().level));
    run(2);
}

void CityTest::reconnect() {
    bool isComplete = false;
    const Ref<Node> listener(Node::create());
    observe(listener, RuvEntity::CRT_STC_SendInfoFinish, [&] { isComplete = true; });
    session().connection.close();
    until([&] { return isComplete; }, 20);
    run(1.1f);
}

std::optional<StageItem> CityTest::find(const std::string& what) {
    std::optional<StageItem> found;
    for (const StageItem& item : readStage()) {
        if (item.text == what || item.picture == what) found = item;
    }
    return found;
}

Rect CityTest::boxOf(const std::string& what) {
    const auto item = find(what);
    EXPECT_TRUE(item) << what << " is not on the screen";
    return item ? item->box : Rect{};
}

bool CityTest::hasRedDot(const std::string& button) {
    const auto picture = find(button);
    EXPECT_TRUE(picture) << button << " is not on the screen";
    for (const StageItem& item : readStage()) {
        if (picture && item.picture == "Public_Func_HongDian.png" && item.node->parent() == picture->node->parent())
            return true;
    }
    return false;
}

void CityTest::touch(const std::string& what) { playScript("tap \"" + what + "\"\n wait 0.25"); }

namespace {

class FeatureView : public KovBaseView {
    void willShow() override { KovBaseView::willShow(), showBars(true); }
    void willHide() override { showBars(false), KovBaseView::willHide(); }

    static void showBars(bool visible) {
        scenes().setResourceVisible(visible);
        scenes().setReturnVisible(visible);
        scenes().setMenuVisible(visible);
    }
};

}  // namespace

KovBaseView* CityTest::createView(KovLayerIndex index) { return make<FeatureView>(index); }

void CityTest::offer(KovMainButtonId id, KovLayerIndex view) {
    features().hub[id].create = [view] { return createView(view); };
}

std::vector<KovLayerIndex> CityTest::views() {
    std::vector<KovLayerIndex> open;
    for (const Ref<KovBaseView>& view : scenes().getCurrentScene()->vViewList) open.push_back(view->getnIndex());
    return open;
}
