/*
 * Enlarges the game's world by copying what it already has. Rows of the chapter, field and item
 * tables are copied under new ids, and the grown tables are written to a folder of their own. That
 * folder then becomes a search path and the server forgets the tables it has read. Only after that
 * is the player made a veteran and given more soldiers.
 */
#include "benchmarks/LargeWorld.h"

#include <rapidjson/writer.h>

#include <map>
#include <stdexcept>
#include <utility>

#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "server/Veteran.h"
#include "server/machinery/Tables.h"

using namespace engine;

namespace {

constexpr int kChapters = 30;
constexpr size_t kSoldiers = 200, kItems = 500;
constexpr int kFirstChapter = 1500000, kFirstField = 1510000, kFirstItem = 190000;  // ids that no table has

std::string folder() { return files().writablePath() + "large/"; }

// A table of the game that gets more rows.
class GrowingTable {
public:
    // The same relative path serves for reading and, beneath the large folder, for writing.
    explicit GrowingTable(const std::string& name) : file_("i18n/Data/JsonData/" + name + ".json") {
        const std::string fault = readJson(files().read(file_), document_);
        if (!fault.empty()) throw std::runtime_error(file_ + ": " + fault);
    }

    // Adds a row like the one of this key, if there is one, but for some of its cells.
    void copy(const std::string& key, const std::map<std::string, std::string>& cells) {
        auto& memory = document_.GetAllocator();
        for (const rapidjson::Value& row : document_["data"].GetArray()) {
            // The first cell of a row is taken as its key.
            if (row.MemberBegin()->value != key.c_str()) continue;
            rapidjson::Value added(row, memory);
            // The text is copied into the document's memory, because the cells are gone after the
            // call. Each column named must already be in the row.
            for (const auto& [column, text] : cells) added[column.c_str()].SetString(text.c_str(), memory);
            document_["data"].PushBack(added, memory);
            // The loop must not go on: adding a row may move the array that it walks through.
            return;
        }
    }

    void save() const {
        rapidjson::StringBuffer text;
        rapidjson::Writer<rapidjson::StringBuffer> writer(text);
        document_.Accept(writer);
        if (!writeFile(folder() + file_, text.GetString())) throw std::runtime_error("cannot write " + file_);
    }

private:
    std::string file_;
    rapidjson::Document document_;
};

void addChapters() {
    std::vector<TableRow> shipped;
    for (const TableRow& chapter : server::table("Chapter_Config")) {
        if (chapter.s("Type") == "0") shipped.push_back(chapter);
    }
    GrowingTable chapters("Chapter_Config"), fields("BattleField_Config");
    // Needs at least one chapter of this type, and fields in the last one; the new ones are
    // chained on behind them.
    std::string lastChapter = shipped.back().s("ID"), lastField = shipped.back().list("BattleFieldIDs", ',').back();
    int nextField = kFirstField;
    // With 12 chapters at hand, the first new one is modelled on the first of them and becomes
    // "Chapter 13" with the id 1500012.
    for (size_t count = shipped.size(); count < kChapters; ++count) {
        const TableRow& model = shipped[count % shipped.size()];
        std::string list;
        for (const std::string& field : model.list("BattleFieldIDs", ',')) {
            const std::string id = std::to_string(nextField++);
            // The exchange hands over the previous id and remembers this one: 1510000 follows the
            // last shipped field, 1510001 follows 1510000.
            fields.copy(field, {{"ID", id}, {"PreBattleFields", std::exchange(lastField, id)}});
            list += (list.empty() ? "" : ",") + id;
        }
        const std::string id = std::to_string(kFirstChapter + count);
        chapters.copy(model.s("ID"), {{"ID", id},
                                      {"Number", "Chapter " + std::to_string(count + 1)},
                                      {"PreChapters", std::exchange(lastChapter, id)},
                                      {"BattleFieldIDs", list}});
    }
    chapters.save();
    fields.save();
}

// Only gear, things to use and materials: other tables would have to know of a fragment or a handbook.
void addItems(size_t owned) {
    std::vector<std::string> models;
    for (const TableRow& item : server::table("Prop_ItemPrototype")) {
        const int type = item.i("Type");
        if (type == 1 || type == 2 || type == 5) models.push_back(item.s("Id"));
    }
    GrowingTable items("Prop_ItemPrototype"), sources("Bag_ItemSourceExchange");
    // Fills up to 500 in all: a bag of 120 leads to 380 new items, 190120 to 190499. With 500 or
    // more in the bag the tables are saved as they are.
    for (size_t count = owned; count < kItems; ++count) {
        for (GrowingTable* table : {&items, &sources})
            table->copy(models[count % models.size()], {{"Id", std::to_string(kFirstItem + count)}});
    }
    items.save();
    sources.save();
}

void addSoldiers(server::Player& player) {
    // A copy, since the player's own list grows in the loop. It needs at least one soldier to
    // model the others on.
    const std::vector<server::Soldier> models = player.soldiers;
    for (size_t count = models.size(); count < kSoldiers; ++count) {
        server::Soldier& soldier = player.soldiers.emplace_back(models[count % models.size()]);
        soldier.guid += "-" + std::to_string(count);
        // Each further round through the models is a level lower: with 40 of them, soldiers 40 to
        // 79 lose one level and 80 to 119 lose two.
        soldier.level -= static_cast<int>(count / models.size());
    }
}

}  // namespace

void enlarge(PracticeGame& game) {
    addChapters();
    addItems(game.player().bag.size());
    files().addSearchPath(folder());
    // Has to come after the saving and before the veteran is made, or the server would go on with
    // the tables it read for the copying.
    server::forgetTables();
    server::makeVeteran(game.player());
    addSoldiers(game.player());
}
