/*
 * Ties each request to the answers that may end it, and judges incoming packets for waits and
 * lasting observers alike. Sending queues the message and then begins a Wait, which listens for
 * its answer codes and for the end of the connection. A packet is first read, which parses it and
 * settles its verdict, and then told, which calls a handler or the error display. The waits stand
 * in one shared list, which decides when the spinner may go.
 */
#include "Classes/Network/Request.h"

#include <algorithm>
#include <optional>

#include "Classes/Network/KovNetwork.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Sweep.h"
#include "errorcode.pb.h"
#include "login.pb.h"

using namespace engine;
using namespace RuvEntity;

// The server reads these without the code that all others repeat in their body.
static const int32_t requestsWithoutCode[] = {
    LG_CTG_KEEPALIVE,
    ARENA_CTS_REFRESH,
    ARENA_CTS_BUYCHALLENGECOUNT,
    ARENA_CTS_CLEARCOOLTIME,
    ARENA_CTS_UPDATELOGSIGN,
    MINING_CTS_REFRESHEMPTYMINE,
    MINING_CTS_REFRESHOTHERSMINE,
    MINING_CTS_REFRESHOTHERMINEINFO,
    MINING_CTS_CURRENTOUTPUT,
    MINING_CTS_FETCHREWARDINLOGS,
    MINING_CTS_FETCHMINE,
    RECHARGE_CTS_GETMONTHREWARD,
    ACTIVITY_CTS_FIRSTRECHARGEFETCH,
    ACTIVITY_CTS_EXCHANGEREDEEMCODE,
    Task_CTS_Fetch,
    CHAPTER_CTS_FETCHREWARD,
    CHAPTER_CTS_BUYCHALLENGETIMES,
    CHAPTER_CTS_SWEEP,
};

// Replies that don't say 0 for success.
static const struct {
    int32_t code, result;
} successes[] = {
    {LG_GTC_LOGIN, 1},
    {SIGNIN_STC_GETREWARDRESPONSE, SignIn_Success_Two},
    {SIGNIN_STC_GETREWARDRESPONSE, SignIn_Success_First},
    {SIGNIN_STC_GETREWARDRESPONSE, SignIn_Success_Second},
};

// Either function may be empty; the two helpers below then do nothing.
static RequestScreen screen;

void setRequestScreen(RequestScreen newScreen) { screen = std::move(newScreen); }

static void showSpinner(bool show) {
    if (screen.spinner) screen.spinner(show);
}

static void showError(int result) {
    if (screen.error) screen.error(result);
}

bool goesWithoutCode(int32_t request) {
    return std::find(std::begin(requestsWithoutCode), std::end(requestsWithoutCode), request) !=
           std::end(requestsWithoutCode);
}

namespace {

enum class Verdict { damaged, accepted, refused };

// The message is null when the answer names no type. After damage it may be half filled, and tell
// hands it to nobody.
struct Reading {
    Verdict verdict = Verdict::accepted;
    int32_t result = Success;
    std::unique_ptr<Answer::Message> message;
};

// A code listed in the table succeeds only with one of its listed results: a login reply with 1 is
// accepted, one with 0 is refused. Codes that aren't listed need Success.
bool isSuccess(int32_t code, int32_t result) {
    bool isListed = false;
    for (const auto& success : successes) {
        if (success.code != code) continue;
        if (success.result == result) return true;
        isListed = true;
    }
    return !isListed && result == Success;
}

// All results are field 2. Read as a plain number there, one that is newer than our schema isn't lost.
std::optional<int32_t> resultIn(const std::string& body) {
    CMD_LG_GTC_LOGIN plain;
    // Partial parsing doesn't insist on required fields, which another kind of message needn't
    // have.
    plain.ParsePartialFromString(body);
    if (!plain.has_returncode()) return {};
    return plain.returncode();
}

Reading read(const Answer& answer, KovNetworkMessage& packet) {
    Reading reading;
    if (!answer.type) return reading;
    reading.message.reset(answer.type->New());
    if (!reading.message->ParsePartialFromString(packet.buffer)) {
        // The packet is shared by all its observers, so the mark keeps the log to one line however
        // many of them fail to read it.
        if (!std::exchange(packet.isDamaged, true))
            logWarning("damaged message %x", static_cast<unsigned>(packet.nMsgcode));
        reading.verdict = Verdict::damaged;
    } else if (answer.hasResult) {
        const std::optional<int32_t> result = resultIn(packet.buffer);
        // A reply that lacks its result counts as refused with Fail, rather than as a success by
        // default.
        reading.result = result.value_or(Fail);
        if (!result || !isSuccess(packet.nMsgcode, *result)) reading.verdict = Verdict::refused;
    }
    return reading;
}

// Does nothing for a damaged packet. A refusal goes to the handler first, and to the error display
// if there is no handler or it returns false.
void tell(const Answer& answer, const Reading& reading) {
    const Answer::Message* message = reading.message.get();
    if (reading.verdict == Verdict::accepted && answer.accepted) answer.accepted(message);
    if (reading.verdict != Verdict::refused) return;
    if (answer.refused && answer.refused(reading.result, message)) return;
    showError(reading.result);
}

Answer arrival(MsgCode code, std::function<void()> arrived) {
    Answer answer;
    answer.code = code;
    answer.accepted = [call = std::move(arrived)](const Answer::Message*) { call(); };
    return answer;
}

using Hear = std::function<void(KovNetworkMessage&)>;

// The cast is unchecked, so whatever is posted under these names must be a KovNetworkMessage.
void hear(Object* listener, int32_t code, Hear call) {
    notifications().observe(listener, networkNotification(code), [call = std::move(call)](Object* packet) {
        call(*static_cast<KovNetworkMessage*>(packet));
    });
}

// One request's wait for its answers. Listens in its own name, so that it doesn't push out a lasting observer of the
// same owner; the notifications keep it alive.
class Wait : public Object {
public:
    Wait(Object* owner, int32_t request, std::vector<Answer> answers, bool endsSpinner, bool keepsSpinner)
        : owner_(owner),
          request_(request),
          answers_(std::move(answers)),
          endsSpinner_(endsSpinner),
          keepsSpinner_(keepsSpinner) {}

