/*
 * Drives the formation screen by taps and reads back what it shows. enlist() prepares the player
 * and her soldiers, open() shows the screen on a store, and taps are given in design coordinates.
 * What stands on the boards or in the list is read from the stage: onTop() keeps the items of the
 * top screen, icons() picks faces and skills from them, and namesOf() turns these into one string.
 * TestStore holds what was saved, and can refuse it.
 */
#pragma once
#include <algorithm>
#include <map>

#include "Classes/battle/FormationStore.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/base/Notifications.h"
#include "server/player/Levels.h"
#include "tests/support/CityTest.h"

// Keeps its formation here, and is otherwise like the store of some kind of battle.
struct TestStore : FormationStore {
    explicit TestStore(std::shared_ptr<FormationStore> kind = generalFormation()) : kind(std::move(kind)) {}

    Lineup read() override { return lineup; }
    void saveUnits(const Lineup& units, Saved saved) override {
        // The skills that come with the units are ignored and the stored ones kept, as
        // saveSkills() is what changes them. When accepts is false the lineup stays as it was, and
        // saved hears false before this returns.
        if (accepts) lineup = {units.ground, units.sky, lineup.skills, units.form};
        saved(accepts);
    }
    void saveSkills(const std::vector<int>& skills, Saved saved) override {
        if (accepts) lineup.skills = skills;
        saved(accepts);
    }
    bool isKeptOnDevice() const override { return kind->isKeptOnDevice(); }
    Closing closing() const override { return kind->closing(); }
    bool showsHealth() const override { return kind->showsHealth(); }
    std::string refusal(const KovArms& soldier) const override { return kind->refusal(soldier); }

    std::shared_ptr<FormationStore> kind;
    Lineup lineup;
    bool accepts = true;
};

// A player with every form open, and the means to read a board. Her soldiers are "soldier0", "soldier1" and so on.
class FormationScreenTest : public CityTest {
protected:
    using Mode = BattleType_Formation;
    using Guids = std::vector<std::string>;
    static constexpr int kSniper = 102008, kJet = 102012;
    static constexpr const char *kClose = "Public_V2_Btn_GuanBi_N.png", *kMinus = "Public_V2_EM_JianHao.png",
                                *kFull = "Public_V2_Icon_WeiAnZhuangBingZhong_YiMan.png",
                                *kForm = "i18n/Image/EmBattle/EmChangeText_N.png",
                                *kFight = "i18n/Image/PublicUI/Public_V2_Fight_N.png";

    // The first `chosen` of them stand in her formation.
    void enlist(const std::vector<int>& soldiers, size_t chosen, int level = 20) {
        prepare(level, soldiers);
        // chosen must not exceed the number of soldiers, since resize() would then add blank
        // entries to the formation.
        player().formation.soldiers.resize(chosen);
        server::learnSkills(player());
    }
    void open(Mode mode, std::shared_ptr<FormationStore> store = generalFormation(), const char* picture = "1") {
        FormationSetup setup{mode, store, picture, [this](KovBaseView&) { ++fights; }};
        // Whole division: a fight value of 259 gives an output of 25.
        if (mode == Mode::miningDig) setup.output = [](int fight) { return fight / 10; };
        features().formation(setup), run(0.5f);
    }
    void openSoldiers() { tapAt({116, 60}), run(0.5f); }  // on the boards of the formation screen
    void openSkills() { tapAt({116, 330}), run(0.5f); }
    void tapAt(engine::Point design) {
        const engine::Point at = toScreen(design);
        tap(at.x, at.y), frame();
    }
    void tapOn(const engine::Rect& box) { tapAt({box.x + box.width / 2, box.y + box.height / 2}); }
    void pick(const std::string& name) { tapOn(icon(name, true)), run(0.35f); }
    void takeOff(const std::string& name) { tapOn(icon(name, false)), run(0.35f); }

    static KovLayerIndex popup() { return scenes().getCurrentPopupLayerIndex(); }
    static KovProtagonistManager& army() { return *KovProtagonistManager::sharedInstance(); }
    static KovArms& soldier(int number) { return *army().GetArmsByInstanceId("soldier" + std::to_string(number)); }

