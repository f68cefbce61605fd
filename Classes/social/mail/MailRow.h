#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "mail.pb.h"

// A letter as a row of the mailbox: whether it has been opened, and whether there is something in it. It is filled
// again and again.
class MailRow : public KovMovableSprite {
public:
    static constexpr engine::Size kSize{398, 106};

    static MailRow* create();
    bool init() override;

    void show(const RuvEntity::MailInfo& mail, Handler tapped);

private:
    engine::Node* content_ = nullptr;
};