    // The handlers keep a reference into answers_, so that vector must not change once the wait
    // has begun.
    static void begin(const Ref<Wait>& wait) {
        for (const Answer& answer : wait->answers_) {
            hear(wait, answer.code, [wait, &answer](KovNetworkMessage& packet) { wait->receive(answer, packet); });
        }
        notifications().observe(wait, "network_disconnected", [wait](Object*) { wait->end(); });
        waits().push_back(wait);
    }

    static void end(const Object* owner, std::optional<int32_t> request = {}) {
        // Goes through a copy, because ending a wait removes it from the list.
        for (const Weak<Wait>& wait : std::vector(waits())) {
            if (wait && wait->owner_.get() == owner && (!request || wait->request_ == *request)) wait->end();
        }
    }

    // Makes a wait that began without the spinner responsible for taking it down. False means that
    // no such wait is left, and the spinner stays as it was.
    static bool show(int32_t request) {
        for (const Weak<Wait>& wait : waits()) {
            if (!wait || wait->request_ != request) continue;
            wait->endsSpinner_ = true;
            showSpinner(true);
            return true;
        }
        return false;
    }

private:
    static std::vector<Weak<Wait>>& waits() {
        static auto& all = *new std::vector<Weak<Wait>>;  // never destroyed, for the network ends them as it goes
        return all;
    }

    static bool isSpinnerNeeded() {
        return std::any_of(waits().begin(), waits().end(),
                           [](const Weak<Wait>& wait) { return wait && wait->endsSpinner_; });
    }

    void end() {
        // Removing the handlers drops the references they hold to this wait, which must last until
        // the end of the method.
        const Ref<Wait> held(this);
        notifications().removeAll(this);
        sweep(waits(), [this](const Weak<Wait>& wait) { return !wait || wait.get() == this; });
        // This wait has already left the list, so only the others are asked. With two waits
        // showing the spinner, the first to end leaves it up and the second takes it down.
        if (std::exchange(endsSpinner_, false) && !isSpinnerNeeded()) showSpinner(false);
    }

    void receive(const Answer& answer, KovNetworkMessage& packet) {
        const Reading reading = read(answer, packet);
        const bool accepted = reading.verdict == Verdict::accepted;
        // Set up by refusal(): a success here says nothing yet, so the wait goes on for another
        // message.
        if (accepted && !answer.accepted) return;

        // Holds the owner while the handlers run, even if one of them lets go of it.
        const Ref<Object> owner(owner_.get());
        // Must come before end(), which would otherwise hide the spinner that the caller wants to
        // keep.
        if (accepted && keepsSpinner_ && owner) endsSpinner_ = false;
        // Ended before anybody is told, so that a handler which asks again or calls showWait
        // doesn't meet this finished wait.
        end();
        if (!owner) return;
        // Since tell is silent about damage, the player learns of it only here; a damaged packet
        // that no wait receives is merely logged.
        if (packet.isDamaged) showError(Fail);  // also one that only a lasting observer has read
        tell(answer, reading);
    }

    Weak<Object> owner_;
    int32_t request_;
    std::vector<Answer> answers_;
    bool endsSpinner_, keepsSpinner_;
};

}  // namespace

Request::Request(Object* owner, int32_t code, std::unique_ptr<Answer::Message> message)
    : owner_(owner), code_(code), message_(std::move(message)) {}

Request& Request::answer(MsgCode code, std::function<void()> arrived) {
    answers_.push_back(arrival(code, std::move(arrived)));
    return *this;
}

bool Request::send() {
    if (!KovNetwork::sharedInstance()->sendMessage(*message_, static_cast<MsgCode>(code_))) return false;
    if (answers_.empty()) return true;
    // Comes after the queueing, so a failed send leaves the earlier wait alone. If that wait had
    // the spinner, it may go down here and come up again below.
    Wait::end(owner_, code_);
    Wait::begin(new Wait(owner_, code_, std::move(answers_), showsSpinner_, keepsSpinner_));
    if (showsSpinner_) showSpinner(true);
    return true;
}

bool showWait(int32_t request) { return Wait::show(request); }

void observe(Object* owner, Answer answer) {
    const int32_t code = answer.code;
    hear(owner, code, [answer = std::move(answer)](KovNetworkMessage& packet) { tell(answer, read(answer, packet)); });
}

void observe(Object* owner, MsgCode code, std::function<void()> arrived) {
    observe(owner, arrival(code, std::move(arrived)));
}

void stopListening(Object* owner) {
    // Waits listen under their own names, so removing the owner's observers alone would leave them
    // running.
    Wait::end(owner);
    notifications().removeAll(owner);
}
