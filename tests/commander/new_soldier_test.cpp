// A kind of soldier that the player doesn't own yet.
#include "Classes/commander/soldiers/KovNewSoldierInfoLayer.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/skeleton/Skeleton.h"
#include "server/campaign/Chapters.h"
#include "tests/support/CityTest.h"

using namespace engine;

namespace {

constexpr int kMedicBook = 112004, kThunderbolt = 102012;

// Opens the popup straight from the tables, without the screens that lead to it, and reads the
// figure's animation from the stage.
class NewSoldierTest : public CityTest {
protected:
    static KovProtagonistManager& tables() { return *KovProtagonistManager::sharedInstance(); }

    static void open(int kind) {
        // The kind must be in the tables, as its entry is passed by reference. The wait lets the
        // popup grow to full size before anything is tapped.
        scenes().pushPopupLayer(KovNewSoldierInfoLayer::create(*tables().GetSoldierById(kind)), KovAnimationType::grow);
        playScript("wait 0.5");
    }

    // Gives the animation on track 0 of the last skeleton read from the stage, or an empty name if
    // there is none.
    static std::string action() {
        std::string name;
        for (const StageItem& item : readStage()) {
            if (const auto* figure = dynamic_cast<Skeleton*>(item.node.get())) name = figure->animationName(0);
        }
        return name;
    }
};

TEST_F(NewSoldierTest, TellsWhereItsHandbooksDropAndWhatItCanDo) {
    prepare(10);
    server::advanceTo(player(), 1410101);
    player().bag = {{kMedicBook, 7}};
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        enterCity(screen);
        open(kMedic);
        // In the first pass the count changes while the popup is already open, so "2/3" appears
        // only if it takes in the pushed chapters. The 1 in the second place is the one of three
        // that is used up.
        player().passed[1420001] = {3, 1};
        push(server::chapters(player()));
        // The popup has two sides: "Details" hides the fields and "Get it" brings them back. The
        // last tap lands on the figure and waits just long enough for it to start moving.
        playScript(formatText(R"(until "7/20"
                                 until "Lifeguard"
                                 until "Night watch"
                                 until "2/3"
                                 shot fields_%d.png
                                 tap "Details"
                                 gone "Lifeguard"
                                 until "Skills"
                                 shot details_%d.png
                                 tap "Get it"
                                 until "Lifeguard"
                                 tap "Public_V2_Frame_BingZhongZanShiDiKuang.png"
                                 wait 0.1)",
                              {screen.width, screen.width}));
        // A tap starts another animation, which must end by itself in "wait" again.
        EXPECT_NE(action(), "wait");
        until([] { return action() == "wait"; });
        playScript("tap 30 320 \n gone \"Lifeguard\"");
    }
}

TEST_F(NewSoldierTest, GrowthIsMeasuredByTheBestAndHandbooksMayDropNowhere) {
    enterAt(10);
    open(kThunderbolt);
    // For a kind without fields, this sentence stands where the list would be.
    playScript(R"(until "Card draws and shops."
                  shot nowhere.png
                  tap "Details"
                  wait 0.1
                  shot details.png)");
    const KovUnitBaseData& growth = *tables().GetBattleAbilityPrototypeById(1020125);
    // The factor 1. makes the division a floating one; between whole numbers, a value below the
    // best would give 0. Each bar is the kind's growth over the greatest in the tables, so 30
    // against a best of 40 would fill 0.75.
    const std::pair<std::string, double> bars[] = {{"Lv", 1. * growth.getnHpQf() / tables().getnMaxHPQf()},
                                                   {"Cheng", 1. * growth.getnAttackQf() / tables().getnMaxATTQf()},
                                                   {"Lan", 1. * growth.getArmorPentQf() / tables().getnMaxDFQf()}};
    for (const auto& [color, part] : bars) {
        // Measured against the bar's own background, so the scale of the screen cancels out.
        const float whole = boxOf("Image/Army/Army_Pro_Di_" + color + ".png").width;
        EXPECT_NEAR(boxOf("Image/Army/Army_Pro_" + color + ".png").width / whole, part, 0.01) << color;
    }
}

}  // namespace
