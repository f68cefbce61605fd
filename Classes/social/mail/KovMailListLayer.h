#pragma once
#include <vector>

#include "Classes/ui/boxes/FramedPopup.h"
#include "mail.pb.h"

class Grid;

// The mailbox, with the newest letter first. A tap opens a letter, and one button takes the goods out of all of them.
class KovMailListLayer : public FramedPopup {
public:
    static KovMailListLayer* create();
    bool init();

    void shouldClose() override;

private:
    void onMailClick(int index);
    void onRecieveAllEvent();
    void onRefresh();
    bool hasGoods() const;

    std::vector<RuvEntity::MailInfo> mails_;  // as they are shown
    Grid* list_ = nullptr;
    engine::Label* emptyWords_ = nullptr;
    engine::Node* collectAll_ = nullptr;
};
