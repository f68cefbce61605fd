// The commander's equipment. Its tables count on: the next step of a piece has the next id.
#include "server/Goods.h"
#include "server/Handlers.h"
#include "server/State.h"
#include "server/Tables.h"
#include "server/Units.h"

using namespace RuvEntity;

namespace server {

// Within a quality for dollars, or to the next one for materials.
enum class Step { strengthen, advance };

// Takes one step for the piece in a slot. Payment is the last thing that can refuse, so the piece
// changes only once the price is paid, and a refusal by an earlier check costs nothing. The client
// isn't told of the new piece here; callers do that with tell.
static ErrorCode climb(Session& session, Player& player, int slot, Step step) {
    const auto piece = player.equipment.find(slot);
    if (player.level < setting("OpenUpEquipmentLevelBattleFieldId")) return Character_LackOpenUpEquipmentBattleId;
    if (piece == player.equipment.end()) return Character_LackEquipmentInfo;
    const Table& steps = table("Cmad_Equipment");
    const TableRow now = steps.find("Id", piece->second), next = steps.find("Id", piece->second + 1);
    // Decides which kind of step is open. If rows 7 and 8 share a quality, a piece at 7 can be
    // strengthened but not advanced; if they differ, it is the other way round.
    const bool isNewQuality = next.i("Quality") != now.i("Quality");
    if (step == Step::strengthen && (!next || isNewQuality)) return Character_MaxEquipmentLevel;
    if (step == Step::advance && !next) return Character_MaxEquipmentQuality;
    if (step == Step::advance && !isNewQuality) return Character_LessEquipmentLevel;
    if (player.level < now.i("LimitLevel")) return Character_LevelLimited;

    // The price stands in the row that the piece leaves, not in the one it reaches.
    Goods price;
    if (step == Step::strengthen)
        price.push_back({Coin, now.i("Coin")});
    else
        for (const auto& [item, count] : now.pairs("ItemId")) price.push_back({Item, count, item});
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;
    ++piece->second;
    return Success;
}

static void tell(Session& session, const Player& player) {
    session.push(equipment(player));
    session.push(abilityOf(player));
}

static ErrorCode strengthen(Session& session, Player& player, const CMD_CRT_CTS_UpEquipmentLevel& request) {
    if (const ErrorCode reason = climb(session, player, request.index(), Step::strengthen)) return reason;
    tell(session, player);
    return Success;
}

static ErrorCode advance(Session& session, Player& player, const CMD_CRT_CTS_UpEquipmentQuality& request) {
    if (const ErrorCode reason = climb(session, player, request.index(), Step::advance)) return reason;
    tell(session, player);
    return Success;
}

// As far as it goes; refused when it doesn't go at all.
static CMD_CRT_STC_OneKeyUpLevel strengthenAll(Session& session, Player& player,
                                               const CMD_CRT_CTS_OneKeyUpLevel& request) {
    const int dollars = player.purse[Coin];
    int times = 0;
    ErrorCode end;
    while ((end = climb(session, player, request.index(), Step::strengthen)) == Success) ++times;
    // Told once after the loop, however many steps were taken.
    if (times > 0) tell(session, player);
    CMD_CRT_STC_OneKeyUpLevel reply;
    // The loop ends on a refusal even when it went well, so that reason counts only if no step was
    // taken. Two steps for 100 and 120 dollars reply Success, times 2 and totalcoin 220.
    reply.set_result(times > 0 ? Success : end);
    reply.set_times(times);
    reply.set_totalcoin(dollars - player.purse[Coin]);
    return reply;
}

void addEquipment(Handlers& handlers) {
    handlers.add(strengthen);
    handlers.add(advance);
    handlers.add(strengthenAll);
}

}  // namespace server
