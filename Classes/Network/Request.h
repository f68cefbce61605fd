#pragma once
#include <memory>
#include <vector>

#include "Classes/Network/Answer.h"
#include "engine/base/Object.h"

// How requests reach the player's eye: the spinner that blocks the screen, and the display of refusals.
struct RequestScreen {
    std::function<void(bool show)> spinner;
    std::function<void(int result)> error;
};
void setRequestScreen(RequestScreen screen);

// One message to the server and the wait for its answer:
//
//     request(this, message).answer<CMD_ITEM_STC_SELLITEM>([this](const auto& reply) { ... }).send();
//
// The first answer to arrive ends the wait; so does the end of the connection. The spinner goes with the last wait that
// showed it. Sending the same kind of request again replaces the wait. When its owner has gone nobody is called, yet
// the wait ends all the same. A damaged answer goes to the error display, and to nobody who would read it.
class [[nodiscard]] Request {
public:
    Request(engine::Object* owner, int32_t code, std::unique_ptr<Answer::Message> message);

    // `accepted(reply)` hears of a success. `refused(result, reply)` hears of a refusal first and answers whether it
    // has dealt with it; otherwise the error display does.
    template <class Reply, class Accepted = Ignore, class Refused = ShowError>
    Request& answer(Accepted accepted = {}, Refused refused = {}) {
        answers_.push_back(answerOf<Reply>(std::move(accepted), std::move(refused)));
        return *this;
    }

    // An answer that says all by arriving; its body isn't read.
    Request& answer(RuvEntity::MsgCode code, std::function<void()> arrived);

    // An answer that a lasting observer deals with, asked for or not. Here it only ends the wait.
    template <class Reply>
    Request& awaiting() {
        return answer<Reply>(Ignore(), Silently());
    }

    // A message that ends the wait only when it refuses: what was asked for comes with another.
    template <class Reply, class Refused = ShowError>
    Request& refusal(Refused refused = {}) {
        answer<Reply>(Ignore(), std::move(refused));
        answers_.back().accepted = nullptr;
        return *this;
    }

    Request& withoutSpinner() { return showsSpinner_ = false, *this; }
    Request& keepSpinner() { return keepsSpinner_ = true, *this; }  // a success leaves it to the caller

    // Answers whether the message was queued; if not, nothing else has happened.
    bool send();

private:
    engine::Object* owner_;
    int32_t code_;
    std::unique_ptr<Answer::Message> message_;
    std::vector<Answer> answers_;
    bool showsSpinner_ = true, keepsSpinner_ = false;
};

bool goesWithoutCode(int32_t request);

template <class Message>
Request request(engine::Object* owner, Message message) {
    const int32_t code = codeOf(message);
    if (!goesWithoutCode(code)) setCode(message);
    return Request(owner, code, std::make_unique<Message>(std::move(message)));
}

// For what can't begin before the answer to a request that went without the spinner: shows it until then. Answers
// whether there is anything to wait for.
bool showWait(int32_t request);

// Hears of every message of one kind for as long as the owner lives. Never touches the spinner.
void observe(engine::Object* owner, Answer answer);
void observe(engine::Object* owner, RuvEntity::MsgCode code, std::function<void()> arrived);

template <class Push, class Accepted, class Refused = ShowError>
void observe(engine::Object* owner, Accepted accepted, Refused refused = {}) {
    observe(owner, answerOf<Push>(std::move(accepted), std::move(refused)));
}

// Ends all waits and observers of an owner that lives on.
void stopListening(engine::Object* owner);
