#pragma once
#include <vector>

#include "chat.pb.h"
#include "engine/widgets/TableView.h"

// The lines of one channel, the newest at the foot. It shows its own copy: the server may send the whole channel anew
// at any time, and only the end of a reconnect or the next new line brings that here.
class ChatSubLayer : public engine::TableView {
public:
    static ChatSubLayer* create(RuvEntity::ChatType channel);
    bool init(RuvEntity::ChatType channel);

private:
    using TableView::init;

    void takeRecords();
    void onRecvChatMessage();
    engine::TableCell* cellOf(int row);

    RuvEntity::ChatType channel_ = RuvEntity::Public;
    std::vector<RuvEntity::ChatRecord> records_;  // newest first
};
