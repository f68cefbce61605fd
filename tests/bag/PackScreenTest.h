/*
 * Lets a test work the bag by item ids instead of screen positions. The icons are read from the
 * stage anew at each call, so a box or list held from before a scroll or a change of tab is out of
 * date. Taps and shots go through playScript, while changeBag acts on the server's side and pushes
 * the result. The city must have been entered before openBag.
 */
#pragma once
#include <map>
#include <vector>

#include "Classes/framework/text/Text.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Grid.h"
#include "Item.pb.h"
#include "server/State.h"
#include "tests/support/CityTest.h"

// What the tests of the bag and of its popups share.
class PackScreenTest : public CityTest {
protected:
    using Ids = std::vector<int>;
    static constexpr int kReport = 105001, kThinManual = 105002, kManual = 105003, kThickManual = 105004,
                         kSecretManual = 105005, kCrate = 105010, kSteel = 105021, kTitanium = 105023, kOre = 105041,
                         kPage = 105042, kGoldenPage = 105043, kCartridge = 105044, kFuse = 105045, kHandbook = 112001,
                         kAmmo = 114015;
    static constexpr const char* kClose = "Public_V2_Btn_GuanBi_N.png";

    void openBag() {
        touch("Menu_Show_N.png");
        touch("Menu_Bag_N.png");
    }

    // The icons in sight of the topmost list, by their places in it.
    static std::map<int, StageItem> icons() {
        std::map<int, StageItem> found;
        for (const StageItem& item : readStage()) {
            // Each further list discards the icons of the one before, so the last list on the
            // stage wins.
            if (dynamic_cast<Grid*>(item.node.get())) found.clear();
            // Icons outside a table cell, such as one in a pane, don't belong to the list.
            if (dynamic_cast<KovIcon*>(item.node.get()) && dynamic_cast<engine::TableCell*>(item.node->parent()))
                found[item.node->tag()] = item;
        }
        return found;
    }
    static int idOf(const StageItem& icon) { return static_cast<KovIcon&>(*icon.node).getpProp()->getnId(); }
    static Ids listed() {
        Ids ids;
        for (const auto& [index, icon] : icons()) ids.push_back(idOf(icon));
        return ids;
    }
    static engine::Rect boxOfItem(int id) {
        for (const auto& [index, icon] : icons()) {
            if (idOf(icon) == id) return icon.box;
        }
        // The test fails but runs on, with a default box for the caller.
        ADD_FAILURE() << id << " is not in sight";
        return {};
    }

    // A box at 100, 40 of 60 by 60 gives "130 70", as the script's tap takes it.
    static std::string middleOf(const engine::Rect& box) {
        return formatText("%g %g", {box.x + box.width / 2, box.y + box.height / 2});
    }
    void choose(int id) { playScript("tap " + middleOf(boxOfItem(id)) + "\n wait 0.5"); }
    void shot(const std::string& name) {
        // The width keeps shots of several screens apart: "sale" becomes sale_1136.png on a frame
        // of that width.
        playScript(formatText("shot %s_%g.png", {name, engine::director().frameSize().width}));
    }

    // Without a request of the player's.
    void changeBag(int id, int count) {
        // Writing to the bag alone would leave the game with its old count; the push tells it.
        player().bag[id] = count;
        push(server::bag(player()));
    }
};
