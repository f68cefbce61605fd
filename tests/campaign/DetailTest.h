/*
 * Opens the detail of a field for the tests that derive from it and lets them look at both ends:
 * at the stage through popup() and count(), and at the requests through sent(). The helpers that
 * cause something let time run before they return, so a test can look at once. A change to
 * player() is sent to the client by tellChanges().
 */
#pragma once
#include <algorithm>

#include "Classes/campaign/map/KovBFDetailLayer.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "tests/battle/BattleTest.h"
#include "tests/support/GuideMenus.h"

// The veteran before the detail of a field. She has three stars on the normal one, and none on the elite one.
class DetailTest : public BattleTest {
protected:
    static constexpr int kNormal = 1410003, kElite = 1420001, kReport = 105001;
    static constexpr const char *kFight = "i18n/Image/PublicUI/Public_V2_Fight_N.png",
                                *kFormation = "i18n/Image/PublicUI/Public_V2_EmBattle_N.png",
                                *kReturn = "Public_Btn_FanHui_N.png";

    void openDetail(int field, WantedItem wanted = {}) {
        scenes().pushView(KovBFDetailLayer::create(*campaign().getBattleFieldById(field), wanted));
        run(0.1f);
    }
    void open(const std::string& button) { touch(button), run(0.2f); }  // and waits until the popup has grown
    void tellChanges() { server::sendPlayerData(session(), player()), run(0.6f); }
    void nextDay() { engine::wallClock().advance(24 * 60 * 60), run(0.3f); }

    static KovLayerIndex popup() { return scenes().getCurrentPopupLayerIndex(); }
    // An item whose text and picture both match counts once. The whole string has to be equal, not
    // a part of it.
    static long count(const std::string& what) {
        const std::vector<StageItem> stage = readStage();
        return std::count_if(stage.begin(), stage.end(),
                             [&](const StageItem& item) { return item.text == what || item.picture == what; });
    }
    long sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [&](const Frame& frame) { return frame.code == code; });
    }
};
