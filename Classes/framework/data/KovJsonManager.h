#pragma once
#include <rapidjson/fwd.h>

#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

enum class ResourceType { common, mainScene, loginScene, commanderScene, battleScene };

// What a look-up found, read as the caller needs it; 0 or "" when it found nothing. To be read at once.
class TableCell {
public:
    TableCell(const TableRow& row, const char* column) : row_(row), column_(column) {}

    int i() const { return row_.i(column_); }
    float f() const { return row_.f(column_); }
    std::string s() const { return row_.s(column_); }
    std::vector<int> numbers(char separator = '|') const { return row_.numbers(column_, separator); }

private:
    TableRow row_;
    const char* column_;
};

// The tables that stay in memory, by the path of their file ("i18n/Data/JsonData/NAME.json"), and the version and file
// lists of the resource pack. A file is read at its first use, unless the loader has brought its text, and parsed once.
// Tables that are read once from end to end need only a `Table`.
class KovJsonManager {
public:
    static KovJsonManager* sharedInstance();
    KovJsonManager();

    // A path that is known keeps what it has.
    void add(const std::string& path);
    void add(const std::string& path, std::string text);
    void removeForKey(const std::string& path);

    const Table& getArray(const std::string& path);  // empty when there is no such file; valid until it is removed
    TableCell getString(const std::string& path, const std::string& keyColumn, const Table::Key& keyValue,
                        const char* valueColumn);
    // Parses a text that nobody has used yet, and forgets it.
    bool getDoc(const std::string& path, rapidjson::Document& document);

    // The tables that everybody asks: KovJsonManager::getGlobalConfig("MailMaxStoreNum").i()
    void readGlobalTables();  // at the start
    static TableCell getGlobalConfig(const std::string& name);
    static std::string getGlobalTipsConfig(const std::string& name);
    static std::string getGlobalErrcode(int code);
    static std::string getLoadingWarmPrompt(int id);  // 1 to getLoadingWPCount()
    static int getLoadingWPCount();

    const std::vector<std::string>& GetResListFromResType(ResourceType type) const;

    KOV_PROPERTY(std::string, sAppVersion)
    KOV_PROPERTY(std::string, sResVersion)  // of the pack or of the last download, whichever is newer

private:
    void readResourceLists();

    struct File {
        std::string text;  // until somebody uses it
        std::unique_ptr<Table> table;
    };

    std::unordered_map<std::string, File> mTables;
    std::array<std::vector<std::string>, 5> mResLists;
};

// The door to JSON files that are no tables, such as the string table. What is damaged is logged, and false.
bool JsonHelperToLoadFromFile(const std::string& path, rapidjson::Document& document);
