#pragma once
#include <deque>
#include <map>
#include <vector>

#include "Classes/battle/KovStoryData.h"
#include "Classes/campaign/KovChapter.h"
#include "Classes/campaign/KovDungeon.h"

// The records of chapters, dungeons, fields, drops and story lines, linked with each other. They stay where they are
// for as long as the player is logged in. A look-up that finds nothing answers null or 0.
class Campaign {
public:
    KovChapter* getChapterById(int id);
    KovBattleField* getBattleFieldById(int id);
    KovDungeon* getDungeonById(int id);
    const KovBFDrop* getBFDropById(int id) const;
    const KovStoryData* getStoryDataById(int id) const;
    int getEliteBuyCost(int number) const;  // gold for the day's first, second, … bought try

    // Both in the order of their tables.
    const std::vector<KovChapter*>& chaptersOf(KovChapterType type) { return chapterLists_[type]; }
    std::deque<KovDungeon>& dungeonsOf(DungeonType type) { return dungeons_[type]; }

    KovChapter* getLatestChapter(KovChapterType type);  // the last before the first that is closed
    // Appends the repeatable fields of chapters on which an item drops.
    void getBFListByProp(std::vector<KovBattleField*>& list, int propId);
    static int getSoundId(const KovStoryData& story);  // in the voice of the commander's gender, where it has two

protected:
    void load();  // after the tables of soldiers and items

    std::map<int, KovChapter> chapters_;

private:
    void loadFields();
    void loadChapters();
    void loadDungeons();
    std::vector<KovBattleField*> fieldsOf(const TableRow& row, const char* column);

    std::map<int, KovStoryData> stories_;
    std::map<int, KovBFDrop> drops_;
    std::map<int, KovBattleField> fields_;
    std::map<KovChapterType, std::vector<KovChapter*>> chapterLists_;
    std::map<DungeonType, std::deque<KovDungeon>> dungeons_;
    std::map<int, int> elitePrices_;
};
