/*
 * Brings a player from the city to the mining screen and gives the mine tests their common tools.
 * Some act on the screen by touch or script, others change the server's mines directly or read the
 * stage and the recorded requests. What is changed on the server reaches the screen only with a
 * later message, so a mine is dug before open() or followed by a reconnect.
 */
#pragma once
#include <algorithm>

#include "Classes/framework/text/Text.h"
#include "Classes/pvp/mining/KovMiningManager.h"
#include "engine/base/Clock.h"
#include "mining.pb.h"
#include "server/pvp/Mines.h"
#include "tests/battle/BattleTest.h"

// A player on her way from the city to the mines.
class MineScreenTest : public BattleTest {
protected:
    using Index = KovLayerIndex;
    static constexpr int kSmallBank = 1510011, kRoyalBank = 1510013, kAlloyValley = 1510023, kOreValley = 1510033;
    static constexpr int kHour = 3600;
    static constexpr const char *kClose = "Public_V2_Btn_GuanBi_N.png", *kReturn = "Public_Btn_FanHui_N.png";

    void open(engine::Size screen = {1136, 640}) {
        // Set before anything is drawn, so that shots of the same name from two screens, such as
        // "_1136" and "_2048", do not overwrite each other.
        size_ = "_" + std::to_string(static_cast<int>(screen.width));
        enterCity(screen);
        walkToMines();
    }
    void walkToMines() {
        playScript("tap \"Main_Challenge_N.png\" \n wait 0.3 \n tap \"Challenge_Mining_N.png\" \n wait 0.3");
        ASSERT_EQ(scenes().getCurrentViewIndex(), Index::mining);
    }
    void choose(const std::string& what) { touch(what), run(0.3f); }  // and waits until a popup has grown
    void shot(const std::string& name) const { playScript("shot " + name + size_ + ".png"); }
    void stayAway(int seconds) {
        playScript("background");
        // The clock jumps while the game is in the background, so the time passes without frames;
        // the two seconds after the return let it catch up.
        engine::wallClock().advance(seconds);
        playScript("foreground \n wait 2");
    }
    // On the server, with the commander alone.
    server::Mine& dig(int slot, int kind, int secondsAgo) {
        const int64_t begun = engine::wallClock().seconds() - secondsAgo;
        // Replaces whatever the slot held. The reference points into the player's own mines, so a
        // test can go on changing the mine through it.
        return player().mining.mines[slot] = {"mine" + std::to_string(slot), kind, 10000, begun, {}};
    }

    static Index top() { return scenes().getCurrentPopupLayerIndex(); }
    static std::string pictureOf(int kind) {
        // The last two digits of the kind name the picture: 1510023 gives Mining_Icon_2_3.png.
        return formatText("Image/Mining/Mining_Icon_%d_%d.png", {kind / 10 % 10, kind % 10});
    }
    // Those that can be seen, in the order of drawing.
    static std::vector<StageItem> all(const std::string& what) {
        std::vector<StageItem> items = readStage();
        const auto isOther = [&](const StageItem& item) { return item.text != what && item.picture != what; };
        items.erase(std::remove_if(items.begin(), items.end(), isOther), items.end());
        return items;
    }
    static bool showsPart(const std::string& words) {
        const std::vector<StageItem> stage = readStage();
        return std::any_of(stage.begin(), stage.end(),
                           [&](const StageItem& item) { return item.text.find(words) != std::string::npos; });
    }
    // Counts from the start of the test, or from the last time that the test cleared the requests.
    long sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [=](const Frame& frame) { return frame.code == code; });
    }

private:
    std::string size_;
};
