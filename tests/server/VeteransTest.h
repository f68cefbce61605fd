#pragma once
#include <memory>
#include <string>

#include "engine/base/Clock.h"
#include "server/Veteran.h"
#include "server/machinery/Json.h"
#include "tests/support/Guest.h"
#include "tests/support/ServerTest.h"

// Ada, Bob and Cyd have everything, and a day has just begun. Each is an `Actor` once he comes in: a struct of a
// `player` and his `line`, with the requests of the feature at hand.
template <class Actor>
class VeteransTest : public ServerTest {
protected:
    void SetUp() override {
        constexpr int64_t kDay = 86400;
        ServerTest::SetUp();
        engine::Clock& clock = engine::wallClock();
        clock.advance(static_cast<double>(kDay - (clock.seconds() + clock.local().tm_gmtoff) % kDay));
        for (const char* name : {"Ada", "Bob", "Cyd"}) {
            player(name).name = name;
            server::makeVeteran(player(name));
        }
        ada = comeIn("Ada");
    }
    Actor comeIn(const std::string& name) { return {&player(name), std::make_unique<Guest>(*server, name)}; }

    // The result of a request that must change nothing for anybody.
    int refusalOf(const std::function<int()>& ask) {
        ada.line->listen();
        const std::string before = server::JsonWriter::write(server->players);
        const int result = ask();
        EXPECT_EQ(server::JsonWriter::write(server->players), before);
        return result;
    }

    Actor ada;
};