    // The icons of the top screen's boards, row by row from the top: "drone | girl medic".
    static std::string board() { return namesOf(false); }
    static std::string list() { return namesOf(true); }
    // Joins the faces whose box holds the middle of a Guide_Effect item, without separators; empty
    // when nothing in the list is marked.
    static std::string marked() {  // in the list, by the tutorial
        std::string names;
        for (const StageItem& mark : readStage()) {
            if (mark.picture.rfind("Guide_Effect", 0) != 0) continue;
            const engine::Point middle{mark.box.x + mark.box.width / 2, mark.box.y + mark.box.height / 2};
            for (const StageItem& face : icons(true)) names += face.box.contains(middle) ? face.text : "";
        }
        return names;
    }
    static engine::Rect icon(const std::string& name, bool isInList) {
        for (const StageItem& item : icons(isInList)) {
            if (item.text == name) return item.box;
        }
        // The failure is noted but the test goes on, so pick() and takeOff() still tap, at the
        // place of the default box.
        ADD_FAILURE() << name << " is not there";
        return {};
    }
    static long count(const std::string& picture) {
        const std::vector<StageItem> items = onTop();
        return std::count_if(items.begin(), items.end(),
                             [&](const StageItem& item) { return item.picture == picture; });
    }
    static std::vector<int> guideIds() {
        std::vector<int> ids;
        for (const StageItem& item : onTop()) {
            const auto* const button = dynamic_cast<const KovMovableSprite*>(item.node.get());
            if (button && button->getnMenuId() != 0) ids.push_back(button->getnMenuId());
        }
        // Sorted, so a test needn't know the order in which the stage lists the buttons.
        std::sort(ids.begin(), ids.end());
        return ids;
    }

    // Collects in `news` what the pickers post.
    void listen() {
        // The lambdas keep the bare pointer, which holds because the names are string literals and
        // live as long as the program. news gets them without the MSG_BATTLE_ prefix.
        for (const char* name : {"UpdateFormation", "ResetAllArmsNonew", "ResetAllSkillNonew"})
            engine::notifications().observe(owner, std::string("MSG_BATTLE_") + name,
                                            [this, name](engine::Object*) { news.push_back(name); });
    }

    int fights = 0;
    std::vector<std::string> news;

private:
    // Climbs from the node itself through its parents to the nearest one of this kind, or answers
    // null. icons() uses it to tell the list, which lies in a Grid, from the boards.
    template <class Kind>
    static const Kind* around(const engine::Node* node) {
        while (node && !dynamic_cast<const Kind*>(node)) node = node->parent();
        return dynamic_cast<const Kind*>(node);
    }

    static std::vector<StageItem> onTop() {
        const Screen* top = scenes().getCurrentPopupLayer();
        const engine::Node* const panel = (top ? top : scenes().getCurrentView())->getpUILayer();
        std::vector<StageItem> items;
        for (const StageItem& item : readStage()) {
            // An item belongs to the panel if the way up through its parents meets it, so with a
            // popup open the view below is left out.
            const engine::Node* node = item.node;
            while (node && node != panel) node = node->parent();
            if (node) items.push_back(item);
        }
        return items;
    }

    // With their short names as texts. What stands left of the boards is a portrait or a description.
    static std::vector<StageItem> icons(bool isInList) {
        const float left = scenes().getCurrentPopupLayer() ? 432 : 160;
        std::vector<StageItem> found;
        for (StageItem item : onTop()) {
            if (item.picture.find("Head_") != 0 && item.picture.find("Skill_") != 0) continue;
            if (item.box.x < left || (around<Grid>(item.node) != nullptr) != isInList) continue;
            // For Head_girl.png, from is 5 and the last dot is at 9, so the four characters of
            // girl remain. The cut is at the first underscore; later ones stay in the name.
            const size_t from = item.picture.find('_') + 1;
            item.text = item.picture.substr(from, item.picture.rfind('.') - from);
            found.push_back(item);
        }
        return found;
    }

    static std::string namesOf(bool isInList) {
        // The key is the negated height, so the top row comes first in the ascending map. Rounding
        // puts 300.4 and 299.8 both under -300, in one row, and within it x orders the names from
        // left to right.
        std::map<long, std::map<float, std::string>> rows;
        for (const StageItem& item : icons(isInList)) rows[-std::lround(item.box.y)][item.box.x] = item.text;
        std::string names;
        for (const auto& [y, row] : rows) {
            if (!names.empty()) names += " |";
            for (const auto& [x, name] : row) names += (names.empty() ? "" : " ") + name;
        }
        return names;
    }
};
