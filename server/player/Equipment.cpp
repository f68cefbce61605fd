// The commander's equipment. Its tables count on: the next step of a piece has the next id.
#include <limits>

#include "Classes/framework/data/Lookup.h"
#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

// Within a quality for dollars, or to the next one for materials.
enum class Step { strengthen, advance };

// Why the piece in a slot can't take a step after `skipped` others; or else adds what that costs.
static ErrorCode plan(const Player& player, int slot, int skipped, Step step, Goods& price) {
    if (player.level < setting("OpenUpEquipmentLevelBattleFieldId")) return Character_LackOpenUpEquipmentBattleId;
    if (!player.equipment.count(slot)) return Character_LackEquipmentInfo;
    const int id = player.equipment.at(slot) + skipped;
    const TableRow now = table("Cmad_Equipment").find("Id", id), next = table("Cmad_Equipment").find("Id", id + 1);
    const bool isNewQuality = next.i("Quality") != now.i("Quality");
    if (step == Step::strengthen && (!next || isNewQuality)) return Character_MaxEquipmentLevel;
    if (step == Step::advance && !next) return Character_MaxEquipmentQuality;
    if (step == Step::advance && !isNewQuality) return Character_LessEquipmentLevel;
    if (player.level < now.i("LimitLevel")) return Character_LevelLimited;

    if (step == Step::strengthen)
        price.push_back({Coin, now.i("Coin")});
    else
        for (const auto& [item, count] : now.pairs("ItemId")) price.push_back({Item, count, item});
    return Success;
}

// Up to `most` steps, as far as they are allowed and can be paid; refused when that is none.
static ErrorCode climb(Session& session, Player& player, int slot, Step step, int most = 1) {
    Goods price;
    if (const ErrorCode reason = plan(player, slot, 0, step, price)) return reason;
    int steps = 1;
    for (Goods more = price; steps < most; ++steps, price = more) {
        if (plan(player, slot, steps, step, more) || shortageOf(player, more)) break;
    }
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;
    player.equipment[slot] += steps;
    session.push(equipment(player));
    session.push(abilityOf(player));
    countDeed(session, player, step == Step::strengthen ? Deed::equipmentRaised : Deed::equipmentAdvanced, steps);
    return Success;
}

static ErrorCode strengthen(Session& session, Player& player, const CMD_CRT_CTS_UpEquipmentLevel& request) {
    return climb(session, player, request.index(), Step::strengthen);
}

static ErrorCode advance(Session& session, Player& player, const CMD_CRT_CTS_UpEquipmentQuality& request) {
    return climb(session, player, request.index(), Step::advance);
}

static CMD_CRT_STC_OneKeyUpLevel strengthenAll(Session& session, Player& player,
                                               const CMD_CRT_CTS_OneKeyUpLevel& request) {
    const auto piece = [&] { return lookUp(player.equipment, request.index(), 0); };
    const int before = piece(), dollars = player.purse[Coin];
    CMD_CRT_STC_OneKeyUpLevel reply;
    reply.set_result(climb(session, player, request.index(), Step::strengthen, std::numeric_limits<int>::max()));
    reply.set_times(piece() - before);
    reply.set_totalcoin(dollars - player.purse[Coin]);
    return reply;
}

void addEquipment(Handlers& handlers) {
    handlers.add(strengthen);
    handlers.add(advance);
    handlers.add(strengthenAll);
}

}  // namespace server
