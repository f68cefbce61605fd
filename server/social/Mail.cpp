/*
 * Keeps each player's box sorted and within its room, and tells his game what it holds. Letters
 * are built by letterOf, get their id and place in post, and reach the game through tell, which
 * the login calls for the whole box and the clock for additions. The session's toldLetters links
 * the two, so that a letter isn't sent twice. Reading and fetching change the stored letter and
 * may start its time or remove it.
 */
#include "server/social/Mail.h"

#include <algorithm>
#include <set>
#include <tuple>
#include <utility>

#include "Classes/framework/data/Bounded.h"
#include "engine/base/Clock.h"
#include "mail.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"

using namespace RuvEntity;

namespace server {

namespace {

enum Kind : uint32_t { kGoesOnceEmpty, kGoesInTime };
enum Status : uint32_t { kUnread = 0, kRead = 2 };
enum Update { kWholeBox, kAdded };

constexpr int kHour = 3600, kDay = 24 * kHour;
constexpr int kForever = -1;
constexpr int kDelay = 3;  // seconds that a letter lives longer here than in the game, which counts from its arrival

int64_t now() { return engine::wallClock().seconds(); }

bool isEmpty(const Letter& letter) { return letter.currencies.empty() && letter.items.empty(); }
bool goesInTime(const Letter& letter) { return letter.stays > 0 || letter.until > 0; }
bool hasGone(const Letter& letter) { return letter.until > 0 && now() >= letter.until + kDelay; }

// The game's own order. It keeps as many as it has room for, and forgets the rest.
bool comesFirst(const Letter& a, const Letter& b) { return std::tie(b.time, a.id) < std::tie(a.time, b.id); }
// A negative setting must not reach the cast, which would make it a huge size.
size_t room() { return static_cast<size_t>(std::max(0, setting("MailMaxStoreNum"))); }

// What finds no room waits if there are goods in it.
void tidy(std::vector<Letter>& box) {
    // Those whose time is over go first, so that their places are free when the room is counted.
    box.erase(std::remove_if(box.begin(), box.end(), hasGone), box.end());
    const auto firstOutside = box.begin() + static_cast<std::ptrdiff_t>(std::min(room(), box.size()));
    // With room for 50 and 53 letters, only the last three are looked at: those without goods are
    // erased, even unread, and the others stay in the box until they move up.
    box.erase(std::remove_if(firstOutside, box.end(), isEmpty), box.end());
}

// The pointer leads into the vector, so it ends with the next insertion or removal there. A letter
// whose time is over counts as missing even before tidy has erased it.
Letter* find(Player& player, const std::string& id) {
    std::vector<Letter>& box = player.company.mail;
    const auto found = std::find_if(box.begin(), box.end(), [&](const Letter& letter) { return letter.id == id; });
    return found == box.end() || hasGone(*found) ? nullptr : &*found;
}

Goods goodsIn(const Letter& letter) {
    Goods goods;
    for (const auto& [type, amount] : letter.currencies) goods.push_back({static_cast<RewardType>(type), amount});
    for (const auto& [item, count] : letter.items) goods.push_back({Item, count, item});
    return goods;
}

// --- what the game is told ---

MailInfo infoOf(const Letter& letter) {
    MailInfo info;
    info.set_guid(letter.id);
    info.set_title(letter.title);
    info.set_sender(letter.sender);
    info.set_message(letter.words);
    info.set_unixtime(bounded(letter.time));
    info.set_totremaintime(letter.stays);
    // In the seconds of kDelay the difference is negative, and one second past the end it would be
    // -1, which means forever. Hence the floor of 0.
    info.set_remaintime(letter.until > 0 ? bounded(std::max<int64_t>(0, letter.until - now())) : kForever);
    info.set_status(letter.isRead ? kRead : kUnread);
    info.set_type(goesInTime(letter) ? kGoesInTime : kGoesOnceEmpty);
    addTo(*info.mutable_rewards(), goodsIn(letter));
    return info;
}

void tell(Session& session, Player& player, Update kind) {
    std::vector<Letter>& box = player.company.mail;
    tidy(box);
    // The list is rebuilt from what has room now. A letter that was crowded out drops off it, and
    // is told again once it finds room.
    const std::set<std::string> told = std::exchange(session.toldLetters, {});
    CMD_MAIL_STC_SENDMAIL news;
    news.set_type(kind);
    for (size_t n = 0; n < std::min(room(), box.size()); ++n) {
        if (kind == kWholeBox || told.count(box[n].id) == 0) *news.add_mailinfos() = infoOf(box[n]);
        session.toldLetters.insert(box[n].id);
    }
    // A whole box is sent even when empty, but an addition of nothing isn't.
    if (kind == kAdded && news.mailinfos_size() == 0) return;
    // Any further message carries kAdded, so that it doesn't pass for a whole box of its own.
    session.pushList(news, &CMD_MAIL_STC_SENDMAIL::mutable_mailinfos, [](auto& next) { next.set_type(kAdded); });
}

// --- requests ---

ErrorCode read(Session&, Player& player, const CMD_MAIL_CTS_READMAIL& request) {
    Letter* const letter = find(player, request.mailguid());
    if (!letter) return Mail_TimeExceed;
    // A second reading ends here, so it can't put off the end that the first one set.
    if (std::exchange(letter->isRead, true)) return Fail;
    // A letter with goods doesn't start its time yet; that happens in empty, when they are taken.
    if (goesInTime(*letter) && isEmpty(*letter)) letter->until = now() + letter->stays;
    return Success;
}

void empty(Player& player, Letter& letter) {
    std::vector<Letter>& box = player.company.mail;
    // The index comes from the address, so the letter must be an element of this very box. The
    // reference is dead after the erasure.
    if (!goesInTime(letter)) return void(box.erase(box.begin() + (&letter - box.data())));
    letter.currencies.clear();
    letter.items.clear();
    letter.isRead = true;
    letter.until = now() + letter.stays;
}

CMD_MAIL_STC_FETCHREWARDRESPONSE fetch(Session& session, Player& player, const CMD_MAIL_CTS_FETCHREWARD& request) {
    CMD_MAIL_STC_FETCHREWARDRESPONSE reply;
    Goods goods;
    // The set drops repeated ids. Otherwise the second of a pair would find the letter emptied and
    // report as failed what had just been paid.
    for (const std::string& id : std::set<std::string>(request.mailids().begin(), request.mailids().end())) {
        // Looked up afresh for each id, since emptying the one before may have erased it and moved
        // the rest.
        Letter* const letter = find(player, id);
        if (!letter || isEmpty(*letter)) {
            reply.add_fetchfailedids(id);
            continue;
        }
        const Goods found = goodsIn(*letter);
        goods.insert(goods.end(), found.begin(), found.end());
        empty(player, *letter);
    }
    give(session, player, goods);
    // One letter with goods is enough for success; the others are named in the failed ids.
    reply.set_results(goods.empty() ? Mail_TimeExceed : Success);
    return reply;
}

// Each of them once, also to those who have been here for long.
void greet(Players& players, Player& player) {
    for (const TableRow& row : table("Mail_LetterConfig")) {
        const bool isForAll = row.i("Ranking") == 0;
        // insert tells whether the Id is new, so a row added to the table later reaches old
        // players too. Letters for a ranking are left out before their Id is noted.
        if (isForAll && player.company.greetings.insert(row.i("Id")).second)
            post(players, player, letterOf(row, now()));
    }
}

}  // namespace

Letter letterOf(const TableRow& row, int64_t time, const std::vector<TextArgument>& arguments) {
    Letter letter;
    letter.sender = row.s("Sender");
    letter.title = row.s("Title");
    letter.words = formatText(row.s("Words"), arguments);
    letter.time = time;
    letter.stays = row.i("HoursAfter") * kHour;
    // Counted from the sending, not from the reading: 30 days end 2592000 seconds after time.
    // Without Days it stays 0, and no end is set yet.
    if (row.i("Days") > 0) letter.until = time + int64_t{row.i("Days")} * kDay;
    enclose(letter, rewardsIn(row));
    return letter;
}

void enclose(Letter& letter, const Goods& goods) {
    for (const Good& good : goods) {
        // An entry of zero would make the letter look as if it still held goods.
        if (good.amount <= 0) continue;
        int& amount = good.type == Item ? letter.items[good.item] : letter.currencies[good.type];
        amount = bounded(amount + good.amount);
    }
}

void post(Players& players, Player& receiver, Letter letter) {
    letter.id = players.newGuid();
    std::vector<Letter>& box = receiver.company.mail;
    tidy(box);  // of somebody who may not come back
    // The id must be set by now, as it decides between letters of the same second. The search may
    // still read the letter, because std::move only casts and the insertion does the moving.
    box.insert(std::upper_bound(box.begin(), box.end(), letter, comesFirst), std::move(letter));
}

void sendMail(Session& session, Player& player) {
    // Greetings come first, so that they are part of the box that is sent next.
    greet(session.server.players, player);
    tell(session, player, kWholeBox);
}

void turnMail(Session& session, Player& player) {
    // However often this is called, the box is gone through about once a second.
    if (std::exchange(session.mailTime, now()) != now()) tell(session, player, kAdded);
}

void addMail(Handlers& handlers) {
    handlers.add(read);
    handlers.add(fetch);
}

}  // namespace server
