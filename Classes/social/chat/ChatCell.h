#pragma once
#include "Classes/ui/Place.h"
#include "chat.pb.h"

engine::Node* createReceiver(const std::string& to, const std::string& name);  // "To Ada:"

// A line of a channel: who has said what, and when. It grows with the words.
class ChatCell : public engine::Node {
public:
    static constexpr float kWidth = 633;  // design pixels

    static float heightOf(const RuvEntity::ChatRecord& record);  // design pixels

    static ChatCell* create(RuvEntity::ChatType channel, const RuvEntity::ChatRecord& record);
    bool init(RuvEntity::ChatType channel, const RuvEntity::ChatRecord& record);

    // Offers to whisper to the other, or to hear no more of him: "MSG_CHAT_ClickName" with his name, and the middle of
    // the line on the screen.
    void onClickName() const;

private:
    void addSender();
    void addName();
    void addTime();
    void addContent();

    bool isPrivate_ = false, isOwn_ = false;
    RuvEntity::ChatRecord pData;
    float nCellHeight = 0;  // design pixels
};
