/*
 * Gives outgoing messages their code and hands them to the connection as frames. A bare result
 * goes through reply(), which derives its code from the request being answered; pushed messages
 * bring their own. Both end in send().
 */
#include "server/machinery/Session.h"

#include "engine/base/Log.h"
#include "login.pb.h"

using namespace RuvEntity;

namespace server {

namespace {

// The lower 28 bits are the number, the upper four the direction. Request 0x20002001 has the
// number 0x2001, and its answer is 0x10002001.
constexpr int32_t kNumber = 0x0FFFFFFF, kToClient = 0x10000000;
constexpr int32_t kNone = -1;

// Answers that don't share their request's number.
const struct {
    int32_t request, answer;
} kExceptions[] = {
    {ITEM_CTS_DELETEITEM, ITEM_STC_SELLITEM},  // the other would take the items away
    {BATTLE_CTS_SETFORMATIONSKILL, BATTLE_STC_SETFORMATIONRESPONSE},
    {BATTLE_CTS_SETFORMATIONSOLDIER, BATTLE_STC_SETFORMATIONRESPONSE},
    {CHAT_CTS_REMOVECHARACTER, CHAT_STC_REMOVERESPONSE},
    {MAIL_CTS_FETCHREWARD, MAIL_STC_FETCHREWARDRESPONSE},
    {MAIL_CTS_READMAIL, MAIL_STC_READMAILRESPONSE},
    {GOLDHAND_CTS_FETCHCOIN, GOLDHAND_STC_REQUESTCOINRESPONSE},
    {CARDLOTTERY_CTS_HOTREQUEST, CARDLOTTERY_STC_HOTRESPONSE},
    {ACTIVITY_CTS_FIRSTRECHARGEFETCH, ACTIVITY_STC_FIRSTRECHARGEFETCHRESULT},
    {ACTIVITY_CTS_FIGHTRANKLISTREQUEST, ACTIVITY_STC_FIGHTRANKLIST},
    {LEAGUE_CTS_SEARCH_LEAGUE, LEAGUE_STC_LEAGUELIST},
    {RANKINGLIST_CTS_GETFORMATION, RANKINGLIST_STC_SENDFIGHTFORMATION},
    {ARENA_CTS_UPDATELOGSIGN, kNone},  // an answer would switch the mark on again
};

int32_t answerTo(int32_t request) {
    for (const auto& exception : kExceptions) {
        if (exception.request == request) return exception.answer;
    }
    return (request & kNumber) | kToClient;
}

}  // namespace

// Relies on `request`, which PracticeServer::answer() sets before the handler runs.
void Session::reply(int result) {
    const int32_t code = answerTo(request);
    if (code == kNone) return;
    CMD_LG_GTC_LOGIN body;  // every result is field 2, whatever its message calls it
    body.set_returncode(result);
    send(code, body);
}

// Serialised partially, so that a message without a required field is logged but still goes out.
void Session::send(int32_t code, const google::protobuf::MessageLite& message) {
    if (!message.IsInitialized()) engine::logError("%s lacks a field", nameOf(code).c_str());
    const std::string frame = packFrame(code, message.SerializePartialAsString());
    if (frame.empty()) engine::logError("%s is too large to be sent", nameOf(code).c_str());
    connection.send(frame);
}

// For a code that the enum doesn't know the name is empty, and the number in brackets still tells
// which it was.
std::string nameOf(int32_t code) {
    char number[16];
    std::snprintf(number, sizeof number, " (%x)", static_cast<unsigned>(code));
    return MsgCode_Name(code) + number;
}

}  // namespace server
