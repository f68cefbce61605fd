// What icons show of items, units and money, and the tips that a tap opens.
#include <map>
#include <set>

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "desktop/Stage.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "tests/support/GameTest.h"
#include "tests/support/PlayScript.h"

using namespace engine;

namespace {

using Names = std::set<std::string>;

// kTank is the id of a soldier kind; the others are item ids, and kTankCard is the item that shows
// as that soldier.
constexpr int kTank = 102006, kAmmo = 114015, kReport = 105001, kOre = 105041, kBook = 112004, kTankCard = 113006;

// Fixture with one icon at 300, 200 in a real scene. Most checks go through shown, which reads
// back what is drawn on the icon and reduces it to short names, so the tests compare what the
// player sees and not the icon's fields.
class IconTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        // The scene comes first, because add places icons in the current scene.
        scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
        for (const auto& step : scenes().initPublicRes()) step();
        icon = add({300, 200});
    }
    void TearDown() override {
        icon = nullptr;
        GameTest::TearDown();
    }

    KovIcon* add(Point at) {
        KovIcon* const made = KovIcon::create();
        made->setPosition(at);
        scenes().getCurrentScene()->addChild(made);
        return made;
    }

    // The item stays in the hands of the manager; the pointer is only borrowed.
    static const KovProp* item(int id) { return KovPropManager::sharedInstance()->getPropById(id); }
    static const SolrBaseSoldier* kind(int id) { return KovProtagonistManager::sharedInstance()->GetSoldierById(id); }
    // Builds a tank with 3 stars at level 24, which are the marks that the tests look for. A
    // health of 0 makes it a wreck.
    static Ref<KovArms> soldier(const std::string& guid, int quality = 5, float health = 1) {
        const Ref<KovArms> soldier(new KovArms);
        soldier->setsInstanceID(guid);
        soldier->setpBaseData(kind(kTank));
        soldier->setnQuality(quality);
        soldier->setnStar(3);
        soldier->setnLevel(24);
        soldier->setfPreTowerHp(health);
        return soldier;
    }

    // Pictures and words on the icon, "grey " before those without colours, without what all names have in common.
    Names shown() {
        Names names;
        for (const StageItem& seen : readStage()) {
            bool isOnIcon = false;
            // Climbs from the drawn node to the root, so that everything below the icon counts,
            // however deep, and other things on the stage do not.
            for (const Node* node = seen.node; node; node = node->parent()) isOnIcon |= node == icon;
            std::string name = seen.text + seen.picture;
            for (const char* part : {"Image/Public/", "Public_", "V2_", "Icon_", ".png"}) {
                // Removes each part at most once, in the order listed:
                // "Image/Public/Public_ShuBar.png" becomes "ShuBar".
                if (const size_t at = name.find(part); at != name.npos) name.erase(at, std::string(part).size());
            }
            const bool isGrey = dynamic_cast<KovFilterSprite*>(seen.node.get());
            // A set, so a picture drawn twice counts once and the order of drawing does not
            // matter.
            if (isOnIcon && !name.empty()) names.insert((isGrey ? "grey " : "") + name);
        }
        return names;
    }

    Ref<KovIcon> icon;
};

