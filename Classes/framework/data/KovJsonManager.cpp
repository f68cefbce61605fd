#include "Classes/framework/data/KovJsonManager.h"

#include "Classes/framework/device/Device.h"
#include "Classes/framework/text/TextHelpers.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/files/UserDefaults.h"

using engine::files;
using engine::logWarning;
using engine::readJson;

static const std::string kFolder = "i18n/Data/JsonData/";
static const std::string kGlobalConfig = kFolder + "Glob_GlobalConfig.json";
static const std::string kTipsConfig = kFolder + "Glob_GlobalTipsConfig.json";
static const std::string kErrorCodes = kFolder + "Glob_ErrorCode.json";
static const std::string kWarmPrompts = kFolder + "Loading_WarmPrompt.json";

static bool readDocument(const std::string& path, rapidjson::Document& document) {
    const std::string problem = readJson(files().read(path), document);
    if (problem.empty()) return true;
    logWarning("GetParseError %s", problem.c_str());
    const std::string fullPath = files().fullPath(path);
    logWarning("解析Json文件错误, 文件名为: %s", fullPath.empty() ? path.c_str() : fullPath.c_str());
    return false;
}

bool JsonHelperToLoadFromFile(const std::string& path, rapidjson::Document& document) {
    return KovJsonManager::sharedInstance()->getDoc(path, document) || readDocument(path, document);
}

KovJsonManager* KovJsonManager::sharedInstance() {
    static auto* const manager = new KovJsonManager;
    return manager;
}

// Runs before there is a shared instance: nothing here may ask for it, as JsonHelperToLoadFromFile does.
KovJsonManager::KovJsonManager() : sAppVersion(GetAppVersionName()), sResVersion("0") {
    readResourceLists();

    // The pack's own: with that of an update which could not be finished, the game would take itself for up to date.
    const std::string pack = files().searchPaths().back();
    rapidjson::Document version;
    if (readDocument(pack + kFolder + "VersionDefine.json", version) && version.IsObject()) {
        const auto current = version.FindMember("CurVersion");
        if (current != version.MemberEnd() && current->value.IsString()) sResVersion = current->value.GetString();
    }
    const std::string downloaded = engine::userDefaults().getString("TRQM_RV", "0");
    if (GetnCurVerson(downloaded) >= GetnCurVerson(sResVersion)) sResVersion = downloaded;
}

void KovJsonManager::readResourceLists() {
    constexpr std::pair<ResourceType, const char*> kLists[] = {
        {ResourceType::battleScene, "Res_BattleScene.json"}, {ResourceType::commanderScene, "Res_CommanderScene.json"},
        {ResourceType::loginScene, "Res_LoginScene.json"},   {ResourceType::mainScene, "Res_MainScene.json"},
        {ResourceType::common, "Res_Public.json"},
    };
    for (const auto& [type, name] : kLists) {
        rapidjson::Document list;
        if (const std::string problem = readJson(files().read(kFolder + name), list); !problem.empty()) {
            logWarning("Parse Json File %s error %s", (kFolder + name).c_str(), problem.c_str());
            return;
        }
        if (!list.IsObject() || !list.HasMember("data") || !list["data"].IsArray()) continue;
        for (const auto& file : list["data"].GetArray()) {
            if (file.IsString()) mResLists[static_cast<size_t>(type)].push_back(file.GetString());
        }
    }
}

void KovJsonManager::add(const std::string& path) {
    if (!mTables.count(path)) add(path, files().read(path));
}

void KovJsonManager::add(const std::string& path, std::string text) {
    mTables.try_emplace(path, File{std::move(text), {}});
}

void KovJsonManager::removeForKey(const std::string& path) { mTables.erase(path); }

const Table& KovJsonManager::getArray(const std::string& path) {
    const auto [entry, isNew] = mTables.try_emplace(path);
    File& file = entry->second;
    if (isNew) file.text = files().read(path);
    if (!file.table) file.table = std::make_unique<Table>(path, std::exchange(file.text, {}));
    return *file.table;
}

TableCell KovJsonManager::getString(const std::string& path, const std::string& keyColumn, const Table::Key& keyValue,
                                    const char* valueColumn) {
    return {getArray(path).find(keyColumn, keyValue), valueColumn};
}

bool KovJsonManager::getDoc(const std::string& path, rapidjson::Document& document) {
    const auto found = mTables.find(path);
    if (found == mTables.end() || found->second.text.empty()) return false;
    if (const std::string problem = readJson(found->second.text, document); !problem.empty()) {
        logWarning("Pase Json: %s failed %s", path.c_str(), problem.c_str());
        return false;
    }
    mTables.erase(found);
    return true;
}

void KovJsonManager::readGlobalTables() {
    for (const std::string& path : {kGlobalConfig, kTipsConfig, kErrorCodes, kWarmPrompts}) {
        removeForKey(path);
        add(path);
    }
}

TableCell KovJsonManager::getGlobalConfig(const std::string& name) {
    return sharedInstance()->getString(kGlobalConfig, "Name", name, "Value");
}

std::string KovJsonManager::getGlobalTipsConfig(const std::string& name) {
    return sharedInstance()->getString(kTipsConfig, "Name", name, "Message").s();
}

std::string KovJsonManager::getGlobalErrcode(int code) {
    return sharedInstance()->getString(kErrorCodes, "Code", code, "Message").s();
}

std::string KovJsonManager::getLoadingWarmPrompt(int id) {
    return sharedInstance()->getString(kWarmPrompts, "Id", id, "Text").s();
}

int KovJsonManager::getLoadingWPCount() { return static_cast<int>(sharedInstance()->getArray(kWarmPrompts).size()); }

const std::vector<std::string>& KovJsonManager::GetResListFromResType(ResourceType type) const {
    return mResLists[static_cast<size_t>(type)];
}
