// The codes of Activity_GiftCode; a commander may use each of them once.
#include <cctype>

#include "activity.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

// As the table has it: a phone's keyboard and a careless copy add small letters and blanks.
static std::string plain(const std::string& typed) {
    std::string code;
    for (const char letter : typed) {
        const auto byte = static_cast<unsigned char>(letter);
        if (!std::isspace(byte)) code += static_cast<char>(std::toupper(byte));
    }
    return code;
}

static CMD_ACTIVITY_STC_EXCHANGEREDEEMCODERESPONSE redeem(Session& session, Player& player,
                                                          const CMD_ACTIVITY_CTS_EXCHANGEREDEEMCODE& request) {
    CMD_ACTIVITY_STC_EXCHANGEREDEEMCODERESPONSE reply;
    const std::string code = plain(request.code());
    const TableRow row = table("Activity_GiftCode").find("Code", code);
    if (!row) {
        reply.set_returncode(GIFT_CODE_NOT_EXIST);
    } else if (!player.events.codes.insert(code).second) {
        reply.set_returncode(GIFT_CODE_CONSUMED);
    } else {
        const Goods gift = rewardsIn(row);
        give(session, player, gift);
        addTo(*reply.mutable_items(), gift);
        reply.set_returncode(Success);
    }
    return reply;
}

void addGiftCodes(Handlers& handlers) { handlers.add(redeem); }

}  // namespace server