TEST_F(IconTest, ShowsEverythingInItsFrame) {
    // All cases run on the same icon and build on each other: the frame of the fragment changes
    // while its item stays, and the last count is hidden again. This also shows that nothing of
    // the previous content is left behind, so their order must be kept.
    const struct {
        const char* name;
        std::function<void()> show;
        Names expected;
    } cases[] = {
        {"a new icon", [] {}, {"Bai_di", "Bai_1"}},
        {"an item", [&] { icon->setPropTemplate(item(kAmmo)); }, {"Cheng_di", "Cheng_1", "Gear_Ammo"}},
        {"a fragment", [&] { icon->setPropTemplate(item(kOre)); }, {"Zi_di", "SuiPian_Zi", "Item_Ore"}},
        {"a fragment is never grey", [&] { icon->setFrame(2, false); }, {"Lv_di", "SuiPian_Lv", "Item_Ore"}},
        {"a book", [&] { icon->setPropTemplate(item(kBook)); }, {"Lv_di", "XunLianShuKuang", "Book_medic"}},
        {"a card is its soldier", [&] { icon->setPropTemplate(item(kTankCard)); }, {"Lv_di", "Lv_1", "Head_tank"}},
        {"one more is no count", [&] { icon->setResourse(1, 1); }, {"Lv_di", "Resourse_1"}},
        {"money", [&] { icon->setResourse(2, 50); }, {"Lv_di", "Resourse_2", "50"}},
        {"none left",
         [&] { icon->setProp(item(kReport)), icon->setCount(0, true); },
         {"Lv_di", "Lv_1", "Item_Report", "0"}},
        {"hidden count", [&] { icon->setCountVisible(false); }, {"Lv_di", "Lv_1", "Item_Report"}},
        {"too early to wear",
         [&] { icon->setSoldierEquip(item(kAmmo)->getpEquipTemplate(), false); },
         {"grey Cheng_di", "grey Cheng_1", "grey Gear_Ammo"}},
        {"wrong quality",
         [&] { icon->setFrame(19), icon->setFrame(-1); },
         {"grey Cheng_di", "grey Cheng_1", "grey Gear_Ammo"}},
        {"a kind with its stars",
         [&] { icon->setSolider(kind(kTank), true); },
         {"Lv_di", "Lv_1", "Head_tank", "Func_JunXian_Xiao_1"}},
    };
    for (const auto& test : cases) {
        test.show();
        EXPECT_EQ(shown(), test.expected) << test.name;
    }
}

TEST_F(IconTest, MarksSoldiers) {
    const Names plain = {"Lan_di", "Lan_2", "Head_tank"}, details = {"Frame_LevelBg", "24", "Func_JunXian_Xiao_3"};
    // Takes the first set by value and returns it enlarged, so plain and details stay as they are
    // for the next check.
    const auto with = [](Names names, const Names& more) {
        names.insert(more.begin(), more.end());
        return names;
    };
    const Names health = {"ShuRect", "ShuBar"}, chosen = {"EM_BingZhongHeiSeMengBan", "EM_YiXuanZhe"};
    const Ref<KovArms> tank = soldier("tank"), wreck = soldier("wreck", 5, 0);

    icon->setArms(tank);
    EXPECT_EQ(shown(), plain);
    // The marks add up from step to step: in the tower, then with details, then checked as well.
    UnitMarks marks;
    marks.isInTower = true;
    icon->setArms(wreck, marks);
    // In the tower a soldier without health turns grey, and only the portrait does, not the frame.
    EXPECT_EQ(shown(), (Names{"Lan_di", "Lan_2", "grey Head_tank"}));
    marks.hasDetails = true;
    icon->setArms(wreck, marks);
    // With details the wreck gets its cover and the frame of the health bar, but no bar, since
    // there is nothing left to fill it.
    EXPECT_EQ(shown(), with(with({"Lan_di", "Lan_2", "grey Head_tank", "SiWangMengBan"}, details), {"ShuRect"}));
    marks.isChecked = true;
    icon->setArms(tank, marks);
    EXPECT_EQ(shown(), with(with(with(plain, details), health), chosen));
}

TEST_F(IconTest, KeepsASoldierAsItWasShown) {
    const Ref<KovArms> tank = soldier("tank");
    icon->setArms(tank, withDetails());
    tank->setnLevel(25);
    tank->setsInstanceID("retired");
    // Gives the icon the very soldier that it keeps itself. It has to survive being replaced by
    // itself, and must still be the state from before the changes above.
    icon->setArms(icon->getpArms(), withDetails());
    EXPECT_EQ(icon->getpArms()->getsInstanceID(), "tank");
    EXPECT_TRUE(shown().count("24"));
}

