// The pack and those who ask for it agree: all that is named is drawn, and all that is drawn is named.
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "Classes/framework/data/Table.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/town/KovGuildBuilding.h"
#include "engine/draw/FrameCache.h"
#include "server/economy/EventPages.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Folders.h"

namespace fs = std::filesystem;

namespace {

using Names = std::set<std::string>;
using PageNames = EngineTest;

// Cells that the game makes a name of, with what it puts around them. Of a cell with "|" the first part counts, of one
// with "," each, and "0" names nothing.
const struct {
    // What goes in front mostly starts with a slash, so that a whole name is compared: a BulletId
    // of 5 asks for "/Bullet/Bullet_5.png", which "Bullet_15.png" doesn't satisfy. The sound
    // table's cells hold the full name, so nothing is put around them.
    const char *table, *column, *before, *after;
} kNamingColumns[] = {
    {"Activity_Config", "Icon", "/Activity/Icon/", ".png"},
    {"Animation", "Name", "/", ".plist"},
    {"BattleField_Config", "BattleImage", "/BattleScene/", ".png"},
    {"BattleField_Config", "GoImage", "/GoImage/", ".png"},
    {"BattleField_Failure", "PNG", "/BattleUI/", ".png"},
    {"BattleField_Story", "TalkerIcon", "/Story/", ".png"},
    {"Battle_BulletConfig", "BulletId", "/Bullet/Bullet_", ".png"},
    {"Battle_BulletConfig", "FireAniId", "/Weiyan/fire_", ".plist"},
    {"Chapter_Config", "BackgroundImage", "/Dungeons/Background/", ".png"},
    {"Chapter_Config", "PropImage", "/Dungeons/Prop/", ".png"},
    {"Chapter_Config", "SceneImage", "/Dungeons/Scene/", ".png"},
    {"Cmad_Commander", "Icon", "/", ".png"},
    {"Cmad_Commander", "SkeletonId", "/", ".atlas"},
    {"Cmad_CommanderSkillConfig", "IconId", "/", ".png"},
    {"Cmad_Equipment", "Icon", "/Equip/", ".png"},
    {"Cmad_TalentSkill", "IconId", "/Cmad_Tratical", ".png"},
    {"Duplicate_Resources", "Id", "/Resource/", "_N.png"},
    {"Duplicate_Resources", "Id", "/Resource/", "_D.png"},
    {"Prop_ItemPrototype", "Icon", "/", ".png"},
    {"Property_SkillAndSoldier", "Id", "/Property_", ".png"},
    {"Quest_PrototypeConfig", "Icon", "/Task_Icon_", ".png"},
    {"Recharge_BaseConfig", "Id", "/Recharge_Goods_", ".png"},
    {"Shop_BaseConfig", "TitlePNG", "/", ".png"},
    {"Skill_BaseBuffer", "EffectName", "/Buffer/", ".plist"},
    {"Skill_BaseBuffer", "IconName", "/Buffer/", ".plist"},
    {"Skill_BaseSkill", "BombAniName", "/BombEffect/bomb_", ".plist"},
    {"Solr_Soldier", "Icon", "/", ".png"},
    {"Solr_Soldier", "SkeletonId", "/", ".atlas"},
    {"Solr_SoldierSkillConfig", "Icon", "/", ".png"},
    {"SoundConfig", "FileName", "", ""},
    {"Tower_BattleFieldConfig", "BuildId", "/BFBuilding_", ".png"},
};

const Names kEndings = {".png", ".plist", ".fnt", ".atlas", ".wav"};

// A file that can't be opened gives an empty text and no error.
std::string contentOf(const fs::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

// The runs of letters, digits and these further signs.
Names wordsOf(const std::string& text, const std::string& signs) {
    // Takes an unsigned char because isalnum isn't defined for negative values, which the bytes of
    // other scripts may have.
    const auto belongs = [&](unsigned char c) { return std::isalnum(c) || signs.find(c) != std::string::npos; };
    Names words;
    // If the text ends in other signs, the last round finds nothing more and adds an empty word:
    // "a b." gives "a", "b" and "". Callers have to put up with it.
    for (auto end = text.begin(); end != text.end();) {
        const auto begin = std::find_if(end, text.end(), belongs);
        end = std::find_if_not(begin, text.end(), belongs);
        words.emplace(begin, end);
    }
    return words;
}

// All texts in quotes of the code or the tables in a folder. A placeholder parts the words beside it.
std::string quotedIn(const char* folder) {
    std::string quoted;
    for (const auto& file : fs::recursive_directory_iterator(fs::path(kSourceFolder) / folder)) {
        if (!Names{".cpp", ".h", ".json", ".xml"}.count(file.path().extension())) continue;
        std::istringstream lines(contentOf(file));
        for (std::string line; std::getline(lines, line);) {
            // Takes all from the first quote to the last, with any code in between. The outer
            // quotes stay, and they keep the texts of two lines from growing into one word.
            const size_t first = line.find('"'), last = line.rfind('"');
            // A line without a quote drops out here as well, because npos is less than nothing.
            // One without a comment passes, because there the right side is npos.
            if (first < line.find("//")) quoted += line.substr(first, last - first + 1);
        }
    }
    // The sign and the character after it become a space, so "Icon_%d.png" falls apart into
    // "Icon_" and ".png".
    for (size_t at = 0; (at = quoted.find('%', at)) != std::string::npos;) quoted.replace(at, 2, " ");
    return quoted;
}

// The files that recipes make, and each frame as "SHEET/FRAME".
Names drawings() {
    Names all;
    // The pack's list of contents is the source here, not the folder, so a file that isn't listed
    // doesn't count as drawn.
    for (const std::string& file : wordsOf(contentOf(kResourceFolder + "/contents.txt"), "_./-")) {
        const fs::path ending = fs::path(file).extension();
        if (kEndings.count(ending)) all.insert(file);
        if (ending != ".plist") continue;
        // The slash isn't among the signs, so a frame with a folder in its name is entered by its
        // last part, behind the sheet's own path.
        for (const std::string& word : wordsOf(contentOf(kResourceFolder + "/" + file), "_.-")) {
            if (fs::path(word).extension() == ".png") all.insert(file + "/" + word);
        }
    }
    return all;
}

// The end alone, since code may put folder and beginning in front of a name.
bool endsOne(const Names& drawings, const std::string& name) {
    // Compares backwards from the last character, after making sure that the drawing is long
    // enough. "Icon_1.png" is thus also found in "BigIcon_1.png", which is why callers that know
    // the whole name put a slash before it.
    return std::any_of(drawings.begin(), drawings.end(), [&](const std::string& drawing) {
        return drawing.size() >= name.size() && std::equal(name.rbegin(), name.rend(), drawing.rbegin());
    });
}

// Code builds names as "Public_V2_Icon_" + "Lan" + "_di": of a few words, a number and a button's state.
bool isSpelled(const std::string& name, const Names& words, int most) {
    // What may be left after the words: digits and underscores, then perhaps one of the three
    // button states. Nothing at all fits too.
    static const std::regex kEnding("[_0-9]*(_[NSD])?");
    // Tries the longest beginning first and falls back to shorter ones if the rest can't be
    // spelled. With "Public_V2_Icon_", "Lan" and "_di" known, "Public_V2_Icon_Lan_di" uses up all
    // three words and leaves nothing. Single characters don't count as words, and the limit on
    // words keeps chance matches and the depth of the search down.
    for (size_t length = name.size(); length >= 2 && most > 0; --length) {
        if (!words.count(name.substr(0, length))) continue;
        const std::string rest = name.substr(length);
        if (std::regex_match(rest, kEnding) || isSpelled(rest, words, most - 1)) return true;
    }
    return false;
}

TEST(Names, OfTheCodeAreDrawn) {
    const Names drawn = drawings();
    for (const std::string& word : wordsOf(quotedIn("Classes") + quotedIn("desktop/sampler"), "_./")) {
        // Words without a known ending are passed over. That includes a bare ".png" left behind by
        // a placeholder, since a path takes a name that only starts with a dot as having no
        // extension.
        EXPECT_TRUE(!kEndings.count(fs::path(word).extension()) || endsOne(drawn, word)) << "nothing draws " << word;
    }
}

// Animations and skeletons are named without an ending, and landscapes in lists.
TEST(Names, WithoutAnEndingAreDrawn) {
    // Each pattern catches the name in its first group, and the ending beside it is added before
    // the search. A new way of naming pictures in code needs a line here to be checked.
    const std::pair<std::regex, const char*> kinds[] = {
        {std::regex(R"re((?:playFrames\w+|createLooping|createOnce|animationWithName|showAtFeet)\("([\w/]+)"[,)])re"),
         ".plist"},
        {std::regex(R"re("(BombEffect/bomb_\d+)")re"), ".plist"},
        {std::regex(R"re("(hlyz|gsjq|zkdd|zbkc)")re"), ".atlas"},
        {std::regex(R"re((Battle(?:Pvp|Main)?(?:Back|Fore)(?:_\d+)?)[",])re"), ".png"},
    };
    const Names drawn = drawings();
    std::string code;
    for (const auto& file : fs::recursive_directory_iterator(fs::path(kSourceFolder) / "Classes")) {
        if (file.path().extension() != ".cpp") continue;
        std::istringstream lines(contentOf(file));
        // Lines without a quote can't hold a name and are left out before the slow search. The
        // rest is joined without breaks.
        for (std::string line; std::getline(lines, line);) code += line.find('"') == std::string::npos ? "" : line;
    }
    for (const auto& [pattern, ending] : kinds) {
        std::sregex_iterator name(code.begin(), code.end(), pattern), end;
        // If a function is renamed, its pattern finds nothing and the loop below would pass
        // without checking anything, so at least one match is demanded.
        EXPECT_NE(name, end) << "the code no longer names a " << ending << " this way";
        for (; name != end; ++name)
            EXPECT_TRUE(endsOne(drawn, "/" + name->str(1) + ending)) << "nothing draws " << name->str(1);
    }
}

// The server puts the events' pages together, and with them the names of their pictures.
TEST_F(PageNames, OfTheEventsAreDrawn) {
    const Names drawn = drawings();
    for (const TableRow& event : Table("Activity_Config")) {
        for (const char* column : {"Page", "Preview"}) {
            const std::string file = event.s(column), page = server::eventPage(file);
            // Empty and filled must go together: an event without a file has no page, and one with
            // a file must get one.
            EXPECT_EQ(page.empty(), file.empty()) << file;
            EXPECT_EQ(page.find('{'), std::string::npos) << file << " leaves a place unfilled";
            for (const std::string& word : wordsOf(page, "_./")) {
                EXPECT_TRUE(!kEndings.count(fs::path(word).extension()) || endsOne(drawn, word))
                    << file << ": nothing draws " << word;
            }
        }
    }
}

TEST_F(PageNames, OfTheEmblemsAreDrawn) {
    const Names drawn = drawings();
    for (const KovGuildModifyType layer : kEmblemLayers) {
        const int count = KovGuildManager::getImageCountByModifyType(layer);
        // Without this a count of 0 would skip the loop and pass.
        EXPECT_GT(count, 0);
        // Pictures are numbered from 1, and the count itself is the last number.
        for (int number = 1; number <= count; ++number) {
            const std::string name = KovGuildManager::getImageByModifyType(layer, number);
            EXPECT_TRUE(endsOne(drawn, "/" + name)) << "nothing draws " << name;
        }
    }
}

// A picture that the guild's town lacks is a warning, which fails the test; a move that its figures lack isn't.
TEST_F(PageNames, OfTheGuildsTownAreDrawn) {
    using engine::Skeleton;
    // The sheet has to be there before the buildings are created.
    engine::frames().addSheet("Image/MainScene/MainScene.plist");
    const std::string file = "Image/MainScene/Building/ani";
    const engine::Ref<Skeleton> figures(Skeleton::create(file + ".json", file + ".atlas"));
    ASSERT_TRUE(figures);
    for (const TableRow& row : Table("Guild_BuildingPosition")) {
        EXPECT_TRUE(KovGuildBuilding::create(row)) << row.s("Name");
        const std::string move = row.s("Atlas");
        if (move.empty()) continue;
        // A building that names a move needs two in the figures, the second with "2" after the
        // name. The results are tested because a missing move gives no warning.
        EXPECT_TRUE(figures->setAnimation(0, move, false) && figures->setAnimation(0, move + "2", true)) << move;
    }
}

TEST(Names, OfTheTablesAreDrawn) {
    const Names drawn = drawings();
    for (const auto& [table, column, before, after] : kNamingColumns) {
        for (const TableRow& row :
             Table(table, contentOf(kResourceFolder + "/i18n/Data/JsonData/" + std::string(table) + ".json"))) {
            const std::string cell = row.s(column);
            // An empty cell would give no names and slip through, so it counts as a failure. A
            // cell that means to name nothing says "0".
            EXPECT_NE(cell, "") << table << ": " << column;
            // Of "12|3" only "12" is left, while "4,5" gives "4" and "5", since the comma isn't
            // among the signs.
            for (const std::string& name : wordsOf(cell.substr(0, cell.find('|')), "_./-")) {
                EXPECT_TRUE(name.empty() || name == "0" || endsOne(drawn, before + name + after))
                    << table << ": nothing draws " << name;
            }
        }
    }
}

TEST(Names, AreThereForAllDrawings) {
    // Here only the underscore joins, so folders and endings are split off, just as the stem below
    // loses them. The tables count as well as the code, because many pictures are named only
    // there.
    const Names words = wordsOf(quotedIn("Classes") + quotedIn("desktop/sampler") + quotedIn("resources/i18n"), "_");
    for (const std::string& drawing : drawings()) {
        // A frame entered as "SHEET.plist/Some_N.png" becomes "Some_N".
        std::string name = fs::path(drawing).stem();
        // Who names a button's picture names the pressed one too.
        if (name.size() > 2 && name.substr(name.size() - 2) == "_S" &&
            words.count(name.substr(0, name.size() - 1) + "N"))
            continue;
        EXPECT_TRUE(words.count(name) || isSpelled(name, words, 3)) << "nothing names " << drawing;
    }
}

TEST(Names, AreThereForAllTexts) {
    const Names words = wordsOf(quotedIn("Classes") + quotedIn("desktop"), "_");
    // Each key of the JSON text counts as an id. For the second look, numbers at its end are cut
    // off: "Text_1_2" becomes "Text_", which is the word that "Text_%d_%d" leaves in the code.
    static const std::regex kText(R"re("(\w+)":)re"), kNumbers("[0-9]+(_[0-9]+)?$");  // which the code may add
    const std::string texts = contentOf(kResourceFolder + "/i18n/Data/JsonData/ChangeString.json");
    for (std::sregex_iterator text(texts.begin(), texts.end(), kText), end; text != end; ++text) {
        const std::string id = text->str(1);
        EXPECT_TRUE(words.count(id) || words.count(std::regex_replace(id, kNumbers, ""))) << "nothing reads " << id;
    }
}

}  // namespace
