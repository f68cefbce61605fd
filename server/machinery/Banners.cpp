/*
 * Fills one marquee message and pushes it to each session whose player has a guid; callers without
 * a login or a commander are passed over.
 */
#include "server/machinery/Banners.h"

#include "chat.pb.h"
#include "server/machinery/PracticeServer.h"

namespace server {

void announce(PracticeServer& server, int banner, const std::vector<std::string>& words) {
    RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD message;
    message.set_id(static_cast<uint32_t>(banner));
    for (const std::string& word : words) message.add_paramlist(word);
    for (Session& listener : server.sessions) {
        if (listener.player && !listener.player->guid.empty()) listener.push(message);
    }
}

}  // namespace server