TEST_F(IconTest, TheCommanderIsShownInTheFormThatIsGiven) {
    const Ref<KovCommander> commander(new KovCommander);
    commander->setnTemplateId(1000);
    commander->setsIcon("Head_medic");
    // Form 0 leaves the commander's own portrait; any other form given here decides the portrait
    // instead, even for a commander whose own icon is set.
    const std::pair<int, const char*> cases[] = {{0, "Head_medic"}, {1000, "Head_boy"}, {1001, "Head_girl"}};
    for (const auto& [form, portrait] : cases) {
        icon->setCommander(commander, {}, form);
        EXPECT_EQ(shown(), (Names{"Bai_di", "ZhiHuiGuan", portrait}));
    }
}

TEST_F(IconTest, OnlyTheNamedSoldierIsRinged) {
    const std::string ring = "BingZhongXuanZhongKuang";
    icon->setArms(soldier("a"));
    icon->setUpdateArmsQuanObserver();
    // The ring comes, goes and comes back: a message that names another soldier has to clear it.
    for (const char* guid : {"a", "b", "a"}) {
        notifications().post("MSG_BATTLE_UpdateArmsQuan", Value::create(guid));
        // The conversion to a string compares the letters; two plain pointers would be compared by
        // address.
        EXPECT_EQ(shown().count(ring), guid == std::string("a") ? 1u : 0u);
    }
}

TEST_F(IconTest, ASoldiersNameTellsItsQuality) {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    // The plate shows the colour and the plus counts the grades within it: 2 and 3 share a plate
    // as "Tank" and "Tank+1", and 7 begins a new colour without a plus.
    const struct {
        int quality;
        const char *name, *plate;
    } cases[] = {{2, "Tank", "SND_Lv"}, {3, "Tank+1", "SND_Lv"}, {7, "Tank", "SND_Zi"}, {14, "Tank+3", "SND_Cheng"}};
    for (const auto& test : cases) {
        // Clears the icon's own pictures, so that shown reports nothing but the name.
        icon->removeAllChildren();
        icon->addChild(getSoldierNameLayer(player.getSolrSoldierQuality(kTank, test.quality), true));
        EXPECT_EQ(shown(), (Names{test.name, test.plate}));
    }
    // A quality far beyond those above must still give a layer and not null.
    EXPECT_TRUE(getSoldierNameLayer(player.getSolrSoldierQuality(kTank, 99), true));
}

// --- tips ---

TEST_F(IconTest, ATapExplainsWhatItShows) {
    // Gives the player three pieces of the ore, which the tips show as "(3 / 5)".
    KovPropManager::sharedInstance()->setCount(kOre, 3);
    const Ref<KovCommander> commander(new KovCommander);
    commander->setnTemplateId(1000);
    const struct {
        const char* name;
        std::function<void()> show;
        std::vector<std::string> words;  // none: nothing opens
    } cases[] = {
        {"gear", [&] { icon->setPropTemplate(item(kAmmo)); }, {"Golden ammo", "Wear from level 32", "ATK", "+60"}},
        {"fragment", [&] { icon->setPropTemplate(item(kOre)); }, {"Titanium ore", "(3 / 5)", "Use from level 1"}},
        {"soldier", [&] { icon->setArms(soldier("a")); }, {"Tank", "+1", "Lv.24"}},
        {"commander", [&] { icon->setCommander(commander); }, {"Commander", "【Leader】"}},
        {"money", [&] { icon->setResourse(1); }, {"Dollars pay"}},
        {"worn", [&] { icon->setSoldierEquip(item(kAmmo)->getpEquipTemplate()); }, {}},
    };
    // Switched on once for all cases, so it has to outlast every change of content.
    icon->showTips(true);
    const size_t before = scenes().getpDeviceLayer()->children().size();
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        test.show();
        // 45 to the right of and above the icon's corner at 300, 200.
        playScript("tap 345 245");
        // The comparison counts as 1 or 0, so exactly one panel may open, and none for worn gear.
        EXPECT_EQ(scenes().getpDeviceLayer()->children().size(), before + !test.words.empty());
        for (const std::string& words : test.words) playScript("until \"" + words + "\"");
        playScript(std::string("shot ") + test.name + ".png");
        // The next tap does nothing but close them, also on the icon itself.
        if (!test.words.empty()) playScript("tap 345 245");
        // The closing tap hit the icon as well, so an equal count also shows that it did not open
        // the tips anew.
        EXPECT_EQ(scenes().getpDeviceLayer()->children().size(), before);
    }
}

