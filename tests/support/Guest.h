#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "Classes/Network/socket/TCPClientSocket.h"
#include "login.pb.h"
#include "server/machinery/PracticeServer.h"

// A player on a line of his own to the practice server, without a game: he sends requests and keeps what he hears.
// The account needs a commander, which `makeVeteran` gives it.
class Guest {
public:
    Guest(server::PracticeServer& server, const std::string& account)
        : server_(server), line_(std::make_unique<TCPClientSocket>(IPAddress(), server.port())) {
        RuvEntity::CMD_LG_CTG_LOGIN login;
        login.set_token(server.newToken(account));
        login.set_deviceid("00:01");
        login.set_platid("kov");
        login.set_clientos("1.0");
        login.set_reconnect(false);
        ask<RuvEntity::CMD_LG_GTC_LOGIN>(login);
    }

    template <class Reply, class Request>
    Reply ask(const Request& request) {
        const size_t before = count<Reply>();
        line_.send(packFrame(codeOf(request), request.SerializeAsString()));
        listen();
        EXPECT_EQ(count<Reply>(), before + 1) << "answers to " << server::nameOf(codeOf(request));
        return last<Reply>();
    }

    // Until all has arrived that the server has to say now: it answers in order.
    void listen() {
        constexpr int kPatience = 100000;  // steps
        const size_t before = count<RuvEntity::CMD_LG_GTC_KEEPALIVE>();
        line_.send(packFrame(RuvEntity::LG_CTG_KEEPALIVE, ""));
        for (int step = 0; count<RuvEntity::CMD_LG_GTC_KEEPALIVE>() == before; ++step) {
            ASSERT_LT(step, kPatience) << "the server is silent";
            server_.step();
            line_.receive();
            while (line_.next()) heard.push_back(line_.take());
        }
    }

    template <class Message>
    size_t count() const {
        return static_cast<size_t>(std::count_if(heard.begin(), heard.end(), is<Message>));
    }
    template <class Message>
    Message last() const {
        Message message;
        const auto frame = std::find_if(heard.rbegin(), heard.rend(), is<Message>);
        EXPECT_TRUE(frame != heard.rend() && message.ParsePartialFromString(frame->body))
            << "no " << server::nameOf(codeOf(message));
        return message;
    }

    std::vector<Frame> heard;

private:
    template <class Message>
    static bool is(const Frame& frame) {
        return frame.code == codeOf(Message::default_instance());
    }

    server::PracticeServer& server_;
    server::Connection line_;
};
