#pragma once
#include <google/protobuf/repeated_field.h>

#include <chrono>
#include <map>
#include <set>
#include <string>

#include "Classes/Network/Answer.h"
#include "Classes/Network/Limits.h"
#include "msgcode.pb.h"
#include "server/Player.h"
#include "server/machinery/Connection.h"

namespace server {

class PracticeServer;

// One connection, and who plays on it: what a function needs to answer a request.
class Session {
public:
    Session(PracticeServer& owner, std::unique_ptr<TCPSocket> socket) : server(owner), connection(std::move(socket)) {}

    template <class Message>
    void push(const Message& message) {
        send(codeOf(message), message);
    }

    // In as many messages as its list needs; `goOn` gets each but the first before its records.
    template <class Message, class Record, class GoOn>
    void pushList(Message message, google::protobuf::RepeatedPtrField<Record>* (Message::*list)(), GoOn goOn) {
        constexpr size_t kAround = 4;  // bytes that a record takes in a list besides its own, at most
        google::protobuf::RepeatedPtrField<Record> records;
        records.Swap((message.*list)());
        size_t size = message.ByteSizeLong();
        for (Record& record : records) {
            const size_t more = record.ByteSizeLong() + kAround;
            if (size + more > kLargestBody) {
                push(message);
                (message.*list)()->Clear();
                goOn(message);
                size = message.ByteSizeLong();
            }
            *(message.*list)()->Add() = std::move(record);
            size += more;
        }
        push(message);
    }

    // The answer that belongs to the request by its number, with a result and nothing else.
    void reply(int result);

    PracticeServer& server;
    Connection connection;
    std::string account;       // from the login on, at either server
    Player* player = nullptr;  // from the gateway's login on
    Player newcomer;           // who that is before he has a commander; nothing of him is stored
    double enteredAt = 0;      // the time of that login
    bool isDismissed = false;  // nobody listens to it any more
    int32_t request = 0;       // the one that is being answered
    std::chrono::steady_clock::time_point calledAt = std::chrono::steady_clock::now();

    std::map<int, std::pair<int, int>> toldTasks;  // status and progress, as the game knows them
    int64_t toldHour = 0;                          // in which they were last held against the clock
    std::set<std::string> toldLetters;             // those that the game has in its mailbox
    int64_t mailTime = 0;                          // the second in which they were last looked through

private:
    void send(int32_t code, const google::protobuf::MessageLite& message);
};

// "CRT_CTS_CREATE (20002001)"
std::string nameOf(int32_t code);

}  // namespace server
