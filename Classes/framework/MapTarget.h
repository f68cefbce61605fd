#pragma once
#include <functional>
#include <string>

// An item that the player has come to the campaign for.
struct WantedItem {
    int id = 0;     // 0 for none
    int count = 0;  // that he needs; 0 when no number is asked for
};

// Where another screen sends the player on the campaign's map, and why.
struct MapTarget {
    struct TaskState {
        std::string description;
        int progress = 0, target = 0;
    };

    int chapterId = 0;
    int fieldId = 0;  // that the rings mark; 0 for none
    WantedItem item{};
    std::function<TaskState()> task{};  // asked anew at each "MSG_Task_TaskUpdated"; goes before the item
};
