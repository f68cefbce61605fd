/*
 * Keeps a scrolling list of one channel's records, each row as high as its words need. News of the
 * channel and the end of a reconnect both copy the manager's records and then reload, so the row
 * count, the heights and the cells come from the same copy.
 */
#include "Classes/social/chat/ChatSubLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/social/chat/ChatCell.h"
#include "Classes/social/chat/KovChatManager.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kView{632, 408};

ChatSubLayer* ChatSubLayer::create(ChatType channel) { return make<ChatSubLayer>(channel); }

bool ChatSubLayer::init(ChatType channel) {
    init(scaled(kView), Direction::vertical, Order::bottomUp);
    channel_ = channel;
    setSource({[this] { return static_cast<int>(records_.size()); },
               [this](int row) {
                   return scaled(Size{ChatCell::kWidth, ChatCell::heightOf(records_[static_cast<size_t>(row)])});
               },
               [this](TableView&, int row) { return cellOf(row); }});
    // Relies on cellOf, which gives a cell a ChatCell as its one child.
    onCellTouched = [](TableCell* cell) { static_cast<ChatCell&>(*cell->children().front()).onClickName(); };
    notifications().observe(this, KovChatManager::newsOf(channel), [this](Object*) { onRecvChatMessage(); });
    observe(this, CRT_STC_SendInfoFinish, [this] {
        takeRecords();
        // A reconnect keeps the reader's place, whereas news goes through a plain reload.
        reloadKeepingOffset();
    });
    onRecvChatMessage();
    return true;
}

void ChatSubLayer::takeRecords() {
    const KovChatManager::Records& records = chat().getRecords(channel_);
    records_.assign(records.begin(), records.end());
}

// Whoever looks at the whispers has read them.
void ChatSubLayer::onRecvChatMessage() {
    if (channel_ == Private) chat().setbHaveNewPrivateMessage(false);
    takeRecords();
    reload();
}

TableCell* ChatSubLayer::cellOf(int row) {
    TableCell* cell = dequeue();
    if (!cell) cell = TableCell::create();
    // A reused cell still holds its old line, and a ChatCell takes its record only at creation.
    cell->removeAllChildren();
    cell->addChild(ChatCell::create(channel_, records_[static_cast<size_t>(row)]));
    return cell;
}
