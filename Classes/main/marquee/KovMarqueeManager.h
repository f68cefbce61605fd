#pragma once
#include <deque>
#include <map>

#include "Classes/framework/data/DataManager.h"
#include "Classes/main/marquee/KovMarqueeShowLayer.h"

namespace RuvEntity {
class CMD_CHAT_STC_SENDMARQUEERECORD;
}

// Queues what the server announces to everybody, and hands one after the other to the banner. That stands above all
// scenes from the first announcement to the end of the login.
class KovMarqueeManager : public Singleton<KovMarqueeManager> {
public:
    void init();  // a step of loading
    void shutDown() override;

    const KovMarqueeFormatData* getFormatDataById(int id) const;  // null for what the table lacks

private:
    void onGetMarquee(const RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD& message);
    void onShowNext();

    std::map<int, KovMarqueeFormatData> formats_;
    std::deque<KovMarqueeData> waiting_;
    engine::Ref<KovMarqueeShowLayer> banner_;
    bool isShowing_ = false;
};
