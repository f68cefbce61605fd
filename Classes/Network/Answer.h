#pragma once
#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

namespace RuvEntity {
enum MsgCode : int;
enum ErrorCode : int;
}  // namespace RuvEntity

// What is to happen with one kind of message from the server. `answerOf` makes it for a message class and does no more
// than restore the type, so that hundreds of them stay small.
struct Answer {
    using Message = google::protobuf::MessageLite;

    int32_t code = 0;
    const Message* type = nullptr;  // null: that it came is all it says
    bool hasResult = false;
    std::function<void(const Message*)> accepted;             // null: a success says nothing yet
    std::function<bool(int result, const Message*)> refused;  // false leaves it to the error display
};

// For messages that need nothing done.
struct Ignore {
    template <class Reply>
    void operator()(const Reply&) const {}
};

// For refusals: the first leaves them to the error display, the second keeps them from the player.
struct ShowError {
    template <class Reply>
    bool operator()(int, const Reply&) const {
        return false;
    }
};
struct Silently {
    template <class Reply>
    bool operator()(int, const Reply&) const {
        return true;
    }
};

// The code in field 1, by either of its names; a message that was told none has its own.
template <class Message>
auto codeOf(const Message& message) -> decltype(message.msgcode()) {
    return message.msgcode();
}
template <class Message>
auto codeOf(const Message& message) -> decltype(message.mgscode()) {
    return message.mgscode();
}

template <class Message>
auto setCode(Message& message) -> decltype(message.set_msgcode(message.msgcode())) {
    message.set_msgcode(message.msgcode());
}
template <class Message>
auto setCode(Message& message) -> decltype(message.set_mgscode(message.mgscode())) {
    message.set_mgscode(message.mgscode());
}

template <class Reply, class Get>
constexpr bool isResult(Get, bool orNumber = true) {
    if constexpr (std::is_invocable_v<Get, const Reply&>) {
        using Type = std::invoke_result_t<Get, const Reply&>;
        return std::is_same_v<Type, RuvEntity::ErrorCode> || (orNumber && std::is_same_v<Type, int32_t>);
    }
    return false;
}

// The schema has six names for the result.
template <class Reply>
constexpr bool hasResult() {
    return isResult<Reply>([](const auto& r) -> decltype(r.result()) { return r.result(); }) ||
           isResult<Reply>([](const auto& r) -> decltype(r.results()) { return r.results(); }) ||
           isResult<Reply>([](const auto& r) -> decltype(r.returncode()) { return r.returncode(); }) ||
           isResult<Reply>([](const auto& r) -> decltype(r.retcode()) { return r.retcode(); }) ||
           isResult<Reply>([](const auto& r) -> decltype(r.code()) { return r.code(); }) ||
           isResult<Reply>([](const auto& r) -> decltype(r.status()) { return r.status(); }, false);
}

template <class Reply, class Accepted, class Refused>
Answer answerOf(Accepted accepted, Refused refused) {
    static_assert(hasResult<Reply>() || std::is_same_v<Refused, ShowError>, "this message cannot refuse");
    Answer answer;
    answer.type = &Reply::default_instance();
    answer.code = codeOf(Reply::default_instance());
    answer.hasResult = hasResult<Reply>();
    answer.accepted = [call = std::move(accepted)](const Answer::Message* m) { call(*static_cast<const Reply*>(m)); };
    if constexpr (!std::is_same_v<Refused, ShowError>) {
        answer.refused = [call = std::move(refused)](int result, const Answer::Message* m) {
            return call(result, *static_cast<const Reply*>(m));
        };
    }
    return answer;
}
