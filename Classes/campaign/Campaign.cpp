/*
 * Turns the campaign's tables into records that point at each other, and answers questions about
 * them. load runs in a fixed order: stories and drops come first because fields look them up while
 * being built, and fields come before the chapters and dungeons that list them. Links between
 * records of one kind are set in a second pass. The pointers hold because the maps and the deques
 * leave their elements in place as they grow.
 */
#include "Classes/campaign/Campaign.h"

#include <algorithm>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Log.h"

// --- loading ---

void Campaign::load() {
    // If an id comes twice in its table, the last story counts, but the first drop, field or
    // chapter.
    for (const TableRow& row : Table("BattleField_Story")) stories_.insert_or_assign(row.i("Id"), KovStoryData(row));
    for (const TableRow& row : Table("BattleField_Reward")) drops_.try_emplace(row.i("ID"), row);
    loadFields();
    loadChapters();
    loadDungeons();
    for (const TableRow& row : Table("Chapter_BuyConfig")) elitePrices_.emplace(row.i("Times"), row.i("Gold"));
}

void Campaign::loadFields() {
    for (const TableRow& row : Table("BattleField_Config")) fields_.try_emplace(row.i("ID"), row, *this);
    // A field may require one that stands further down in the table, so this waits until the last
    // row is read.
    for (auto& [id, field] : fields_) field.setpRequiredBF(getBattleFieldById(field.getnRequiredBFId()));
}

std::vector<KovBattleField*> Campaign::fieldsOf(const TableRow& row, const char* column) {
    std::vector<KovBattleField*> fields;
    for (const int id : row.numbers(column, ',')) {
        if (KovBattleField* field = getBattleFieldById(id))
            fields.push_back(field);
        else
            engine::logWarning("%s lists the field %d, which there isn't", row.s("Name").c_str(), id);
    }
    return fields;
}

void Campaign::loadChapters() {
    const std::map<KovChapterType, int> stamina = {
        {KovChapterType::normal, KovJsonManager::getGlobalConfig("ChapterNormalUseStamina").i()},
        {KovChapterType::elite, KovJsonManager::getGlobalConfig("ChapterSeniorUseStamina").i()},
    };
    for (const TableRow& row : Table("Chapter_Config")) {
        const auto [entry, isNew] = chapters_.try_emplace(row.i("ID"), row);
        // A repeated id would otherwise give the first chapter new fields and a second place in
        // its list.
        if (!isNew) continue;
        KovChapter& chapter = entry->second;
        chapter.fields = fieldsOf(row, "BattleFieldIDs");
        for (KovBattleField* const field : chapter.fields) {
            field->setpChapter(&chapter);
            field->setnActionCost(lookUp(stamina, chapter.getnType(), 0));
        }
        if (!stamina.count(chapter.getnType())) continue;
        std::vector<KovChapter*>& list = chapterLists_[chapter.getnType()];
        list.push_back(&chapter);
        // Counts from 1, which leaves 0 to mean that there is no chapter, as in factsOf.
        chapter.setnIndex(static_cast<int>(list.size()));
    }
    for (auto& [id, chapter] : chapters_) chapter.setpRequiredChapter(getChapterById(chapter.getnRequiredChapterId()));
}

void Campaign::loadDungeons() {
    const int stamina = KovJsonManager::getGlobalConfig("DupResUseStaminaWon").i();
    for (const TableRow& row : Table("Duplicate_Resources")) {
        const auto type = static_cast<DungeonType>(row.i("Type"));
        if (type != DungeonType::resource && type != DungeonType::challenge) continue;
        // A deque, unlike a vector, keeps its elements where they are at emplace_back, so the
        // fields may point at the dungeon.
        KovDungeon& dungeon = dungeons_[type].emplace_back(row);
        dungeon.difficulties = fieldsOf(row, "BattlefieldId");
        for (KovBattleField* const field : dungeon.difficulties) {
            field->setpDungeon(&dungeon);
            field->setnActionCost(stamina);
        }
    }
}

// --- queries ---

KovChapter* Campaign::getChapterById(int id) { return lookUp(chapters_, id); }
KovBattleField* Campaign::getBattleFieldById(int id) { return lookUp(fields_, id); }
const KovBFDrop* Campaign::getBFDropById(int id) const { return lookUp(drops_, id); }
const KovStoryData* Campaign::getStoryDataById(int id) const { return lookUp(stories_, id); }
int Campaign::getEliteBuyCost(int number) const { return lookUp(elitePrices_, number, 0); }

KovDungeon* Campaign::getDungeonById(int id) {
    for (auto& [type, list] : dungeons_) {
        for (KovDungeon& dungeon : list) {
            if (dungeon.getnId() == id) return &dungeon;
        }
    }
    return nullptr;
}

KovChapter* Campaign::getLatestChapter(KovChapterType type) {
    KovChapter* latest = nullptr;
    for (KovChapter* const chapter : chapterLists_[type]) {
        // Open, open, closed, open gives the second. The answer is null if the first is closed or
        // the list is empty.
        if (!chapter->isOpen()) break;
        latest = chapter;
    }
    return latest;
}

void Campaign::getBFListByProp(std::vector<KovBattleField*>& list, int propId) {
    const auto isWanted = [propId](const KovPropTemplate* prop) { return prop->getnId() == propId; };
    for (auto& [id, field] : fields_) {
        const KovBFDrop* const drop = field.getpDrop();
        // Fields that belong to dungeons alone have no chapter and are left out.
        if (field.getnType() == BFType::unrepeatable || !field.getpChapter() || !drop) continue;
        if (std::any_of(drop->props.begin(), drop->props.end(), isWanted)) list.push_back(&field);
    }
}

int Campaign::getSoundId(const KovStoryData& story) {
    const std::string& voices = story.getnSoundId();
    const int first = std::atoi(voices.c_str());
    const size_t bar = voices.find('|');
    // For "12|34" atoi stops at the bar and gives 12. A male commander gets 12, others 34, also
    // when there is no base record of the commander. "12" alone is 12 for everybody, and a first
    // number of 0 gives 0 whatever follows.
    if (first == 0 || bar == std::string::npos) return first;
    const CmadBaseCommander* const commander = KovProtagonistManager::sharedInstance()->GetCommander()->getpBaseData();
    return commander && commander->getnGender() == KovGender::male ? first : std::atoi(voices.c_str() + bar + 1);
}
