/*
 * Holds the player's letters and carries their changes to and from the server. Pushed letters are
 * merged into vMailList, and reading or emptying one changes the list before the messages go out.
 * Nearly every path ends in onCheckMailStatus, which first tidies the list by onUpdateMailList and
 * then works out the red point. Tidying sorts and removes entries, so pointers from find do not
 * outlive it.
 */
#include "Classes/social/mail/KovMailManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kWholeBox = 0;             // a kind of push; any other brings new letters
constexpr uint32_t kGoesOnceEmpty = 0;   // types of letter;
constexpr uint32_t kKept = 1;            // this one stays for a while
constexpr int kOneLetter = 0, kAll = 1;  // kinds of request
constexpr int kForever = -1;

void KovMailManager::init() {
    observe<CMD_MAIL_STC_SENDMAIL>(this, [this](const auto& message) { onReceiveMail_Event(message); });
    notifications().observe(this, "MSG_Public_Update_RedPoint", [this](Object*) { onCheckMailStatus(); });
}

// The pointer leads into vMailList and holds only until the list is sorted, grows or loses an
// entry.
MailInfo* KovMailManager::find(const std::string& guid) {
    const auto isIt = [&](const MailInfo& mail) { return mail.guid() == guid; };
    const auto found = std::find_if(vMailList.begin(), vMailList.end(), isIt);
    return found == vMailList.end() ? nullptr : &*found;
}

// --- the box ---

static int expiryAfter(int seconds) { return bounded(wallClock().seconds() + seconds); }

// A letter with 60 seconds left that came at 1000 ends at 1060, and at 1060 itself it is already
// gone. Letters of other types do not grow old here.
static bool hasExpired(const MailInfo& mail) {
    return mail.type() == kKept && mail.remaintime() != kForever && wallClock().seconds() >= mail.remaintime();
}

// The guid settles equal times, so that such letters do not change places from one sorting to the
// next.
static bool CompareMail(const MailInfo& a, const MailInfo& b) {
    return a.unixtime() != b.unixtime() ? a.unixtime() > b.unixtime() : a.guid() < b.guid();
}

void KovMailManager::onUpdateMailList() {
    // Sorting comes first because the limit below cuts off the tail, which must hold the oldest.
    // Expired letters go before the cut, so they take no place from living ones.
    std::sort(vMailList.begin(), vMailList.end(), CompareMail);
    vMailList.erase(std::remove_if(vMailList.begin(), vMailList.end(), hasExpired), vMailList.end());
    // A negative limit counts as 0; cast to size_t it would become huge and limit nothing.
    const int most = std::max(KovJsonManager::getGlobalConfig("MailMaxStoreNum").i(), 0);
    vMailList.resize(std::min(vMailList.size(), static_cast<size_t>(most)));
    for (MailInfo& mail : vMailList) {
        // The server's copy of a collected letter may still list its goods. Dropping them keeps
        // them from being shown or asked for again.
        if (mail.status() == collected) mail.clear_rewards();
    }
    notifications().post("MSG_Mail_Refresh");
}

// Tidies first, so that an unread letter that has expired or fallen off the end lights no red
// point.
void KovMailManager::onCheckMailStatus() {
    onUpdateMailList();
    bRedPoint =
        std::any_of(vMailList.begin(), vMailList.end(), [](const auto& mail) { return mail.status() == unread; });
    notifications().post("MSG_Mail_RedPoint");
}

// A letter that is known comes in the place of the old one. From here on `RemainTime` is the moment of its end.
void KovMailManager::onReceiveMail_Event(const CMD_MAIL_STC_SENDMAIL& message) {
    if (message.type() == kWholeBox) vMailList.clear();
    for (MailInfo mail : message.mailinfos()) {
        // Turns seconds left into a moment, once for each arriving letter. kForever has to stay
        // out of it: -1 would become a moment just past, and the letter would vanish at once.
        if (mail.type() == kKept && mail.remaintime() != kForever) mail.set_remaintime(expiryAfter(mail.remaintime()));
        if (MailInfo* const known = find(mail.guid()))
            *known = std::move(mail);
        else
            vMailList.push_back(std::move(mail));
    }
    onCheckMailStatus();
}

// --- what the player does ---

void KovMailManager::onReadMail_Req(const std::string& guid) {
    MailInfo* const mail = find(guid);
    // Only an unread letter goes on. A collected one must keep its status, since the tidying goes
    // by it, and a second opening sends nothing.
    if (!mail || mail->status() != unread) return;
    mail->set_status(read);
    // An empty letter starts its last term when it is read. One with goods keeps its end for now
    // and gets the new term when they are handed out.
    if (mail->type() == kKept && mail->rewards().empty()) mail->set_remaintime(expiryAfter(mail->totremaintime()));
    CMD_MAIL_CTS_READMAIL message;
    message.set_mailguid(guid);
    request(this, message).withoutSpinner().send();
    onCheckMailStatus();
}

void KovMailManager::onReceiveReward_Req(const std::string& guid) {
    CMD_MAIL_CTS_FETCHREWARD message;
    message.set_type(guid.empty() ? kAll : kOneLetter);
    if (!guid.empty()) message.add_mailids(guid);
    for (const MailInfo& mail : vMailList) {
        // Only letters with goods are named. If there are none, the list of ids stays empty.
        if (guid.empty() && !mail.rewards().empty()) message.add_mailids(mail.guid());
    }
    // Those that arrive meanwhile keep their goods.
    const std::vector<std::string> asked(message.mailids().begin(), message.mailids().end());
    request(this, message)
        .answer<CMD_MAIL_STC_FETCHREWARDRESPONSE>(
            [this, asked](const auto& reply) {
                const auto& failed = reply.fetchfailedids();
                std::vector<std::string> fetched;
                // What was asked for less what failed: of a, b and c with b failed, a and c
                // remain.
                std::copy_if(asked.begin(), asked.end(), std::back_inserter(fetched), [&](const std::string& one) {
                    return std::find(failed.begin(), failed.end(), one) == failed.end();
                });
                onReceiveReward_Res(fetched);
            },
            [this](int, const auto&) {
                play(UiSound::refuse);
                onUpdateMailList();
                return false;
            })
        .send();
}

void KovMailManager::onReceiveReward_Res(std::vector<std::string> guids) {
    // Reached when every letter failed or none had been named. The box is still tidied, but no
    // success is posted, so an open letter stays open.
    if (guids.empty()) {
        play(UiSound::refuse);
        KovWarningBox::show(text("Mail_NoReward"));
        return onUpdateMailList();
    }
    for (const std::string& guid : guids) {
        // Looked up anew for each guid, because an erased letter shifts those behind it. One that
        // has gone or been emptied since the request is passed over.
        MailInfo* const mail = find(guid);
        if (!mail || mail->rewards().empty()) continue;
        if (mail->type() == kGoesOnceEmpty) {
            // The distance from the first element gives the place to erase. `mail` must not be
            // used after that.
            vMailList.erase(vMailList.begin() + (mail - vMailList.data()));
            continue;
        }
        mail->set_status(collected);
        mail->clear_rewards();
        mail->set_remaintime(expiryAfter(mail->totremaintime()));
    }
    // The list is brought up to date before the success message, so those who hear it find the
    // goods already gone.
    onCheckMailStatus();
    play(UiSound::ok);
    KovWarningBox::show(text("Mail_Receive_Success"));
    notifications().post("MSG_Mail_RecieveSuccess");
}
