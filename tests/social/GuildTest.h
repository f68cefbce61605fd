#pragma once
#include "server/pvp/Rivals.h"
#include "server/social/Guilds.h"
#include "tests/support/CityTest.h"

// Names, slogans, heads and emblems as nobody would write them. Each shows letter for letter, with its line ends as
// spaces where there is room for one line.
inline const std::string kHostileTexts[] = {"<Label>&lt;b&gt; & \"x\"</Label>",
                                            "%s%n%d %100000d",
                                            std::string(8, 'W'),
                                            "one\ntwo\r\n\nthree",
                                            "cut \xE5\xAE off \xFF",
                                            "99|-1|0|x|7",
                                            std::string(3000, 'M')};

// Where the test of every guild screen begins: a world with the guilds that it makes, and no others.
class GuildTest : public CityTest {
protected:
    void SetUp() override {
        CityTest::SetUp();
        world().clear();
    }

    std::map<std::string, server::Guild>& world() { return server->players.world.guilds; }
    const server::Player& stranger(int number) { return server::madeCommander(server->players, number); }

    // Its members are made commanders, the first of them the leader.
    server::Guild& addGuild(const std::string& name, int members, int admission = RuvEntity::LeagueType_Verify) {
        server::Guild& guild = world()["guild" + std::to_string(world().size())];
        guild.name = name;
        guild.emblem = "2|3|4|5";
        guild.slogan = "We are " + name;
        guild.admission = admission;
        for (int n = 0; n < members; ++n)
            guild.members[stranger(++lastStranger_).guid] = n == 0 ? RuvEntity::Leader : RuvEntity::NormalMember;
        return guild;
    }
    void openGuild() {  // as the menu does: the town, or the way in
        if (scenes().getCurrentSceneIndex() != KovLayerIndex::mainScene) enterCity();
        playScript("tap \"Menu_Show_N.png\" \n wait 0.6 \n tap \"Menu_Guild_N.png\" \n wait 0.6");
    }

    long sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [=](const Frame& frame) { return frame.code == code; });
    }
    static void shot(const std::string& name) { playScript("shot " + name + ".png"); }
    static KovLayerIndex view() { return scenes().getCurrentViewIndex(); }
    static KovLayerIndex popup() { return scenes().getCurrentPopupLayerIndex(); }

private:
    int lastStranger_ = 0;
};