TEST_F(IconTest, GearTellsOnlyWhatItChangesTwoInARow) {
    KovEquipTemplate gear;
    gear.setnHP(100);
    gear.setnATT(20);
    gear.setnEVD(-5);
    gear.setnCRT(7);
    gear.setnRHP(1);
    // A copy, so that other gear can be put into it without changing the shared table.
    KovPropTemplate item = *IconTest::item(kAmmo);
    item.setpEquipTemplate(&gear);
    icon->setPropTemplate(&item);
    icon->showTips(true);
    playScript("tap 345 245\nshot stats.png");

    // Maps each text to the lower left corner of its box; of equal texts the last one read counts.
    std::map<std::string, Point> places;
    for (const StageItem& seen : readStage()) places[seen.text] = {seen.box.x, seen.box.y};
    EXPECT_EQ(places["HP"].y, places["ATK"].y);
    // Each row is 35 lower and has two columns: HP and ATK, then EVA and CRIT, then FIX alone.
    // Values that are zero leave no gap.
    EXPECT_EQ(places["EVA"].y, places["HP"].y - 35);
    EXPECT_EQ(places["CRIT"], places["ATK"] - (Point{0, 35}));
    EXPECT_EQ(places["FIX"], places["HP"] - (Point{0, 70}));
    // A gain carries a plus and a loss its minus. count is used here and below because reading
    // with brackets would add the missing entry.
    EXPECT_TRUE(places.count("+100") && places.count("-5"));
    EXPECT_FALSE(places.count("DEF"));
}

TEST_F(IconTest, EveryTraitFitsTheRowsThatItsTableGives) {
    for (const TableRow& row : Table("Property_SkillAndSoldier")) {
        const KovProperty trait(row);
        KovRichLayer* const tips = KovPropertyIcon::create(&trait)->getTipsLayer();
        // Each line of text takes 30 and the rest of the panel 105, so a trait with two rows is
        // 165 high.
        EXPECT_EQ(tips->contentSize().height, 30 * trait.getnRow() + 105);
        // Guards the table: a text that wraps into more lines than its row count allows would run
        // out of the panel, and the message names that text.
        EXPECT_LE(tips->get<Label>("description")->lineCount(), trait.getnRow()) << trait.getsDesc();
    }
}

TEST_F(IconTest, TipsGoWithTheirIcon) {
    // A reference to the live list, so size gives the current number at every check.
    const auto& panels = scenes().getpDeviceLayer()->children();
    const size_t before = panels.size();
    const KovProperty* const trait = KovProtagonistManager::sharedInstance()->getPropertyById(1);
    // One round hides the icon and the other removes it; the tips must go in both.
    for (const bool isOnlyHidden : {true, false}) {
        KovPropertyIcon* const round = KovPropertyIcon::create(trait);
        round->showTips(true);
        round->setPosition(500, 300);
        scenes().getCurrentScene()->addChild(round);
        tap(520, 320);
        // Opening again while the tips are up must replace them, so the count stays at one more
        // than before.
        round->onTipsShow();  // in place of the first
        EXPECT_EQ(panels.size(), before + 1);
        isOnlyHidden ? round->setVisible(false) : round->removeFromParent();
        // Gives the tips one frame to notice that their icon has gone or is hidden.
        frame();
        EXPECT_EQ(panels.size(), before);
    }
}

}  // namespace
