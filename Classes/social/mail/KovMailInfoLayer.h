#pragma once
#include "Classes/ui/boxes/FramedPopup.h"
#include "mail.pb.h"

// One letter, which is read as soon as it is open. What came with it lies below its words, and it closes once that has
// been taken out.
class KovMailInfoLayer : public FramedPopup {
public:
    static KovMailInfoLayer* create(const RuvEntity::MailInfo& mail);
    bool init(RuvEntity::MailInfo mail);

private:
    void initNoReward();
    void initHasReward();
    float addMessage(float lowest);  // answers where its box ends, there or above
    engine::Node* createGoods() const;

    void onRecieveBtnClickEvent();
    void onReconnected();

    RuvEntity::MailInfo mail_;
};
