/*
 * Loads the formats, turns server messages into queued announcements and feeds them to one banner.
 * A message starts the banner when it is idle; after that the banner's end notice pulls the next
 * one, until the queue is empty and isShowing_ falls back to false.
 */
#include "Classes/main/marquee/KovMarqueeManager.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/data/Lookup.h"
#include "chat.pb.h"
#include "engine/base/Notifications.h"

using namespace engine;

void KovMarqueeManager::init() {
    for (const TableRow& row : Table("Chat_Marquee_Config"))
        formats_.insert_or_assign(row.i("ID"), KovMarqueeFormatData(row));
    observe<RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD>(this, [this](const auto& message) { onGetMarquee(message); });
    notifications().observe(this, "MSG_Marquee_ShowEnd", [this](Object*) { onShowNext(); });
}

void KovMarqueeManager::shutDown() {
    if (banner_) banner_->removeFromParent();
    Singleton::shutDown();
}

const KovMarqueeFormatData* KovMarqueeManager::getFormatDataById(int id) const { return lookUp(formats_, id); }

void KovMarqueeManager::onGetMarquee(const RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD& message) {
    const KovMarqueeFormatData* const format = getFormatDataById(message.id());
    if (!format) return;
    const auto words = format->compose({message.paramlist().begin(), message.paramlist().end()});
    // Repeats are queued as separate copies, so a count of 3 takes three turns on the banner, and
    // 0 shows nothing.
    for (int i = 0; i < format->getnRepeatCount(); ++i) waiting_.push_back(words);
    if (!isShowing_) onShowNext();
}

void KovMarqueeManager::onShowNext() {
    isShowing_ = !waiting_.empty();
    if (!isShowing_) return;
    if (!banner_) banner_ = KovMarqueeShowLayer::create();
    // The banner gets a reference into the queue, so the entry may be dropped only after run has
    // read it.
    banner_->run(waiting_.front());
    waiting_.pop_front();
}
