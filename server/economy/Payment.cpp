/*
 * Credits paid goods to players, and carries payments to the server as files. leavePaymentNote()
 * checks an order and writes it into a folder; takePaymentNotes() later reads that folder, finds
 * the commander among the sessions and calls creditPayment(). A note's file name without its
 * ending serves as its receipt, kept in player.receipts from the credit until the file is gone.
 */
#include "server/economy/Payment.h"

#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <optional>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "resources.pb.h"
#include "server/economy/Events.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Limits.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Recharge.h"
#include "server/player/Supplies.h"

using namespace RuvEntity;
using namespace engine;
namespace fs = std::filesystem;

namespace server {

static TableRow goodOf(int id) { return table("Recharge_BaseConfig").find("Id", id); }

static ErrorCode credit(Session& session, Player& player, int id, CMD_RECHARGE_STC_RECHARGERESPONSE& news) {
    const TableRow good = goodOf(id);
    if (!good) return Recharge_NoThisGoods;
    // An id that is already there leaves the set as it was, so refusing a second ultimate card
    // changes nothing.
    const bool isFirst = player.recharges.insert(id).second;
    if (!isFirst && good.i("Type") == kUltimateCard) return Recharge_ExtremeCardRepeat;

    // The days are added to the later of old end and today: with the end on day 110, a card bought
    // on day 100 counts from 110, and one bought on day 120 from 120.
    if (good.i("Type") == kMonthCard) player.monthCardEnd = std::max(player.monthCardEnd, player.day) + kMonthCardDays;
    const int bought = good.i("RechargeGold");
    // With RechargeGold 60, FirstReward 60 and ExtraReward 5, the first purchase of this good
    // brings 120 gold and later ones 65; the VIP experience is 60 both times.
    const int bonus = isFirst && good.i("FirstReward") > 0 ? good.i("FirstReward") : good.i("ExtraReward");
    news.set_gold(bought + bonus);
    news.set_vipexp(bought);
    give(session, player, {{Gold, news.gold()}, {VIPExp, news.vipexp()}});
    sendRecharge(session, player);

    noteFirstRecharge(session, player);
    countDeed(session, player, Deed::rechargedAmount, bought);
    countDeed(session, player, Deed::recharge, 1, id);
    countDeed(session, player, Deed::rechargeDay);
    if (good.i("Type") == kUltimateCard) countDeed(session, player, Deed::ultimateCard);
    return Success;
}

ErrorCode creditPayment(Session& session, Player& player, int good) {
    CMD_RECHARGE_STC_RECHARGERESPONSE news;
    news.set_goodsid(good);
    news.set_result(credit(session, player, good, news));
    session.push(news);
    return news.result();
}

// --- notes ---

namespace {

constexpr char kNoteEnding[] = ".paid";

struct Order {
    std::string commander;
    int good = 0;
};

// A name may hold a colon too.
std::optional<Order> readOrder(const std::string& words) {
    // The last colon parts the two, so Ann:Lee:4 is good 4 for Ann:Lee.
    const size_t colon = words.rfind(':');
    if (colon == 0 || colon == std::string::npos) return std::nullopt;
    Order order{words.substr(0, colon)};
    const char* const end = words.data() + words.size();
    const auto [stop, error] = std::from_chars(words.data() + colon + 1, end, order.good);
    // Both tests are needed: 4x stops before the end, while a missing number, or one too large for
    // an int, stops at the end with an error.
    return stop == end && error == std::errc() ? std::optional(order) : std::nullopt;
}

std::string noteFolder() { return files().writablePath() + "practice/payments/"; }

// The oldest first.
std::set<fs::path> notes() {
    // Names begin with a clock count, so sorting by name sorts by time as long as the counts have
    // equally many digits.
    std::set<fs::path> found;
    std::error_code error;
    for (fs::directory_iterator file(noteFolder(), error), end; file != end; file.increment(error)) {
        if (file->path().extension() == kNoteEnding) found.insert(file->path());
    }
    return found;
}

Session* payerOf(PracticeServer& server, const Order& order) {
    for (Session& session : server.sessions) {
        // The absolute value keeps a clock that was set far back from holding up payments until it
        // has caught up.
        const bool hasArrived = std::abs(wallClock().now() - session.enteredAt) >= kArrival;
        if (session.player && session.player->name == order.commander && hasArrived) return &session;
    }
    return nullptr;
}

}  // namespace

std::string leavePaymentNote(const std::string& order) {
    const std::optional<Order> read = readOrder(order);
    if (!read) return "A payment is COMMANDER:GOOD, such as Ada:4, not " + order + '.';
    if (!goodOf(read->good)) return "Recharge_BaseConfig has no good " + std::to_string(read->good) + '.';
    const Players players(Players::AsSaved{});
    if (!players.failure().empty()) return players.failure();
    if (!players.isNameTaken(read->commander))
        return "There is no commander " + read->commander + " in " + files().writablePath() + "; see --data.";

    const auto now = std::chrono::system_clock::now().time_since_epoch().count();
    // The process id keeps apart notes that two processes write at the same tick; with equal names
    // they would share one receipt.
    const std::string note = noteFolder() + std::to_string(now) + '-' + std::to_string(getpid()) + kNoteEnding;
    const std::error_code error = tryToWriteFile(note, order, 0600);
    return error ? "Cannot write " + note + " (" + error.message() + ")." : "";
}

void takePaymentNotes(PracticeServer& server) {
    std::error_code error;
    // notes() has read the folder to its end, so renaming and removing files here can't disturb
    // the iteration. A note whose commander isn't found stays for a later call.
    for (const fs::path& note : notes()) {
        const std::optional<Order> order = readOrder(files().read(note));
        if (!order) {
            // The new ending hides the file from notes().
            fs::rename(note, fs::path(note).replace_extension(".damaged"), error);
            if (!error) logWarning("the payment %s can't be read, and is put aside", note.c_str());
        } else if (Session* const payer = payerOf(server, *order)) {
            Player& player = *payer->player;
            // At first the receipt is new, and the good is credited; on the next call, after a
            // save, the receipt is known and the file goes. If the server stops before that save,
            // receipt and goods are lost together and the note counts afresh. While a file can't
            // be removed its receipt stays, or it would be credited again.
            if (player.receipts.insert(note.stem()).second) {
                refill(player);
                creditPayment(*payer, player, order->good);
            } else if (fs::remove(note, error)) {
                player.receipts.erase(note.stem());
            }
        }
    }
}

}  // namespace server
