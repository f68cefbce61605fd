#pragma once
#include <functional>
#include <string>
#include <type_traits>
#include <unordered_map>

#include "errorcode.pb.h"
#include "server/machinery/Session.h"

namespace server {

// What the server does with each request. A feature has one function a request,
//
//     ErrorCode buyStamina(Session& session, Player& player, const CMD_STAMINA_CTS_BUYSTAMINA&);
//
// and adds them in its `add...` function, which Handlers.cpp lists. What a function returns is the answer, sent after
// all that it pushed: a result, or a whole message. One that returns nothing has answered by itself.
class Handlers {
public:
    template <class Reply, class Request>
    void add(Reply (*function)(Session&, Player&, const Request&)) {
        add<Request>([function](Session& session, const Request& request) {
            if (const char* const obstacle = obstacleTo(session))
                refuse(session, obstacle);
            else
                answer(session, function, session, *session.player, request);
        });
    }
    // For the login itself.
    template <class Reply, class Request>
    void add(Reply (*function)(Session&, const Request&)) {
        add<Request>(
            [function](Session& session, const Request& request) { answer(session, function, session, request); });
    }

    // A request that nobody handles is named in the log and refused.
    void handle(Session& session, const Frame& frame) const;

private:
    template <class Request, class Call>
    void add(Call call) {
        all_[codeOf(Request::default_instance())] = [call](Session& session, const std::string& body) {
            Request request;
            if (request.ParsePartialFromString(body) && request.IsInitialized())
                call(session, request);
            else
                refuse(session, "is damaged or lacks a field");
        };
    }

    template <class Function, class... Arguments>
    static void answer(Session& session, Function function, Arguments&&... arguments) {
        using Reply = std::invoke_result_t<Function, Arguments...>;
        if constexpr (std::is_void_v<Reply>)
            function(arguments...);
        else if constexpr (std::is_same_v<Reply, RuvEntity::ErrorCode>)
            session.reply(function(arguments...));
        else
            session.push(function(arguments...));
    }

    static const char* obstacleTo(const Session& session);  // null when somebody plays who may ask
    static void refuse(Session& session, const char* reason);

    std::unordered_map<int32_t, std::function<void(Session&, const std::string& body)>> all_;
};

const Handlers& handlers();

}  // namespace server
